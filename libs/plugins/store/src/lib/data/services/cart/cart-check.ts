import type { CheckoutChoices } from './checkout-choices';
import type { CurrentCart } from './current-cart';
import { faultyProducts } from './cart-problems';
import type { StoreChoice } from './store-choice';

export type Limits = Partial<Record<'min_price_value' | 'max_price_value', unknown>>;

/** Whether the cart may be filled and ordered as it is. */
export class CartCheck {
  /** The settings `store_manager_config`; undefined until they are loaded. */
  private limits?: Limits;

  constructor(
    private readonly cart: CurrentCart,
    private readonly store: StoreChoice,
    private readonly choices: CheckoutChoices,
    settings: Promise<Limits>,
  ) {
    void settings.then((limits) => (this.limits = limits));
  }

  canShop(): boolean {
    return this.store.hasWarehouse() && this.choices.hasShippingMethodType();
  }

  getMinPriceValue(): number {
    return Number(this.limits?.min_price_value) || 0;
  }

  /** The subtotal that an order has to stay below; false if there is no such limit. */
  getMaxPriceValue(): number | false {
    return Number(this.limits?.max_price_value) || false;
  }

  isValidValueCart(): boolean {
    return this.getMaxOrMin() === undefined;
  }

  /** Which limit the subtotal breaks; a subtotal exactly at a limit breaks it too. */
  getMaxOrMin(): 'min' | 'max' | undefined {
    const subtotal = Number(this.cart.record?.subtotal) || 0;
    const max = this.getMaxPriceValue();
    if (subtotal <= this.getMinPriceValue()) return 'min';
    return max !== false && subtotal >= max ? 'max' : undefined;
  }

  isValidCart(): boolean {
    return this.isValidValueCart() && this.store.hasWarehouse();
  }

  /** The ids of the products that break a stock or sale limit; false without any, true until the lines are loaded. */
  cartHasProblem(): boolean | string[] {
    const cart = this.cart.record;
    if (!cart) return false;
    if (!cart.items) return true;
    if (!this.limits) return false;
    const faulty = faultyProducts(cart.items, this.cart.linesReadFor === cart.warehouse?.id);
    return faulty.length ? faulty : false;
  }

  // This app doesn't use the members below.

  cantShopRedirect(): string {
    return '/shopping/select-shipping-address';
  }
}
