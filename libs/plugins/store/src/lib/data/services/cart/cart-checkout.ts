import { inject } from '@angular/core';
import { ErrorResponse, pathSegment } from '@qov/core/data';
import { AuthUserService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { catchError, defer, first, map, of, switchMap, tap, throwError, type Observable } from 'rxjs';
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

/** The road from the cart page to the placed order. */
export abstract class CartCheckout extends CartChoices {
  protected readonly users = inject(AuthUserService);
  protected storeManageConfig?: Limits;
  protected _checkoutStep = 'initial';
  protected _previousCheckoutStep = '';
  protected _inCheckout = false;
  private placing?: Observable<OrderModel>;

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

  /** Follows the customer into the checkout and out of it. */
  protected followNavigation(url: string): void {
    // The sign-in page names the checkout in its query.
    const inCheckout = url.split(/[?#]/)[0].includes('/checkout/');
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
    return this.store.findRecord(OrderModel, null, null, null, url).pipe(
      catchError((failure: unknown) => this.findPlacedOrder(cart, failure)),
      tap({
        next: () => this.queue.change(() => this.startAnew(cart)),
        error: () => this.armDeadline(),
      }),
      this.reporting('placeOrder'),
    );
  }

  /** Without an answer the order may stand all the same: the server then no longer gives the cart out. */
  private findPlacedOrder(cart: CartModel, failure: unknown): Observable<OrderModel> {
    if (!wasNotAnswered(failure)) return throwError(() => failure);
    return this.findByToken(cart.token, { fields: 'id' }).pipe(
      switchMap(() => throwError(() => failure)),
      catchError((answer: unknown) =>
        answer instanceof ErrorResponse && answer.is('404')
          ? this.findNewestOrder()
          : throwError(() => failure),
      ),
    );
  }

  /** Puts the signed-in user on the cart, so that the order is his. */
  protected giveCartTo(user: UserModel): Observable<CartModel> {
    this._user = user;
    return this.queue.change(() => {
      this._cart!.user = user;
      if (user.email) this._cart!.email = user.email;
      return this.saveNow();
    });
  }

  private findNewestOrder(): Observable<OrderModel> {
    const query = { filter: { user: this._user?.id }, sort: '-id', page: { size: 1 } };
    return this.store.findAll(OrderModel, query).pipe(map((result) => result.getModels()[0]));
  }

  /** A new cart with nothing of the former one, for the next user of this phone. */
  resetCart(): Observable<CartModel> {
    return defer(() => this.createCart()).pipe(tap(() => this.preSelectWarehouseNShipping()));
  }

  cartHasUser(): boolean {
    return Boolean(this._cart?.user);
  }
}
