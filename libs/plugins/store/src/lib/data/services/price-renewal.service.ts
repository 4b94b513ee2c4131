import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { catchError, concatMap, defer, EMPTY, first, from, tap, type Observable } from 'rxjs';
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

  /** Changes the shown records in place, so that no card is drawn anew. Completes also when the request fails. */
  renew(products: ProductModel[]): Observable<unknown> {
    return defer(() => {
      const warehouse__id = this.cart.getWarehouseId();
      if (!products.length || !warehouse__id) return EMPTY;
      return this.store.findAllPages2(InventoryModel, {
        include: 'warehouse',
        page: { size: 50, number: 1 },
        filter: { product__id__in: products.map(({ id }) => id), warehouse__id },
      });
    }).pipe(
      concatMap((answer) => from(answer.getModels())),
      concatMap((now) => {
        const product = products.find(({ id }) => id === now.product?.id);
        if (!product) return EMPTY;
        const held = product.getSingleInventory();
        if (held) held.takeOver(now, FIELDS);
        else product.inventory = [now];
        // The record that the cards of this product share.
        return this.stock.getInventory(product).pipe(
          first(),
          tap((shared) => shared?.takeOver(now, FIELDS)),
        );
      }),
      // Not every server can filter like this. The former prices stay until `InventoryService` drops them.
      catchError(() => EMPTY),
    );
  }
}
