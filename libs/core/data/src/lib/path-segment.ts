/**
 * An id, code or word as one segment of a path. Outside texts (deep links, scanned codes) can then
 * never reach another address than the one meant.
 */
export function pathSegment(value: string | number): string {
  const text = String(value);
  if (text === '.' || text === '..') throw new RangeError(`"${text}" is no name in a path`);
  return encodeURIComponent(text).replace(/%2C/g, ',').replace(/%3B/g, ';');
}
