import { formatISO, parseISO } from 'date-fns';

/** Turns an attribute between what the server sends and what the app reads. */
export interface Converter {
  read(sent: unknown): unknown;
  /** `before` is what the server sent last, so that the written value can keep its format. */
  write(value: unknown, before: unknown): unknown;
}

const DAY = /^\d{4}-\d{2}-\d{2}$/;

/** The days that were read: their text, and the moment at which they began in the phone's time zone of then. */
const daysRead = new WeakMap<Date, { sent: string; start: number }>();

/** Moves a day that was read to its midnight in the phone's present time zone: it is a calendar date, no moment. */
export function followZone(value: unknown): void {
  const day = value instanceof Date && daysRead.get(value);
  if (!day || +value !== day.start || !value.getHours()) return;
  day.start = value.setTime(+parseISO(day.sent));
}

/** Dates. One without a time is a local day, whatever zone the phone is in. */
export const date: Converter = {
  read(sent) {
    if (typeof sent !== 'string') return sent;
    const read = parseISO(sent);
    if (Number.isNaN(read.getTime())) return sent;
    if (DAY.test(sent)) daysRead.set(read, { sent, start: +read });
    return read;
  },
  write(value, before) {
    if (!(value instanceof Date) || Number.isNaN(value.getTime())) return value;
    if (typeof before === 'string' && date.read(before)?.valueOf() === value.valueOf()) return before;
    return typeof before === 'string' && DAY.test(before)
      ? formatISO(value, { representation: 'date' })
      : value.toISOString();
  },
};
