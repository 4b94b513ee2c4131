/** The start of a long text, as tables show it. */
export function excerpt(text: unknown): string {
  return `${String(text ?? '').slice(0, 30)}...`;
}
