import { date } from '../fields/converters';

/** A flag as English lists of the back office show it. */
export const yesOrNo = (flag: unknown): string => (flag ? 'Yes' : 'No');

/** A flag as Portuguese lists show it. */
export const simOuNao = (flag: unknown): string => (flag ? 'Sim' : 'Não');

/** A date and time in the time zone of the browser; empty for a missing one. */
export function localTime(moment: unknown): string {
  const read = date.read(moment);
  return read instanceof Date ? read.toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' }) : '';
}

/** The word that stands for a stored value, or `other` for an unknown value. */
export const wordFor =
  (words: Record<string, string>, other: string) =>
  (value: unknown): string =>
    Object.hasOwn(words, String(value)) ? words[String(value)]! : other;
