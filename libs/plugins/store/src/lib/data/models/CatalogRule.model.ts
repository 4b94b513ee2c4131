/*
 * Describes the list columns, the form inputs and the stored fields of a discount on catalog
 * prices. `rule_type` and `value` together give the size of the discount, `start` and `end` its
 * period, and `conditions` the products it is for. There is one set of conditions, where
 * `CartRuleModel` has two.
 */
import { AbstractModel, Attribute, date, dayEndUnlessTimed, listOf, yesOrNo } from '@qov/core/data';
import { inputs, type JsonLogicRule } from '@qov/core/decorator';
import { DiscountTypeOptions } from '../interfaces/Discount.interface';
import { PRODUCT_AMOUNTS } from './rule-amounts';

const half = inputs({ wrapper_class: 'col-6' });
const discount = inputs();

/** A discount on the prices of the catalog. The app only has its back-office form. */
export class CatalogRuleModel extends AbstractModel {
  static override readonly type = 'CatalogRule';
  static override readonly endpoint = 'store/discount/catalog-rule';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    rule_type: 'Type',
    value: 'Value',
    is_active: { title: 'Active', valuePrepareFunction: yesOrNo },
    start: 'Start Date/Time:',
    end: 'End Date/Time',
  });

  @Attribute() override id!: string;

  @half.text('Name', { placeholder: '', required: true }) @Attribute() name!: string;

  @half.input('ngSelect', 'Discount Type', { required: true, options: DiscountTypeOptions })
  @Attribute()
  rule_type?: string;

  /** An amount of money or a percentage, as `rule_type` says. */
  @half.money('Discount Ammount', { inputType: 'number', required: true }) @Attribute() value?: string;
  /**
   * Goes through the `date` converter and is declared as a `Date`, so code that also handles a
   * `CartRuleModel` must expect text there.
   */
  @half.date('Start Date/Time', { inputType: 'datetime-local' }) @Attribute(date) start?: Date | null;

  /**
   * The `write` function belongs to the end alone; the start is written without one.
   */
  @half.date('End Date/Time', { inputType: 'datetime-local', write: dayEndUnlessTimed })
  @Attribute(date)
  end?: Date | null;

  @discount.flag('Is active', { wrapper_class: 'col-3', value: true }) @Attribute() is_active?: boolean;

  /**
   * Offers only the amounts of products, since a catalog price exists before there is a cart to
   * compare.
   */
  @discount.rule('Apply Rule only if all conditions are true', {
    json_logic_options_url: '/api/store/discount/catalog-rule/discount_options/',
    json_logic_amounts: PRODUCT_AMOUNTS,
  })
  @Attribute()
  conditions?: JsonLogicRule;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
