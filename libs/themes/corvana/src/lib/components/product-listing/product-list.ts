import { DestroyRef, inject, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { QueryResult } from '@qov/core/data';
import { whenIdle } from '@qov/core/services';
import { InventoryService, ShoppingCartService, type ProductModel } from '@qov/plugins/store';
import { delayWhen, map, Observable, of, switchMap, tap } from 'rxjs';
import { pagedList, type PagedList } from '../../kit';
import type { Sorting } from '../product-sort/product-sort.component';

/** What every request for a page of products names. */
export interface ProductPage {
  page: { size: number; number: number };
  /** Null leaves the order to the server. */
  sort: string | null;
}

interface Options<Kind> {
  /** How many products come at a time. */
  size?: number;
  /** What the list is of. Another answer starts it anew; none yet (undefined) lets it wait. */
  params?: () => Kind | undefined;
  read: (page: ProductPage, params: Kind) => Observable<QueryResult<ProductModel>>;
}

export interface ProductList {
  readonly products: PagedList<ProductModel>;
  /** The order in effect; undefined while the server decides. */
  readonly sorting: Signal<Sorting | undefined>;
  /** Takes what the customer has picked. Nothing leaves the order as it is. */
  sortBy: (sorting?: Sorting) => void;
}

const idle = new Observable<void>((turn) =>
  whenIdle(
    () => {
      turn.next();
      turn.complete();
    },
    { atLatest: 100 },
  ),
);

/**
 * Products of the chosen store for a page of the shop, in the order that the customer picks. The list starts
 * anew for another order or store, also where that was chosen on a page over this one.
 */
export function productList<Kind = true>({ size = 16, params, read }: Options<Kind>): ProductList {
  const cart = inject(ShoppingCartService);
  const stock = inject(InventoryService);
  const end = inject(DestroyRef);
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
        // Later ones come while the customer scrolls.
        delayWhen(() => (number > 1 ? idle : of(true))),
        tap((page) => {
          const records = stock.askTogether(page.getModels());
          // Not with the first card, which takes a slow phone all the time of a frame.
          idle
            .pipe(
              switchMap(() => records),
              takeUntilDestroyed(end),
            )
            // Cards without stock ask by themselves.
            .subscribe({ error: () => undefined });
        }),
      ),
  });
  const sortBy = (picked?: Sorting) => {
    if (picked) sorting.set(picked === 'clear' ? undefined : picked);
  };
  return { products, sorting, sortBy };
}
