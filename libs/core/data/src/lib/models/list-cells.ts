import { date } from '../fields/converters';

/** A flag as English lists of the back office show it. */
export const yesOrNo = (flag: unknown): string => (flag ? 'Yes' : 'No');

/** A flag as Portuguese lists show it. */
export const simOuNao = (flag: unknown): string => (flag ? 'Sim' : 'Não');

/** A moment in the reader's own time; no cell shows one that is not there. */
export function localTime(moment: unknown): string {
  const read = date.read(moment);
  return read instanceof Date ? read.toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' }) : '';
}

/** The word that stands for a stored value, or `other` for one that nobody foresaw. */
export const wordFor =
  (words: Record<string, string>, other: string) =>
  (value: unknown): string =>
    Object.hasOwn(words, String(value)) ? words[String(value)] : other;
