export const PORT = Number(process.env['PORT'] || 4200);

/** Where the shop can be reached, for links that leave it; `PUBLIC_URL` names it where that is not this machine. */
export const shopAddress = (): string => process.env['PUBLIC_URL'] ?? `http://localhost:${PORT}`;

/** The shop's origin in the answer to a request. Behind a proxy the request itself names another one. */
export const originFor = ({ url }: Request): string => new URL(process.env['PUBLIC_URL'] ?? url).origin;
