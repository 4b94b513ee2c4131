import {
  afterNextRender,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  signal,
  type ResourceRef,
  type Signal,
} from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { Query } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig, untilAnswered } from '@qov/core/services';
import {
  defer,
  endWith,
  filter,
  finalize,
  firstValueFrom,
  ignoreElements,
  map,
  of,
  race,
  Subject,
  switchMap,
  tap,
  timer,
  type Observable,
} from 'rxjs';
import { ProductModel } from '../../data/models/Product.model';
import { InventoryService } from '../../data/services/inventory.service';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';

/** Milliseconds for which content outside the first screen waits, so that the first screen loads alone. */
export const HEAD_START = 1500;

/** How long a new customer's widget waits for a store before it shows that it cannot load. */
const STORE_TIMEOUT_MS = 8000;

/** How long a pulled page waits for its widgets: their requests go on until the network is back. */
const RENEWAL_TIMEOUT_MS = 8000;

/**
 * `at first` if the component's element lies on the first screen. Else `later`, once it is in sight or less than a
 * screen away, but not before `HEAD_START`.
 */
export function nearScreen(): Signal<false | 'at first' | 'later'> {
  const isNear = signal<false | 'at first' | 'later'>(false);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  const watch = () => {
    const watcher = new IntersectionObserver(
      (entries) => {
        if (!entries.some((entry) => entry.isIntersecting)) return;
        isNear.set('later');
        watcher.disconnect();
      },
      { scrollMargin: '100%' },
    );
    watcher.observe(element);
    destroyRef.onDestroy(() => watcher.disconnect());
  };
  afterNextRender({
    read: () => {
      if (element.getBoundingClientRect().top < innerHeight) return isNear.set('at first');
      const pause = setTimeout(watch, HEAD_START);
      destroyRef.onDestroy(() => clearTimeout(pause));
    },
  });
  return isNear;
}

/** Base of the widgets whose content depends on the chosen store. */
@Directive({
  // The input `title` is the widget's heading: as an attribute of the element it would show a tooltip.
  host: { '[attr.title]': 'null' },
})
export abstract class StoreWidget {
  protected readonly store = inject(BrevaneDataStore);
  private readonly config = inject(QOVConfig);
  private readonly cart = inject(ShoppingCartService);
  private readonly stock = inject(InventoryService);

  /** Widgets more than a screen further down load only when the customer scrolls near them. */
  protected readonly isNear = nearScreen();
  /** At first the store that the phone remembers, since the cart may still be loading. */
  private readonly storeId = toSignal(this.cart.cartChanges.pipe(map(() => this.cart.getWarehouseId())), {
    initialValue: this.cart.getWarehouseId(),
  });

  /** Links on a page of the home tab stay in that tab, so that the back button leads back to the page. */
  private readonly group = inject(Router).url.split(/[/?#]/)[1] === 'home' ? 'home' : 'shopping';
  readonly baseCategoryUrl = `/${this.group}/category/`;
  readonly baseCatalogUrl = `/${this.group}/catalog`;

  /** Whether to show that the widget cannot load. Its requests are still repeated. */
  protected readonly isFailing = signal(false);

  private readonly renewals: (() => Promise<void>)[] = [];
  private isRenewing = false;

  constructor() {
    timer(STORE_TIMEOUT_MS)
      .pipe(
        filter(() => !this.storeId()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isFailing.set(true));
  }

  /** A list from the chosen store, read again when the store changes; null until it is loaded. */
  protected listOfStore<T>(read: () => Observable<T[]>): Signal<T[] | null> {
    const ends = new Subject<void>();
    const list: ResourceRef<T[] | undefined> = rxResource({
      params: () => (this.isNear() ? this.storeId() : undefined),
      stream: () =>
        defer(read).pipe(
          // While a list is read again, its former content stays.
          untilAnswered(undefined, list.hasValue() ? undefined : this.isFailing),
          finalize(() => ends.next()),
        ),
    });
    this.renewals.push(async () => {
      if (!list.hasValue()) return;
      const isRead = firstValueFrom(race(ends, timer(RENEWAL_TIMEOUT_MS)));
      list.reload();
      await isRead;
    });
    return computed(() => list.value() ?? null);
  }

  /** Reads what is shown again and replaces it in place. Resolves when it has arrived, or takes long. */
  async renew(): Promise<void> {
    this.isRenewing = true;
    await Promise.all(this.renewals.map((renewal) => renewal()));
    this.isRenewing = false;
  }

  /** The first products in stock at the chosen store, without price and stock: the cards request these. */
  protected readProducts(
    size: number,
    filter: Query['filter'],
    minStock: number | null = null,
  ): Observable<ProductModel[]> {
    return this.store
      .createRecord(ProductModel)
      .getAllForMarket(minStock, null, { size }, filter, null, null, ProductModel.SKELETON_FIELDS_MARKET)
      .pipe(
        map((result) => result.getModels()),
        // The cards that get the new records must find their prices there.
        switchMap((products) =>
          this.isRenewing
            ? this.stock.renew(products).pipe(ignoreElements(), endWith(products))
            : of(products),
        ),
        // One request for the stock of all of them, which the first card sends.
        tap((products) => this.stock.askTogether(products)),
      );
  }

  /** Like `readProducts`, without products whose stock is below the shop's minimum for a sale. */
  protected readWellStocked(size: number, filter: Query['filter']): Observable<ProductModel[]> {
    return defer(() => this.config.getCoreConfig('store_manager_config')).pipe(
      switchMap(({ minimum_stock_to_sell }) =>
        this.readProducts(size, filter, Number(minimum_stock_to_sell) || null),
      ),
    );
  }
}
