import { inject, Injectable } from '@angular/core';
import { untilAnswered } from '@qov/core/services';
import { first, map, of, ReplaySubject, share, switchMap, timer, type Observable } from 'rxjs';
import type { InventoryModel } from '../models/Inventory.model';
import type { ProductModel } from '../models/Product.model';
import { ShoppingCartService } from './shopping-cart.service';

const LIFETIME = 90 * 60_000;

type StockRecord = InventoryModel | undefined;

/** A product's stock and prices in the chosen store, asked once for all its cards. */
@Injectable({ providedIn: 'root' })
export class InventoryService {
  private readonly cart = inject(ShoppingCartService);
  private readonly cache = new Map<string, Observable<StockRecord>>();

  constructor() {
    this.cart.cartWarehouseChanged.subscribe((hasChanged) => {
      if (hasChanged) this.cache.clear();
    });
  }

  /** Nothing where the store does not sell the product. Waits for a store, and for the network. */
  getInventory(product: ProductModel): Observable<StockRecord> {
    const known = this.cache.get(product.id);
    if (known) return known;
    const reading = this.cart.cartChanges.pipe(
      map(() => this.cart.getWarehouseId()),
      first((store) => store !== undefined),
      switchMap((store) => this.find(product, store!)),
      share({
        connector: () => new ReplaySubject<StockRecord>(1),
        resetOnRefCountZero: false,
        resetOnComplete: () => timer(LIFETIME),
      }),
    );
    this.cache.set(product.id, reading);
    return reading;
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
