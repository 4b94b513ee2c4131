import { fromEvent, race, retry, throwError, timer, type MonoTypeOperatorFunction } from 'rxjs';

const LONGEST_WAIT = 30_000;

/**
 * Repeats a failed reading with growing waits, and at once when the phone's connection returns. A failure
 * that will not pass, where the reader can tell one, ends it.
 */
export function untilAnswered<T>(
  mayPass: (failure: unknown) => boolean = () => true,
): MonoTypeOperatorFunction<T> {
  return (reading) =>
    reading.pipe(
      retry({
        delay: (failure: unknown, attempt) =>
          mayPass(failure)
            ? race(timer(Math.min(1000 * 2 ** (attempt - 1), LONGEST_WAIT)), fromEvent(window, 'online'))
            : throwError(() => failure),
      }),
    );
}
