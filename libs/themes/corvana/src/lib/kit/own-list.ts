import { inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import type { AbstractModel, ModelClass, Query } from '@qov/core/data';
import { BrevaneDataStore, unlessRefused, untilAnswered } from '@qov/core/services';
import { catchError, defer, EMPTY, filter, merge, switchMap } from 'rxjs';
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
  const isHere = presence();
  const customer = customerId();
  const list = pagedList({
    params: () => {
      const id = customer();
      return id === undefined ? undefined : queryFor(id);
    },
    read: (number, query: Query) => store.findAll(model, { ...query, page: { ...query.page, number } }),
  });
  // The customer may come back from a form that is still saving: the list lacks the change until it is read again.
  // After a network or server failure, the request is repeated until it succeeds.
  merge(
    toObservable(pageVisits()).pipe(filter((visits) => visits > 1)),
    store.writes.pipe(filter((written) => written === model && isHere())),
  )
    .pipe(
      switchMap(() =>
        defer(() => refreshed(list)).pipe(
          untilAnswered(unlessRefused),
          catchError(() => EMPTY),
        ),
      ),
      takeUntilDestroyed(),
    )
    .subscribe();
  return list;
}

async function refreshed(list: PagedList<{ id: string }, Query>): Promise<void> {
  await list.refresh();
  if (list.refreshError()) throw list.refreshError();
}
