import { DestroyRef, effect, inject, linkedSignal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { concat, firstValueFrom, NEVER, Subject, tap, type Observable } from 'rxjs';
import { pageVisits } from './page-visits';

/** Data that a screen loads: a resource of Angular, or one of the kit's. */
export interface Loadable<T> {
  /** Whether there is something to show. Without it, `value` may throw. */
  hasValue(): boolean;
  value(): T;
  /** Why there is nothing to show. */
  error(): unknown;
  reload(): unknown;
}

/** Data that the customer can refresh by pulling the page down. */
interface Refreshable<T> extends Loadable<T> {
  /** Reads the data again. Resolves when that has succeeded or failed. */
  refresh(): Promise<void>;
  /** The error of the last refresh, while the former data is still shown. */
  refreshError(): unknown;
}

/**
 * Data that a page reads from the server when it opens, and again at each later visit. The former data stays
 * meanwhile, and also after a failure, unless `isStillTrue` returns false. It is dropped when `whose` names
 * another user than before.
 */
export function loadOnVisit<T>(
  read: () => Observable<T>,
  isStillTrue?: (shown: T, failure: unknown) => boolean,
  whose?: () => string | undefined,
): Refreshable<T> {
  const loaded = loadOnce(read, isStillTrue, whose);
  const visits = pageVisits();
  effect(() => {
    if (visits() > 1) untracked(() => loaded.reload());
  });
  return loaded;
}

/** Like `loadOnVisit`, but later visits don't read the data again. */
export function loadOnce<T>(
  read: () => Observable<T>,
  isStillTrue: (shown: T, failure: unknown) => boolean = () => true,
  whose: () => string | undefined = () => 'everybody',
): Refreshable<T> {
  // Cancelled reads don't count: `refresh` then waits for the read that has replaced its own.
  const ends = new Subject<void>();
  const end = () => ends.next();
  inject(DestroyRef).onDestroy(end);
  // A `read` that ends without a value has redirected the customer: NEVER keeps the page loading until they leave.
  const resource = rxResource({
    params: whose,
    stream: () => concat(read().pipe(tap({ complete: end, error: end })), NEVER),
  });
  const shown = linkedSignal<{ owner?: string; now: T[] }, T[]>({
    source: () => ({ owner: whose(), now: resource.hasValue() ? [resource.value()] : [] }),
    computation: ({ owner, now }, before) =>
      before && !now.length && before.source.owner === owner ? before.value : now,
  });
  const hasValue = () => shown().length > 0 && isStillTrue(shown()[0] as T, resource.error());
  return {
    hasValue,
    value: () => shown()[0] as T,
    error: () => (hasValue() ? undefined : resource.error()),
    reload: () => resource.reload(),
    refresh: async () => {
      const isRead = firstValueFrom(ends);
      resource.reload();
      await isRead;
      // The resource has the answer a moment after its stream.
      await new Promise((resolve) => setTimeout(resolve));
    },
    refreshError: () => (hasValue() ? resource.error() : undefined),
  };
}
