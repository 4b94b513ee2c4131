import { inject } from '@angular/core';
import { ErrorResponse, pathSegment, type Query, type QueryResult } from '@qov/core/data';
import { AnalyticsService, BrevaneDataStore, untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  catchError,
  EMPTY,
  filter,
  of,
  ReplaySubject,
  tap,
  throwError,
  type MonoTypeOperatorFunction,
  type Observable,
  type Subscription,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { CartItemModel } from '../../models/CartItem.model';
import type { CartTermModel } from '../../models/CartTerm.model';
import { baseCartFields, baseCartIncludes, cartItemsQuery, REFRESHED_FIELDS } from './cart-fields';
import { ChangeQueue } from './change-queue';

/** Where the phone keeps the token of the current cart. */
const CART_KEY = '_shoppingCart';

type CartField = keyof CartModel & string;

/** The current cart: the phone's copy, its change streams, its token, and the roads to the server. */
export abstract class CartRecord {
  protected readonly store = inject(BrevaneDataStore);
  protected readonly analytics = inject(AnalyticsService);
  protected readonly queue = new ChangeQueue();

  protected _cart?: CartModel;
  protected _user: UserModel | null = null;
  /** The answer to a change of a line was lost, so the server's lines may differ from those shown. */
  protected areLinesInDoubt = false;
  /** The same of a choice: the server may have taken what the phone has given up. */
  protected areChoicesInDoubt = false;

  private readonly carts = new ReplaySubject<CartModel>(1);
  private readonly items = new ReplaySubject<CartItemModel[]>(1);
  private readonly terms = new ReplaySubject<CartTermModel[]>(1);
  private readonly readings = new Map<string, Subscription>();

  readonly cartChanges = this.carts.asObservable();
  readonly cartItemsChanges = this.items.asObservable();
  readonly cartTermsChanges = this.terms.asObservable();

  getCart(): CartModel | undefined {
    return this._cart;
  }

  setCart(cart: CartModel, emitEvents = true): void {
    this._cart = cart;
    if (emitEvents) {
      this.publishCart();
      // A cart whose lines are still on their way must not pass for an empty one.
      if (cart.items || !cart.id) this.publishItems();
      this.terms.next(cart.terms ?? []);
    }
    this.createOrUpdateCartCookie();
  }

  clearCart(): void {
    this._cart = undefined;
    for (const reading of this.readings.values()) reading.unsubscribe();
  }

  protected publishCart(): void {
    if (this._cart) this.carts.next(this._cart);
  }

  protected publishItems(): void {
    this.items.next(this._cart?.items ?? []);
  }

  /** A new current cart; it reaches the server at once for a signed-in user, else with its first product. */
  createCart(previous?: Partial<CartModel>): Observable<CartModel> {
    this.clearCart();
    const cart = this.store.createRecord(CartModel, {
      user: this._user,
      warehouse: previous?.warehouse ?? null,
      shipping_method: previous?.shipping_method ?? null,
      shipping_method_extra_data: previous?.shipping_method_extra_data ?? null,
      shipping_address: previous?.shipping_address ?? null,
      billing_address: previous?.billing_address ?? null,
      items: [],
    });
    this.setCart(cart);
    if (cart.user) this.saveCart();
    return of(cart);
  }

  /** Saves the whole current cart. */
  saveCart(query?: Query): Observable<CartModel> {
    return this.queue.change(() => this.saveNow(query));
  }

  protected saveNow(query?: Query): Observable<CartModel> {
    const cart = this._cart;
    if (!cart) return throwError(() => new Error('No cart'));
    if (this._user && !cart.user) cart.user = this._user;
    return cart.save(query).pipe(
      tap((saved) => {
        this.analytics.setClearSaleSessionId(saved.token);
        if (saved !== this._cart) return;
        this.publishCart();
        this.createOrUpdateCartCookie();
      }),
      this.doubtingChoices(),
      this.reporting('saveCart'),
    );
  }

  /** The current cart once the server knows it. Only to be used within a change, which nothing can overtake. */
  protected savedCart(): Observable<CartModel> {
    return this._cart?.id ? of(this._cart) : this.saveNow();
  }

  /** Saves single fields of the current cart and takes them, as the server answers them, into the phone's copy. */
  protected saveFields(
    fields: Partial<CartModel>,
    query?: Query,
    also: CartField[] = [],
  ): Observable<CartModel> {
    const cart = this._cart!;
    const change = this.store.createRecord(CartModel, { ...fields, id: cart.id });
    return change.save(query).pipe(
      tap((saved) => cart.takeOver(saved, [...(Object.keys(fields) as CartField[]), ...also])),
      this.doubtingChoices(),
    );
  }

  private doubtingChoices<T>(): MonoTypeOperatorFunction<T> {
    return tap({ error: (failure: unknown) => (this.areChoicesInDoubt ||= wasNotAnswered(failure)) });
  }

  /** Asks again for what the server computes. */
  updateCartAttributes(): Observable<CartModel> {
    const cart = this._cart;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    const query = { include: '', fields: REFRESHED_FIELDS.join(',') };
    return this.queue
      .read(() => this.findByToken(cart.token, query))
      .pipe(
        filter(() => cart === this._cart),
        tap((answer) => {
          cart.takeOver(
            answer,
            REFRESHED_FIELDS.filter((field) => field !== 'id'),
          );
          this.publishCart();
        }),
      );
  }

  /** Reads the whole cart again, then its lines. */
  updateCartFromDatabase(): Observable<CartModel> {
    const id = this._cart?.id;
    if (!id) return this._cart ? of(this._cart) : EMPTY;
    const query = {
      include: `${baseCartIncludes},items`,
      fields: `${baseCartFields},items,total,subtotal,fees`,
    };
    return this.queue
      .read(() => this.store.findRecord(CartModel, id, query))
      .pipe(
        filter(() => id === this._cart?.id),
        tap((cart) => {
          // The lines of this answer lack their products: the list that is shown stays until the full one is here.
          cart.items = this._cart?.items;
          // A store that could not be saved yet stays as well.
          cart.warehouse ??= this._cart?.warehouse;
          this.setCart(cart);
          this.loadItems();
        }),
      );
  }

  /** Starts a full reload that nobody waits for; what it follows has succeeded already. */
  protected reload(): void {
    this.keepReading('cart', this.updateCartFromDatabase());
  }

  /** The same for the sums alone. */
  protected refresh(): void {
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
    const id = this._cart?.id;
    return id ? this.store.findAllPages2(CartItemModel, query ?? cartItemsQuery(id)) : EMPTY;
  }

  loadCartResources(_cart?: CartModel): void {
    this.loadItems();
    this.refresh();
  }

  /** Neither the cart nor any buy button can show itself before the lines are here. */
  protected loadItems(): void {
    const id = this._cart?.id;
    const reading = this.queue
      .read(() => this.getCartItems())
      .pipe(
        filter(() => id === this._cart?.id),
        tap((result) => this.takeItems(result)),
      );
    this.keepReading('lines', reading);
  }

  protected takeItems(result: QueryResult<CartItemModel>): void {
    if (this._cart) this._cart.items = result.getModels();
    this.areLinesInDoubt = false;
    this.publishItems();
  }

  protected findByToken(token: string, query: Query): Observable<CartModel> {
    return this.store.findRecord(
      CartModel,
      null,
      query,
      null,
      `api/store/cart/${pathSegment(token)}/by_token/`,
    );
  }

  /** Puts the user and the e-mail on the cart and saves it. */
  setCartUser(user: UserModel | null): Observable<CartModel> {
    this._user = user;
    return this.queue.change(() => {
      this._cart!.user = user;
      this._cart!.email = user?.email ?? null;
      return this.saveNow().pipe(
        tap(() => this.publishCart()),
        this.reporting('setCartUser'),
      );
    });
  }

  /** Notes which version of the app fills the cart; it travels with the next full save. */
  setCartVersion(version: string): void {
    const data = this._cart?.extra_data;
    if (data) data['app_version'] = version;
  }

  createOrUpdateCartCookie(): void {
    const token = this._cart?.token;
    if (token) localStorage.setItem(CART_KEY, JSON.stringify({ token }));
  }

  deleteCartCookie(): void {
    localStorage.removeItem(CART_KEY);
  }

  protected storedToken(): string | undefined {
    try {
      const { token } = JSON.parse(localStorage.getItem(CART_KEY) ?? '{}') as { token?: unknown };
      return typeof token === 'string' && token ? token : undefined;
    } catch {
      return undefined;
    }
  }

  protected reporting<T>(operation: string): MonoTypeOperatorFunction<T> {
    return tap({ error: (failure: unknown) => this.report(operation, failure) });
  }

  protected report(operation: string, failure: unknown): void {
    const place = `ShoppingCartService - ${operation}`;
    this.analytics.reportException(failure, place, this._user?.id, this._cart?.id);
  }
}

/** Whether the server may have done what was asked: it broke off, or the answer never came. */
export const wasNotAnswered = (failure: unknown) =>
  failure instanceof ErrorResponse && (failure.status === 0 || failure.status >= 500);

export const isGone = (failure: unknown) => failure instanceof ErrorResponse && failure.status === 404;
