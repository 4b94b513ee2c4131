import { inject, Injectable } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { UserModel } from '@qov/core/users';
import { ReplaySubject, tap, type Subscription } from 'rxjs';
import { TokenStorage } from './auth/token-storage';
import { BrevaneDataStore } from './data-store/brevane-data-store';
import { untilAnswered } from './until-answered';

const RELATED = ['default_shipping_address', 'default_billing_address'];

/** Knows who is signed in. */
@Injectable({ providedIn: 'root' })
export class AuthUserService {
  private readonly store = inject(BrevaneDataStore);
  private readonly tokens = inject(TokenStorage);
  private readonly users = new ReplaySubject<UserModel | null>(1);
  /** The id of the user about whom nothing is known yet. */
  private awaited?: string;
  private request?: Subscription;

  /** The signed-in user or null. Silent until the stored token has been looked at. */
  readonly userChanges = this.users.asObservable();

  constructor() {
    this.listenTokenChange();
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
        tap({ error: () => this.stopAwaiting() }),
        // A network or server that fails says nothing of the user: he comes when it is back.
        untilAnswered(mayPass),
      )
      .subscribe({ next: (user) => this.setUser(user), error: () => undefined });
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

const mayPass = (failure: unknown) =>
  failure instanceof ErrorResponse && (failure.status === 0 || failure.status >= 500);
