import { AbstractModel, Attribute, BelongsTo, yesOrNo, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import type { OptionModel } from './Option.model';
import type { ProductOptionsModel } from './ProductOptions.model';

/** Puts the option `from_option` into the option list `to_product_option`. */
export class OptionsLinkModel extends AbstractModel {
  static override readonly type = 'OptionsLink';
  static override readonly endpoint = 'store/product-options-link';
  static override readonly include = 'from_option,to_product_option';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      id: { title: 'id', type: 'text' },
      from_option: { title: 'Option', type: 'text', filter: 'from_option__value__icontains' },
      to_product_option: { title: 'Option List', type: 'text', filter: 'to_product_option__slug__icontains' },
      is_default: { title: 'Is Default', type: 'text', valuePrepareFunction: yesOrNo },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ type: 'ngSelect', label: 'Option', wrapper_class: 'col-4', model: 'Option' })
  @BelongsTo()
  from_option?: OptionModel | null;

  @ExtraOptions({ type: 'ngSelect', label: 'Option List', wrapper_class: 'col-4', model: 'ProductOptions' })
  @BelongsTo()
  to_product_option?: ProductOptionsModel | null;

  @ExtraOptions({ type: 'switch', label: 'Is Default', wrapper_class: 'col-4' })
  @Attribute()
  is_default?: boolean;
}
