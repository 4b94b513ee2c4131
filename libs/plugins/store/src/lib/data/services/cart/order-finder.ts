import { ifNotFound, serverTime } from '@qov/core/data';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import {
  catchError,
  EMPTY,
  filter,
  from,
  map,
  mergeMap,
  of,
  ReplaySubject,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import { OrderModel } from '../../models/Order.model';
import {
  addAskedOrder,
  askedOrdersOf,
  changeAskedOrder,
  dropAskedOrder,
  type AskedOrder,
} from './asked-order';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import { storedToken } from './cart-token';
import type { CurrentCart } from './current-cart';

/** Finds the order that a cart has become when the cart is gone from the server. */
export class OrderFinder {
  private readonly late = new ReplaySubject<{ id: string; user?: string }>();

  /** Orders that were placed on this phone and that their customer has not seen yet. */
  readonly lateOrders = this.late.asObservable();
  /** Emits for each filled cart that another phone has ended: the order from it, or undefined if none is found. */
  readonly lostCarts: Observable<OrderModel | undefined>;

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly owner: CartOwner,
  ) {
    reader.whenGone = (token) => this.findAsked(token);
    // A cart from before a sign-out is no longer the current one, so each sign-in has to look for its order.
    owner.userChanges.pipe(switchMap(() => this.lookForAsked())).subscribe();
    this.lostCarts = cart.lost.pipe(
      filter(({ token }) => !cart.lateOrders.has(token)),
      switchMap(({ updated }) =>
        updated && owner.signedInId
          ? this.findFirst(updated).pipe(catchError(() => of(undefined)))
          : of(undefined),
      ),
    );
  }

  /** The signed-in customer's requests for orders that they have not seen confirmed yet, oldest first. */
  private get asked(): AskedOrder[] {
    return askedOrdersOf(this.owner.signedInId);
  }

  /** The signed-in customer's request to order this cart, unless they have seen the order already. */
  askedFor(token: string): AskedOrder | undefined {
    return this.asked.find((asked) => asked.token === token);
  }

  /** Remembers that a cart is about to be ordered. Returns whether an earlier request may still take effect. */
  noteAsked(token: string, total: number): boolean {
    const earlier = this.askedFor(token);
    if (earlier) changeAskedOrder(earlier, { total });
    else addAskedOrder({ token, user: this.owner.signedInId, since: serverTime().toISOString(), total });
    return Boolean(earlier);
  }

  /** Remembers which order the cart has become, until the customer has seen it. */
  notePlaced(token: string, { id }: OrderModel): void {
    for (const asked of this.asked) {
      if (asked.token === token) changeAskedOrder(asked, { order: id });
      else if (!asked.order) changeAskedOrder(asked, { others: [...(asked.others ?? []), id] });
    }
  }

  /** Forgets the request to order this cart: there is no order to wait for. */
  dropAsked(token: string): void {
    const asked = this.askedFor(token);
    if (asked) dropAskedOrder(asked);
  }

  /**
   * Announces once more the orders whose confirmation the customer has left before they could read it: they explain an
   * empty cart. Right after an order, the current cart is still the one that has become it.
   */
  showUnseen(): void {
    const { record } = this.cart;
    for (const { token, order, user } of this.asked)
      if (order && (!record?.items?.length || record.token === token)) this.late.next({ id: order, user });
  }

  private lookForAsked(): Observable<unknown> {
    // The app looks up the current cart anyway, so only the others need a request.
    const current = storedToken();
    const others = this.asked.filter(({ token }) => token !== current);
    return from(others).pipe(mergeMap((asked) => this.lookFor(asked)));
  }

  private lookFor({ token, order }: AskedOrder): Observable<unknown> {
    const answer: Observable<unknown> = order
      ? this.findAsked(token)
      : this.reader.findByToken(token, { fields: 'id' });
    return answer.pipe(
      untilAnswered(unlessRefused),
      catchError(() => EMPTY),
    );
  }

  /** The order of a cart that is gone from the server, if this customer has requested it on this phone. */
  findAsked(token: string): Observable<OrderModel | undefined> {
    const asked = this.askedFor(token);
    if (!asked) return of(undefined);
    const known = this.cart.lateOrders.get(token);
    if (known) return of(known);
    return this.find(asked).pipe(
      tap((order) => {
        if (!order) return dropAskedOrder(asked);
        this.cart.lateOrders.set(token, order);
        // The customer may have seen the order meanwhile, if the app was opened at its page.
        if (!this.askedFor(token)) return;
        this.notePlaced(token, order);
        this.late.next({ id: order.id, user: asked.user });
      }),
    );
  }

  private find({ order, since, others }: AskedOrder): Observable<OrderModel | undefined> {
    if (!order) return this.findFirst(new Date(since), others);
    return this.cart.store.findRecord(OrderModel, order).pipe(ifNotFound(() => of(undefined)));
  }

  /** The customer's first order from `since` on, except `others`: later ones come from other carts. */
  private findFirst(since: Date, others: string[] = []): Observable<OrderModel | undefined> {
    const query = { filter: { user: this.owner.signedInId }, sort: '-id', page: { size: 10 } };
    const mayBeIt = ({ id, created }: OrderModel) =>
      Boolean(created && created >= since) && !others.includes(id);
    return this.cart.store
      .findAll(OrderModel, query)
      .pipe(map((result) => result.getModels().filter(mayBeIt).at(-1)));
  }

  /** The total that the customer saw when they ordered, until `endWait`. */
  totalAsked(order: string): number | undefined {
    return this.asked.find((asked) => asked.order === order)?.total;
  }

  /**
   * Forgets the request for an order that its customer has seen; without an id, for the order that they have requested
   * last. Returns the total that they saw when they ordered.
   */
  endWait(order?: string): number | undefined {
    const seen = order ? this.asked.filter((asked) => asked.order === order) : this.asked.slice(-1);
    for (const asked of seen) dropAskedOrder(asked);
    return seen[0]?.total;
  }
}
