import type { AddressModel } from '@qov/core/data';
import { catchError, filter, first, map, switchMap, tap, type Observable } from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import type { OriginModel } from '../../models/Origin.model';
import type { PaymentMethodModel } from '../../models/PaymentMethod.model';
import type { ShippingMethodModel } from '../../models/ShippingMethod.model';
import { goneCart, noCart } from './cart-failures';
import type { CartReader } from './cart-reader';
import type { SlotBooking } from './slot-booking';
import type { CurrentCart } from './current-cart';

export type ShippingType = 'delivery' | 'pickup';
type ShippingData = CartModel['shipping_method_extra_data'];
type PaymentData = CartModel['payment_method_extra_data'];

const NO_PAYMENT = { payment_method: null, payment_method_extra_data: {} };

/** Some payments are allowed only with a delivery or only with a pickup. */
const goesWith = ({ shipping_methods_allowed: allowed }: PaymentMethodModel, method: ShippingMethodModel) =>
  !allowed || ['delivery_and_pickup', method.method_type].includes(allowed);

/** The shipping and the payment that the customer chooses for the cart. */
export class CheckoutChoices {
  private preSelectedType: ShippingType = 'delivery';

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly booking: SlotBooking,
  ) {}

  setPreSelectedShippingMethodType(type: ShippingType): void {
    this.preSelectedType = type;
  }

  getShippingMethodType(): string {
    const method = this.cart.record?.shipping_method;
    return method ? method.method_type : this.preSelectedType;
  }

  hasShippingMethodType(): boolean {
    return Boolean(this.getShippingMethodType());
  }

  /** The methods that the server offers for this cart, with the one that is chosen. */
  getAvailableShippingMethods(): Observable<CartModel> {
    const query = { fields: 'available_shipping_methods,shipping_method', include: 'shipping_method' };
    return this.readCart('getAvailableShippingMethods', query).pipe(
      tap((answer) => this.cart.record?.takeOver(answer, ['available_shipping_methods'])),
    );
  }

  private readCart(operation: string, query: Record<string, string>): Observable<CartModel> {
    const read = () => {
      const id = this.cart.record?.id;
      return id ? this.cart.store.findRecord(CartModel, id, query) : noCart();
    };
    // Wait for the cart: the app may have been restarted in the middle of the checkout.
    return this.cart.changes.pipe(
      first(),
      switchMap(() => this.cart.queue.read(read)),
      catchError((failure: unknown) => {
        const former = this.cart.record;
        return this.reader.findNextCart(failure).pipe(
          // No failure if the cart was ordered on this phone: the app is opening that order.
          filter(() => !this.cart.lateOrders.has(former!.token)),
          map(() => {
            throw goneCart(failure);
          }),
        );
      }),
      this.cart.reporting(operation),
    );
  }

  /** An address goes in the same request, so that neither can be saved without the other. */
  setShippingMethod(
    shipping_method: ShippingMethodModel,
    smExtraData?: ShippingData,
    shipping_address?: AddressModel,
  ): Observable<CartModel> {
    let before: string | undefined;
    const choose = () => {
      const { shipping_method: former, payment_method: payment } = this.cart.record!;
      before = former?.id;
      return {
        shipping_method,
        ...(smExtraData && { shipping_method_extra_data: smExtraData }),
        ...(shipping_address && { shipping_address }),
        ...(payment && !goesWith(payment, shipping_method) && NO_PAYMENT),
      };
    };
    return this.cart.choose('setShippingMethod', choose, {
      query: { fields: 'shipping_method', include: 'shipping_method' },
      chosen: () => {
        // Slots belong to a shipping method: with the change of method the server has released the booked one.
        if (shipping_method.id !== before) this.booking.forget();
        this.reader.refresh();
      },
    });
  }

  /** Saves the whole cart with its payment; a refused payment leaves the former one. */
  setPaymentMethod(
    payment_method: PaymentMethodModel,
    pmExtraData?: PaymentData,
    billing_address?: AddressModel | null,
  ): Observable<CartModel> {
    const payment = {
      payment_method,
      ...(pmExtraData && { payment_method_extra_data: pmExtraData }),
      ...(billing_address && { billing_address }),
    };
    return this.cart.change('setPaymentMethod', (turn) => turn.saveWith(payment));
  }

  setOrigin(origin: OriginModel): Observable<CartModel> {
    return this.cart.choose('setOrigin', () => ({ origin }), { query: { include: 'origin' } });
  }

  // This app doesn't use the members below.

  getShippingMethod(): Observable<CartModel> {
    return this.readCart('getShippingMethod', { include: 'shipping_method' });
  }

  getShippingMethodExtraData(): ShippingData {
    return this.cart.record?.shipping_method_extra_data;
  }

  /** Merges the given values into those of the cart. */
  setShippingMethodExtraData(newValues: ShippingData): Observable<CartModel> {
    return this.cart.choose('setShippingMethodExtraData', () => ({
      shipping_method_extra_data: { ...this.getShippingMethodExtraData(), ...newValues },
    }));
  }

  emptyShippingMethodExtraData(): Observable<CartModel> {
    return this.cart.choose('emptyShippingMethodExtraData', () => ({ shipping_method_extra_data: {} }));
  }

  getShippingInfo() {
    return {
      shippingMethod: this.cart.record?.shipping_method,
      shippingExtraData: this.cart.record?.shipping_method_extra_data,
    };
  }

  getPaymentInfo() {
    return {
      paymentMethod: this.cart.record?.payment_method,
      paymentExtraData: this.cart.record?.payment_method_extra_data,
    };
  }
}
