import { effect, inject, untracked } from '@angular/core';
import type { AbstractModel, ModelClass, Query } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { customerId, pagedList, pageVisits, type PagedList } from '../../kit';

/** The customer's own records of one kind, for the page that lists them. Each visit reads them again. */
export function ownList<T extends AbstractModel>(
  model: ModelClass<T>,
  queryFor: (customer: string) => Query,
): PagedList<T, string> {
  const store = inject(BrevaneDataStore);
  const visits = pageVisits();
  const list = pagedList({
    params: customerId(),
    read: (number, customer: string) => store.findAll(model, { ...queryFor(customer), page: { number } }),
  });
  effect(() => {
    if (visits() > 1) untracked(() => void list.refresh());
  });
  return list;
}
