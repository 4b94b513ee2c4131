import { inject, Injectable } from '@angular/core';
import { chosenWarehouseId, ErrorResponse, rememberWarehouse } from '@qov/core/data';
import { UserModel } from '@qov/core/users';
import { first, ReplaySubject, Subscription, tap } from 'rxjs';
import { TokenStorage } from './auth/token-storage';
import { BrevaneDataStore } from './data-store/brevane-data-store';
import { askAgainNow, isPassing, untilAnswered } from './until-answered';

/** Orders whose answer never came: their customers see them once they are signed in again. */
const ASKED_ORDERS = 'askedOrders';

/** What the phone keeps, besides the store, when its user's sign-in ends. The cart's owner decides on the cart. */
const KEPT = ['onboarding', '_shoppingCart', 'serverClock', ASKED_ORDERS];

const RELATED = ['default_shipping_address', 'default_billing_address'];

/** Knows who is signed in. */
@Injectable({ providedIn: 'root' })
export class AuthUserService {
  private readonly store = inject(BrevaneDataStore);
  private readonly tokens = inject(TokenStorage);
  private readonly users = new ReplaySubject<UserModel | null>(1);
  private readonly ends = new ReplaySubject<void>(1);
  /** The id of the user about whom nothing is known yet. */
  private awaited?: string;
  private request?: Subscription;
  private check = Subscription.EMPTY;

  /** The signed-in user or null. Silent until the stored token has been looked at. */
  readonly userChanges = this.users.asObservable();

  /** The same once, as soon as nobody is on his way. */
  readonly settledUser = this.userChanges.pipe(first(() => this.awaited === undefined));

  /** The server has refused the stored token: whoever was signed in shops on as a visitor. */
  readonly sessionEnded = this.ends.asObservable();

  constructor() {
    this.listenTokenChange();
    // A sign-out empties the storage. What other tabs still know of the customer must not come back into it.
    addEventListener('storage', ({ key }) => {
      if (key === null) location.reload();
    });
  }

  listenTokenChange(): void {
    this.tokens.changes.subscribe((token) => {
      const id = token.isValid() ? token.payload?.user_id : undefined;
      if (id === undefined) this.setUser(null);
      else this.loadUser(id);
    });
  }

  /** Whoever is still being loaded is no longer wanted. */
  setUser(user: UserModel | null): void {
    this.stopLoading();
    this.users.next(user);
  }

  /** Publishes the user of this id; null when he cannot be had. */
  loadUser(user_id: string | number): void {
    const id = String(user_id);
    // Sign-in screens ask for the user whom the new token has already called for.
    if (this.awaited === id) return;
    this.stopLoading();
    this.awaited = id;
    const include = [UserModel.include, ...RELATED].join(',');
    this.request = this.store
      .findRecord(UserModel, id, { include })
      .pipe(
        tap({
          error: (failure: unknown) =>
            endsSession(failure) && this.isTokenOf(id) ? this.endSession() : this.stopAwaiting(),
        }),
        // A network or server that fails says nothing of the user: he comes when it is back.
        untilAnswered(isPassing),
      )
      .subscribe({ next: (user) => this.setUser(user), error: () => undefined });
  }

  /** Ends the session if the server no longer knows its user. For whoever was refused for want of a sign-in. */
  checkSession(): void {
    const id = this.tokens.get().payload?.user_id;
    if (id === undefined || this.awaited !== undefined || !this.check.closed) return;
    this.check = this.store.findRecord(UserModel, id, { fields: 'id' }).subscribe({
      error: (failure: unknown) => {
        if (endsSession(failure) && this.isTokenOf(String(id))) this.endSession();
      },
    });
  }

  /** Lets the phone go on in the same store, without what it keeps of its user. */
  forgetUser(): void {
    const store = chosenWarehouseId();
    for (const entry of Object.keys(localStorage)) if (!KEPT.includes(entry)) localStorage.removeItem(entry);
    rememberWarehouse(store);
    this.tokens.clear();
  }

  /** Empties the storage at a sign-out. */
  clearStorage(): void {
    const orders = localStorage.getItem(ASKED_ORDERS);
    localStorage.clear();
    sessionStorage.clear();
    if (orders) localStorage.setItem(ASKED_ORDERS, orders);
  }

  private isTokenOf(id: string): boolean {
    return String(this.tokens.get().payload?.user_id) === id;
  }

  private endSession(): void {
    this.forgetUser();
    this.ends.next();
    // What was refused together with the token can be had without it.
    askAgainNow();
  }

  private stopAwaiting(): void {
    if (this.awaited === undefined) return;
    this.awaited = undefined;
    this.users.next(null);
  }

  private stopLoading(): void {
    this.request?.unsubscribe();
    this.awaited = undefined;
  }
}

/** The token or its user is no longer known. */
const endsSession = (failure: unknown) =>
  failure instanceof ErrorResponse && [401, 404].includes(failure.status);
