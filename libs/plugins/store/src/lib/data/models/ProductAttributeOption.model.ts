import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const option = inputs({ wrapper_class: 'col-6', required: true });

/** One choice of a product attribute: a row inside the attribute, never a record of its own. */
export class ProductAttributeOptionModel extends AbstractModel {
  static override readonly type = 'ProductAttributeOption';
  static override readonly endpoint = 'store/product-attribute';
  static override readonly smartTableOptions = listOf({ label: 'Label', value: 'Value' });

  @option.text('Label', { placeholder: 'Enter the attribute name' }) @Attribute() label!: string;
  @option.text('Value', { placeholder: 'Enter the value' }) @Attribute() value!: string;

  override toString(): string {
    return this.textFrom(this.label);
  }
}
