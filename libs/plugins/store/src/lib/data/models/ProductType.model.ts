/*
 * Groups products by type and says which further attributes a product of that type has. The
 * attributes are related `ProductAttributeModel` records, so several types can share one, and each
 * attribute's `code` tells where a product keeps its value. The class of the type is a separate
 * choice from a fixed enum.
 */
import { AbstractModel, Attribute, date, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ProductClasses } from '../interfaces/Product.interface';
import type { ProductAttributeModel } from './ProductAttribute.model';

const productType = inputs({ wrapper_class: 'col-6' });

/** A kind of product: its class, and the attributes that it has besides those of every product. */
export class ProductTypeModel extends AbstractModel {
  static override readonly type = 'ProductType';
  static override readonly endpoint = 'store/product-type';
  /**
   * Here `data` is the relation to the attribute records, whereas the `data` of a product holds
   * the values, keyed by attribute code. Without this entry a type would be requested without its
   * attributes.
   */
  static override readonly include = 'data';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    product_class: 'Product Class',
    updated: 'Updated',
  });

  @Attribute() override id!: string;

  @productType.text('Name', { placeholder: 'Enter the Product Type name', required: true })
  @Attribute()
  name!: string;

  @productType.text('Code', { placeholder: 'Enter the Product Type code', required: true })
  @Attribute()
  code?: string;

  /**
   * The keys are the enum's values, which are what `product_class` stores; the texts are just
   * labels and can change without touching saved records.
   */
  @productType.choice(
    'Product Class',
    {
      [ProductClasses.simple]: 'Simple Product',
      [ProductClasses.variant]: 'Variant Product',
      [ProductClasses.addon]: 'AddOn Product',
      [ProductClasses.bundle]: 'Bundle Product',
    },
    { required: true, value: ProductClasses.simple },
  )
  @Attribute()
  product_class?: `${ProductClasses}`;

  /** The further fields, in the order in which the product's form shows them. */
  @productType.ticks('Attributes', 'ProductAttribute', { wrapper_class: 'col-12' })
  @HasMany()
  data?: ProductAttributeModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
