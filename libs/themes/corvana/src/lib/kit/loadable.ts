import { DestroyRef, effect, inject, linkedSignal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { concat, firstValueFrom, NEVER, Subject, tap, type Observable } from 'rxjs';
import { pageVisits } from './page-visits';

/** Whatever a screen waits for: a resource of the framework, or one of the kit's. */
export interface Loadable<T> {
  /** Whether there is something to show. Without it, `value` may throw. */
  hasValue(): boolean;
  value(): T;
  /** Why there is nothing to show. */
  error(): unknown;
  reload(): unknown;
}

/** What the customer can pull down to see it as it is now. */
interface Refreshable<T> extends Loadable<T> {
  /** Reads it again. Resolves when that has ended, well or not. */
  refresh(): Promise<void>;
  /** Why it could not be read again, while its former state is shown. */
  refreshError(): unknown;
}

/**
 * What a page reads from the server: when it opens, and again at each later visit. What the customer sees
 * stays while that goes on, and also when it fails, unless `isStillTrue` says that it belongs to the past.
 * Where `whose` names somebody else than before, nothing stays.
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

/** The same for a page that keeps to what it has read until it is told to read again. */
export function loadOnce<T>(
  read: () => Observable<T>,
  isStillTrue: (shown: T, failure: unknown) => boolean = () => true,
  whose: () => string | undefined = () => 'everybody',
): Refreshable<T> {
  // Cancelled reads don't count: `refresh` then waits for the read that has replaced its own.
  const ends = new Subject<void>();
  const end = () => ends.next();
  inject(DestroyRef).onDestroy(end);
  // Who reads nothing leads the customer elsewhere: until he is there, the page waits.
  const resource = rxResource({
    params: whose,
    stream: () => concat(read().pipe(tap({ complete: end, error: end })), NEVER),
  });
  const shown = linkedSignal<{ owner?: string; now: T[] }, T[]>({
    source: () => ({ owner: whose(), now: resource.hasValue() ? [resource.value()] : [] }),
    computation: ({ owner, now }, before) =>
      before && !now.length && before.source.owner === owner ? before.value : now,
  });
  const hasValue = () => shown().length > 0 && isStillTrue(shown()[0], resource.error());
  return {
    hasValue,
    value: () => shown()[0],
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
