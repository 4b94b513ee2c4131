import { effect, linkedSignal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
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

/**
 * What a page reads from the server: when it opens, and again at each later visit. What the customer sees
 * stays while that goes on, and also when it fails.
 */
export function loadOnVisit<T>(read: () => Observable<T>): Loadable<T> {
  const resource = rxResource({ stream: read });
  const visits = pageVisits();
  effect(() => {
    if (visits() > 1) untracked(() => resource.reload());
  });
  const shown = linkedSignal<T[], T[]>({
    source: () => (resource.hasValue() ? [resource.value()] : []),
    computation: (now, before) => (now.length ? now : (before?.value ?? [])),
  });
  return {
    hasValue: () => shown().length > 0,
    value: () => shown()[0],
    error: () => (shown().length ? undefined : resource.error()),
    reload: () => resource.reload(),
  };
}
