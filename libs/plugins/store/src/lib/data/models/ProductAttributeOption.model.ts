import { AbstractModel, Attribute, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';

/** One choice of a product attribute: a row inside the attribute, never a record of its own. */
export class ProductAttributeOptionModel extends AbstractModel {
  static override readonly type = 'ProductAttributeOption';
  static override readonly endpoint = 'store/product-attribute';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      label: { title: 'Label', type: 'text' },
      value: { title: 'Value', type: 'text' },
    },
  };

  @ExtraOptions({
    type: 'text',
    label: 'Label',
    wrapper_class: 'col-6',
    placeholder: 'Enter the attribute name',
    required: true,
  })
  @Attribute()
  label!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Value',
    wrapper_class: 'col-6',
    placeholder: 'Enter the value',
    required: true,
  })
  @Attribute()
  value!: string;

  override toString(): string {
    return this.textFrom(this.label);
  }
}
