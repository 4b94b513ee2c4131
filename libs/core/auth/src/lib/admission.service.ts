import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthUserService, TokenStorage, type AuthToken } from '@qov/core/services';
import { filter, firstValueFrom } from 'rxjs';
import { innerPath } from './inner-path';

/** Lets in whom the server has given a token, at a sign-in or a sign-up. */
@Injectable({ providedIn: 'root' })
export class Admission {
  private readonly tokens = inject(TokenStorage);
  private readonly users = inject(AuthUserService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);

  constructor() {
    // Who has signed in in another tab has no use for the form in this one.
    this.tokens.changesElsewhere.pipe(filter((token) => token.isValid())).subscribe(() => {
      const { url } = this.router;
      if (/^[^?#]*\/auth\/(sign-in|sign-up|login)\b/.test(url))
        void this.leadOn(this.router.parseUrl(url).queryParams['redirect']);
    });
  }

  /** Resolves once the customer stands where he wanted to go, with no page left to go back to. */
  async admit(token: AuthToken, wish?: string): Promise<void> {
    this.keep(token);
    await this.leadOn(wish);
  }

  /** Signs in without leading on. */
  keep(token: AuthToken): void {
    const former = this.tokens.get().payload?.user_id;
    // His sign-in may have run out, or he has not signed out.
    if (former !== undefined && String(former) !== String(token.payload?.user_id)) this.users.forgetUser();
    this.tokens.set(token);
  }

  async leadOn(wish: unknown): Promise<void> {
    // The pages and their guards want to know who he is.
    await firstValueFrom(this.users.settledUser);
    await this.navigation.navigateRoot(innerPath(wish) ?? '/', { replaceUrl: true });
  }
}
