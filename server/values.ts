import { invalid } from './refusal.ts';

/** Attributes and links by name, as a request brings them or a record holds them. */
export type Values = Record<string, unknown>;

export const isObject = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Drops what a caller has no say in. */
export function keepOnly(values: Values, fields: readonly string[]): void {
  for (const field of Object.keys(values)) if (!fields.includes(field)) delete values[field];
}

/** These fields of a record alone, as far as it has them. */
export const pick = (values: Values, fields: readonly string[]): Values =>
  Object.fromEntries(
    fields.filter((field) => Object.hasOwn(values, field)).map((field) => [field, values[field]]),
  );

/** The ids that a link holds, of one record or of many. */
export const idsIn = (link: unknown): string[] => [(link ?? []) as string | string[]].flat();

const DEEPEST = 50;

/**
 * Refuses what would bring the server down later, when it stands in a record: objects nested so deep that
 * they cannot be written, and those that cannot be read as a text.
 */
export function refuseHarmful(value: unknown, levels = DEEPEST): void {
  if (typeof value !== 'object' || value === null) return;
  if (!levels || Object.hasOwn(value, 'toString')) throw invalid('O corpo tem uma forma que não é aceita.');
  for (const part of Object.values(value)) refuseHarmful(part, levels - 1);
}
