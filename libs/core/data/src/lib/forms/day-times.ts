import { sameContent } from '../fields/content';
import { date } from '../fields/converters';

/** Sets the time of a picked day, in the time zone of the browser. */
const dayAt =
  (...time: [hours: number, minutes: number, seconds: number]) =>
  (value: unknown): unknown => {
    const day = date.read(value);
    return day instanceof Date ? new Date(new Date(day).setHours(...time, 0)) : value;
  };

export const dayStart = dayAt(0, 0, 0);
export const dayEnd = dayAt(23, 59, 59);

/** Keeps the time that a record came with. A day that was picked without a time lasts until its end. */
export const dayEndUnlessTimed = (value: unknown): unknown =>
  sameContent(dayStart(value), date.read(value)) ? dayEnd(value) : value;
