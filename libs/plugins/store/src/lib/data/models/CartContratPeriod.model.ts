import { listOf } from '@qov/core/data';
import { CartTextModel } from './CartText.model';

/** A text about the contract period, which the back office attaches to carts. The storefront doesn't show it. */
export class CartContractPeriodModel extends CartTextModel {
  static override readonly type: string = 'CartContractPeriod';
  static override readonly endpoint: string = 'store/cart-contract-period';
  static override readonly smartTableOptions = listOf({
    id: 'id',
    ...CartTextModel.smartTableOptions.columns,
  });
}
