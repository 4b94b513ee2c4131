/** A copy of a JSON value that shares nothing with it. */
export function copyContent<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(copyContent) as T;
  if (Object.getPrototypeOf(value) !== Object.prototype) return value;
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, copyContent(member)])) as T;
}

/** Whether two JSON values say the same; a member that is undefined counts as absent. */
export function sameContent(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false;
  if (Array.isArray(one) !== Array.isArray(other)) return false;
  if (one instanceof Date || other instanceof Date) return one.valueOf() === other.valueOf();
  const left = one as Record<string, unknown>;
  const right = other as Record<string, unknown>;
  return Object.keys({ ...left, ...right }).every((key) => sameContent(left[key], right[key]));
}
