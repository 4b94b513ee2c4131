import { DestroyRef, inject, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { QueryResult } from '@qov/core/data';
import { whenIdle } from '@qov/core/services';
import { InventoryService, ShoppingCartService, type ProductModel } from '@qov/plugins/store';
import { delayWhen, map, Observable, of, switchMap, tap } from 'rxjs';
import { pagedList, type PagedList } from '../../kit';
import type { Sorting } from '../product-sort/product-sort.component';
import { keepPricesFresh } from './keep-prices-fresh';

/** The query parameters of every request for a page of products. */
export interface ProductPage {
  page: { size: number; number: number };
  /** Null leaves the sort order to the server. */
  sort: string | null;
}

interface Options<Kind> {
  /** The number of products in a page. */
  size?: number;
  /** The parameters of the list. A new value reloads the list; undefined lets it wait. */
  params?: () => Kind | undefined;
  read: (page: ProductPage, params: Kind) => Observable<QueryResult<ProductModel>>;
}

export interface ProductList {
  readonly products: PagedList<ProductModel>;
  /** The current sort order; undefined while the server decides. */
  readonly sorting: Signal<Sorting | undefined>;
  /** Applies the sort order that the customer has picked; undefined changes nothing. */
  sortBy: (sorting?: Sorting) => void;
}

const idle = new Observable<void>((subscriber) =>
  whenIdle(
    () => {
      subscriber.next();
      subscriber.complete();
    },
    { atLatest: 100 },
  ),
);

/**
 * Products of the chosen store for a page of the shop, sorted as the customer picks. The list starts
 * anew for another sort order or store, also where that was chosen on a page over this one.
 */
export function productList<Kind = true>({ size = 16, params, read }: Options<Kind>): ProductList {
  const cart = inject(ShoppingCartService);
  const stock = inject(InventoryService);
  const destroyRef = inject(DestroyRef);
  const store = toSignal(cart.cartChanges.pipe(map(() => cart.getWarehouseId())), {
    initialValue: cart.getWarehouseId(),
  });
  const sorting = signal<Sorting | undefined>(undefined);
  const products = pagedList({
    params: () => {
      const [kind, order] = [params ? params() : (true as Kind), { store: store(), sort: sorting() ?? null }];
      return kind === undefined ? undefined : { kind, ...order };
    },
    read: (number, { kind, sort }) =>
      read({ page: { size, number }, sort }, kind).pipe(
        // Further pages load while the customer scrolls: they wait until the browser is idle.
        delayWhen(() => (number > 1 ? idle : of(true))),
        tap((page) => {
          const records = stock.askTogether(page.getModels());
          // Request the stock later: on a slow phone, drawing the first card already takes a whole frame.
          idle
            .pipe(
              switchMap(() => records),
              takeUntilDestroyed(destroyRef),
            )
            // `askTogether` repeats failed requests. Any other error also reaches the cards.
            .subscribe({ error: () => undefined });
        }),
      ),
  });
  keepPricesFresh(() => (products.hasValue() ? products.value() : []));
  const sortBy = (picked?: Sorting) => {
    if (picked) sorting.set(picked === 'clear' ? undefined : picked);
  };
  return { products, sorting, sortBy };
}
