import { AbstractModel, Attribute, BelongsTo, date, type SmartTableOptions } from '@qov/core/data';
import { COUNT_MASK, ExtraOptions, MONEY_MASK, type FieldOptions } from '@qov/core/decorator';
import type { ShippingMethodModel } from './ShippingMethod.model';

const half: FieldOptions = { type: 'text', wrapper_class: 'col-6', placeholder: '' };
const postalCode: FieldOptions = {
  ...half,
  required: true,
  mask: { mask: '00000000', len: 8, type: 'num' },
};

/** Postal codes that a shipping method serves, and what it charges there for orders of some weight. */
export class StorePostalCodeRangeModel extends AbstractModel {
  static override readonly type: string = 'StorePostalCodeRange';
  static override readonly endpoint: string = 'store/store-postal-code-range';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      postal_code_start: { title: 'CEP Inicial', type: 'text' },
      postal_code_end: { title: 'CEP Final', type: 'text' },
      weight_start: { title: 'Peso Minimo', type: 'text' },
      weight_end: { title: 'Peso Máximo', type: 'text' },
      price: { title: 'Preço', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ ...postalCode, label: 'CEP Inicial' })
  @Attribute()
  postal_code_start!: string;

  @ExtraOptions({ ...postalCode, label: 'CEP Final' })
  @Attribute()
  postal_code_end!: string;

  @ExtraOptions({ ...half, label: 'Peso Minimo (em gramas)', mask: COUNT_MASK })
  @Attribute()
  weight_start?: string | null;

  @ExtraOptions({ ...half, label: 'Peso Máximo (em gramas)', mask: COUNT_MASK })
  @Attribute()
  weight_end?: string | null;

  @ExtraOptions({
    type: 'text',
    label: 'Preço',
    wrapper_class: 'col-6',
    required: true,
    mask: MONEY_MASK,
  })
  @Attribute()
  price!: string;

  /**
   * The shipping method under the name of its type: when a new range is saved along with its parent, `saveAll`
   * sets the link that is named like the parent's type.
   */
  @ExtraOptions({ type: 'hidden' })
  @BelongsTo()
  shippingmethod?: ShippingMethodModel | null;

  @ExtraOptions({ type: 'hidden' })
  @BelongsTo()
  storecarriermanual?: ShippingMethodModel | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
