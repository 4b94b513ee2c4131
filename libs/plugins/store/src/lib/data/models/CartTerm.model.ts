import { CartTextModel } from './CartText.model';

/** A condition that the customer of a cart is told. */
export class CartTermModel extends CartTextModel {
  static override readonly type: string = 'CartTerm';
  static override readonly endpoint: string = 'store/cart-term';
}
