import { AbstractModel, BelongsTo } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { ProductModel } from './Product.model';

/** Marks a product as a favourite of a customer. */
export class ProductFavoriteModel extends AbstractModel {
  static override readonly type = 'ProductFavorite';
  static override readonly endpoint = 'store/product-favorite';

  @BelongsTo() user?: UserModel | null;
  @BelongsTo() product?: ProductModel | null;
}
