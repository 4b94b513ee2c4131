import { inject, InjectionToken, type Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { AuthResult } from './auth-result';
import { mergeSettings, type Partly } from './merge-settings';

/** The name by which screens choose a strategy. */
export interface StrategyName {
  name: string;
}

export type StrategySetup<Settings = object> = readonly [
  strategy: Type<AuthStrategy>,
  settings: StrategyName & Partly<Settings>,
];

export const AUTH_STRATEGIES = new InjectionToken<readonly StrategySetup[]>('AUTH_STRATEGIES', {
  factory: () => [],
});

/** One way to sign in. Its settings are those of the app's setup, laid over its own defaults. */
export abstract class AuthStrategy<Settings extends object = object> {
  protected readonly settings: Settings;

  constructor(defaults: Settings) {
    const own = inject(AUTH_STRATEGIES).find(([strategy]) => this instanceof strategy);
    this.settings = mergeSettings(defaults, own?.[1] as Partly<Settings> | undefined);
  }

  abstract authenticate(data?: unknown): Observable<AuthResult>;
  abstract register(data?: unknown): Observable<AuthResult>;
  abstract requestPassword(data?: unknown): Observable<AuthResult>;
  abstract resetPassword(data?: unknown): Observable<AuthResult>;
  abstract logout(): Observable<AuthResult>;

  // This app doesn't use the members below.

  abstract refreshToken(data?: unknown): Observable<AuthResult>;
}
