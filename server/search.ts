import type { Entry } from './world.ts';

/** Splits a text into words and numbers, so that "5kg" finds "5 kg". */
const writtenIn = (text: string): string[] =>
  text
    .normalize('NFC')
    .toLowerCase()
    .match(/\p{L}+|\d+/gu) ?? [];

const withoutAccents = (word: string): string => word.normalize('NFD').replace(/\p{M}/gu, '');

const wordsOf = (text: string): string[] => writtenIn(text).map(withoutAccents);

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
  text: string;
  words: string[];
}

/** Finds products by the words of their names, brands and tags. */
export class ProductSearch {
  private readonly shelf: Shown[];

  constructor(products: Entry[], tagsOf: (product: Entry) => string) {
    this.shelf = products.map((product) => {
      const text = `${product.name} ${product.brand ?? ''} ${tagsOf(product)}`;
      return { product, text, words: wordsOf(text) };
    });
  }

  /** Products that have every word of the search; first those that have them near the beginning. */
  find(text: string): Entry[] {
    const asked = meaningful(text);
    if (!asked.length) return [];
    return this.shelf
      .map(({ product, words }) => ({ product, places: asked.map((word) => placeIn(words, word)) }))
      .filter(({ places }) => !places.includes(-1))
      .sort((one, other) => sum(one.places) - sum(other.places))
      .map(({ product }) => product);
  }

  /** Corrects the spelling of a search that found nothing, so that it finds products. */
  correct(text: string): string | undefined {
    const spellings = new Map(
      this.shelf.flatMap(({ text }) => writtenIn(text)).map((word) => [withoutAccents(word), word]),
    );
    const known = [...spellings.keys()];
    const isKnown = (word: string) => placeIn(known, word) >= 0;
    const asked = meaningful(text);
    if (asked.every(isKnown)) return undefined;
    const near = asked.flatMap((word) => (isKnown(word) ? word : (nearest(word, known) ?? [])));

    // If no product has all words, the corrected ones win: "queijo mussarela" becomes "muçarela".
    const kept = new Set<string>();
    for (const word of [...near.filter((word) => !asked.includes(word)), ...near])
      if (this.find([...kept, word].join(' ')).length) kept.add(word);
    const words = new Set(near.filter((word) => kept.has(word)));
    return [...words].map((word) => spellings.get(word) ?? word).join(' ') || undefined;
  }
}

/** Characters of a search that count. Each word is compared with every product, which blocks all other requests. */
const LONGEST_SEARCH = 255;

function meaningful(text: string): string[] {
  const words = wordsOf(text.slice(0, LONGEST_SEARCH));
  const rest = words.filter((word) => !FILLERS.has(word));
  return rest.length ? rest : words;
}

/** Whether the first words of a text contain every word of a search. */
export function holds(text: string, asked: string): boolean {
  const words = wordsOf(text).slice(0, MAIN_WORDS);
  return meaningful(asked).every((word) => placeIn(words, word) >= 0);
}

const MAIN_WORDS = 2;

/** The index of the first word that begins with the asked one or its singular, or -1. Numbers must be equal. */
function placeIn(words: string[], asked: string): number {
  if (/\d/.test(asked)) return words.indexOf(asked);
  const stem = asked.length > 3 ? asked.replace(/s$/, '') : asked;
  return words.findIndex((word) => word.startsWith(stem));
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

function nearest(word: string, known: string[]): string | undefined {
  let best: string | undefined;
  let fewest = word.length > 5 ? 3 : 2;
  for (const other of known) {
    if (Math.abs(other.length - word.length) >= fewest) continue;
    const errors = errorsBetween(word, other);
    if (errors < fewest) [best, fewest] = [other, errors];
  }
  return best;
}

/** The number of typing errors between two words: letters missing, added, wrong or swapped with their neighbour. */
function errorsBetween(one: string, other: string): number {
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
