import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TokenStorage } from '@qov/core/services';
import { filter } from 'rxjs';
import { Dialogs } from './dialogs.service';
import { destinationOf } from './presence';

/** Navigation state that opens the sign-in page even if the stored token still looks valid. */
export const SIGN_IN_ANEW = { isSignInAnew: true };

/** Lets people whose session has ended sign in again and come back. */
@Injectable({ providedIn: 'root' })
export class SessionEnd {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  /** Whether a new sign-in was offered since the last one: `tell` then stays silent. */
  private wasOffered = false;

  constructor() {
    inject(TokenStorage)
      .changes.pipe(filter((token) => token.isValid()))
      .subscribe(() => (this.wasOffered = false));
  }

  /** Offers a new sign-in when the stored token has expired or was refused. */
  async tell(): Promise<void> {
    const wanted = destinationOf(this.router);
    await this.dialogs.inTurn(async () => {
      const page = destinationOf(this.router);
      // Without a session, guards lead from the checkout to the sign-up, and from the staff's screens to the welcome.
      const redirect = /^\/(auth|welcome)/.test(page) ? wanted : page;
      // A refused request of the page may have offered it already.
      if (!this.wasOffered && !redirect.startsWith('/auth')) await this.offerSignIn(redirect);
    });
  }

  async offerSignIn(redirect?: string): Promise<void> {
    this.wasOffered = true;
    const wantsTo = await this.dialogs.ask('Sua sessão terminou', 'Entre novamente para continuar.', {
      yes: 'Entrar',
      no: 'Agora não',
    });
    if (wantsTo) await this.signIn(redirect);
  }

  /** Leads to the sign-in and, after it, to `redirect` or back to where the customer is. */
  async signIn(redirect = destinationOf(this.router)): Promise<void> {
    // A guard leads there already, and the page knows where the customer was going.
    const isThere = destinationOf(this.router).startsWith('/auth/sign-in');
    // An open modal would cover the sign-in page.
    await this.dialogs.closeAll();
    if (isThere) return;
    await this.navigation.navigateForward('/auth/sign-in', {
      queryParams: { redirect },
      state: SIGN_IN_ANEW,
    });
  }
}
