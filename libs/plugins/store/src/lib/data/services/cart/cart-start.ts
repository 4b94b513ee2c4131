import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ErrorResponse, whyFailed } from '@qov/core/data';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  catchError,
  EMPTY,
  filter,
  first,
  of,
  startWith,
  Subject,
  Subscription,
  switchMap,
  tap,
  throwError,
  timeout,
  type Observable,
} from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import type { CartFinder } from './cart-finder';
import type { CartLines } from './cart-lines';
import type { CartMerge } from './cart-merge';
import type { CartOwner } from './cart-owner';
import { liesInCheckout } from './checkout-steps';
import { tokenStoredElsewhere } from './cart-token';
import type { CurrentCart } from './current-cart';
import { storedMergeNote } from './merge-note';
import type { SlotBooking } from './slot-booking';
import { addressOf, rememberedStore } from './store-choice';
import type { StoreFinder } from './store-finder';

/** How long a sign-in waits until the server has taken the guest account off the cart. */
const RELEASE_TIMEOUT_MS = 10_000;

/** Chooses the current cart when the app starts and when somebody signs in. */
export class CartStart {
  private readonly router = inject(Router);

  /** The id of the user for whom the current cart was chosen. */
  private settledFor?: string;
  private readonly newStarts = new Subject<void>();
  /** The running search for the signed-in user's earlier cart, after which the current one becomes theirs. */
  private taking = Subscription.EMPTY;

  constructor(
    private readonly cart: CurrentCart,
    private readonly lines: CartLines,
    private readonly stores: StoreFinder,
    private readonly booking: SlotBooking,
    private readonly owner: CartOwner,
    private readonly finder: CartFinder,
    private readonly merge: CartMerge,
  ) {}

  run(): void {
    this.owner.userChanges.subscribe((user) => this.followUser(user));
    const storeBefore = rememberedStore();
    this.newStarts
      .pipe(
        startWith(undefined),
        switchMap(() => this.owner.userChanges.pipe(first())),
        switchMap(() => this.finder.initShoppingCart()),
        switchMap((cart) => this.finder.open(cart, storeBefore)),
      )
      .subscribe(() => {
        this.stores.start();
        // Undefined for a visitor's cart and for an unfinished merge: `followUser` then looks for the customer's own.
        this.settledFor = storedMergeNote() ? undefined : this.cart.record?.user?.id;
        this.cart.initializing = false;
        this.cart.publish();
        // If the app was restarted in the middle of the checkout, the deadline of the booked slot still applies.
        if (liesInCheckout(addressOf(this.router))) this.booking.armDeadline();
        this.followUser(this.cart.user);
      });
    tokenStoredElsewhere.pipe(switchMap((token) => this.shareCart(token))).subscribe();
  }

  /** Opens the cart that another tab has just created, if this tab has none on the server yet. */
  private shareCart(token: string): Observable<unknown> {
    const isUnknown = () => !this.cart.initializing && !this.cart.record?.id;
    if (!isUnknown()) return EMPTY;
    return this.cart.queue
      .read(() => this.finder.getCartFromCookie(token))
      .pipe(
        untilAnswered(unlessRefused),
        filter(isUnknown),
        switchMap((cart) => this.finder.open(cart)),
        catchError(() => EMPTY),
      );
  }

  /**
   * After a sign-in or sign-out, keeps a visitor's cart as the current one, but not a cart of another user. After a
   * sign-in, also looks for the cart that the user had before.
   */
  private followUser(user: UserModel | null): void {
    this.cart.user = user;
    const id = this.owner.signedInId;
    const isUserLoading = id !== undefined && !user;
    if (this.cart.initializing || id === this.settledFor || isUserLoading) return;
    const holder = this.cart.record?.user;
    if (holder && holder.id !== id) this.leaveOthersCart();
    this.settledFor = id;
    if (!user) return;
    // Wait for the lines: only they show whether the cart is empty.
    this.cart.itemsChanges
      .pipe(
        first(),
        filter(() => this.owner.signedInId === id),
      )
      .subscribe(() => this.takeCartOf(user));
  }

  private leaveOthersCart(): void {
    const { warehouse } = this.cart.record!;
    this.forgetCart();
    this.cart.setCart(this.cart.store.createRecord(CartModel, { warehouse, items: [] }));
  }

  private takeCartOf(user: UserModel): void {
    // Through the queue: a product that is being added must be in the cart before `isEmptyCart` is asked.
    this.taking = this.cart.queue
      .read(() => this.finder.findOtherCart())
      .pipe(
        untilAnswered(),
        filter(() => this.owner.signedInId === user.id),
        switchMap((found) => {
          const isUsed = !this.lines.isEmptyCart() || this.owner.cartHasUser();
          if (isUsed) return this.merge.giveCartTo(user, found);
          return found ? this.finder.open(found) : this.finder.createInStore();
        }),
      )
      .subscribe({ error: () => undefined });
  }

  /**
   * Lets the cart of a guest account go along to the account that the customer is about to sign in to, as a visitor's
   * does. Only its owner can give it up, so call this before the new token is stored. Fails if the server does not
   * answer: the cart then stays with the guest account.
   */
  releaseGuestCart(): Observable<unknown> {
    return this.owner.userChanges.pipe(
      first(),
      switchMap((user) => (user?.username?.startsWith('guest_') ? this.releaseCartOf(user) : of(undefined))),
    );
  }

  private releaseCartOf(guest: UserModel): Observable<unknown> {
    this.taking.unsubscribe();
    return this.cart.changes.pipe(
      first(),
      switchMap(() => {
        // A change that waits for this one would otherwise save the guest on the cart again.
        this.cart.user = null;
        return this.owner.giveUpCart();
      }),
      untilAnswered(unlessRefused),
      tap(() => (this.settledFor = undefined)),
      timeout({ first: RELEASE_TIMEOUT_MS, with: () => throwError(() => new ErrorResponse(0)) }),
      catchError((failure: unknown) => {
        this.cart.user = guest;
        if (!whyFailed(failure).leavesDoubt) return of(undefined);
        // The server may have given the cart up all the same.
        this.takeCartOf(guest);
        return throwError(() => failure);
      }),
    );
  }

  /** A new cart with nothing of the former one, for the next user of this phone. */
  resetCart(): Observable<CartModel> {
    this.forgetCart();
    const created = this.cart.createCart();
    this.stores.startOver();
    // The search that is still running is for the former user's cart.
    if (this.cart.initializing) this.newStarts.next();
    return created;
  }

  private forgetCart(): void {
    this.cart.forget();
    this.settledFor = undefined;
  }
}
