/** A list that a page's editor wrote as JSON text. Any other text gives an empty list. */
export function readList<T extends object>(json: string): T[] {
  try {
    const list: unknown = JSON.parse(json);
    return Array.isArray(list) ? list.filter((entry) => typeof entry === 'object' && entry !== null) : [];
  } catch {
    return [];
  }
}
