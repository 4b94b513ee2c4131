import { AbstractModel, Attribute, date, dayEndUnlessTimed, listOf, simOuNao } from '@qov/core/data';
import { inputs, type JsonLogicRule } from '@qov/core/decorator';
import { DiscountTypeOptions } from '../interfaces/Discount.interface';
import { CART_AMOUNTS, PRODUCT_AMOUNTS } from './rule-amounts';

/**
 * Has no preset width, for fields that set their own `wrapper_class` or do without one.
 */
const discount = inputs();
/**
 * Widths count in twelfths of a row: two `half` fields or four `quarter` fields fill one.
 */
const half = inputs({ wrapper_class: 'col-6' });
const quarter = inputs({ wrapper_class: 'col-3' });

/** A discount on carts. The server applies it; the app only has its back-office form. */
export class CartRuleModel extends AbstractModel {
  static override readonly type: string = 'CartRule';
  static override readonly endpoint: string = 'store/discount/cart-rule';
  static override readonly smartTableOptions = listOf({
    id: 'id',
    rule_type: 'Tipo',
    value: 'Valor',
    name: 'Nome',
    voucher: 'Codigo/Voucher',
    is_active: { title: 'Ativo', valuePrepareFunction: simOuNao },
    priority: 'Prioridade',
    used: 'Utilizações',
  });

  @Attribute() override id!: string;

  @half.text('Name', { placeholder: '', required: true }) @Attribute() name!: string;

  @half.input('select', 'Rule Type', { options: DiscountTypeOptions, required: true })
  @Attribute()
  rule_type!: string;

  /**
   * The widths 4 and 2 of the voucher and its flag add up with the 6 of the usage limit to a full
   * row of 12, so change them together.
   */
  @discount.text('Code(Voucher)', { wrapper_class: 'col-4' }) @Attribute() voucher?: string | null;
  @discount.flag('Require Code(Voucher)?', { wrapper_class: 'col-2' }) @Attribute() require_voucher?: boolean;
  /**
   * Declared as text although `used` is a number; convert it before comparing the two.
   */
  @half.count('Usage limit (0 for empty)', { inputType: 'number' }) @Attribute() usage_limit?: string | null;

  @Attribute() used?: number;

  @half.date('Start Date/Time', { inputType: 'datetime-local' }) @Attribute() start?: string | null;

  /**
   * Only the end has a `write` function, so start and end do not take the same path from the form
   * to the model.
   */
  @half.date('End Date/Time', { inputType: 'datetime-local', write: dayEndUnlessTimed })
  @Attribute()
  end?: string | null;

  @half.flag('Apply once per order', { value: false }) @Attribute() apply_once_per_order?: boolean;
  @quarter.flag('Is active', { value: true }) @Attribute() is_active?: boolean;
  /**
   * Has a meaning only together with `rule_type`: 10 is an amount of 10 under `fixed` and ten
   * percent under `percentage`.
   */
  @half.money('Value') @Attribute() value?: string | null;

  @half.count('Monthly Period Availability (0 to disable)')
  @Attribute()
  monthly_period_availability?: number | null;

  @quarter.position('Priority (higher runs first)')
  @Attribute()
  priority?: number | null;

  @quarter.flag('Apply rule to shipping', { value: false }) @Attribute() apply_to_shipping?: boolean;

  @quarter.count('Packing Factor (0 to disable)', { inputType: 'number' })
  @Attribute()
  pack_factor?: number | null;

  @quarter.count('Skip X occurrences (0 to disable)', { inputType: 'number' })
  @Attribute()
  skip_x_occurrences?: number | null;

  @discount.rule('Apply the rule only if the following conditions are met (leave blank for all products)', {
    json_logic_options_url: '/api/store/discount/cart-rule/discount_options/',
    json_logic_amounts: CART_AMOUNTS,
  })
  @Attribute()
  conditions?: JsonLogicRule | null;

  /**
   * Conditions on items may use the amounts of the cart as well as those of the product.
   * `PRODUCT_AMOUNTS` is spread last, so its entry wins if both have the same key. The options
   * come from a different URL than those of `conditions`.
   */
  @discount.rule(
    'Apply the rule only to cart items that meet the following conditions (leave blank for all items)',
    {
      json_logic_options_url: '/api/store/discount/cart-rule/discount_options_items/',
      json_logic_amounts: { ...CART_AMOUNTS, ...PRODUCT_AMOUNTS },
    },
  )
  @Attribute()
  item_conditions?: JsonLogicRule | null;

  @discount.code('Notes', { wrapper_class: 'col-12', element_class: 'small' })
  @Attribute()
  notes?: string | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    // The id comes first, as `(12)` for id 12, which tells rules with the same name apart.
    return this.textFrom(`(${this.id})`, this.name);
  }
}
