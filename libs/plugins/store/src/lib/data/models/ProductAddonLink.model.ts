/*
 * Models a directed link between two products as a record with its own id and a flag,
 * `force_on_cart`. The names `from_product` and `to_product` recur in the `include` list, in the
 * table columns and their filters, and as fields with inputs, so a rename has to reach them
 * together. `ProductModel` is imported as a type, which leaves no import at run time; the inputs
 * name the model by the string `Product` instead.
 */
import { AbstractModel, Attribute, BelongsTo, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from './Product.model';

const link = inputs({ wrapper_class: 'col-4' });

/** Offers `to_product` as an add-on to `from_product`. */
export class ProductAddonLinkModel extends AbstractModel {
  static override readonly type = 'ProductAddonLink';
  static override readonly endpoint = 'store/product-addon-link';
  static override readonly include = 'to_product,from_product';
  static override readonly smartTableOptions = listOf({
    id: 'id',
    from_product: { title: 'Produto Pai', filter: 'from_product__name__icontains' },
    to_product: { title: 'Produto Filho (addon)', filter: 'to_product__name__icontains' },
    force_on_cart: { title: 'Forcar no carrinho', filter: 'force_on_cart' },
  });

  @Attribute() override id!: string;

  @link.input('ngSelect', 'Produto Pai', { model: 'Product' })
  @BelongsTo()
  from_product?: ProductModel | null;

  @link.input('ngSelect', 'Produto Filho (addon)', { model: 'Product' })
  @BelongsTo()
  to_product?: ProductModel | null;

  @link.flag('Forçar no Carrinho') @Attribute() force_on_cart?: boolean;

  // This app doesn't use the members below.

  static readonly BASE_FIELDS = 'id,from_product.name,to_product.name,force_on_cart';
}
