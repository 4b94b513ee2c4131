import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthUserService, TokenStorage, type AuthToken } from '@qov/core/services';
import { filter, firstValueFrom } from 'rxjs';
import { innerPath } from './inner-path';

/** Signs a user in with the token from a sign-in or sign-up, and opens the next page. */
@Injectable({ providedIn: 'root' })
export class Admission {
  private readonly tokens = inject(TokenStorage);
  private readonly users = inject(AuthUserService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);

  constructor() {
    // After a sign-in in another tab, this tab leaves its sign-in form.
    this.tokens.changesElsewhere.pipe(filter((token) => token.isValid())).subscribe(() => {
      const { url } = this.router;
      if (/^[^?#]*\/auth\/(sign-in|sign-up|login)\b/.test(url))
        void this.leadOn(this.router.parseUrl(url).queryParams.redirect);
    });
  }

  /** Resolves once the page that the customer wanted is open, with no page left to go back to. */
  async admit(token: AuthToken, redirect?: string): Promise<void> {
    this.keep(token);
    await this.leadOn(redirect);
  }

  /** Signs in without opening the next page. */
  keep(token: AuthToken): void {
    const former = this.tokens.get().payload?.user_id;
    // The former user has not signed out, and their data must not reach the new one.
    if (former !== undefined && String(former) !== String(token.payload?.user_id)) this.users.forgetUser();
    this.tokens.set(token);
  }

  async leadOn(redirect: unknown): Promise<void> {
    // The next page and its guards need the user.
    await firstValueFrom(this.users.settledUser);
    await this.navigation.navigateRoot(innerPath(redirect) ?? '/', { replaceUrl: true });
  }
}
