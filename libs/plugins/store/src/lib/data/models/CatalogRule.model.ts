import {
  AbstractModel,
  Attribute,
  date,
  dayEndUnlessTimed,
  yesOrNo,
  type SmartTableOptions,
} from '@qov/core/data';
import { ExtraOptions, MONEY_MASK, type JsonLogicRule } from '@qov/core/decorator';
import { DiscountTypeOptions } from '../interfaces/Discount.interface';
import { PRODUCT_AMOUNTS } from './rule-amounts';

/** A discount on the prices of the catalog. The app only has its back-office form. */
export class CatalogRuleModel extends AbstractModel {
  static override readonly type = 'CatalogRule';
  static override readonly endpoint = 'store/discount/catalog-rule';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      name: { title: 'Name', type: 'text' },
      rule_type: { title: 'Type', type: 'text' },
      value: { title: 'Value', type: 'text' },
      is_active: { title: 'Active', type: 'text', valuePrepareFunction: yesOrNo },
      start: { title: 'Start Date/Time:', type: 'text' },
      end: { title: 'End Date/Time', type: 'text' },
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
    type: 'ngSelect',
    label: 'Discount Type',
    wrapper_class: 'col-6',
    required: true,
    options: DiscountTypeOptions,
  })
  @Attribute()
  rule_type?: string;

  /** An amount of money or a percentage, as `rule_type` says. */
  @ExtraOptions({
    type: 'text',
    inputType: 'number',
    label: 'Discount Ammount',
    wrapper_class: 'col-6',
    mask: MONEY_MASK,
    required: true,
  })
  @Attribute()
  value?: string;

  @ExtraOptions({
    type: 'datepicker',
    inputType: 'datetime-local',
    label: 'Start Date/Time',
    wrapper_class: 'col-6',
  })
  @Attribute(date)
  start?: Date | null;

  @ExtraOptions({
    type: 'datepicker',
    inputType: 'datetime-local',
    label: 'End Date/Time',
    wrapper_class: 'col-6',
    write: dayEndUnlessTimed,
  })
  @Attribute(date)
  end?: Date | null;

  @ExtraOptions({ type: 'switch', label: 'Is active', wrapper_class: 'col-3', value: true })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({
    type: 'jsonLogic',
    label: 'Apply Rule only if all conditions are true',
    json_logic_options_url: '/api/store/discount/catalog-rule/discount_options/',
    json_logic_amounts: PRODUCT_AMOUNTS,
  })
  @Attribute()
  conditions?: JsonLogicRule;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
