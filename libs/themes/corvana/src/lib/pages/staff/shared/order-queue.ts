import { computed, effect, inject, untracked } from '@angular/core';
import type { Query } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderModel, type OrderStepSlug } from '@qov/plugins/store';
import { map, retry, shareReplay, switchMap, type Observable } from 'rxjs';
import { pagedList, pageVisits, type Loadable, type PagedList } from '../../../kit';
import { isCancelled } from './cancelled-orders';
import { OrderSteps } from './order-steps.service';

interface Options {
  step: OrderStepSlug;
  /** Fields and filters of the request. While undefined, the list waits; a change reloads it. */
  query(): Query | undefined;
  /** Orders for which this is false have been taken: they are not shown. */
  isWaiting?(order: OrderModel): boolean;
  /** Sorts the list; by default the earliest booking slot comes first. */
  sort?(orders: OrderModel[]): OrderModel[];
}

/** The orders of one step that wait for somebody of the staff. */
export interface OrderQueue extends Loadable<OrderModel[]> {
  /** For `qov-more`. */
  pages: PagedList<OrderModel, Query>;
  /** Loads the list again from its first page. Resolves when that page has loaded or failed. */
  refresh(): Promise<void>;
}

/** Sorts orders by the start of their booking slot, the earliest first; those without a slot come last. */
export function bySlot(orders: readonly OrderModel[]): OrderModel[] {
  const startOf = ({ booking_slot }: OrderModel) => booking_slot?.datetime_start ?? Infinity;
  return [...orders].sort((a, b) => (startOf(a) === startOf(b) ? 0 : startOf(a) - startOf(b)));
}

/** For a page. Each visit reads the list anew, since other staff take orders from it, too. */
export function orderQueue({ step, query, isWaiting = () => true, sort = bySlot }: Options): OrderQueue {
  const store = inject(BrevaneDataStore);
  const steps = inject(OrderSteps);
  const visits = pageVisits();
  let stepId: Observable<string>;

  const pages = pagedList({
    params: query,
    read: (number, { filter, page, ...rest }: Query) => {
      if (number === 1)
        stepId = steps.find(step).pipe(
          map(({ id }) => id),
          shareReplay(1),
        );
      return stepId.pipe(
        switchMap((id) =>
          store.findAll(OrderModel, {
            ...rest,
            filter: { step__id__in: id, ...filter },
            page: { size: 10, ...page, number },
          }),
        ),
        retry(3),
      );
    },
  });
  effect(() => {
    // `refresh` keeps the list if it fails: a phone that has just been unlocked is often offline for a moment.
    if (visits() > 1) untracked(() => query() && void pages.refresh());
  });
  const isShown = (order: OrderModel) => isWaiting(order) && !isCancelled(order);
  const waiting = computed(() => (pages.hasValue() ? sort(pages.value().filter(isShown)) : []));
  const hasValue = () => waiting().length > 0 || pages.isComplete();
  // Loads the next page when all orders so far are taken: an empty list can't be scrolled to ask for it.
  effect(() => {
    if (pages.hasValue() && !hasValue() && !pages.isLoading() && !pages.moreError())
      untracked(() => void pages.more());
  });
  return {
    pages,
    hasValue,
    value: waiting,
    error: () => (hasValue() ? undefined : (pages.error() ?? pages.moreError())),
    reload: () => pages.more(),
    refresh: () => pages.start(query()!),
  };
}
