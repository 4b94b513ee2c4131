/** A list's cell for what a record is linked to, one or several: none is an empty cell. */
export const linkedText = (linked: unknown): string => [linked ?? []].flat().join(', ');
