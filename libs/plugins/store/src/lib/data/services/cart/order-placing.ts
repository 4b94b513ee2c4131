import { ErrorResponse, pathSegment } from '@qov/core/data';
import { catchError, map, of, switchMap, tap, throwError, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { OrderModel } from '../../models/Order.model';
import type { CartReader } from './cart-reader';
import { noCart, wasNotAnswered, type CurrentCart } from './current-cart';
import type { SlotBooking } from './slot-booking';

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

/** Makes the cart an order, once. */
export class OrderPlacing {
  private placing?: Observable<OrderModel>;
  /** The cart that may have become an order without an answer. */
  private doubtedCart?: string;

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly booking: SlotBooking,
  ) {}

  /** Orders what lies in the cart. Asked again while the order is under way, it places none besides. */
  placeOrder(): Observable<OrderModel> {
    const order = this.placing ?? this.cart.queue.change(() => this.complete());
    this.placing = order;
    const end = () => (this.placing = undefined);
    order.subscribe({ complete: end, error: end });
    return order;
  }

  private complete(): Observable<OrderModel> {
    const cart = this.cart.record;
    if (!cart?.id) return noCart();
    this.booking.cancelDeadline();
    const url = `api/store/cart/${pathSegment(cart.id)}/complete_order/`;
    return this.confirmChoices(cart).pipe(
      switchMap(() => this.cart.store.findRecord(OrderModel, null, null, null, url)),
      catchError((failure: unknown) => this.findPlacedOrder(cart, failure)),
      tap({
        next: () => this.cart.queue.change(() => this.cart.startAnew(cart)),
        error: () => this.booking.armDeadline(),
      }),
      this.cart.reporting('placeOrder'),
    );
  }

  /** After a lost answer the server may hold another choice than the one that the customer sees and orders. */
  private confirmChoices(cart: CartModel): Observable<unknown> {
    if (!this.cart.areChoicesInDoubt) return of(cart);
    const choices = Object.fromEntries(CHOICES.map((name) => [name, cart[name]]));
    return this.cart.saveFields(choices).pipe(tap(() => (this.cart.areChoicesInDoubt = false)));
  }

  /** Without an answer the order may stand all the same: the server then no longer gives the cart out. */
  private findPlacedOrder(cart: CartModel, failure: unknown): Observable<OrderModel> {
    if (wasNotAnswered(failure)) this.doubtedCart = cart.id;
    // Asked once more for an order that stands, the server knows no such cart.
    if (this.doubtedCart !== cart.id) return throwError(() => failure);
    return this.reader.findByToken(cart.token, { fields: 'id' }).pipe(
      map(() => false),
      catchError((answer: unknown) => of(answer instanceof ErrorResponse && answer.is('404'))),
      switchMap((isPlaced) => (isPlaced ? this.findNewestOrder() : of(undefined))),
      map((order) => {
        if (!order) throw failure;
        return order;
      }),
    );
  }

  private findNewestOrder(): Observable<OrderModel | undefined> {
    const query = { filter: { user: this.cart.user?.id }, sort: '-id', page: { size: 1 } };
    return this.cart.store.findAll(OrderModel, query).pipe(map((result) => result.getModels()[0]));
  }
}
