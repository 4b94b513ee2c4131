import { AbstractModel, Attribute, date, HasMany, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { ProductClasses } from '../interfaces/Product.interface';
import type { ProductAttributeModel } from './ProductAttribute.model';

/** A kind of product: its class, and the attributes that it has besides those of every product. */
export class ProductTypeModel extends AbstractModel {
  static override readonly type = 'ProductType';
  static override readonly endpoint = 'store/product-type';
  static override readonly include = 'data';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      name: { title: 'Name', type: 'text' },
      product_class: { title: 'Product Class', type: 'text' },
      updated: { title: 'Updated', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Name',
    wrapper_class: 'col-6',
    placeholder: 'Enter the Product Type name',
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Code',
    wrapper_class: 'col-6',
    placeholder: 'Enter the Product Type code',
    required: true,
  })
  @Attribute()
  code?: string;

  @ExtraOptions({
    type: 'select',
    label: 'Product Class',
    wrapper_class: 'col-6',
    required: true,
    value: ProductClasses.simple,
    options: [
      { id: ProductClasses.simple, name: 'Simple Product' },
      { id: ProductClasses.variant, name: 'Variant Product' },
      { id: ProductClasses.addon, name: 'AddOn Product' },
      { id: ProductClasses.bundle, name: 'Bundle Product' },
    ],
  })
  @Attribute()
  product_class?: `${ProductClasses}`;

  /** The further fields, in the order in which the product's form shows them. */
  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Attributes',
    wrapper_class: 'col-12',
    model: 'ProductAttribute',
  })
  @HasMany()
  data?: ProductAttributeModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
