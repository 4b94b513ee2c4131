/*
 * Gives its subclasses the fields, form inputs and list columns of a text for carts, while each
 * subclass adds its own type and endpoint. Which carts a text belongs to depends on `all_carts`
 * and, if that is off, on `products`.
 */
import { AbstractModel, Attribute, date, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from './Product.model';

const third = inputs({ wrapper_class: 'col-4' });
const { code, ticks } = inputs();

/** A text that the back office attaches to carts: to all of them, or to those with certain products. */
export abstract class CartTextModel extends AbstractModel {
  static override readonly include: string | null = 'products';
  /**
   * `CartContractPeriodModel` spreads these columns after its own `id`, so a change here alters
   * its list too.
   */
  static override readonly smartTableOptions = listOf({
    content: { title: 'Content', type: 'html' },
    position: 'Position Number',
    created: 'Created',
  });

  @Attribute() override id!: string;

  @third.flag('Apply to All carts?', { value: true }) @Attribute() all_carts!: boolean;
  @third.flag('Enabled?', { value: true }) @Attribute() enabled!: boolean;
  @third.position('Position', { value: 0 }) @Attribute() position!: number;

  @code('Term Condition', { wrapper_class: 'col-12', element_class: 'small' })
  @Attribute()
  content!: string;

  /**
   * The condition holds while `all_carts` is false or unset, when the products matter; ticking
   * `all_carts` ends it.
   */
  @ticks('Products', 'Product', { conditional: { '!=': [{ var: 'all_carts' }, true] } })
  @HasMany()
  products?: ProductModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
