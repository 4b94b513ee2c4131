/*
 * Stores the pairing of an option with an option list as a record of its own, so `is_default`
 * belongs to the pairing and not to the option. Both relations are named in `include`, and the
 * same two members serve as table columns and as select fields in the form.
 */
import { AbstractModel, Attribute, BelongsTo, listOf, yesOrNo } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { OptionModel } from './Option.model';
import type { ProductOptionsModel } from './ProductOptions.model';

const link = inputs({ wrapper_class: 'col-4' });

/** Puts the option `from_option` into the option list `to_product_option`. */
export class OptionsLinkModel extends AbstractModel {
  static override readonly type = 'OptionsLink';
  static override readonly endpoint = 'store/product-options-link';
  static override readonly include = 'from_option,to_product_option';
  /**
   * Both relation filters match part of a text inside the related record, regardless of case.
   */
  static override readonly smartTableOptions = listOf({
    id: 'id',
    from_option: { title: 'Option', filter: 'from_option__value__icontains' },
    to_product_option: { title: 'Option List', filter: 'to_product_option__slug__icontains' },
    is_default: { title: 'Is Default', valuePrepareFunction: yesOrNo },
  });

  @Attribute() override id!: string;

  @link.input('ngSelect', 'Option', { model: 'Option' }) @BelongsTo() from_option?: OptionModel | null;

  @link.input('ngSelect', 'Option List', { model: 'ProductOptions' })
  @BelongsTo()
  to_product_option?: ProductOptionsModel | null;

  @link.flag('Is Default') @Attribute() is_default?: boolean;
}
