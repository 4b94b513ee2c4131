import {
  afterNextRender,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  signal,
  type Signal,
} from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { Query } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig, untilAnswered } from '@qov/core/services';
import { defer, filter, map, switchMap, tap, timer, type Observable } from 'rxjs';
import { ProductModel } from '../../data/models/Product.model';
import { InventoryService } from '../../data/services/inventory.service';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';

/** Milliseconds for which the network belongs to what the customer sees first. */
export const HEAD_START = 1500;

/** How long a new customer's store may take before he is told. */
const PATIENCE = 8000;

/** Whether the component's element has been in sight or less than a screen away: from the start on, or by scrolling. */
export function nearScreen(): Signal<false | 'at first' | 'later'> {
  const isNear = signal<false | 'at first' | 'later'>(false);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const ending = inject(DestroyRef);
  const watch = () => {
    const watcher = new IntersectionObserver(
      (sights) => {
        if (!sights.some((sight) => sight.isIntersecting)) return;
        isNear.set('later');
        watcher.disconnect();
      },
      { scrollMargin: '100%' },
    );
    watcher.observe(element);
    ending.onDestroy(() => watcher.disconnect());
  };
  afterNextRender({
    read: () => {
      if (element.getBoundingClientRect().top < innerHeight) return isNear.set('at first');
      const pause = setTimeout(watch, HEAD_START);
      ending.onDestroy(() => clearTimeout(pause));
    },
  });
  return isNear;
}

/** A part of the shop's pages that shows what the chosen store has. */
@Directive({
  // On the tag it is the widget's heading, not a hint that pops up.
  host: { '[attr.title]': 'null' },
})
export abstract class StoreWidget {
  protected readonly store = inject(BrevaneDataStore);
  private readonly config = inject(QOVConfig);
  private readonly cart = inject(ShoppingCartService);
  private readonly stock = inject(InventoryService);

  /** What lies further down the page leaves the network to what the customer sees. */
  protected readonly isNear = nearScreen();
  /** The phone remembers the store before the cart is here. */
  private readonly storeId = toSignal(this.cart.cartChanges.pipe(map(() => this.cart.getWarehouseId())), {
    initialValue: this.cart.getWarehouseId(),
  });

  /** A page below /home keeps its links there, and with them its way back. */
  private readonly group = inject(Router).url.split(/[/?#]/)[1] === 'home' ? 'home' : 'shopping';
  readonly baseCategoryUrl = `/${this.group}/category/`;
  readonly baseCatalogUrl = `/${this.group}/catalog`;

  /** The list, or the store that it is of, has been asked for in vain for a while, and still is. */
  protected readonly isFailing = signal(false);

  constructor() {
    timer(PATIENCE)
      .pipe(
        filter(() => !this.storeId()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isFailing.set(true));
  }

  /** A list of the chosen store, read anew for every other one; null until an answer is here. */
  protected listOfStore<T>(read: () => Observable<T[]>): Signal<T[] | null> {
    const list = rxResource({
      params: () => (this.isNear() ? this.storeId() : undefined),
      stream: () => defer(read).pipe(untilAnswered(undefined, this.isFailing)),
    });
    return computed(() => list.value() ?? null);
  }

  /** The first products that the store sells, with what their cards need to begin. */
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
        // The first card sends the request for all of them.
        tap((products) => this.stock.askTogether(products)),
      );
  }

  /** The same without products of which the shop holds back its last pieces. */
  protected readWellStocked(size: number, filter: Query['filter']): Observable<ProductModel[]> {
    return defer(() => this.config.getCoreConfig('store_manager_config')).pipe(
      switchMap(({ minimum_stock_to_sell }) =>
        this.readProducts(size, filter, Number(minimum_stock_to_sell) || null),
      ),
    );
  }
}
