import {
  ErrorResponse,
  ifNotFound,
  pathSegment,
  sameContent,
  whyFailed,
  type Query,
  type QueryResult,
} from '@qov/core/data';
import { askAgainNow, untilAnswered } from '@qov/core/services';
import {
  catchError,
  defer,
  EMPTY,
  filter,
  finalize,
  first,
  map,
  merge,
  of,
  Subject,
  switchMap,
  tap,
  throwError,
  timeout,
  type Observable,
  type Subscription,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { CartItemModel } from '../../models/CartItem.model';
import { PaymentMethodModel } from '../../models/PaymentMethod.model';
import { mayBeGone } from './cart-failures';
import {
  baseCartFields,
  baseCartIncludes,
  CART_FIELDS,
  cartItemsQuery,
  REFRESHED_FIELDS,
} from './cart-fields';
import type { CartTurn } from './cart-turn';
import type { CurrentCart } from './current-cart';

/** How long a step of the checkout waits for the cart before it shows a failure. */
const CART_TIMEOUT_MS = 10_000;

/** Reads the cart from the server into the phone's copy. */
export class CartReader {
  /**
   * Whether to read the lines before the next change: after a lost answer, the server's may differ from those
   * shown.
   */
  areLinesInDoubt = false;
  /** Whether `renewSums` has to read the cart's sums, because the lines have changed since the last read. */
  areSumsOld = false;
  /** How many reads of the whole cart are running. */
  private reloads = 0;
  private readonly readings = new Map<string, Subscription>();
  private readonly moves = new Subject<void>();
  private readonly lineReads = new Subject<boolean>();

  /** Called when a cart is gone from the server, before that failure is passed on. `OrderFinder` sets it. */
  whenGone: (token: string) => Observable<unknown> = () => of(undefined);

  /** Fires when a read brings another store for the cart: it was changed on another phone or in another tab. */
  readonly moved = this.moves.asObservable();
  /** Fires after each read of the lines, and tells whether the buttons show the same amounts as before. */
  readonly linesRead = this.lineReads.asObservable();

  constructor(private readonly cart: CurrentCart) {
    cart.left.subscribe(() => {
      this.areLinesInDoubt = false;
      this.areSumsOld = false;
      for (const reading of this.readings.values()) reading.unsubscribe();
    });
  }

  /**
   * The current cart as soon as its lines, sums and payment are loaded; after a restart they arrive one by one.
   * Fails after a timeout; another call repeats the failed requests at once. After a sign-in, another cart takes the
   * place of the current one: `isRight` tells which one to wait for.
   */
  wholeCart(isRight: (cart: CartModel) => boolean = () => true): Observable<CartModel> {
    askAgainNow();
    this.renewSums();
    return merge(this.cart.changes, this.cart.itemsChanges).pipe(
      filter(() => this.isWhole()),
      map(() => this.cart.record!),
      filter(isRight),
      first(),
      timeout({ first: CART_TIMEOUT_MS, with: () => throwError(() => new ErrorResponse(0)) }),
    );
  }

  /** For screens that show the sums: a change of a line does not always read them again. */
  renewSums(): void {
    if (this.areSumsOld && !this.reloads) this.refresh();
  }

  /** Reads lines and sums again, since the server may hold others than those shown. */
  renewItems(): void {
    // A cart that was never saved has no lines at the server.
    this.areLinesInDoubt = Boolean(this.cart.record?.id);
    this.areSumsOld = true;
    this.loadItems();
    this.renewSums();
  }

  private isWhole(): boolean {
    const { initializing, record: cart } = this.cart;
    if (initializing || !cart) return false;
    if (!cart.id) return true;
    const hasSums = cart.total !== undefined && !this.areSumsOld;
    return Boolean(cart.items) && hasSums && !isReference(cart.payment_method);
  }

  findByToken(token: string, query: Query): Observable<CartModel> {
    const url = `api/store/cart/${pathSegment(token)}/by_token/`;
    return this.cart.store.findRecord(CartModel, null, query, null, url).pipe(
      catchError((failure: unknown) => {
        const followedUp = whyFailed(failure).isNotFound ? this.whenGone(token) : of(undefined);
        return followedUp.pipe(switchMap(() => throwError(() => failure)));
      }),
    );
  }

  /** Reads the fields again that the server computes. */
  updateCartAttributes(): Observable<CartModel> {
    const cart = this.cart.record;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    return this.cart.queue
      .read(() => this.findSums(cart))
      .pipe(
        filter(() => cart === this.cart.record),
        tap((answer) => this.takeSums(answer)),
      );
  }

  /** Reads the whole cart from inside a change, and its lines if another phone has changed the amounts or the store. */
  readNow(_turn: CartTurn): Observable<unknown> {
    const { token, items } = this.cart.record!;
    return this.findByToken(token, WITH_ITEMS).pipe(
      switchMap((answer) => {
        this.take(answer);
        const isSameStore = this.cart.linesReadFor === this.cart.record!.warehouse?.id;
        if (!answer.items || (isSameStore && sameContent(contents(answer.items), contents(items))))
          return of(answer);
        return this.getCartItems().pipe(tap((result) => this.takeItems(result)));
      }),
    );
  }

  private findSums({ token }: CartModel): Observable<CartModel> {
    return this.findByToken(token, { include: '', fields: ['id', ...REFRESHED_FIELDS].join(',') });
  }

  private takeSums(answer: CartModel): void {
    this.cart.record!.takeOver(answer, REFRESHED_FIELDS);
    this.areSumsOld = false;
    this.cart.publish();
  }

  /** Reads the whole cart again, then its lines. If it is gone, the customer gets another one. */
  updateCartFromDatabase(): Observable<CartModel> {
    const cart = this.cart.record;
    if (!cart?.id) return cart ? of(cart) : EMPTY;
    return defer(() => {
      this.reloads++;
      return this.cart.queue.read(() => this.cart.store.findRecord(CartModel, cart.id, WITH_ITEMS));
    }).pipe(
      finalize(() => this.reloads--),
      filter(() => cart === this.cart.record),
      map((answer) => {
        this.take(answer);
        this.loadItems();
        return cart;
      }),
      catchError((failure: unknown) => this.findNextCart(failure)),
    );
  }

  /** Takes over the fields of an answer, except the lines: they come without their products. */
  private take(answer: CartModel): void {
    const cart = this.cart.record!;
    const before = cart.warehouse?.id;
    // An answer without a store leaves the one that could not be saved yet.
    const fields = answer.warehouse ? CART_FIELDS : CART_FIELDS.filter((field) => field !== 'warehouse');
    cart.takeOver(answer, fields);
    this.areSumsOld = false;
    this.cart.setCart(cart);
    if (cart.warehouse?.id !== before) this.moves.next();
    this.loadPayment();
  }

  /** Gives the customer another cart where the failure comes from this one being gone; else passes it on. */
  findNextCart(failure: unknown): Observable<CartModel> {
    if (!mayBeGone(failure)) throw failure;
    return this.cart.queue
      .change((turn) => this.cart.goOnIfGone(turn))
      .pipe(
        map((isReplaced) => {
          if (!isReplaced) throw failure;
          return this.cart.record!;
        }),
      );
  }

  /** Reads the whole cart again in the background. */
  reload(): void {
    this.keepReading('cart', this.updateCartFromDatabase().pipe(untilGone()));
  }

  /** Reads the sums again in the background. */
  refresh(): void {
    this.keepReading('sums', this.updateCartAttributes().pipe(untilGone()));
  }

  /** Repeats a read until it is answered or a newer one of its kind begins: old sums must not stay on the screen. */
  private keepReading(what: 'cart' | 'sums' | 'lines' | 'payment', reading: Observable<unknown>): void {
    this.readings.get(what)?.unsubscribe();
    this.readings.set(what, reading.pipe(untilAnswered()).subscribe());
  }

  /** Every line of the current cart, or every line that `query` asks for. */
  getCartItems(query?: Query): Observable<QueryResult<CartItemModel>> {
    const id = this.cart.record?.id;
    return id ? this.cart.store.findAllPages2(CartItemModel, query ?? cartItemsQuery(id)) : EMPTY;
  }

  /** Reads the lines, payment and sums that the lookup of a cart has left out. */
  loadCartResources(cart = this.cart.record): void {
    this.loadItems();
    this.loadPayment();
    if (cart?.total === undefined) this.refresh();
  }

  /** Repeated until it succeeds: the cart page and every buy button wait for the lines. */
  loadItems(): void {
    const id = this.cart.record?.id;
    const reading = this.cart.queue
      .read(() => this.getCartItems())
      .pipe(
        filter(() => id === this.cart.record?.id),
        tap((result) => this.takeItems(result)),
        catchError((failure: unknown) => this.findNextCart(failure)),
      );
    this.keepReading('lines', reading);
  }

  takeItems(result: QueryResult<CartItemModel>): void {
    const { record, wanted } = this.cart;
    const shown = wanted.shownFor(record?.items);
    if (record) record.items = result.getModels().filter(isGoodsOrDiscount);
    const isAsShown = sameContent(wanted.shownFor(record?.items), shown);
    this.cart.linesReadFor = this.cart.record?.warehouse?.id ?? null;
    this.areLinesInDoubt = false;
    this.cart.publishItems();
    this.lineReads.next(isAsShown);
  }

  /** Reads the record of the payment method: with a cart, the server sends only its id. */
  private loadPayment(): void {
    const cart = this.cart.record!;
    const method = cart.payment_method;
    if (!isReference(method)) return;
    const reading = this.cart.store.findRecord(PaymentMethodModel, method!.id, { include: 'icon' }).pipe(
      // If the shop has removed the method, the customer has to choose another one.
      ifNotFound(() => of(null)),
      filter(() => cart.payment_method === method),
      tap((found) => {
        cart.payment_method = found;
        this.cart.publish();
      }),
    );
    this.keepReading('payment', reading);
  }

  // This app doesn't use the members below.

  updateCartPrices(): Observable<CartModel> {
    const cart = this.cart.record;
    if (!cart?.token) return cart ? of(cart) : EMPTY;
    return this.cart.queue
      .read(() => this.findByToken(cart.token, { fields: 'total,subtotal' }))
      .pipe(tap((answer) => cart.takeOver(answer, ['total', 'subtotal'])));
  }
}

const WITH_ITEMS = { include: `${baseCartIncludes},items`, fields: `${baseCartFields},items` };

/** The product and the amount of each line, by its id. */
const contents = (items: CartItemModel[] = []) =>
  Object.fromEntries(items.map(({ id, product, quantity }) => [id, [product?.id, Number(quantity)]]));

/** False for the line of a product that the shop has deleted: without a product, only a discount has a total. */
const isGoodsOrDiscount = ({ product, total }: CartItemModel) => Boolean(product) || Number(total) !== 0;

/** Ends a background read without a failure if the cart is gone: the next change of the cart replaces it. */
const untilGone = () => ifNotFound(() => EMPTY);

/** Whether only the id of the payment method is loaded. */
const isReference = (method?: PaymentMethodModel | null) => Boolean(method) && !method!.display_name;
