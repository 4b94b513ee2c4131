import { ErrorResponse, pathSegment, sameContent } from '@qov/core/data';
import {
  AsyncSubject,
  catchError,
  finalize,
  map,
  of,
  switchMap,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { OrderModel } from '../../models/Order.model';
import { isGone, isUnknown, noCart, wasNotAnswered } from './cart-failures';
import type { CartReader } from './cart-reader';
import type { CartTurn } from './cart-turn';
import type { CurrentCart } from './current-cart';
import type { OrderFinder } from './order-finder';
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

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly booking: SlotBooking,
    private readonly orders: OrderFinder,
  ) {}

  /**
   * Orders what the customer sees. If the server holds something else, this takes it over, fails and says what
   * is different. Asked again while the order is under way, it places none besides.
   */
  placeOrder(): Observable<OrderModel> {
    return (this.placing ??= this.place(this.cart.record && termsOf(this.cart.record)));
  }

  private place(seen?: Terms): Observable<OrderModel> {
    const order = new AsyncSubject<OrderModel>();
    // Before anything else: the customer must not be sent back to book while he orders.
    this.booking.cancelDeadline();
    this.cart
      .change('placeOrder', (turn) => {
        const cart = this.cart.record;
        if (!cart?.id) return noCart();
        return this.complete(turn, cart, seen!).pipe(
          tap((placed) => {
            order.next(placed);
            order.complete();
          }),
          // What is bought meanwhile waits, so that it goes into the next cart.
          switchMap(() => this.cart.startAnew(cart)),
        );
      })
      .pipe(finalize(() => (this.placing = undefined)))
      .subscribe({ error: (failure: unknown) => order.error(failure) });
    return order.asObservable();
  }

  private complete(turn: CartTurn, cart: CartModel, seen: Terms): Observable<OrderModel> {
    return this.confirmChoices(turn, cart).pipe(
      switchMap(() => this.reader.readNow(turn)),
      switchMap(() => {
        const held = termsOf(cart);
        return sameContent(held, seen) ? this.order(cart, seen.total) : throwError(() => changed(held, seen));
      }),
      catchError((failure: unknown) => this.findPlacedOrder(cart, failure)),
      tap({ error: () => this.booking.armDeadline() }),
    );
  }

  private order(cart: CartModel, total: number): Observable<OrderModel> {
    const url = `api/store/cart/${pathSegment(cart.id)}/complete_order/`;
    const isRepeated = this.orders.noteAsked(cart.token, total);
    return this.cart.store.findRecord(OrderModel, null, null, null, url).pipe(
      tap({
        error: (failure: unknown) => {
          if (wasNotAnswered(failure) || isGone(failure)) return;
          // An earlier request may still take effect.
          if (!isRepeated) this.orders.endWait();
          // It may have refused because of what lies in the cart now, or what that comes to.
          this.reader.renewItems();
        },
      }),
    );
  }

  /** After a lost answer the server may hold another choice than the one that the customer sees and orders. */
  private confirmChoices(turn: CartTurn, cart: CartModel): Observable<unknown> {
    if (!this.cart.areChoicesInDoubt) return of(cart);
    const choices = Object.fromEntries(CHOICES.map((name) => [name, cart[name]]));
    return turn.saveFields(choices).pipe(tap(() => (this.cart.areChoicesInDoubt = false)));
  }

  /**
   * An order may stand all the same: its answer was lost, or the browser or the customer has asked twice and the
   * server no longer knows the cart. A cart that has gone another way has left no order since.
   */
  private findPlacedOrder(cart: CartModel, failure: unknown): Observable<OrderModel> {
    if (this.orders.asked?.token !== cart.token) return throwError(() => failure);
    return this.hasLeft(cart, failure).pipe(
      switchMap((hasLeft) => (hasLeft ? this.orders.findAsked(cart.token) : of(undefined))),
      map((order) => {
        if (!order) throw failure;
        return order;
      }),
    );
  }

  /** Whether the server no longer gives the cart out. */
  private hasLeft(cart: CartModel, failure: unknown): Observable<boolean> {
    if (isUnknown(failure)) return of(true);
    if (!wasNotAnswered(failure) && !isGone(failure)) return of(false);
    return this.reader.findByToken(cart.token, { fields: 'id' }).pipe(
      map(() => false),
      catchError((answer: unknown) => of(isUnknown(answer))),
    );
  }
}

/** What the customer agrees to when he orders. */
const termsOf = (cart: CartModel) => ({
  total: Number(cart.total),
  goods: Object.fromEntries(
    (cart.items ?? []).filter(({ product }) => product).map(({ name, quantity }) => [name, Number(quantity)]),
  ),
  choices: {
    Loja: cart.warehouse?.id,
    'Método de entrega': cart.shipping_method?.id,
    Endereço: cart.shipping_address?.full_label,
    Horário: cart.booking_slot?.id,
    Pagamento: [cart.payment_method?.id, cart.payment_method_extra_data ?? {}],
    ...Object.fromEntries(
      (cart.items ?? [])
        .filter(({ product }) => !product)
        .map(({ data }) => [`Desconto “${data?.name}”`, true]),
    ),
  },
});
type Terms = ReturnType<typeof termsOf>;

const reais = new Intl.NumberFormat('pt-BR', { style: 'currency', currency: 'BRL' });

function changed({ total, goods, choices }: Terms, seen: Terms): ErrorResponse {
  const news = [
    ...differences(goods, seen.goods).map((name) => `${goods[name] ?? 0} × ${name}`),
    ...differences(choices, seen.choices),
  ];
  const detail = [
    news.length && `Seu pedido mudou:\n${news.join('\n')}`,
    total !== seen.total && `O total do seu pedido agora é ${reais.format(total)}.`,
    'Confira e finalize de novo.',
  ];
  return new ErrorResponse(409, [{ status: '409', detail: detail.filter(Boolean).join('\n') }]);
}

const differences = (one: Record<string, unknown>, other: Record<string, unknown>) =>
  Object.keys({ ...other, ...one }).filter((name) => !sameContent(one[name], other[name]));
