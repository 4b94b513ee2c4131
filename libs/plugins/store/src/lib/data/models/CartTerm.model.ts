import { CartTextModel } from './CartText.model';

/** A sales condition that is shown to the customer of a cart. */
export class CartTermModel extends CartTextModel {
  static override readonly type: string = 'CartTerm';
  static override readonly endpoint: string = 'store/cart-term';
}
