import { pathSegment } from '@qov/core/data';
import type { BrevaneDataStore } from '@qov/core/services';
import { map, type Observable } from 'rxjs';
import { ProductModel } from '../models/Product.model';

/** The products with the code on their packs; none when the store sells no such thing. */
export function productsByBarcode(store: BrevaneDataStore, code: string): Observable<ProductModel[]> {
  const url = `/api/store/product/${pathSegment(code)}/get_by_barcode/`;
  return store.findAll(ProductModel, null, null, url).pipe(map((answer) => answer.getModels()));
}
