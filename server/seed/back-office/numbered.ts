/*
 * Turns plain records into rows with text ids and shared timestamps, which a record's own fields
 * override.
 */
import type { Row } from '../../world.ts';

const TIMESTAMPS = { created: '2025-03-02T12:00:00.000Z', updated: '2025-08-21T17:30:00.000Z' };

/** Records with ids from `first` on. */
export const numbered = (records: Record<string, unknown>[], first = 1): Row[] =>
  records.map((record, at) => ({ id: String(first + at), ...TIMESTAMPS, ...record }));
