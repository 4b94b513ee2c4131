/** A list that staff wrote as JSON text in a page's HTML. Any other text gives an empty list. */
export function readList<T extends object>(json: string): T[] {
  try {
    const list: unknown = JSON.parse(json);
    return Array.isArray(list) ? list.filter((entry) => typeof entry === 'object' && entry !== null) : [];
  } catch {
    return [];
  }
}
