import type { WritableSignal } from '@angular/core';
import {
  defer,
  fromEvent,
  race,
  retry,
  Subject,
  tap,
  throwError,
  timer,
  type MonoTypeOperatorFunction,
} from 'rxjs';

const LONGEST_WAIT = 30_000;
/** After so many tries a customer who waits wants to be told. */
const PATIENCE = 3;

const impatience = new Subject<void>();

/** Ends the waits of all readings that are being repeated: the customer wants to know now. */
export const askAgainNow = () => impatience.next();

/**
 * Repeats a failed reading with growing waits, and at once when the phone's connection returns. A failure
 * that will not pass, where the reader can tell one, ends it. `isFailing` is true while it goes on in vain.
 */
export function untilAnswered<T>(
  mayPass: (failure: unknown) => boolean = () => true,
  isFailing?: WritableSignal<boolean>,
): MonoTypeOperatorFunction<T> {
  const hope = () => isFailing?.set(false);
  return (reading) =>
    defer(() => {
      hope();
      return reading.pipe(
        tap(hope),
        retry({
          delay: (failure: unknown, attempt) => {
            if (!mayPass(failure)) return throwError(() => failure);
            isFailing?.set(attempt >= PATIENCE);
            return race(
              timer(Math.min(1000 * 2 ** (attempt - 1), LONGEST_WAIT)),
              fromEvent(window, 'online'),
              impatience.pipe(tap(hope)),
            );
          },
        }),
      );
    });
}
