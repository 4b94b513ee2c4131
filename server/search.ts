import type { Entry } from './world.ts';

/** Letters without accents, and numbers for themselves: "5kg" finds "5 kg". */
const wordsOf = (text: string): string[] =>
  text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .match(/[a-z]+|\d+/g) ?? [];

const FILLERS = new Set([
  'a',
  'as',
  'com',
  'da',
  'das',
  'de',
  'do',
  'dos',
  'e',
  'em',
  'na',
  'no',
  'o',
  'os',
  'para',
]);

interface Shown {
  product: Entry;
  words: string[];
}

/** Finds products by the words of their names, brands and tags. */
export class ProductSearch {
  private readonly shelf: Shown[];

  constructor(products: Entry[], tagsOf: (product: Entry) => string) {
    this.shelf = products.map((product) => ({
      product,
      words: wordsOf(`${product['name']} ${product['brand'] ?? ''} ${tagsOf(product)}`),
    }));
  }

  /** Products that have every word asked for; those that begin with them first. */
  find(text: string): Entry[] {
    const asked = meaningful(text);
    if (!asked.length) return [];
    return this.shelf
      .map(({ product, words }) => ({ product, places: asked.map((word) => placeIn(words, word)) }))
      .filter(({ places }) => !places.includes(-1))
      .sort((one, other) => sum(one.places) - sum(other.places))
      .map(({ product }) => product);
  }

  /** A text like the one that found nothing, but one that finds something. */
  correct(text: string): string | undefined {
    const known = new Set(this.shelf.flatMap(({ words }) => words));
    const asked = meaningful(text);
    const isKnown = (word: string) => placeIn([...known], word) >= 0;
    const near = asked.map((word) => (isKnown(word) ? word : nearest(word, known)));
    const attempts = [near, asked.filter(isKnown)].map((words) =>
      [...new Set(words)].filter(Boolean).join(' '),
    );
    return attempts.find((attempt) => this.find(attempt).length);
  }
}

function meaningful(text: string): string[] {
  const words = wordsOf(text);
  const rest = words.filter((word) => !FILLERS.has(word));
  return rest.length ? rest : words;
}

/** Whether a text has every word asked for, in its first ones. */
export function holds(text: string, asked: string): boolean {
  const words = wordsOf(text).slice(0, MAIN_WORDS);
  return meaningful(asked).every((word) => placeIn(words, word) >= 0);
}

const MAIN_WORDS = 2;

/** Where a word, its beginning or its singular stands; -1 when nowhere. */
function placeIn(words: string[], asked: string): number {
  if (/\d/.test(asked)) return words.indexOf(asked);
  const stem = asked.length > 3 ? asked.replace(/s$/, '') : asked;
  return words.findIndex((word) => word.startsWith(stem));
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

function nearest(word: string, known: Set<string>): string | undefined {
  let best: string | undefined;
  let fewest = word.length > 5 ? 3 : 2;
  for (const other of known) {
    if (Math.abs(other.length - word.length) >= fewest) continue;
    const slips = slipsBetween(word, other);
    if (slips < fewest) [best, fewest] = [other, slips];
  }
  return best;
}

/** Letters left out, added, mistaken or swapped with their neighbour. */
function slipsBetween(one: string, other: string): number {
  let [beforeLast, last]: number[][] = [[], Array.from({ length: other.length + 1 }, (_, at) => at)];
  for (let i = 1; i <= one.length; i++) {
    const row = [i];
    for (let j = 1; j <= other.length; j++) {
      const same = one[i - 1] === other[j - 1];
      row[j] = Math.min(last![j]! + 1, row[j - 1]! + 1, last![j - 1]! + (same ? 0 : 1));
      if (i > 1 && j > 1 && one[i - 1] === other[j - 2] && one[i - 2] === other[j - 1])
        row[j] = Math.min(row[j]!, beforeLast![j - 2]! + 1);
    }
    [beforeLast, last] = [last!, row];
  }
  return last!.at(-1)!;
}
