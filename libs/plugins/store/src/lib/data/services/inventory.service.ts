import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore, untilAnswered } from '@qov/core/services';
import { EMPTY, filter, first, map, of, shareReplay, switchMap, tap, type Observable } from 'rxjs';
import { InventoryModel } from '../models/Inventory.model';
import type { ProductModel } from '../models/Product.model';
import { ShoppingCartService } from './shopping-cart.service';

const STOCK_LIFETIME_MS = 90 * 60_000;

type StockRecord = InventoryModel | undefined;

interface Entry {
  stock: Observable<StockRecord>;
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

  constructor() {
    this.cart.cartWarehouseChanged.subscribe((hasChanged) => {
      if (hasChanged) this.cache.clear();
    });
  }

  /** Undefined where the store does not sell the product. Waits for a store, and for the network. */
  getInventory(product: ProductModel): Observable<StockRecord> {
    return (
      this.known(product) ??
      this.keep(
        product,
        this.inStore((store) => this.find(product, store)),
      )
    );
  }

  /** One request for the stock of all products of a list, sent when the first card or the caller subscribes. */
  askTogether(products: ProductModel[]): Observable<unknown> {
    // Also products whose answer is still missing: when a new list removes their card, its request is cancelled.
    const unknown = products.filter((product) => !this.cache.get(product.id)?.since || !this.known(product));
    if (!unknown.length) return EMPTY;
    const records = this.inStore((store) => this.findAll(unknown, store)).pipe(shared());
    for (const product of unknown) this.keep(product, records.pipe(map((found) => found.get(product.id))));
    return records;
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
        tap(() => (entry.since = Date.now())),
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

  private findAll(products: ProductModel[], store: string): Observable<Map<string, InventoryModel>> {
    const query = {
      include: 'warehouse',
      page: { size: products.length },
      filter: { product__id__in: products.map(({ id }) => id), warehouse__id: store },
    };
    return this.store.findAll(InventoryModel, query).pipe(
      untilAnswered(),
      map((result) => new Map(result.getModels().map((record) => [record.product!.id, record]))),
    );
  }

  private find(product: ProductModel, store: string): Observable<StockRecord> {
    const held = product.getSingleInventory(store);
    if (held) return of(held);
    // `product.getInventory` requests nothing if the product has stock records, even those of other stores.
    product.inventory = undefined;
    return product.getInventory(store).pipe(
      untilAnswered(),
      map((records) => records.find((record) => record.warehouse?.id === store)),
    );
  }
}
