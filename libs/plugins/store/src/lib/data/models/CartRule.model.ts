import {
  AbstractModel,
  Attribute,
  date,
  dayEndUnlessTimed,
  simOuNao,
  type SmartTableOptions,
} from '@qov/core/data';
import { COUNT_MASK, ExtraOptions, MONEY_MASK, POSITION_MASK, type JsonLogicRule } from '@qov/core/decorator';
import { DiscountTypeOptions } from '../interfaces/Discount.interface';
import { CART_AMOUNTS, PRODUCT_AMOUNTS } from './rule-amounts';

/** A discount on carts. The server applies it; the app only has its back-office form. */
export class CartRuleModel extends AbstractModel {
  static override readonly type: string = 'CartRule';
  static override readonly endpoint: string = 'store/discount/cart-rule';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'id', type: 'text' },
      rule_type: { title: 'Tipo', type: 'text' },
      value: { title: 'Valor', type: 'text' },
      name: { title: 'Nome', type: 'text' },
      voucher: { title: 'Codigo/Voucher', type: 'text' },
      is_active: { title: 'Ativo', type: 'text', valuePrepareFunction: simOuNao },
      priority: { title: 'Prioridade', type: 'text' },
      used: { title: 'Utilizações', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Name',
    wrapper_class: 'col-6',
    placeholder: '',
    required: true,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'select',
    label: 'Rule Type',
    wrapper_class: 'col-6',
    options: DiscountTypeOptions,
    required: true,
  })
  @Attribute()
  rule_type!: string;

  @ExtraOptions({ type: 'text', label: 'Code(Voucher)', wrapper_class: 'col-4' })
  @Attribute()
  voucher?: string | null;

  @ExtraOptions({ type: 'switch', label: 'Require Code(Voucher)?', wrapper_class: 'col-2' })
  @Attribute()
  require_voucher?: boolean;

  @ExtraOptions({
    type: 'text',
    label: 'Usage limit (0 for empty)',
    wrapper_class: 'col-6',
    inputType: 'number',
    mask: COUNT_MASK,
  })
  @Attribute()
  usage_limit?: string | null;

  @Attribute() used?: number;

  @ExtraOptions({
    type: 'datepicker',
    label: 'Start Date/Time',
    wrapper_class: 'col-6',
    inputType: 'datetime-local',
  })
  @Attribute()
  start?: string | null;

  @ExtraOptions({
    type: 'datepicker',
    label: 'End Date/Time',
    wrapper_class: 'col-6',
    inputType: 'datetime-local',
    write: dayEndUnlessTimed,
  })
  @Attribute()
  end?: string | null;

  @ExtraOptions({ type: 'switch', label: 'Apply once per order', wrapper_class: 'col-6', value: false })
  @Attribute()
  apply_once_per_order?: boolean;

  @ExtraOptions({ type: 'switch', label: 'Is active', wrapper_class: 'col-3', value: true })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({ type: 'text', label: 'Value', wrapper_class: 'col-6', mask: MONEY_MASK })
  @Attribute()
  value?: string | null;

  @ExtraOptions({
    type: 'text',
    label: 'Monthly Period Availability (0 to disable)',
    wrapper_class: 'col-6',
    mask: COUNT_MASK,
  })
  @Attribute()
  monthly_period_availability?: number | null;

  @ExtraOptions({
    type: 'text',
    label: 'Priority (higher runs first)',
    wrapper_class: 'col-3',
    mask: POSITION_MASK,
  })
  @Attribute()
  priority?: number | null;

  @ExtraOptions({ type: 'switch', label: 'Apply rule to shipping', wrapper_class: 'col-3', value: false })
  @Attribute()
  apply_to_shipping?: boolean;

  @ExtraOptions({
    type: 'text',
    label: 'Packing Factor (0 to disable)',
    wrapper_class: 'col-3',
    inputType: 'number',
    mask: COUNT_MASK,
  })
  @Attribute()
  pack_factor?: number | null;

  @ExtraOptions({
    type: 'text',
    label: 'Skip X occurrences (0 to disable)',
    wrapper_class: 'col-3',
    inputType: 'number',
    mask: COUNT_MASK,
  })
  @Attribute()
  skip_x_occurrences?: number | null;

  @ExtraOptions({
    type: 'jsonLogic',
    label: 'Apply the rule only if the following conditions are met (leave blank for all products)',
    json_logic_options_url: '/api/store/discount/cart-rule/discount_options/',
    json_logic_amounts: CART_AMOUNTS,
  })
  @Attribute()
  conditions?: JsonLogicRule | null;

  @ExtraOptions({
    type: 'jsonLogic',
    label: 'Apply the rule only to cart items that meet the following conditions (leave blank for all items)',
    json_logic_options_url: '/api/store/discount/cart-rule/discount_options_items/',
    json_logic_amounts: { ...CART_AMOUNTS, ...PRODUCT_AMOUNTS },
  })
  @Attribute()
  item_conditions?: JsonLogicRule | null;

  @ExtraOptions({ type: 'codeEditor', label: 'Notes', wrapper_class: 'col-12', element_class: 'small' })
  @Attribute()
  notes?: string | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(`(${this.id})`, this.name);
  }
}
