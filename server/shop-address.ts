export const PORT = Number(process.env.PORT || 4200);

/** The shop's public address, for links in e-mails. `PUBLIC_URL` sets it where that is not localhost. */
export const shopAddress = (): string => process.env.PUBLIC_URL || `http://localhost:${PORT}`;

/** The origin for URLs in an answer. Behind a proxy the request's own URL has an internal host. */
export const originFor = ({ url }: Request): string => new URL(process.env.PUBLIC_URL || url).origin;
