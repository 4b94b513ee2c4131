/** A bare path, as the server names its files, lies at the place that the app itself was loaded from. */
export function absoluteAddress(address: string): string {
  return /^https?:\/\//.test(address) ? address : location.origin + address;
}
