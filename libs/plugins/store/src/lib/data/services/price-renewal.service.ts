import { inject, Injectable } from '@angular/core';
import type { ErrorResponse } from '@qov/core/data';
import { BrevaneDataStore, isRefusal } from '@qov/core/services';
import { bufferCount, catchError, concatMap, EMPTY, first, from, tap, type Observable } from 'rxjs';
import { InventoryModel } from '../models/Inventory.model';
import type { ProductModel } from '../models/Product.model';
import { InventoryService } from './inventory.service';
import { ShoppingCartService } from './shopping-cart.service';

const FIELDS = [
  'is_active',
  'is_available',
  'max_quantity_per_sale',
  'quantity',
  'min_stock',
  'pricing_list',
  'pricing_sale',
  'exclusive_pricing_sale',
  'get_pricing_list',
  'get_pricing_sale',
  'get_exclusive_pricing_sale',
  'price',
  'kilogram_price',
  'base_price',
] as const;

/** Renews the stock and prices that `InventoryService` keeps, for products that are on the screen. */
@Injectable({ providedIn: 'root' })
export class PriceRenewal {
  private readonly cart = inject(ShoppingCartService);
  private readonly store = inject(BrevaneDataStore);
  private readonly stock = inject(InventoryService);
  /** Not every server has the filter: the former prices then stay until `InventoryService` drops them. */
  private canFilter = true;

  /** Changes the shown records in place, so that no card is drawn anew. Completes also when a request fails. */
  renew(products: ProductModel[]): Observable<unknown> {
    return from(products).pipe(
      bufferCount(50),
      concatMap((group) => this.read(group)),
      concatMap(({ product, now }) => {
        const held = product.getSingleInventory();
        if (held) held.takeOver(now, FIELDS);
        else product.inventory = [now];
        // The record that the cards of this product share.
        return this.stock.getInventory(product).pipe(
          first(),
          tap((shared) => shared?.takeOver(now, FIELDS)),
        );
      }),
    );
  }

  private read(products: ProductModel[]): Observable<{ product: ProductModel; now: InventoryModel }> {
    const warehouse__id = this.cart.getWarehouseId();
    if (!warehouse__id || !this.canFilter) return EMPTY;
    const query = {
      include: 'warehouse',
      page: { size: products.length },
      filter: { product__id__in: products.map(({ id }) => id), warehouse__id },
    };
    return this.store.findAll(InventoryModel, query).pipe(
      concatMap((answer) => {
        const records = answer.getModels();
        const found = records.flatMap((now) => {
          const product = products.find(({ id }) => id === now.product?.id);
          return product ? [{ product, now }] : [];
        });
        this.canFilter = found.length === records.length;
        return found;
      }),
      catchError((failure: ErrorResponse) => {
        // A 401 refuses the token, not the filter.
        this.canFilter = !isRefusal(failure) || failure.status === 401;
        return EMPTY;
      }),
    );
  }
}
