import { CartTextModel } from './CartText.model';

/** A sales condition that the back office attaches to carts. No screen of the storefront shows it. */
export class CartTermModel extends CartTextModel {
  static override readonly type: string = 'CartTerm';
  static override readonly endpoint: string = 'store/cart-term';
}
