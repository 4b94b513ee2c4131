import { DestroyRef, effect, inject, signal, untracked, type Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OrderModel } from '@qov/plugins/store';
import type { BoxCounts } from './services/delivery-facts.service';
import { DeliveryHelperService } from './services/delivery-helper.service';
import type { Point } from './services/places';

/** What a page learns little by little of the orders that it shows. */
interface OrderFacts {
  /** The points of their addresses, by the id of the address. */
  points: Signal<ReadonlyMap<string, Point>>;
  /** By the id of the order. Some have none. */
  boxes: Signal<ReadonlyMap<string, BoxCounts>>;
  forget(): void;
}

/** For a page: asks for the place and the boxes of each order as it comes. */
export function orderFacts(orders: () => readonly OrderModel[]): OrderFacts {
  const helper = inject(DeliveryHelperService);
  const page = inject(DestroyRef);
  const points = signal<ReadonlyMap<string, Point>>(new Map());
  const boxes = signal<ReadonlyMap<string, BoxCounts>>(new Map());
  const known = new WeakSet<OrderModel>();

  const learn = (order: OrderModel) => {
    const { id, shipping_address: address } = order;
    known.add(order);
    if (address)
      helper
        .getCoordinates(address)
        .pipe(takeUntilDestroyed(page))
        .subscribe((point) => points.update((all) => new Map(all).set(address.id, point)));
    helper
      .getBoxes(order)
      .pipe(takeUntilDestroyed(page))
      .subscribe((counts) => boxes.update((all) => new Map(all).set(id, counts)));
  };
  effect(() => {
    const fresh = orders().filter((order) => !known.has(order));
    untracked(() => fresh.forEach(learn));
  });
  return {
    points,
    boxes,
    forget: () => {
      points.set(new Map());
      boxes.set(new Map());
    },
  };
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
