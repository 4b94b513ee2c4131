import { HttpErrorResponse } from '@angular/common/http';
import type { WritableSignal } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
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

const REQUEST_TIMEOUT = 408;
const TOO_MANY_REQUESTS = 429;

/** Sign-in services pass on the `HttpErrorResponse`; the data store turns it into an `ErrorResponse`. */
function statusOf(failure: unknown): number | undefined {
  const read = failure instanceof HttpErrorResponse ? ErrorResponse.of(failure) : failure;
  return read instanceof ErrorResponse ? read.status : undefined;
}

/** Whether a status means that the server has refused the request, so that repeating it is useless. */
export const refuses = (status = 0) =>
  status >= 400 && status < 500 && ![REQUEST_TIMEOUT, TOO_MANY_REQUESTS].includes(status);

export const isRefusal = (failure: unknown) => refuses(statusOf(failure));

/** Whether the network or the server failed, so that the same request may succeed later. */
export const isPassing = (failure: unknown) => statusOf(failure) !== undefined && !isRefusal(failure);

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
