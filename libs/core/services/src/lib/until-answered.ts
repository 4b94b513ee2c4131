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

const LONGEST_WAIT = 30_000;
/** After so many tries a customer who waits wants to be told. */
const PATIENCE = 3;

const impatience = new Subject<void>();

/** Ends the waits of all readings that are being repeated: the customer wants to know now. */
export const askAgainNow = () => impatience.next();

const TOO_SLOW = 408;
const TOO_MANY = 429;

/** Sign-in services hand on the failure of the request itself. */
const isFailedRequest = (failure: unknown) =>
  failure instanceof ErrorResponse || failure instanceof HttpErrorResponse;

/** Whether a status says that the server has looked at what it was sent, and does not take it. */
export const refuses = (status = 0) =>
  status >= 400 && status < 500 && ![TOO_SLOW, TOO_MANY].includes(status);

export const isRefusal = (failure: unknown) => isFailedRequest(failure) && refuses(failure.status);

/** The network or the server failed, which says nothing of what was asked for. */
export const isPassing = (failure: unknown) => isFailedRequest(failure) && !isRefusal(failure);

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
