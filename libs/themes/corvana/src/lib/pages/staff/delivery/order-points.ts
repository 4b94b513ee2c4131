import { effect, inject, signal, untracked, type Signal } from '@angular/core';
import type { OrderModel } from '@qov/plugins/store';
import { EMPTY, map } from 'rxjs';
import { factsByOrder, type Facts } from '../shared';
import { DeliveryHelperService } from './services/delivery-helper.service';
import type { Point } from './services/places';

/** The coordinates of the orders' addresses, by address id. */
export function orderPoints(orders: () => readonly OrderModel[]): Facts<Point> {
  const helper = inject(DeliveryHelperService);
  return factsByOrder(orders, ({ shipping_address: address }) =>
    address ? helper.getCoordinates(address).pipe(map((point) => [address.id, point])) : EMPTY,
  );
}

/** For a page: where the phone is, undefined until known. Located again whenever a signal that `trigger` reads changes. */
export function deviceLocation(trigger?: () => unknown): Signal<Point | undefined> {
  const helper = inject(DeliveryHelperService);
  const location = signal<Point | undefined>(undefined);
  effect(() => {
    trigger?.();
    untracked(() => void helper.getDeviceLocation().then((point) => location.set(point)));
  });
  return location.asReadonly();
}
