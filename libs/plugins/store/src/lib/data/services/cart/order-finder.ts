import { isPassing, untilAnswered } from '@qov/core/services';
import { catchError, EMPTY, filter, map, of, ReplaySubject, switchMap, tap, type Observable } from 'rxjs';
import { OrderModel } from '../../models/Order.model';
import { askedOrderOf, dropAskedOrder, keepAskedOrder, type AskedOrder } from './asked-order';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import { storedToken } from './cart-token';
import type { CurrentCart } from './current-cart';
import { serverTime } from './server-clock';

/** Finds the order that a cart has become when the cart is gone from the server. */
export class OrderFinder {
  private readonly late = new ReplaySubject<{ id: string; user?: string }>(1);

  /** Orders that were placed on this phone and whose answer was lost. */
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

  /** The order that the signed-in customer has requested and not been shown yet. */
  get asked(): AskedOrder | undefined {
    return askedOrderOf(this.owner.signedInId);
  }

  /** Remembers that a cart is about to be ordered. Returns whether an earlier request may still take effect. */
  noteAsked(token: string, total: number): boolean {
    const earlier = this.asked?.token === token ? this.asked : undefined;
    const since = earlier?.since ?? serverTime().toISOString();
    keepAskedOrder({ token, user: this.owner.signedInId, since, total });
    return Boolean(earlier);
  }

  private lookForAsked(): Observable<unknown> {
    const token = this.asked?.token;
    // The app looks up the current cart anyway, so only the token of another one needs a request.
    if (!token || token === storedToken()) return EMPTY;
    return this.reader.findByToken(token, { fields: 'id' }).pipe(
      untilAnswered(isPassing),
      catchError(() => EMPTY),
    );
  }

  /** The order of a cart that is gone from the server, if this customer has requested it on this phone. */
  findAsked(token: string): Observable<OrderModel | undefined> {
    const { asked } = this;
    if (asked?.token !== token) return of(undefined);
    const known = this.cart.lateOrders.get(token);
    if (known) return of(known);
    return this.findFirst(new Date(asked.since)).pipe(
      tap((order) => {
        if (!order) return dropAskedOrder(asked);
        this.cart.lateOrders.set(token, order);
        this.late.next({ id: order.id, user: asked.user });
      }),
    );
  }

  /** The customer's first order from `since` on: later ones come from other carts. */
  private findFirst(since: Date): Observable<OrderModel | undefined> {
    const query = { filter: { user: this.owner.signedInId }, sort: '-id', page: { size: 10 } };
    const isSince = ({ created }: OrderModel) => Boolean(created && created >= since);
    return this.cart.store
      .findAll(OrderModel, query)
      .pipe(map((result) => result.getModels().filter(isSince).at(-1)));
  }

  /**
   * Forgets the requested order: the customer is being shown it, or the server has refused it. Returns the total that
   * they saw when they ordered.
   */
  endWait(): number | undefined {
    const { asked } = this;
    if (asked) dropAskedOrder(asked);
    return asked?.total;
  }
}
