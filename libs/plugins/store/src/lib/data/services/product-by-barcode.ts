import { pathSegment } from '@qov/core/data';
import type { BrevaneDataStore } from '@qov/core/services';
import { map, type Observable } from 'rxjs';
import { ProductModel } from '../models/Product.model';

/**
 * The products with this barcode in a store; none when the store does not sell them. Without `warehouse`, the store
 * is the one in which the customer shops.
 */
export function productsByBarcode(
  store: BrevaneDataStore,
  code: string,
  warehouse?: string,
): Observable<ProductModel[]> {
  const url = `/api/store/product/${pathSegment(code)}/get_by_barcode/`;
  return store
    .findAll(ProductModel, null, warehouse ? { 'X-Warehouse': warehouse } : null, url)
    .pipe(map((answer) => answer.getModels()));
}
