import { inject, Injectable, Injector } from '@angular/core';
import { defer, of, tap, type Observable } from 'rxjs';
import type { AuthResult } from './auth-result';
import { AUTH_STRATEGIES, type AuthStrategy } from './auth-strategy';
import { TokenStorage } from './token-storage';

/** Passes each call on to the strategy of the given name. The caller stores the token that it gets. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly injector = inject(Injector);
  private readonly strategies = inject(AUTH_STRATEGIES);
  private readonly tokens = inject(TokenStorage);

  /** Emits once: whether a valid token is stored. */
  isAuthenticated(): Observable<boolean> {
    return defer(() => of(this.tokens.get().isValid()));
  }

  authenticate(strategy: string, data?: unknown): Observable<AuthResult> {
    return this.strategyNamed(strategy).authenticate(data);
  }

  register(strategy: string, data?: unknown): Observable<AuthResult> {
    return this.strategyNamed(strategy).register(data);
  }

  requestPassword(strategy: string, data?: unknown): Observable<AuthResult> {
    return this.strategyNamed(strategy).requestPassword(data);
  }

  resetPassword(strategy: string, data?: unknown): Observable<AuthResult> {
    return this.strategyNamed(strategy).resetPassword(data);
  }

  /** Removes the token even if the request fails: the user must not stay signed in. */
  logout(strategy: string): Observable<AuthResult> {
    return this.strategyNamed(strategy)
      .logout()
      .pipe(tap(() => this.tokens.clear()));
  }

  private strategyNamed(name: string): AuthStrategy {
    const setup = this.strategies.find(([, settings]) => settings.name === name);
    if (!setup) throw new Error(`There is no sign-in strategy "${name}"`);
    return this.injector.get(setup[0]);
  }

  // This app doesn't use the members below.

  refreshToken(strategy: string, data?: unknown): Observable<AuthResult> {
    return this.strategyNamed(strategy).refreshToken(data);
  }
}
