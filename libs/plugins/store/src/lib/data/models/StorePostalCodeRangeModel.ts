import { AbstractModel, Attribute, BelongsTo, date, listOf } from '@qov/core/data';
import { ExtraOptions, inputs } from '@qov/core/decorator';
import type { ShippingMethodModel } from './ShippingMethod.model';

const range = inputs({ wrapper_class: 'col-6' });
const postalCode = inputs({
  wrapper_class: 'col-6',
  placeholder: '',
  required: true,
  mask: { mask: '00000000', len: 8, type: 'num' },
});

/** Postal codes that a shipping method serves, and what it charges there for orders of some weight. */
export class StorePostalCodeRangeModel extends AbstractModel {
  static override readonly type: string = 'StorePostalCodeRange';
  static override readonly endpoint: string = 'store/store-postal-code-range';
  static override readonly smartTableOptions = listOf({
    postal_code_start: 'CEP Inicial',
    postal_code_end: 'CEP Final',
    weight_start: 'Peso Minimo',
    weight_end: 'Peso Máximo',
    price: 'Preço',
  });

  @Attribute() override id!: string;

  @postalCode.text('CEP Inicial') @Attribute() postal_code_start!: string;
  @postalCode.text('CEP Final') @Attribute() postal_code_end!: string;
  @range.count('Peso Minimo (em gramas)', { placeholder: '' }) @Attribute() weight_start?: string | null;
  @range.count('Peso Máximo (em gramas)', { placeholder: '' }) @Attribute() weight_end?: string | null;
  @range.money('Preço', { required: true }) @Attribute() price!: string;

  /**
   * The shipping method under the name of its type: when a new range is saved along with its parent, `saveAll`
   * sets the link that is named like the parent's type.
   */
  @ExtraOptions({ type: 'hidden' }) @BelongsTo() shippingmethod?: ShippingMethodModel | null;
  @ExtraOptions({ type: 'hidden' }) @BelongsTo() storecarriermanual?: ShippingMethodModel | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
