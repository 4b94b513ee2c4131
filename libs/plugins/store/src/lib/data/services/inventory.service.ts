import { inject, Injectable } from '@angular/core';
import { untilAnswered } from '@qov/core/services';
import { filter, first, map, of, shareReplay, switchMap, tap, type Observable } from 'rxjs';
import type { InventoryModel } from '../models/Inventory.model';
import type { ProductModel } from '../models/Product.model';
import { ShoppingCartService } from './shopping-cart.service';

const LIFETIME = 90 * 60_000;

type StockRecord = InventoryModel | undefined;

interface Entry {
  stock: Observable<StockRecord>;
  /** When the answer came: a timer would stand still while the phone sleeps. */
  since?: number;
}

/** A product's stock and prices in the chosen store, asked once for all its cards. */
@Injectable({ providedIn: 'root' })
export class InventoryService {
  private readonly cart = inject(ShoppingCartService);
  private readonly cache = new Map<string, Entry>();

  constructor() {
    this.cart.cartWarehouseChanged.subscribe((hasChanged) => {
      if (hasChanged) this.cache.clear();
    });
  }

  /** Nothing where the store does not sell the product. Waits for a store, and for the network. */
  getInventory(product: ProductModel): Observable<StockRecord> {
    const known = this.cache.get(product.id);
    if (known && Date.now() - (known.since ?? Date.now()) <= LIFETIME) return known.stock;
    const entry: Entry = {
      stock: this.cart.cartChanges.pipe(
        map(() => this.cart.getWarehouseId()),
        first((store) => store !== undefined),
        switchMap((store) => this.find(product, store!)),
        tap(() => (entry.since = Date.now())),
        shareReplay({ bufferSize: 1, refCount: true }),
      ),
    };
    this.cache.set(product.id, entry);
    return entry.stock;
  }

  /** The same, and anew for every other store. */
  followInventory(product: ProductModel): Observable<StockRecord> {
    return this.cart.cartWarehouseChanged.pipe(
      filter((hasChanged, index) => hasChanged || index === 0),
      switchMap(() => this.getInventory(product)),
    );
  }

  private find(product: ProductModel, store: string): Observable<StockRecord> {
    const held = product.getSingleInventory(store);
    if (held) return of(held);
    // A list of other stores' records says nothing of this one.
    product.inventory = undefined;
    return product.getInventory(store).pipe(
      untilAnswered(),
      map((records) => records.find((record) => record.warehouse?.id === store)),
    );
  }
}
