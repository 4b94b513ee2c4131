import { fromEvent, race, retry, Subject, throwError, timer, type MonoTypeOperatorFunction } from 'rxjs';

const LONGEST_WAIT = 30_000;

const impatience = new Subject<void>();

/** Ends the waits of all readings that are being repeated: the customer wants to know now. */
export const askAgainNow = () => impatience.next();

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
            ? race(
                timer(Math.min(1000 * 2 ** (attempt - 1), LONGEST_WAIT)),
                fromEvent(window, 'online'),
                impatience,
              )
            : throwError(() => failure),
      }),
    );
}
