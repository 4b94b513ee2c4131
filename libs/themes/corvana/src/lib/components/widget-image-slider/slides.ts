/** The pictures that staff have described in a tag's attribute; none when the text cannot be read. */
export function slidesFrom<Slide>(jsondata?: string): Slide[] | undefined {
  if (!jsondata) return undefined;
  try {
    const definition = JSON.parse(jsondata) as { slides?: unknown } | null;
    return Array.isArray(definition?.slides) ? definition.slides.filter(Boolean) : undefined;
  } catch (failure) {
    console.error('Unreadable slides', failure);
    return undefined;
  }
}
