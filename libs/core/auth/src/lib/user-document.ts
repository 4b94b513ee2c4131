/** The JSON:API document for requests that need no signed-in user: a new account, or a forgotten password. */
export const userDocument = (attributes: object) => ({ data: { type: 'User', attributes } });
