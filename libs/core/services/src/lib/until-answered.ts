import { fromEvent, race, retry, timer, type MonoTypeOperatorFunction } from 'rxjs';

const LONGEST_WAIT = 30_000;

/** Repeats a failed reading with growing waits, and at once when the phone's connection returns. */
export function untilAnswered<T>(): MonoTypeOperatorFunction<T> {
  return (reading) =>
    reading.pipe(
      retry({
        delay: (_failure, attempt) =>
          race(timer(Math.min(1000 * 2 ** (attempt - 1), LONGEST_WAIT)), fromEvent(window, 'online')),
      }),
    );
}
