import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { BoxModel, type BoxKind, type OrderModel } from '@qov/plugins/store';
import { catchError, EMPTY, map, switchMap, type Observable } from 'rxjs';
import { factsByOrder, type Facts } from './facts-by-order';

/** How many boxes of each kind an order has. */
export type BoxCounts = Record<BoxKind, number>;

/** Reads how many boxes an order was packed into. */
@Injectable({ providedIn: 'root' })
export class OrderBoxes {
  private readonly store = inject(BrevaneDataStore);

  /** Emits nothing for an order without boxes, and when the request fails. */
  count({ id }: Pick<OrderModel, 'id'>): Observable<BoxCounts> {
    return this.store.findAll(BoxModel, { filter: { order__id: id } }).pipe(
      switchMap((answer) => answer.getModels().slice(0, 1)),
      map(({ total_regular = 0, total_fragile = 0, total_frozen = 0 }) => ({
        regular: total_regular,
        fragile: total_fragile,
        frozen: total_frozen,
      })),
      catchError(() => EMPTY),
    );
  }
}

/** For a page: the box counts of its orders, by order id. An order without boxes has no entry. */
export function orderBoxes(orders: () => readonly OrderModel[]): Facts<BoxCounts> {
  const boxes = inject(OrderBoxes);
  return factsByOrder(orders, (order) => boxes.count(order).pipe(map((counts) => [order.id, counts])));
}
