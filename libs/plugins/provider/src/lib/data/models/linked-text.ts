/** The text of a list's cell for one or several linked records. Without any, the cell is empty. */
export const linkedText = (linked: unknown): string => [linked ?? []].flat().join(', ');
