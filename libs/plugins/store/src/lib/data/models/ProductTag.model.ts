/*
 * Keeps a keyword as a record of its own, related to many products. The link can be edited from
 * here through `products`, while `ProductModel` loads it from the other side by naming `tags` in
 * its `include`.
 */
import { AbstractModel, Attribute, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from './Product.model';

const tag = inputs();

/** A keyword that several products can have. */
export class ProductTagModel extends AbstractModel {
  static override readonly type = 'ProductTag';
  static override readonly endpoint = 'store/product-tag';
  /**
   * The filter matches a part of the value and ignores case, so `org` also finds `Organic`.
   */
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    value: { title: 'Value', filter: 'value__icontains' },
  });

  @Attribute() override id!: string;

  @tag.text('Value', { wrapper_class: 'col-12', placeholder: '', required: true })
  @Attribute()
  value!: string;

  @tag.ticks('Produtos', 'Product') @HasMany() products?: ProductModel[];

  override toString(): string {
    return this.textFrom(this.value, super.toString());
  }
}
