/** The query of a request. Lists are written as one text joined by commas. */
export interface Query {
  include?: string | null;
  /** One list for the whole document, or one for each type. */
  fields?: string | string[] | Record<string, string> | null;
  filter?: Record<string, QueryValue> | null;
  page?: { size?: number; number?: number } | null;
  sort?: string | null;
  [parameter: string]: unknown;
}

type QueryValue = string | number | boolean | null | undefined | readonly (string | number)[];

const encode = (value: unknown) =>
  encodeURIComponent(String(value)).replace(
    /[!'()*]/g,
    (mark) => `%${mark.charCodeAt(0).toString(16).toUpperCase()}`,
  );

/** The query as it stands behind the path, "?" included; empty when nothing is asked. */
export function queryString(query?: Query | null): string {
  const parameters = Object.entries(query ?? {}).flatMap(([name, value]) =>
    typeof value === 'object' && value !== null && !Array.isArray(value)
      ? Object.entries(value).map(([key, member]) => [`${encode(name)}[${encode(key)}]`, member] as const)
      : [[encode(name), value] as const],
  );
  const written = parameters
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${name}=${encode(value)}`);
  return written.length ? `?${written.join('&')}` : '';
}
