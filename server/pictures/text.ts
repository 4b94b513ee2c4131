import { LETTERS } from './letters.ts';

const EM = 250;
const INK = '#17221c';

/** A line of text that begins at `x`. With `room`, it is centred at `x` and never wider than `room`. */
export function lettered(
  text: string,
  { x, y, size, fill = INK, room }: { x: number; y: number; size: number; fill?: string; room?: number },
): string {
  let width = 0;
  const shapes = [...text].map((letter) => {
    const [step, shape] = LETTERS[letter]!;
    const placed = shape && `M${width} 0${shape}`;
    width += step;
    return placed;
  });
  const scale = Math.min(size / EM, (room ?? Infinity) / width);
  const left = room ? x - (width * scale) / 2 : x;
  const place = `translate(${+left.toFixed(1)} ${y}) scale(${scale.toFixed(4)})`;
  return `<path transform="${place}" fill="${fill}" d="${shapes.join('')}"/>`;
}

/** Lines of text from their left edge, around the height `middle`; "|" ends a line. */
export function lines(text: string, x: number, middle: number, size: number): string {
  const rows = text.split('|');
  const step = size * 1.14;
  const first = middle - ((rows.length - 1) * step) / 2 + size * 0.34;
  return rows.map((row, at) => lettered(row, { x, y: Math.round(first + at * step), size })).join('');
}
