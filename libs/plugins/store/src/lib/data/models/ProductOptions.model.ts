/*
 * Models a group of choices for a product: two flags say how the customer must answer, and the
 * related `options` records hold the choices. `ProductModel.load_options` requests the groups of
 * one product and asks for `options` along with them, as `include` does here.
 */
import { AbstractModel, Attribute, HasMany, listOf, yesOrNo } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { OptionModel } from './Option.model';

const list = inputs({ wrapper_class: 'col-12' });

/** The choices that a customer has with a product. */
export class ProductOptionsModel extends AbstractModel {
  static override readonly type = 'ProductOptions';
  static override readonly endpoint = 'store/product-options';
  static override readonly include = 'options';
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    slug: 'Slug',
    is_required: { title: 'Is Required', valuePrepareFunction: yesOrNo },
    allow_custom: { title: 'Allow Custom', valuePrepareFunction: yesOrNo },
  });

  @Attribute() override id!: string;

  @list.text('Slug', { required: true }) @Attribute() slug!: string;
  @list.text('Title', { required: true }) @Attribute() title?: string;
  @list.flag('Is Required', { wrapper_class: 'col-6', value: false }) @Attribute() is_required?: boolean;

  /** Whether the customer may write a note in place of a choice. */
  @list.flag('Allow Custom', { wrapper_class: 'col-6', value: false }) @Attribute() allow_custom?: boolean;
  /**
   * The choices are related records with ids of their own, unlike the options of a product
   * attribute, which are plain label and value rows.
   */
  @list.ticks('Options', 'Option') @HasMany() options?: OptionModel[];

  /**
   * The key goes in front of the slug: key 7 and slug `size` give the parts `(7)` and `size`.
   */
  override toString(): string {
    return this.textFrom(`(${this.pk})`, this.slug);
  }
}
