/** Completes a bare path, such as a file's from the server, with the origin that the app was loaded from. */
export function absoluteAddress(address: string): string {
  return /^https?:\/\//.test(address) ? address : location.origin + address;
}
