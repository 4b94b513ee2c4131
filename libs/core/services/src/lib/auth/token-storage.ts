import { Injectable } from '@angular/core';
import { phoneStorage } from '@qov/core/data';
import { defer, filter, fromEvent, map, merge, of, Subject, type Observable } from 'rxjs';
import { AuthToken } from './auth-token';

const ENTRY = 'auth_app_token';

/** Keeps the sign-in token on the phone, so that it outlives the app's end. */
@Injectable({ providedIn: 'root' })
export class TokenStorage {
  private readonly changed = new Subject<AuthToken>();

  /** The token after each change by another tab of the browser. */
  readonly changesElsewhere = fromEvent<StorageEvent>(window, 'storage').pipe(
    filter(({ key }) => key === ENTRY),
    map(() => this.get()),
  );

  /** The stored token, then the new one after each change. It is empty while nobody is signed in. */
  readonly changes: Observable<AuthToken> = merge(
    this.changed,
    this.changesElsewhere,
    defer(() => of(this.get())),
  );

  get(): AuthToken {
    try {
      return new AuthToken(phoneStorage.get(ENTRY) ?? '');
    } catch {
      return new AuthToken();
    }
  }

  set(token: AuthToken): void {
    phoneStorage.set(ENTRY, token.value);
    this.changed.next(token);
  }

  clear(): void {
    phoneStorage.remove(ENTRY);
    this.changed.next(new AuthToken());
  }
}
