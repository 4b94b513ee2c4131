import { AbstractModel, Attribute, HasMany, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import type { ProductModel } from './Product.model';

/** A keyword that several products can have. */
export class ProductTagModel extends AbstractModel {
  static override readonly type = 'ProductTag';
  static override readonly endpoint = 'store/product-tag';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      id: { title: 'Id', type: 'text' },
      value: { title: 'Value', type: 'text', filter: 'value__icontains' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Value',
    wrapper_class: 'col-12',
    placeholder: '',
    required: true,
  })
  @Attribute()
  value!: string;

  @ExtraOptions({ type: 'relationship_checkbox', formType: 'array', label: 'Produtos', model: 'Product' })
  @HasMany()
  products?: ProductModel[];

  override toString(): string {
    return this.textFrom(this.value, super.toString());
  }
}
