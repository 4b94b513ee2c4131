import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Query } from '@qov/core/data';
import { AnalyticsService, BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  catchError,
  defer,
  fromEvent,
  map,
  of,
  ReplaySubject,
  Subject,
  switchMap,
  tap,
  timer,
  type MonoTypeOperatorFunction,
  type Observable,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import type { CartItemModel } from '../../models/CartItem.model';
import type { CartTermModel } from '../../models/CartTerm.model';
import type { OrderModel } from '../../models/Order.model';
import { AlreadyOrdered, goneCart, mayBeGone } from './cart-failures';
import type { CHOICES } from './cart-fields';
import { dropToken, keepToken, storedToken } from './cart-token';
import { CartTurn } from './cart-turn';
import { ChangeQueue, type Concern } from './change-queue';
import { WantedAmounts } from './wanted-amounts';

export type CartField = keyof CartModel & string;

interface Choice {
  query?: Query;
  /** Fields that the server computes from the choice. */
  also?: CartField[];
  chosen?: () => void;
}

/** The phone's copy of the customer's cart, with the queue of its changes and the streams that announce them. */
export class CurrentCart {
  readonly store = inject(BrevaneDataStore);
  readonly queue = new ChangeQueue(new CartTurn(this));
  readonly wanted = inject(WantedAmounts);
  private readonly analytics = inject(AnalyticsService);

  record?: CartModel;
  user: UserModel | null = null;
  /** True until the app, after its start, has found or made a cart. */
  initializing = true;
  /**
   * Whether to save the customer's choices again before the order: after a lost answer the server may hold
   * others.
   */
  areChoicesInDoubt = false;
  /** The customer's notes that the server has not received yet, by the line's id. */
  readonly unsentNotes = new Map<string, { text: string }>();
  /** Orders that the app has yet to show, or has shown late, by the token of the cart that has become them. */
  readonly lateOrders = new Map<string, OrderModel>();
  /** The cart that the customer has emptied, whether or not the server answered: `lost` must not announce it. */
  emptied?: CartModel;

  /** The id of the store for which the lines were read: their products hold its stock and prices. */
  linesReadFor: string | null = null;

  private readonly carts = new ReplaySubject<CartModel>(1);
  private readonly items = new ReplaySubject<CartItemModel[]>(1);
  private readonly terms = new ReplaySubject<CartTermModel[]>(1);
  private readonly leaves = new Subject<void>();
  private readonly losses = new Subject<CartModel>();

  readonly changes = this.carts.asObservable();
  readonly itemsChanges = this.items.asObservable();
  /** Fires when the current cart is replaced or cleared: work that was begun for it must end. */
  readonly left = this.leaves.asObservable();
  /** Filled carts that are gone from the server, where no failure tells the customer. */
  readonly lost = this.losses.asObservable();

  /**
   * Makes another cart the current one if this one is gone from the server, and returns whether it was.
   * `CartFinder` sets it.
   */
  replaceIfGone: (turn: CartTurn) => Observable<boolean> = () => of(false);

  /**
   * Like `replaceIfGone`, for callers that go on with the other cart without a failure: `lost` announces the
   * loss.
   */
  goOnIfGone(turn: CartTurn): Observable<boolean> {
    const former = this.record;
    return this.replaceIfGone(turn).pipe(
      tap((isReplaced) => {
        if (isReplaced && former?.items?.length && former !== this.emptied) this.losses.next(former);
      }),
    );
  }

  constructor() {
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.hurryInBackground();
        if (document.hidden) this.restoreToken();
      });
  }

  /**
   * The browser may have cleared its storage since the cart was opened. Only visitors need the token to get their cart
   * back; that of a customer who has signed out in another tab must not return to the phone.
   */
  private restoreToken(): void {
    if (!this.record?.user && !storedToken()) this.createOrUpdateCartCookie();
  }

  /**
   * In the background the OS may end the app at any time, and what still waits would be lost. Changes of lines can go
   * side by side once the cart and its lines are known: without them, each would save a cart of its own.
   */
  hurryInBackground(): void {
    if (document.hidden && this.record?.id && this.record.items) this.queue.hurry();
  }

  getCart(): CartModel | undefined {
    return this.record;
  }

  setCart(cart: CartModel, emitEvents = true): void {
    if (this.record && this.record !== cart) this.leaves.next();
    this.record = cart;
    if (emitEvents) {
      this.publish();
      // A cart whose lines are still on their way must not pass for an empty one.
      if (cart.items || !cart.id) this.publishItems();
      this.terms.next(cart.terms ?? []);
    }
    keepToken(cart.token);
  }

  clearCart(): void {
    this.record = undefined;
    this.leaves.next();
  }

  publish(): void {
    if (this.record) this.carts.next(this.record);
  }

  publishItems(): void {
    this.items.next(this.record?.items ?? []);
  }

  /** A new current cart. A signed-in user's is saved at once, a visitor's with the first product or shipping method. */
  createCart(previous?: Partial<CartModel>): Observable<CartModel> {
    this.clearCart();
    const cart = this.store.createRecord(CartModel, {
      user: this.user,
      warehouse: previous?.warehouse ?? null,
      shipping_method: previous?.shipping_method ?? null,
      shipping_method_extra_data: previous?.shipping_method_extra_data ?? null,
      shipping_address: previous?.shipping_address ?? null,
      billing_address: previous?.billing_address ?? null,
      items: [],
    });
    this.setCart(cart);
    if (cart.user) this.queue.change((turn) => turn.saved());
    return of(cart);
  }

  /** Replaces an ordered or deleted cart with a new one that keeps the customer's store, shipping and addresses. */
  startAnew(previous?: CartModel): Observable<CartModel> {
    return timer(100).pipe(
      switchMap(() => {
        dropToken();
        return this.createCart(previous);
      }),
    );
  }

  /** Removes the cart and its unfinished changes from the phone. */
  forget(): void {
    this.wanted.drop();
    this.queue.drop();
    dropToken();
    this.clearCart();
  }

  /**
   * Makes a change once all earlier ones have ended. If the cart turns out to be gone, a purchase goes into the
   * next one; any other change was meant for the contents of the old one, and fails.
   */
  change<T>(
    operation: string,
    work: (turn: CartTurn) => Observable<T>,
    { isPurchase = false, ...concern }: Concern & { isPurchase?: boolean } = {},
  ): Observable<T> {
    const change = (turn: CartTurn) =>
      defer(() => work(turn)).pipe(
        catchError((failure: unknown) => {
          // Only a change that runs alone may replace the cart.
          if (!mayBeGone(failure) || !this.queue.runsOne) throw failure;
          const token = this.record?.token;
          const replacing = isPurchase ? this.goOnIfGone(turn) : this.replaceIfGone(turn);
          return replacing.pipe(
            switchMap((isReplaced) => {
              if (!isReplaced) throw failure;
              if (isPurchase) return work(turn);
              throw this.lateOrders.has(token!) ? new AlreadyOrdered() : goneCart(failure);
            }),
          );
        }),
        this.reporting(operation),
      );
    const changed = this.queue.change(change, concern);
    this.hurryInBackground();
    return changed;
  }

  /** Saves a choice of the customer, after the cart itself if that is not on the server yet. */
  choose(
    operation: string,
    choice: () => Partial<Pick<CartModel, (typeof CHOICES)[number]>>,
    { query, also, chosen }: Choice = {},
  ): Observable<CartModel> {
    return this.change(operation, (turn) =>
      turn.saved().pipe(
        switchMap((cart) => turn.saveFields(choice(), query, also).pipe(map(() => cart))),
        tap(() => {
          chosen?.();
          this.publish();
        }),
      ),
    );
  }

  /** Notes which version of the app fills the cart; it travels with the next full save. */
  setCartVersion(version: string): void {
    const data = this.record?.extra_data;
    if (data) data.app_version = version;
  }

  createOrUpdateCartCookie(): void {
    keepToken(this.record?.token);
  }

  reporting<T>(operation: string): MonoTypeOperatorFunction<T> {
    return tap({ error: (failure: unknown) => this.report(operation, failure) });
  }

  report(operation: string, failure: unknown): void {
    const place = `ShoppingCartService - ${operation}`;
    this.analytics.reportException(failure, place, this.user?.id, this.record?.id);
  }

  // This app doesn't use the members below.

  readonly termsChanges = this.terms.asObservable();

  /** Saves the whole current cart. */
  saveCart(query?: Query): Observable<CartModel> {
    return this.queue.change((turn) => turn.saveNow(query));
  }
}
