/** A list that a page's editor wrote as JSON text; an empty one when he wrote something else. */
export function readList<T extends object>(json: string): T[] {
  try {
    const list: unknown = JSON.parse(json);
    return Array.isArray(list) ? list.filter((entry) => typeof entry === 'object' && entry !== null) : [];
  } catch {
    return [];
  }
}
