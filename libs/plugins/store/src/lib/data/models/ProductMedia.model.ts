import { Attribute, BelongsTo } from '@qov/core/data';
import { MediaModel } from '@qov/core/media';
import type { ProductModel } from './Product.model';

/** A picture of a product, with its place among the others. */
export class ProductMediaModel extends MediaModel {
  static override readonly type: string = 'ProductMedia';
  static override readonly endpoint: string = 'store/product-images';

  @Attribute() position?: number;
  @BelongsTo() product?: ProductModel | null;
}
