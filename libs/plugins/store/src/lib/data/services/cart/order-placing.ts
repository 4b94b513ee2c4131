import { ErrorResponse, pathSegment, sameContent, whyFailed, type AddressModel } from '@qov/core/data';
import { askAgainNow, inReais } from '@qov/core/services';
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
import { noCart } from './cart-failures';
import { CHOICES } from './cart-fields';
import type { CartReader } from './cart-reader';
import type { CartTurn } from './cart-turn';
import type { CurrentCart } from './current-cart';
import type { OrderFinder } from './order-finder';
import type { SlotBooking } from './slot-booking';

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
   * Orders the cart as the customer sees it. If the server's cart is different, the phone takes it over and the call
   * fails with the differences. A second call while the first is running places no second order.
   */
  placeOrder(): Observable<OrderModel> {
    return (this.placing ??= this.place(this.cart.record && termsOf(this.cart.record)));
  }

  private place(seen?: Terms): Observable<OrderModel> {
    const order = new AsyncSubject<OrderModel>();
    // First of all: the deadline must not send the customer back to the booking page while they order.
    this.booking.cancelDeadline();
    // A note whose request was lost waits for its next try. Asked again now, it reaches the cart before the order does.
    askAgainNow();
    this.cart
      .change('placeOrder', (turn) => {
        const cart = this.cart.record;
        if (!cart?.id) return noCart();
        return this.complete(turn, cart, seen!).pipe(
          tap((placed) => {
            order.next(placed);
            order.complete();
          }),
          // Still inside the change: products added meanwhile wait in the queue and go into the next cart.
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
        next: (order) => this.orders.notePlaced(cart.token, order),
        error: (failure: unknown) => {
          const { leavesDoubt, isNotFound } = whyFailed(failure);
          if (leavesDoubt || isNotFound) return;
          // After an earlier request without an answer, the order may still be placed: it must not be forgotten.
          if (!isRepeated) this.orders.dropAsked(cart.token);
          // The reason may be that the server's lines or sums differ from those shown.
          this.reader.renewItems();
        },
      }),
    );
  }

  /** After a lost answer the server may hold another choice than the one that the customer sees and orders. */
  private confirmChoices(turn: CartTurn, cart: CartModel): Observable<unknown> {
    // A note was sent again just before, and failed. Without it, the wrong cut would be ordered.
    const unsent = (cart.items ?? []).filter(({ id }) => this.cart.unsentNotes.has(id));
    if (unsent.length) {
      const names = unsent.map(({ name }) => `“${name}”`).join(', ');
      const detail = `A loja ainda não recebeu sua observação para ${names}. Tente de novo ou mude o texto no carrinho.`;
      return throwError(() => new ErrorResponse(0, [{ detail }]));
    }
    if (!this.cart.areChoicesInDoubt) return of(cart);
    const choices = Object.fromEntries(CHOICES.map((name) => [name, cart[name]]));
    return turn.saveFields(choices).pipe(tap(() => (this.cart.areChoicesInDoubt = false)));
  }

  /**
   * A failed request may have placed the order all the same: its answer was lost, or it was sent twice and the second
   * one found no cart. If there is no order since the first request, the cart has ended in another way.
   */
  private findPlacedOrder(cart: CartModel, failure: unknown): Observable<OrderModel> {
    if (!this.orders.askedFor(cart.token)) return throwError(() => failure);
    return this.isCartGone(cart, failure).pipe(
      switchMap((isCartGone) => (isCartGone ? this.orders.findAsked(cart.token) : of(undefined))),
      map((order) => {
        if (!order) throw failure;
        return order;
      }),
    );
  }

  /** Whether the cart is gone from the server. */
  private isCartGone(cart: CartModel, failure: unknown): Observable<boolean> {
    const { leavesDoubt, isNotFound } = whyFailed(failure);
    if (isNotFound || !leavesDoubt) return of(isNotFound);
    return this.reader.findByToken(cart.token, { fields: 'id' }).pipe(
      map(() => false),
      catchError((answer: unknown) => of(whyFailed(answer).isNotFound)),
    );
  }
}

/** The fields of an address that say where it is. */
const PLACE_FIELDS = [
  'street_address_1',
  'number',
  'street_address_2',
  'street_address_3',
  'city',
  'state',
  'postal_code',
] as const;

const placeIn = (address?: AddressModel | null) => PLACE_FIELDS.map((name) => String(address?.[name] ?? ''));

/** The total, products and choices that the customer agrees to by ordering. */
const termsOf = (cart: CartModel) => ({
  total: Number(cart.total),
  goods: Object.fromEntries(
    (cart.items ?? [])
      .filter(({ product }) => product)
      // Without a price, a product can't be ordered.
      .map(({ name, quantity, total }) => [name, Number(total) === 0 ? 0 : Number(quantity)]),
  ),
  choices: {
    Loja: cart.warehouse?.id,
    'Método de entrega': cart.shipping_method?.id,
    Endereço: placeIn(cart.shipping_address),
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

function changed({ total, goods, choices }: Terms, seen: Terms): ErrorResponse {
  const news = [
    ...differences(goods, seen.goods).map((name) => `${goods[name] ?? 0} × ${name}`),
    ...differences(choices, seen.choices),
  ];
  const detail = [
    news.length && `Seu pedido mudou:\n${news.join('\n')}`,
    total !== seen.total && `O total do seu pedido agora é ${inReais(total)}.`,
    'Confira e finalize de novo.',
  ];
  return new ErrorResponse(409, [{ status: '409', detail: detail.filter(Boolean).join('\n') }]);
}

const differences = (one: Record<string, unknown>, other: Record<string, unknown>) =>
  Object.keys({ ...other, ...one }).filter((name) => !sameContent(one[name], other[name]));
