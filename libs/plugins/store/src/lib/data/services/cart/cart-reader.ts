import { pathSegment, type Query } from '@qov/core/data';
import { untilAnswered, type QueryResult } from '@qov/core/services';
import {
  catchError,
  EMPTY,
  filter,
  of,
  Subject,
  tap,
  throwError,
  type Observable,
  type Subscription,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { CartItemModel } from '../../models/CartItem.model';
import { baseCartFields, baseCartIncludes, cartItemsQuery, REFRESHED_FIELDS } from './cart-fields';
import { isGone, type CurrentCart } from './current-cart';

/** Keeps the phone's copy of the cart up to what the server holds. */
export class CartReader {
  /** The answer to a change of a line was lost, so the server's lines may differ from those shown. */
  areLinesInDoubt = false;
  private readonly readings = new Map<string, Subscription>();
  private readonly moves = new Subject<void>();

  /** Another phone has taken the cart to another store. */
  readonly moved = this.moves.asObservable();

  constructor(private readonly cart: CurrentCart) {
    cart.left.subscribe(() => {
      for (const reading of this.readings.values()) reading.unsubscribe();
    });
  }

  findByToken(token: string, query: Query): Observable<CartModel> {
    const url = `api/store/cart/${pathSegment(token)}/by_token/`;
    return this.cart.store.findRecord(CartModel, null, query, null, url);
  }

  /** Asks again for what the server computes. */
  updateCartAttributes(): Observable<CartModel> {
    const cart = this.cart.record;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    const query = { include: '', fields: REFRESHED_FIELDS.join(',') };
    return this.cart.queue
      .read(() => this.findByToken(cart.token, query))
      .pipe(
        filter(() => cart === this.cart.record),
        tap((answer) => {
          cart.takeOver(
            answer,
            REFRESHED_FIELDS.filter((field) => field !== 'id'),
          );
          this.cart.publish();
        }),
      );
  }

  updateCartPrices(): Observable<CartModel> {
    const cart = this.cart.record;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    return this.cart.queue
      .read(() => this.findByToken(cart.token, { fields: 'total,subtotal' }))
      .pipe(tap((answer) => cart.takeOver(answer, ['total', 'subtotal'])));
  }

  /** Reads the whole cart again, then its lines. */
  updateCartFromDatabase(): Observable<CartModel> {
    const id = this.cart.record?.id;
    if (!id) return this.cart.record ? of(this.cart.record) : EMPTY;
    const query = {
      include: `${baseCartIncludes},items`,
      fields: `${baseCartFields},items,total,subtotal,fees`,
    };
    return this.cart.queue
      .read(() => this.cart.store.findRecord(CartModel, id, query))
      .pipe(
        filter(() => id === this.cart.record?.id),
        tap((cart) => this.replaceBy(cart)),
      );
  }

  private replaceBy(cart: CartModel): void {
    const before = this.cart.record!;
    // The lines of this answer lack their products: the list that is shown stays until the full one is here.
    cart.items = before.items;
    // A store that could not be saved yet stays as well.
    cart.warehouse ??= before.warehouse;
    this.cart.setCart(cart);
    if (cart.warehouse?.id !== before.warehouse?.id) this.moves.next();
    this.loadItems();
  }

  /** Starts a full reload that nobody waits for; what it follows has succeeded already. */
  reload(): void {
    this.keepReading('cart', this.updateCartFromDatabase());
  }

  /** The same for the sums alone. */
  refresh(): void {
    this.keepReading('sums', this.updateCartAttributes());
  }

  /** Reads until there is an answer, or a later reading of the same: old sums must not stay on the screen. */
  private keepReading(what: 'cart' | 'sums' | 'lines', reading: Observable<unknown>): void {
    this.readings.get(what)?.unsubscribe();
    const answered = reading.pipe(
      catchError((failure: unknown) => (isGone(failure) ? EMPTY : throwError(() => failure))),
      untilAnswered(),
    );
    this.readings.set(what, answered.subscribe());
  }

  /** Every line of the current cart. */
  getCartItems(query?: Query): Observable<QueryResult<CartItemModel>> {
    const id = this.cart.record?.id;
    return id ? this.cart.store.findAllPages2(CartItemModel, query ?? cartItemsQuery(id)) : EMPTY;
  }

  loadCartResources(_cart?: CartModel): void {
    this.loadItems();
    this.refresh();
  }

  /** Neither the cart nor any buy button can show itself before the lines are here. */
  loadItems(): void {
    const id = this.cart.record?.id;
    const reading = this.cart.queue
      .read(() => this.getCartItems())
      .pipe(
        filter(() => id === this.cart.record?.id),
        tap((result) => this.takeItems(result)),
      );
    this.keepReading('lines', reading);
  }

  takeItems(result: QueryResult<CartItemModel>): void {
    if (this.cart.record) this.cart.record.items = result.getModels();
    this.areLinesInDoubt = false;
    this.cart.publishItems();
  }
}
