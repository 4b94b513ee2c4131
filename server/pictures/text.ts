/** Letters that every phone has: a picture cannot load a font. */
export const FONT = `font-family="Gabarito,Roboto,Arial,sans-serif" font-weight="800"`;

/** Lines of text from their left edge, around the height `middle`; "|" ends a line. */
export function lines(text: string, x: number, middle: number, size: number): string {
  const rows = text.split('|');
  const step = size * 1.14;
  const first = middle - ((rows.length - 1) * step) / 2 + size * 0.34;
  const spans = rows.map((row, at) => `<tspan x="${x}" y="${Math.round(first + at * step)}">${row}</tspan>`);
  return `<text ${FONT} font-size="${size}" fill="#17221c">${spans.join('')}</text>`;
}
