import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import {
  AuthService,
  AuthUserService,
  TokenStorage,
  type AuthResult,
  type AuthToken,
} from '@qov/core/services';
import { firstValueFrom, skip } from 'rxjs';
import { innerPath } from '../../../kit';
import type { NewAccount } from './new-account';

const STRATEGY = 'email';

/** Gives a new customer his account and lets him in. */
@Injectable({ providedIn: 'root' })
export class Registration {
  private readonly auth = inject(AuthService);
  private readonly tokens = inject(TokenStorage);
  private readonly users = inject(AuthUserService);
  private readonly navigation = inject(NavController);

  /** Resolves when the customer stands where he wanted to go, and at once where he gets no account. */
  async signUp(account: NewAccount, wish?: string): Promise<AuthResult> {
    const document = { data: { type: 'User', attributes: account } };
    const registered = await firstValueFrom(this.auth.register(STRATEGY, document));
    const result = registered.success ? registered : await this.signInInstead(account, registered);
    if (result.success) await this.admit(result.token!, wish);
    return result;
  }

  /** The answer to this try or an earlier one may have been lost: then the account is there, and it is his. */
  private async signInInstead({ username, password }: NewAccount, refusal: AuthResult): Promise<AuthResult> {
    const credentials = { username_or_email: username, password, rememberMe: true };
    const signedIn = await firstValueFrom(this.auth.authenticate(STRATEGY, credentials));
    return signedIn.success ? signedIn : refusal;
  }

  private async admit(token: AuthToken, wish?: string): Promise<void> {
    // The pages and their guards want to know who he is.
    const isKnown = firstValueFrom(this.users.userChanges.pipe(skip(1)));
    this.tokens.set(token);
    await isKnown;
    await this.navigation.navigateRoot(innerPath(wish) ?? '/');
  }
}
