import { invalid } from './refusal.ts';

/** Attributes and links by name, as a request brings them or a record holds them. */
export type Values = Record<string, unknown>;

export const isObject = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Deletes all other fields, which the caller may not set. */
export function keepOnly(values: Values, fields: readonly string[]): void {
  for (const field of Object.keys(values)) if (!fields.includes(field)) delete values[field];
}

/** A copy with only these fields, as far as `values` has them. */
export const pick = (values: Values, fields: readonly string[]): Values =>
  Object.fromEntries(
    fields.filter((field) => Object.hasOwn(values, field)).map((field) => [field, values[field]]),
  );

/** The ids that a link holds, of one record or of many. */
export const idsIn = (link: unknown): string[] => [(link ?? []) as string | string[]].flat();

const MOST_LEVELS = 50;

/**
 * Refuses values that would make later requests fail once they are stored: objects nested too deep for
 * `JSON.stringify`, and those with a `toString` of their own, on which `String()` throws.
 */
export function refuseHarmful(value: unknown, levels = MOST_LEVELS): void {
  if (typeof value !== 'object' || value === null) return;
  if (!levels || Object.hasOwn(value, 'toString')) throw invalid('O corpo tem uma forma que não é aceita.');
  for (const part of Object.values(value)) refuseHarmful(part, levels - 1);
}

/** Refuses objects and lists in place of texts, numbers and the like, but for those in `allowed` fields. */
export function refuseObjects(values: Values, allowed: readonly string[] = []): void {
  const isObjectOrList = (value: unknown) => typeof value === 'object' && value !== null;
  const wrong = Object.keys(values).find(
    (field) => !allowed.includes(field) && isObjectOrList(values[field]),
  );
  if (wrong) throw invalid(`"${wrong}" precisa ser um texto ou um número.`);
}

const LONGEST_TEXT = 255;
/** The longest text of fields for notes and messages. */
export const LONGEST_NOTE = 2000;
/** How many texts of full length a list or an object may hold. */
const MOST_TEXTS = 20;

/** The links to attached files in a form's answer, which don't count as text. */
const FILE_LINKS = /<a href="[^"]*">[^<]*<\/a><br>/g;

/** Refuses texts that are too long, also inside lists and objects: every phone that lists the record loads them. */
export function refuseLong(values: Values, notes: readonly string[] = []): void {
  for (const [field, value] of Object.entries(values)) {
    const isNote = notes.includes(field);
    const longest = isNote ? LONGEST_NOTE : LONGEST_TEXT;
    for (const text of textsIn(value)) {
      const counted = isNote ? text.replace(FILE_LINKS, '') : text;
      if (counted.length > longest)
        throw invalid(`O texto "${counted.slice(0, 20)}…" tem mais de ${longest} caracteres.`);
    }
    if (JSON.stringify(value ?? null).length > MOST_TEXTS * longest)
      throw invalid(`"${field}" é grande demais.`);
  }
}

/** The memory that each value takes besides its text. Without it, thousands of empty lists would count as nothing. */
const BYTES_PER_VALUE = 64;

/** About how many bytes of memory a value takes. */
export function sizeOf(value: unknown): number {
  if (typeof value === 'string') return BYTES_PER_VALUE + Buffer.byteLength(value);
  if (typeof value !== 'object' || value === null) return BYTES_PER_VALUE;
  return Object.entries(value).reduce(
    (size, [name, part]) => size + name.length + sizeOf(part),
    BYTES_PER_VALUE,
  );
}

function textsIn(value: unknown): string[] {
  if (typeof value === 'string') return [value];
  return typeof value === 'object' && value ? Object.values(value).flatMap(textsIn) : [];
}
