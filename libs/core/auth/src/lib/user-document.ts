/** What the server wants to hear about an account that nobody is signed in to. */
export const userDocument = (attributes: object) => ({ data: { type: 'User', attributes } });
