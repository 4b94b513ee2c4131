import { inject, Injectable } from '@angular/core';
import {
  chosenWarehouseId,
  LASTING_ENTRIES,
  phoneStorage,
  rememberWarehouse,
  whyFailed,
} from '@qov/core/data';
import { UserModel } from '@qov/core/users';
import { first, ReplaySubject, Subscription, tap } from 'rxjs';
import { TokenStorage } from './auth/token-storage';
import { BrevaneDataStore } from './data-store/brevane-data-store';
import { askAgainNow, unlessRefused, untilAnswered } from './until-answered';

/** Entries of `sessionStorage` with what somebody has typed into the sign-up begin so. A user's id follows. */
export const SIGN_UP_DRAFT = 'sign_up';

const RELATED = ['default_shipping_address', 'default_billing_address'];

/** Loads the signed-in user, and emits every change of user. */
@Injectable({ providedIn: 'root' })
export class AuthUserService {
  private readonly store = inject(BrevaneDataStore);
  private readonly tokens = inject(TokenStorage);
  private readonly users = new ReplaySubject<UserModel | null>(1);
  private readonly ends = new ReplaySubject<void>(1);
  /** The id of the user whose request has neither succeeded nor failed yet. */
  private awaited?: string;
  private request?: Subscription;
  private check = Subscription.EMPTY;

  /**
   * The signed-in user or null. The first value comes when the stored token's user has loaded, or failed to; without
   * a valid token it is null at once.
   */
  readonly userChanges = this.users.asObservable();

  /** Emits the signed-in user or null once: at once, or when the running request for the user succeeds or fails. */
  readonly settledUser = this.userChanges.pipe(first(() => this.awaited === undefined));

  /** Emits when the stored token has expired or was refused: the user goes on as a visitor. */
  readonly sessionEnded = this.ends.asObservable();

  constructor() {
    this.listenTokenChange();
    // The key is null when another tab clears the storage at a sign-out: reload, or this tab writes old data back.
    // Each tab has a `sessionStorage` of its own.
    addEventListener('storage', ({ key }) => {
      if (key !== null) return;
      sessionStorage.clear();
      location.reload();
    });
  }

  listenTokenChange(): void {
    this.tokens.changes.subscribe((token) => {
      const id = token.payload?.user_id;
      if (id === undefined) return this.setUser(null);
      if (!token.isValid()) return this.endSession();
      this.dropDraftsOfOthers(String(id));
      this.loadUser(id);
    });
  }

  /** Publishes the user, and cancels the running request of `loadUser`. */
  setUser(user: UserModel | null): void {
    this.stopLoading();
    this.users.next(user);
  }

  /** Publishes the user of this id. After a failed request this is null, until a later try succeeds. */
  loadUser(user_id: string | number): void {
    const id = String(user_id);
    // `listenTokenChange` or a retry button has already sent the request for this user.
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
        // After a failure of the network or the server, the request is repeated until it gets an answer.
        untilAnswered(unlessRefused),
      )
      .subscribe({ next: (user) => this.setUser(user), error: () => undefined });
  }

  /**
   * Ends the session if the token has expired, or if the server refuses it or its user. Call it when another request
   * got a 401.
   */
  checkSession(): void {
    const token = this.tokens.get();
    const id = token.payload?.user_id;
    if (id === undefined || this.awaited !== undefined || !this.check.closed) return;
    if (!token.isValid()) return this.endSession();
    this.check = this.store.findRecord(UserModel, id, { fields: 'id' }).subscribe({
      error: (failure: unknown) => {
        if (endsSession(failure) && this.isTokenOf(String(id))) this.endSession();
      },
    });
  }

  /** Removes the token and all of `phoneStorage` except the chosen store and `LASTING_ENTRIES`. */
  forgetUser(): void {
    const store = chosenWarehouseId();
    const kept = Object.values(LASTING_ENTRIES);
    for (const entry of phoneStorage.keys()) if (!kept.includes(entry)) phoneStorage.remove(entry);
    rememberWarehouse(store);
    this.tokens.clear();
  }

  /** At a sign-out, empties `sessionStorage`, and `phoneStorage` except for `askedOrders`. */
  clearStorage(): void {
    const { askedOrders } = LASTING_ENTRIES;
    const orders = phoneStorage.get(askedOrders);
    phoneStorage.clear();
    sessionStorage.clear();
    if (orders) phoneStorage.set(askedOrders, orders);
  }

  private dropDraftsOfOthers(id: string): void {
    for (const entry of Object.keys(sessionStorage))
      if (entry.startsWith(SIGN_UP_DRAFT) && entry !== SIGN_UP_DRAFT + id) sessionStorage.removeItem(entry);
  }

  private isTokenOf(id: string): boolean {
    return String(this.tokens.get().payload?.user_id) === id;
  }

  private endSession(): void {
    this.forgetUser();
    this.ends.next();
    // Requests that the server refused because of the token may succeed without it.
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

/** Whether the token is no longer valid (401) or its user no longer exists. */
function endsSession(failure: unknown): boolean {
  const { isSignedOut, isNotFound } = whyFailed(failure);
  return isSignedOut || isNotFound;
}
