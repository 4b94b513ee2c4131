import { inject, Injectable } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import {
  BehaviorSubject,
  bufferCount,
  catchError,
  concatMap,
  EMPTY,
  filter,
  finalize,
  first,
  from,
  map,
  of,
  shareReplay,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import { InventoryModel } from '../models/Inventory.model';
import type { ProductModel } from '../models/Product.model';
import { ShoppingCartService } from './shopping-cart.service';

const STOCK_LIFETIME_MS = 90 * 60_000;

/** Requests for single products at a time: a browser may open only six connections, and taps need some. */
const MOST_AT_ONCE = 4;

/** A server may also fail where it does not know a filter: after so many failures, ask it for single products. */
const MOST_FAILED_ANSWERS = 2;

/** Products in one request: a list that was scrolled far down has hundreds, too many ids for a URL. */
const MOST_TOGETHER = 50;

type StockRecord = InventoryModel | undefined;

interface Entry {
  stock: Observable<StockRecord>;
  /** The answer, which all cards of the product show. */
  record?: StockRecord;
  /** When the answer came, to tell its age: a timer would stand still while the phone sleeps. */
  since?: number;
}

const shared = <T>() => shareReplay<T>({ bufferSize: 1, refCount: true });

/** A product's stock and prices in the chosen store, asked once for all its cards. */
@Injectable({ providedIn: 'root' })
export class InventoryService {
  private readonly cart = inject(ShoppingCartService);
  private readonly store = inject(BrevaneDataStore);
  private readonly cache = new Map<string, Entry>();
  private readonly running = new BehaviorSubject(0);
  /** False once the server has not answered a request for many products as asked. */
  private canAskTogether = true;

  constructor() {
    this.cart.cartWarehouseChanged.subscribe((hasChanged) => {
      if (!hasChanged) return;
      this.cache.clear();
      for (const { product } of this.cart.getCart()?.items ?? [])
        if (product?.inventory?.length && !product.getSingleInventory(this.cart.getWarehouseId()))
          this.keep(product, this.comingWithCart(product));
    });
  }

  /** Undefined where the store does not sell the product. Waits for a store, and for the network. */
  getInventory(product: ProductModel): Observable<StockRecord> {
    return this.known(product) ?? this.keep(product, this.find(product));
  }

  /**
   * One request for the stock of all products of a list, sent when the first card or the caller subscribes. Not every
   * server has the filter for it; then each card's `getInventory` requests its own product.
   */
  askTogether(products: ProductModel[]): Observable<unknown> {
    // Also products whose answer is still missing: when a new list removes their card, its request is cancelled.
    const unknown = products.filter((product) => !this.cache.get(product.id)?.since || !this.known(product));
    if (!unknown.length || !this.canAskTogether) return EMPTY;
    const records = this.inStore((store) => this.findAll(unknown, store)).pipe(shared());
    for (const product of unknown) {
      const reading = records.pipe(
        switchMap((found) => (found ? of(found.get(product.id)) : this.find(product))),
      );
      this.keep(product, reading);
    }
    return records;
  }

  /**
   * Reads stock and prices of shown products again, and changes the records in place, so that no card is drawn anew.
   * Where the server lacks the filter for many products, nothing changes.
   */
  renew(products: ProductModel[]): Observable<unknown> {
    const store = this.cart.getWarehouseId();
    return from(store ? products : []).pipe(
      bufferCount(MOST_TOGETHER),
      concatMap((group) => (this.canAskTogether ? this.findAll(group, store!) : EMPTY)),
      // The customer may have changed the store meanwhile.
      filter(() => store === this.cart.getWarehouseId()),
      tap((found) => {
        for (const product of products) {
          const now = found?.get(product.id);
          if (now) this.replace(product, now);
        }
      }),
    );
  }

  private replace(product: ProductModel, now: InventoryModel): void {
    const shown = product.getSingleInventory();
    const shared = this.cache.get(product.id)?.record ?? shown ?? now;
    const fields = [...now.getAttributeMetada().keys()] as (keyof InventoryModel & string)[];
    for (const record of new Set([shown, shared])) record?.takeOver(now, fields);
    this.keep(product, of(shared)).subscribe();
  }

  /** Like `getInventory`, and again after every change of the store. */
  followInventory(product: ProductModel): Observable<StockRecord> {
    return this.cart.cartWarehouseChanged.pipe(
      filter((hasChanged, index) => hasChanged || index === 0),
      switchMap(() => this.getInventory(product)),
    );
  }

  private known(product: ProductModel): Observable<StockRecord> | undefined {
    const entry = this.cache.get(product.id);
    return entry && Date.now() - (entry.since ?? Date.now()) <= STOCK_LIFETIME_MS ? entry.stock : undefined;
  }

  private keep(product: ProductModel, reading: Observable<StockRecord>): Observable<StockRecord> {
    const entry: Entry = {
      stock: reading.pipe(
        tap((record) => Object.assign(entry, { record, since: Date.now() })),
        shared(),
      ),
    };
    this.cache.set(product.id, entry);
    return entry.stock;
  }

  private inStore<T>(read: (store: string) => Observable<T>): Observable<T> {
    return this.cart.cartChanges.pipe(
      map(() => this.cart.getWarehouseId()),
      first((store) => store !== undefined),
      switchMap((store) => read(store)),
    );
  }

  /** The stock of a product whose line came with another store's: after a change of store, lines are read again. */
  private comingWithCart(product: ProductModel): Observable<StockRecord> {
    return this.cart.cartItemsChanges.pipe(
      map((lines) => lines.find((line) => line.product?.id === product.id)?.product),
      first((now) => now !== product),
      switchMap((now) => this.find(now ?? product)),
    );
  }

  /** The records by product; undefined where the server refuses the filter, ignores it or leaves out the products. */
  private findAll(
    products: ProductModel[],
    store: string,
  ): Observable<Map<string | undefined, InventoryModel> | undefined> {
    const ids = products.map(({ id }) => id);
    const query = {
      include: 'warehouse',
      page: { size: ids.length },
      filter: { product__id__in: ids, warehouse__id: store },
    };
    let failures = 0;
    return this.store.findAll(InventoryModel, query).pipe(
      untilAnswered(
        (failure) =>
          !refusesFilter(failure) && (whyFailed(failure).hasNoAnswer || ++failures < MOST_FAILED_ANSWERS),
      ),
      map((result) => {
        const found = new Map(result.getModels().map((record) => [record.product?.id, record]));
        return [...found.keys()].every((id) => ids.includes(id!)) ? found : undefined;
      }),
      tap({
        next: (found) => (this.canAskTogether &&= found !== undefined),
        // After an outage, the next list is one request again.
        error: (failure) => (this.canAskTogether &&= !refusesFilter(failure)),
      }),
      catchError(() => of(undefined)),
    );
  }

  private find(product: ProductModel): Observable<StockRecord> {
    return this.inStore((store) => {
      const held = product.getSingleInventory(store);
      if (held) return of(held);
      // `product.getInventory` requests nothing if the product has stock records, even those of other stores.
      product.inventory = undefined;
      return this.inTurn(product.getInventory(store)).pipe(
        untilAnswered(),
        map((records) => records.find((record) => record.warehouse?.id === store)),
      );
    });
  }

  /** Starts the request when fewer than `MOST_AT_ONCE` are running. */
  private inTurn<T>(request: Observable<T>): Observable<T> {
    return this.running.pipe(
      first(() => this.running.value < MOST_AT_ONCE),
      switchMap(() => {
        this.running.next(this.running.value + 1);
        return request.pipe(finalize(() => this.running.next(this.running.value - 1)));
      }),
    );
  }
}

/** A 401 refuses the token, not the filter. */
function refusesFilter(failure: unknown): boolean {
  const { isRefused, isSignedOut } = whyFailed(failure);
  return isRefused && !isSignedOut;
}
