import { AbstractModel, Attribute, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from '@qov/plugins/store';

const bundle = inputs();

/** Products that the purchase calculator offers together. */
export class PurchaseModel extends AbstractModel {
  static override readonly type = 'Purchase';
  static override readonly endpoint = 'purchase_calculator/purchase';
  static override readonly include = 'products';
  static override readonly smartTableOptions = listOf({ name: 'Name', min_value: 'MinValue' });

  @Attribute() override id!: string;
  @bundle.text('Name', { required: true }) @Attribute() name!: string;
  @bundle.text('MinValue', { required: true }) @Attribute() min_value!: string;
  @bundle.ticks('Products', 'Product') @HasMany() products?: ProductModel[];
  @bundle.text('HTML extra') @Attribute() extra_html?: string | null;
}
