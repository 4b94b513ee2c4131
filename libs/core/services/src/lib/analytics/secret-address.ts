/** Pages with a secret code in their URL: anybody who reads it can take over the account. */
const SECRET_PATHS = ['/auth/reset-password'];

const pathOf = (url: string): string => url.split(/[?#;]/, 1)[0]!.replace(/\/+$/, '');

export function holdsSecret(url: string): boolean {
  return SECRET_PATHS.includes(pathOf(url));
}

/** The URL that trackers may get. On the sign-in pages it lacks the query, which can hold personal data. */
export function addressToReport(address: string, path: string): string {
  return path.startsWith('/auth/') ? address.split(/[?#]/, 1)[0]! : address;
}
