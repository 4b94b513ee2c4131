import { AbstractModel, Attribute, HasMany, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { ProductAttributeTypeValues } from '../interfaces/Product.interface';
import type { ProductAttributeOptionModel } from './ProductAttributeOption.model';
import type { ProductTypeModel } from './ProductType.model';

/** An additional attribute for the products of some types: its code, and the input that edits its value. */
export class ProductAttributeModel extends AbstractModel {
  static override readonly type = 'ProductAttribute';
  static override readonly endpoint = 'store/product-attribute';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      name: { title: 'Name', type: 'text' },
      code: { title: 'Code', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Attribute Name',
    wrapper_class: 'col-6',
    placeholder: 'Enter the attribute name',
    required: true,
  })
  @Attribute()
  name!: string;

  /** The key of the field's value in the `data` of a product. */
  @ExtraOptions({
    type: 'text',
    label: 'Internal Code',
    wrapper_class: 'col-6',
    placeholder: 'Enter the attribute internal code',
    required: true,
  })
  @Attribute()
  code!: string;

  @ExtraOptions({
    type: 'select',
    label: 'Type',
    wrapper_class: 'col-6',
    options: [
      { id: ProductAttributeTypeValues.text, name: 'Text' },
      { id: ProductAttributeTypeValues.select, name: 'Select' },
      { id: ProductAttributeTypeValues.switch, name: 'Switch' },
      { id: ProductAttributeTypeValues.codeEditor, name: 'Code Editor' },
    ],
  })
  @Attribute()
  class_type?: `${ProductAttributeTypeValues}`;

  @ExtraOptions({ type: 'switch', label: 'Is required?', wrapper_class: 'col-6' })
  @Attribute()
  required?: boolean;

  /** The choices of a select. */
  @ExtraOptions({
    type: 'formArray',
    formType: 'array',
    label: 'Options',
    wrapper_class: 'col-12',
    model: 'ProductAttributeOption',
    conditional: { '==': [{ var: 'class_type' }, ProductAttributeTypeValues.select] },
  })
  @Attribute()
  options?: Pick<ProductAttributeOptionModel, 'label' | 'value'>[] | null;

  @HasMany(undefined, 'ProductType') product_type_set?: ProductTypeModel[];

  override toString(): string {
    return this.textFrom(this.name, super.toString());
  }
}
