/** The JSON:API document for requests about an account without a signed-in user. */
export const userDocument = (attributes: object) => ({ data: { type: 'User', attributes } });
