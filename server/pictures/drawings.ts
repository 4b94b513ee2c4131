import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

type Icons = Record<string, { body: string }>;
let icons: Icons | undefined;

/** The collection is a file of nine megabytes, so it is read only when a first picture is asked for. */
function original(name: string): string {
  if (!icons) {
    const file = createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json');
    icons = (JSON.parse(readFileSync(file, 'utf8')) as { icons: Icons }).icons;
  }
  const icon = icons[name];
  if (!icon) throw new Error(`There is no drawing "${name}"`);
  return icon.body;
}

/** Drawings made by recolouring one of the collection: new name, original, and its colours, old to new. */
const REPAINTED: Record<string, [of: string, paint: Record<string, string>]> = {
  'red-onion': ['onion', { '#d3883e': '#7d2a58', '#f3ad61': '#b8508a', '#e19747': '#99396f' }],
  'green-grapes': [
    'grapes',
    { '#321b41': '#86b52f', '#533566': '#9cca3f', '#433b6b': '#a9d64c', '#6b438b': '#b9e35f' },
  ],
  'red-pepper': ['bell-pepper', { '#44911b': '#c4262e', '#008463': '#e8403f', '#c3ef3c': '#5fae3c' }],
  'yellow-pepper': ['bell-pepper', { '#44911b': '#f0a91e', '#008463': '#ffc83d', '#c3ef3c': '#5fae3c' }],
  zucchini: ['cucumber', { '#44911b': '#6fa83a', '#86d72f': '#b7dd74' }],
  cauliflower: ['broccoli', { '#008463': '#f4ead2', '#00d26a': '#8cc152' }],
  cabbage: ['leafy-green', { '#008463': '#8fc25c', '#86d72f': '#cdeb9b', '#c3ef3c': '#eef9d3' }],
  papaya: ['mango', { '#ffb02e': '#ff9440' }],
  chayote: ['pear', { '#c3ef3c': '#a5d05a' }],
  guava: [
    'kiwi-fruit',
    { '#6d4534': '#7fb53a', '#00d26a': '#ff8ca0', '#e2ff92': '#ffb7c3', '#1c1c1c': '#fff1d6' },
  ],
  'pale-fish': ['fish', { '#00a6ed': '#8fa9b8', '#0074ba': '#64808f' }],
  'pink-fish': ['fish', { '#00a6ed': '#ff9a7a', '#0074ba': '#e06f4f' }],
  'white-wine': ['wine-glass', { '#bb1d80': '#f2d675', '#ff6dc6': '#fff0b3' }],
  'rose-wine': ['wine-glass', { '#bb1d80': '#ff9fae', '#ff6dc6': '#ffd0d7' }],
  'yellow-melon': ['melon', { '#bfcc82': '#ffd23f', '#608842': '#f0a91e' }],
  'green-coconut': [
    'coconut',
    { '#6d4534': '#3f8f3a', '#a56953': '#7fc04a', '#d3d3d3': '#ffffff', '#9b9b9b': '#e3ebe5' },
  ],
  'cheese-bread': ['potato', { '#f3ad61': '#f9cf7d', '#d3883e': '#e9ae55' }],
  'minced-meat': [
    'falafel',
    { '#402a32': '#b3243a', '#212121': '#8f1a2e', '#6d4534': '#d8404f', '#c3ef3c': '#f08a8f' },
  ],
  sausage: ['cucumber', { '#44911b': '#b5483a', '#86d72f': '#d98a6a' }],
  skewer: ['dango', { '#fbb8ab': '#d98a5a', '#ffdea7': '#b5483a', '#00f397': '#e0a06a' }],
  'ring-biscuit': ['doughnut', { '#6d4534': '#ffe3a6', '#00a6ed': '#f3ad61', '#ff6dc6': '#f3ad61' }],
  'black-beans': ['beans', { '#9d5044': '#2f2a33', '#e39d89': '#8b8494' }],
};

type Place = [x: number, y: number, size: number, turn?: number];

const move = ([x, y, size, turn]: Place) =>
  `transform="translate(${x} ${y}) scale(${+(size / 32).toFixed(3)})${turn ? ` rotate(${turn} 16 16)` : ''}"`;

/**
 * One drawing at one or more places, each by its upper left corner, its width and, in degrees, how far
 * it is turned. Its shapes are written once, however often it shows.
 */
export function draw(name: string, ...places: Place[]): string {
  const [of, paint] = REPAINTED[name] ?? [name, {}];
  let shapes = original(of);
  for (const [from, to] of Object.entries(paint)) shapes = shapes.replaceAll(from, to);
  const [first, ...others] = places;
  if (!first) return '';
  if (!others.length) return `<g ${move(first)}>${shapes}</g>`;
  const uses = others.map((place) => `<use href="#${name}" ${move(place)}/>`);
  return `<g ${move(first)}><g id="${name}">${shapes}</g></g>${uses.join('')}`;
}

/** A whole picture, written without the line breaks of its source. */
export const picture = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${body.replace(/\n\s*/g, '')}</svg>`;
