import { inject } from '@angular/core';
import { ErrorResponse, pathSegment } from '@qov/core/data';
import { AuthUserService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { catchError, first, map, of, switchMap, tap, throwError, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { OrderModel } from '../../models/Order.model';
import { CartChoices } from './cart-choices';
import { faultyProducts } from './cart-problems';
import { wasNotAnswered } from './cart-record';

export interface NextStep {
  route: string[];
  options: { queryParams?: Record<string, string> };
}

type Limits = Partial<Record<'min_price_value' | 'max_price_value', unknown>>;

const NEXT_PAGE: Record<string, string> = {
  initial: 'select-shipping',
  'select-shipping': 'booking',
  booking: 'select-payment',
};

/** What the customer decides on the way to the order. */
const CHOICES = [
  'warehouse',
  'shipping_address',
  'billing_address',
  'shipping_method',
  'shipping_method_extra_data',
  'booking_slot',
  'payment_method',
  'payment_method_extra_data',
] as const;

/** The road from the cart page to the placed order. */
export abstract class CartCheckout extends CartChoices {
  protected readonly users = inject(AuthUserService);
  protected storeManageConfig?: Limits;
  protected _checkoutStep = 'initial';
  protected _previousCheckoutStep = '';
  protected _inCheckout = false;
  /** Whose cart the current one was chosen to be. */
  protected settledFor?: string;
  private placing?: Observable<OrderModel>;
  /** The cart that may have become an order without an answer. */
  private doubtedCart?: string;

  canShop(): boolean {
    return this.hasWarehouse() && this.hasShippingMethodType();
  }

  cantShopRedirect(): string {
    return '/shopping/select-shipping-address';
  }

  getMinPriceValue(): number {
    return Number(this.storeManageConfig?.min_price_value) || 0;
  }

  /** The highest subtotal that may be ordered; false when there is none. */
  getMaxPriceValue(): number | false {
    return Number(this.storeManageConfig?.max_price_value) || false;
  }

  isValidValueCart(): boolean {
    return this.getMaxOrMin() === undefined;
  }

  /** Which limit the subtotal breaks; a subtotal exactly at a limit breaks it too. */
  getMaxOrMin(): 'min' | 'max' | undefined {
    const subtotal = Number(this._cart?.subtotal) || 0;
    const max = this.getMaxPriceValue();
    if (subtotal <= this.getMinPriceValue()) return 'min';
    return max !== false && subtotal >= max ? 'max' : undefined;
  }

  isValidCart(): boolean {
    return this.isValidValueCart() && this.hasWarehouse();
  }

  /** The products whose lines break a stock or sale limit; true for a cart without lines, false for a sound one. */
  cartHasProblem(): boolean | string[] {
    if (!this._cart) return false;
    if (!this._cart.items) return true;
    if (!this.storeManageConfig) return false;
    const faulty = faultyProducts(this._cart.items);
    return faulty.length ? faulty : false;
  }

  setCheckoutStep(step: string): void {
    this._previousCheckoutStep = this._checkoutStep;
    this._checkoutStep = step;
  }

  getCheckoutStep(): string {
    return this._checkoutStep;
  }

  getPreviousCheckoutStep(): string {
    return this._previousCheckoutStep;
  }

  setPreviousCheckoutStep(step: string): void {
    this._previousCheckoutStep = step;
  }

  getCheckoutNextStepRoute(): Observable<NextStep> {
    if (this._cart?.user) {
      return of({ route: ['checkout', NEXT_PAGE[this._checkoutStep] ?? 'review-order'], options: {} });
    }
    return this.routeWithUser(['checkout', 'select-shipping'], '/checkout/select-shipping/').pipe(
      this.reporting('getCheckoutNextStepRoute'),
    );
  }

  getCheckoutWebsiteRoute(): Observable<NextStep> {
    return this._cart?.user
      ? of({ route: ['checkout'], options: {} })
      : this.routeWithUser(['checkout'], '/checkout');
  }

  /** Gives the cart to the signed-in user first, or leads to the sign-in. */
  private routeWithUser(route: string[], redirect: string): Observable<NextStep> {
    return this.users.userChanges.pipe(
      first(),
      switchMap((user) => {
        if (!user) return of({ route: ['auth', 'sign-in'], options: { queryParams: { redirect } } });
        return this.giveCartTo(user).pipe(map(() => ({ route, options: {} })));
      }),
    );
  }

  getCheckoutPreviousStepRoute(): string[] {
    const isPage = ['select-shipping', 'booking', 'select-payment'].includes(this._checkoutStep);
    return isPage ? ['checkout', this._checkoutStep] : ['shopping', 'cart'];
  }

  protected isInCheckout(address: string): boolean {
    // The sign-in page names the checkout in its query.
    return address.split(/[?#]/)[0].includes('/checkout/');
  }

  /** Follows the customer into the checkout and out of it. */
  protected followNavigation(url: string): void {
    const inCheckout = this.isInCheckout(url);
    if (this._inCheckout && !inCheckout) {
      this._checkoutStep = 'initial';
      this._previousCheckoutStep = '';
      this.resetBookingSlot();
    }
    this._inCheckout = inCheckout;
  }

  getShippingInfo() {
    return {
      shippingMethod: this._cart?.shipping_method,
      shippingExtraData: this._cart?.shipping_method_extra_data,
    };
  }

  getPaymentInfo() {
    return {
      paymentMethod: this._cart?.payment_method,
      paymentExtraData: this._cart?.payment_method_extra_data,
    };
  }

  /** Orders what lies in the cart. Asked again while the order is under way, it places none besides. */
  placeOrder(): Observable<OrderModel> {
    const order = this.placing ?? this.queue.change(() => this.completeOrder());
    this.placing = order;
    const end = () => (this.placing = undefined);
    order.subscribe({ complete: end, error: end });
    return order;
  }

  private completeOrder(): Observable<OrderModel> {
    const cart = this._cart;
    if (!cart?.id) return throwError(() => new Error('No cart'));
    this.cancelDeadline();
    const url = `api/store/cart/${pathSegment(cart.id)}/complete_order/`;
    return this.confirmChoices(cart).pipe(
      switchMap(() => this.store.findRecord(OrderModel, null, null, null, url)),
      catchError((failure: unknown) => this.findPlacedOrder(cart, failure)),
      tap({
        next: () => this.queue.change(() => this.startAnew(cart)),
        error: () => this.armDeadline(),
      }),
      this.reporting('placeOrder'),
    );
  }

  /** After a lost answer the server may hold another choice than the one that the customer sees and orders. */
  private confirmChoices(cart: CartModel): Observable<unknown> {
    if (!this.areChoicesInDoubt) return of(cart);
    const choices = Object.fromEntries(CHOICES.map((name) => [name, cart[name]]));
    return this.saveFields(choices).pipe(tap(() => (this.areChoicesInDoubt = false)));
  }

  /** Without an answer the order may stand all the same: the server then no longer gives the cart out. */
  private findPlacedOrder(cart: CartModel, failure: unknown): Observable<OrderModel> {
    if (wasNotAnswered(failure)) this.doubtedCart = cart.id;
    // Asked once more for an order that stands, the server knows no such cart.
    if (this.doubtedCart !== cart.id) return throwError(() => failure);
    return this.findByToken(cart.token, { fields: 'id' }).pipe(
      map(() => false),
      catchError((answer: unknown) => of(answer instanceof ErrorResponse && answer.is('404'))),
      switchMap((isPlaced) => (isPlaced ? this.findNewestOrder() : of(undefined))),
      map((order) => {
        if (!order) throw failure;
        return order;
      }),
    );
  }

  /** Puts the signed-in user on the cart, so that the order is his. */
  protected giveCartTo(user: UserModel): Observable<CartModel> {
    return this.queue.change(() => {
      const cart = this._cart!;
      const before = cart.user;
      cart.user = user;
      if (user.email) cart.email = user.email;
      return this.saveNow().pipe(tap({ error: () => (cart.user = before) }));
    });
  }

  private findNewestOrder(): Observable<OrderModel | undefined> {
    const query = { filter: { user: this._user?.id }, sort: '-id', page: { size: 1 } };
    return this.store.findAll(OrderModel, query).pipe(map((result) => result.getModels()[0]));
  }

  /** A new cart with nothing of the former one, for the next user of this phone. */
  resetCart(): Observable<CartModel> {
    this.forgetCart();
    const created = this.createCart();
    this.preSelectWarehouseNShipping();
    return created;
  }

  /** Leaves nothing of the cart on the phone, nor of what was still to be done with it. */
  protected forgetCart(): void {
    this.queue.drop();
    this.cancelDeadline();
    this.deleteCartCookie();
    this.clearCart();
    this.settledFor = undefined;
  }

  cartHasUser(): boolean {
    return Boolean(this._cart?.user);
  }
}
