import { DestroyRef, effect, inject, signal, untracked, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OrderModel } from '@qov/plugins/store';
import type { Observable } from 'rxjs';

export type Facts<T> = WritableSignal<ReadonlyMap<string, T>>;

/**
 * For a page: calls `ask` for each order that its list gets, and collects the facts in a map. Its keys are the ids
 * that `ask` emits: the order's id or, for coordinates, the id of the address.
 */
export function factsByOrder<T>(
  orders: () => readonly OrderModel[],
  ask: (order: OrderModel) => Observable<readonly [id: string, fact: T]>,
): Facts<T> {
  const page = inject(DestroyRef);
  const facts: Facts<T> = signal(new Map<string, T>());
  const asked = new WeakSet<OrderModel>();
  effect(() => {
    const fresh = orders().filter((order) => !asked.has(order));
    untracked(() => {
      for (const order of fresh) {
        asked.add(order);
        ask(order)
          .pipe(takeUntilDestroyed(page))
          .subscribe(([id, fact]) => facts.update((known) => new Map(known).set(id, fact)));
      }
    });
  });
  return facts;
}
