import { effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { AbstractModel, ModelClass, Query } from '@qov/core/data';
import { BrevaneDataStore, unlessRefused, untilAnswered } from '@qov/core/services';
import { filter } from 'rxjs';
import { customerId } from './customer';
import { pageVisits } from './page-visits';
import { pagedList, type PagedList } from './paged-list';
import { presence } from './presence';

/**
 * The customer's own records of one kind, for the page that lists them. Each visit reads them again. When a signal
 * that `queryFor` reads changes, such as the text of a search, the list starts anew.
 */
export function ownList<T extends AbstractModel>(
  model: ModelClass<T>,
  queryFor: (customer: string) => Query,
): PagedList<T, Query> {
  const store = inject(BrevaneDataStore);
  const visits = pageVisits();
  const isHere = presence();
  const customer = customerId();
  const list: PagedList<T, Query> = pagedList({
    params: () => {
      const id = customer();
      return id === undefined ? undefined : queryFor(id);
    },
    read: (number, query: Query) => {
      const reading = store.findAll(model, { ...query, page: { ...query.page, number } });
      // A shown list may lack a change that the customer has just made: after a network or server failure, the
      // request is repeated until it succeeds.
      return list.hasValue() ? reading.pipe(untilAnswered(unlessRefused)) : reading;
    },
  });
  effect(() => {
    if (visits() > 1) untracked(() => void list.refresh());
  });
  // The customer may come back from a form that is still saving: the list then lacks the change until it is read
  // again.
  store.writes
    .pipe(
      filter((written) => written === model && isHere()),
      takeUntilDestroyed(),
    )
    .subscribe(() => void list.refresh());
  return list;
}
