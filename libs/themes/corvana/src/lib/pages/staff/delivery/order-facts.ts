import {
  DestroyRef,
  effect,
  inject,
  signal,
  untracked,
  type Signal,
  type WritableSignal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OrderModel } from '@qov/plugins/store';
import { EMPTY, map, type Observable } from 'rxjs';
import type { BoxCounts } from './services/delivery-facts.service';
import { DeliveryHelperService } from './services/delivery-helper.service';
import type { Point } from './services/places';

type Facts<T> = WritableSignal<ReadonlyMap<string, T>>;

/** For a page: asks the same of each of its orders as it comes, and keeps the answers. */
function learnt<T>(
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

/** The points of the orders' addresses, by the id of the address. */
export function orderPoints(orders: () => readonly OrderModel[]): Facts<Point> {
  const helper = inject(DeliveryHelperService);
  return learnt(orders, ({ shipping_address: address }) =>
    address ? helper.getCoordinates(address).pipe(map((point) => [address.id, point])) : EMPTY,
  );
}

/** The boxes of the orders that have some, by the id of the order. */
export function orderBoxes(orders: () => readonly OrderModel[]): Facts<BoxCounts> {
  const helper = inject(DeliveryHelperService);
  return learnt(orders, (order) => helper.getBoxes(order).pipe(map((counts) => [order.id, counts])));
}

/** For a page: where the phone is, asked anew whenever `occasion` changes; unknown until it has answered. */
export function phonePlace(occasion: () => unknown): Signal<Point | undefined> {
  const helper = inject(DeliveryHelperService);
  const place = signal<Point | undefined>(undefined);
  effect(() => {
    occasion();
    untracked(() => void helper.getDeviceLocation().then((point) => place.set(point)));
  });
  return place.asReadonly();
}
