import { formatISO, parseISO } from 'date-fns';

/** Turns an attribute between what the server sends and what the app reads. */
export interface Converter {
  read(sent: unknown): unknown;
  /** `before` is what the server sent last, so that the written value can keep its format. */
  write(value: unknown, before: unknown): unknown;
}

const DAY = /^\d{4}-\d{2}-\d{2}$/;

/** Dates. One without a time is a local day, whatever zone the phone is in. */
export const date: Converter = {
  read(sent) {
    if (typeof sent !== 'string') return sent;
    const read = parseISO(sent);
    return Number.isNaN(read.getTime()) ? sent : read;
  },
  write(value, before) {
    if (!(value instanceof Date) || Number.isNaN(value.getTime())) return value;
    if (typeof before === 'string' && date.read(before)?.valueOf() === value.valueOf()) return before;
    return typeof before === 'string' && DAY.test(before)
      ? formatISO(value, { representation: 'date' })
      : value.toISOString();
  },
};
