/*
 * Describes extra product fields as data, so that a new field needs a record and not a change to
 * `ProductModel`. `class_type` picks the input, and the form reacts to it: the `options` rows have
 * a condition that holds when `class_type` equals the select value, so a switch or a text
 * attribute doesn't show them. Types list their attributes in `data` of `ProductTypeModel`.
 */
import { AbstractModel, Attribute, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ProductAttributeTypeValues } from '../interfaces/Product.interface';
import type { ProductAttributeOptionModel } from './ProductAttributeOption.model';
import type { ProductTypeModel } from './ProductType.model';

const attribute = inputs({ wrapper_class: 'col-6' });

/** An additional attribute for the products of some types: its code, and the input that edits its value. */
export class ProductAttributeModel extends AbstractModel {
  static override readonly type = 'ProductAttribute';
  static override readonly endpoint = 'store/product-attribute';
  static override readonly smartTableOptions = listOf({ name: 'Name', code: 'Code' });

  @Attribute() override id!: string;

  @attribute.text('Attribute Name', { placeholder: 'Enter the attribute name', required: true })
  @Attribute()
  name!: string;

  /** The key of the field's value in the `data` of a product. */
  @attribute.text('Internal Code', { placeholder: 'Enter the attribute internal code', required: true })
  @Attribute()
  code!: string;

  /**
   * The type of `class_type` follows the enum by itself, but these labels don't: a kind added to
   * the enum needs an entry here before the form can offer it.
   */
  @attribute.choice('Type', {
    [ProductAttributeTypeValues.text]: 'Text',
    [ProductAttributeTypeValues.select]: 'Select',
    [ProductAttributeTypeValues.switch]: 'Switch',
    [ProductAttributeTypeValues.codeEditor]: 'Code Editor',
  })
  @Attribute()
  class_type?: `${ProductAttributeTypeValues}`;

  @attribute.flag('Is required?') @Attribute() required?: boolean;

  /** The choices of a select. */
  @attribute.rows('Options', 'ProductAttributeOption', {
    wrapper_class: 'col-12',
    conditional: { '==': [{ var: 'class_type' }, ProductAttributeTypeValues.select] },
  })
  @Attribute()
  options?: Pick<ProductAttributeOptionModel, 'label' | 'value'>[] | null;

  /**
   * Has no input, so the form of an attribute doesn't edit this list; the link is edited from the
   * other end, in `data` of `ProductTypeModel`.
   */
  @HasMany(undefined, 'ProductType') product_type_set?: ProductTypeModel[];

  override toString(): string {
    return this.textFrom(this.name, super.toString());
  }
}
