/** Some of the settings, at any depth. */
export type Partly<T> = T extends readonly unknown[] | ((...values: never[]) => unknown)
  ? T
  : T extends object
    ? { [Member in keyof T]?: Partly<T[Member]> }
    : T;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * The defaults, with each given setting in place of the default of that name. Nested objects are merged, all else
 * is replaced.
 */
export function mergeSettings<T extends object>(defaults: T, given: Partly<T> = {} as Partly<T>): T {
  const merged = { ...defaults } as Record<string, unknown>;
  for (const [name, value] of Object.entries(given)) {
    const held = merged[name];
    if (value !== undefined)
      merged[name] = isRecord(held) && isRecord(value) ? mergeSettings(held, value) : value;
  }
  return merged as T;
}
