/*
 * Changes and reads the checkout choices on the current cart record, `_cart`: shipping, booking
 * slot, payment and origin. The setters for shipping, slot and origin hand `choose` a function
 * that builds the changed fields, while payment and giving a slot back edit the record themselves
 * and call `saveNow` in a turn of `queue`. Reads wait for a first cart and then go through the
 * same queue. A booked slot also starts a timer; when it runs out, the slot is given back and the
 * customer is either told through `bookingSlotDeadlineOver` or sent to the booking page.
 */
import type { AddressModel } from '@qov/core/data';
import { first, of, ReplaySubject, switchMap, tap, throwError, type Observable } from 'rxjs';
import type { BookingSlotModel } from '../../models/BookingSlot.model';
import { CartModel } from '../../models/Cart.model';
import type { OriginModel } from '../../models/Origin.model';
import type { PaymentMethodModel } from '../../models/PaymentMethod.model';
import type { ShippingMethodModel } from '../../models/ShippingMethod.model';
import { CartStore } from './cart-store';

export type ShippingType = 'delivery' | 'pickup';
type ShippingData = CartModel['shipping_method_extra_data'];
type PaymentData = CartModel['payment_method_extra_data'];

/** How the order travels, when, and how it is paid. */
export abstract class CartChoices extends CartStore {
  protected _preSelectedShippingMethodType: ShippingType = 'delivery';
  protected deadline_timeout?: ReturnType<typeof setTimeout>;

  /**
   * Replays its last value, so a screen that subscribes after the deadline still learns of it.
   * Nothing is emitted before a deadline has passed.
   */
  private readonly deadlines = new ReplaySubject<boolean>(1);
  readonly bookingSlotDeadlineOver = this.deadlines.asObservable();

  setPreSelectedShippingMethodType(type: ShippingType): void {
    this._preSelectedShippingMethodType = type;
  }

  /**
   * The method chosen on the cart wins; the preselected type counts only while the cart has none.
   */
  getShippingMethodType(): string {
    return this._cart?.shipping_method
      ? this._cart.shipping_method.method_type
      : this._preSelectedShippingMethodType;
  }

  hasShippingMethodType(): boolean {
    return Boolean(this.getShippingMethodType());
  }

  getShippingMethod(): Observable<CartModel> {
    return this.readCart('getShippingMethod', { include: 'shipping_method' });
  }

  /** The methods that the server offers for this cart, with the one that is chosen. */
  getAvailableShippingMethods(): Observable<CartModel> {
    const query = { fields: 'available_shipping_methods,shipping_method', include: 'shipping_method' };
    return this.readCart('getAvailableShippingMethods', query).pipe(
      tap((answer) => this._cart?.takeOver(answer, ['available_shipping_methods'])),
    );
  }

  private readCart(operation: string, query: Record<string, string>): Observable<CartModel> {
    // Looks up the id when the queue runs the read, not when the caller asks, since the cart may
    // have changed in between.
    const read = () => {
      const id = this._cart?.id;
      return id ? this.store.findRecord(CartModel, id, query) : throwError(() => new Error('No cart'));
    };
    // The app may have been restarted in the middle of the checkout.
    return this.cartChanges.pipe(
      first(),
      switchMap(() => this.queue.read(read)),
      this.reporting(operation),
    );
  }

  setShippingMethod(shipping_method: ShippingMethodModel, smExtraData?: ShippingData): Observable<CartModel> {
    const choice = smExtraData
      ? { shipping_method, shipping_method_extra_data: smExtraData }
      : { shipping_method };
    const query = { fields: 'shipping_method', include: 'shipping_method' };
    return this.choose('setShippingMethod', () => choice, { query, chosen: () => this.refresh() });
  }

  getShippingMethodExtraData(): ShippingData {
    return this._cart?.shipping_method_extra_data;
  }

  /** Lays the given values over those that the cart has. */
  setShippingMethodExtraData(newValues: ShippingData): Observable<CartModel> {
    // Merges key by key at the top level: {a: 1, b: 2} with {b: 3} gives {a: 1, b: 3}. No key can
    // be removed this way, which is why emptying has its own method.
    return this.choose('setShippingMethodExtraData', () => ({
      shipping_method_extra_data: { ...this._cart!.shipping_method_extra_data, ...newValues },
    }));
  }

  emptyShippingMethodExtraData(): Observable<CartModel> {
    return this.choose('emptyShippingMethodExtraData', () => ({ shipping_method_extra_data: {} }));
  }

  /** Books a slot; the server keeps it for the cart until the deadline it answers. */
  setBookingSlot(booking_slot: BookingSlotModel): Observable<CartModel> {
    return this.choose('setBookingSlot', () => ({ booking_slot }), {
      query: { include: 'booking_slot' },
      also: ['booking_deadline'],
      chosen: () => {
        this.armDeadline();
        this.refresh();
      },
    });
  }

  /**
   * Stops the former timer first, so that at most one runs. A deadline 10 minutes ahead gives a
   * delay of 600000 ms; one already past gives a negative delay, which `setTimeout` treats as 0,
   * so the booking ends almost at once.
   */
  protected armDeadline(): void {
    this.cancelDeadline();
    const deadline = this._cart?.booking_deadline_date;
    if (!deadline) return;
    this.deadline_timeout = setTimeout(() => this.endBooking(), deadline.getTime() - Date.now());
  }

  protected cancelDeadline(): void {
    clearTimeout(this.deadline_timeout);
    this.deadline_timeout = undefined;
  }

  private endBooking(): void {
    this.resetBookingSlot();
    if (localStorage.getItem('isWebsite') === 'true') this.deadlines.next(true);
    else this.redirectToRebook();
  }

  redirectToRebook(): void {
    void this.router.navigate(['/', 'checkout', 'booking'], { queryParams: { deadlineReached: true } });
  }

  /** Gives the booked slot back, also one whose booking is still on its way. */
  resetBookingSlot(): void {
    // Clears at once for the screen, and again in the queued turn, because a booking ahead in the
    // queue may have set a slot meanwhile. `isBooked` keeps the first result: the second call
    // finds nothing left, yet the server must still be told. That second call has to stand first
    // in the condition, or `||` would skip it.
    const isBooked = this.clearBooking();
    this.queue.change<unknown>(() =>
      this.clearBooking() || isBooked ? this.saveNow({ include: 'booking_slot' }) : of(undefined),
    );
  }

  /**
   * Stops the timer and drops the deadline even without a slot; returns true only if a slot was
   * removed and so needs saving.
   */
  private clearBooking(): boolean {
    this.cancelDeadline();
    const cart = this._cart;
    if (!cart) return false;
    cart.booking_deadline = undefined;
    if (!cart.booking_slot) return false;
    cart.booking_slot = null;
    return true;
  }

  /** Saves the whole cart with its payment; a refused payment leaves the former one. */
  setPaymentMethod(
    payment_method: PaymentMethodModel,
    pmExtraData?: PaymentData,
    billing_address?: AddressModel | null,
  ): Observable<CartModel> {
    return this.queue.change(() => {
      const cart = this._cart!;
      // Taken inside the turn, so it holds what earlier queued changes left behind.
      const before = {
        payment_method: cart.payment_method,
        payment_method_extra_data: cart.payment_method_extra_data,
        billing_address: cart.billing_address,
      };
      cart.payment_method = payment_method;
      if (pmExtraData) cart.payment_method_extra_data = pmExtraData;
      // A null or missing address keeps the cart's present one.
      if (billing_address) cart.billing_address = billing_address;
      return this.saveNow().pipe(
        tap({ next: () => this.publishCart(), error: () => Object.assign(cart, before) }),
        this.reporting('setPaymentMethod'),
      );
    });
  }

  setOrigin(origin: OriginModel): Observable<CartModel> {
    return this.choose('setOrigin', () => ({ origin }), { query: { include: 'origin' } });
  }
}
