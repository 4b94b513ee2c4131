/** Pages whose address is a key in itself: whoever reads the code in it can take over the account. */
const SECRET_PATHS = ['/auth/reset-password'];

const pathOf = (url: string): string => url.split(/[?#;]/, 1)[0].replace(/\/+$/, '');

export function holdsSecret(url: string): boolean {
  return SECRET_PATHS.includes(pathOf(url));
}

/** An address as trackers may have it: on the sign-in pages the query names people. */
export function addressToReport(address: string, path: string): string {
  return path.startsWith('/auth/') ? address.split(/[?#]/, 1)[0] : address;
}
