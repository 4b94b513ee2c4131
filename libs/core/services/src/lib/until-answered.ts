import type { WritableSignal } from '@angular/core';
import { whyFailed } from '@qov/core/data';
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

const LONGEST_WAIT_MS = 30_000;
/** After this many failed attempts, screens tell the customer of the failure. */
const FAILURES_UNTIL_SHOWN = 3;

const retryNow = new Subject<void>();

/** Repeats the failed requests of every `untilAnswered` now, as when a customer taps a retry button. */
export const askAgainNow = () => retryNow.next();

/** For `untilAnswered`: doesn't repeat a request that the server has refused, nor after an error of the app itself. */
export function unlessRefused(failure: unknown): boolean {
  const { status, isRefused } = whyFailed(failure);
  return status >= 0 && !isRefused;
}

/**
 * Repeats a failed request after growing waits, and at once when the phone's connection returns. A failure for
 * which `mayPass` is false ends the stream. `isFailing` is true from the third failure until the next answer or
 * `askAgainNow`.
 */
export function untilAnswered<T>(
  mayPass: (failure: unknown) => boolean = () => true,
  isFailing?: WritableSignal<boolean>,
): MonoTypeOperatorFunction<T> {
  const clearFailing = () => isFailing?.set(false);
  return (request) =>
    defer(() => {
      clearFailing();
      return request.pipe(
        tap(clearFailing),
        retry({
          delay: (failure: unknown, attempt) => {
            if (!mayPass(failure)) return throwError(() => failure);
            isFailing?.set(attempt >= FAILURES_UNTIL_SHOWN);
            return race(
              timer(Math.min(1000 * 2 ** (attempt - 1), LONGEST_WAIT_MS)),
              fromEvent(window, 'online'),
              retryNow.pipe(tap(clearFailing)),
            );
          },
        }),
      );
    });
}
