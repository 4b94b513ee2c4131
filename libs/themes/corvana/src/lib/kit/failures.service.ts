import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import { filter } from 'rxjs';
import { Dialogs } from './dialogs.service';

const UNKNOWN = 'Ocorreu um erro, por favor tente novamente mais tarde';

/** Texts of a screen that replace the common ones. */
interface OwnWords {
  header?: string;
  /** The message if the server gives no reason. */
  otherwise?: string;
}

/** The server's own words for a failure; empty where it gave none. */
export const wordsOf = (failure: unknown) => whyFailed(failure).details.join(', ');

/** Navigation state that opens the sign-in page even if the stored token still looks valid. */
export const SIGN_IN_ANEW = { isSignInAnew: true };

/** Tells customers why something did not work, for screens that have no words of their own for it. */
@Injectable({ providedIn: 'root' })
export class Failures {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  /** Whether a new sign-in was offered since the customer last signed in: `tellSessionEnd` then stays silent. */
  private wasOffered = false;

  constructor() {
    inject(TokenStorage)
      .changes.pipe(filter((token) => token.isValid()))
      .subscribe(() => (this.wasOffered = false));
  }

  /** No network, the server's own reason, or that something went wrong. */
  reason(failure: unknown, otherwise = UNKNOWN): string {
    const why = whyFailed(failure);
    if (why.hasNoAnswer) return 'Ops. Ocorreu um erro de conexão';
    // Texts about a failure inside the server are not meant for customers.
    if (why.leavesDoubt) return otherwise;
    return why.details.join('\n') || otherwise;
  }

  /** Shows the reason. Customers whose session has ended can sign in again and come back. */
  async tell(failure: unknown, { header, otherwise }: OwnWords = {}): Promise<void> {
    const why = whyFailed(failure);
    if (why.isSignedOut) await this.offerSignIn();
    else if (!header && why.hasNoAnswer) await this.tellNoConnection();
    else await this.dialogs.tell(header ?? 'Ops.', this.reason(failure, otherwise));
  }

  async tellNoConnection(): Promise<void> {
    await this.dialogs.tell('Falha de conexão', 'Ocorreu um problema, por favor tente novamente');
  }

  /** Offers a new sign-in when the stored token has expired or was refused. */
  async tellSessionEnd(): Promise<void> {
    const wanted = this.page();
    await this.dialogs.inTurn(async () => {
      const page = this.page();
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
  async signIn(redirect = this.page()): Promise<void> {
    // A guard leads there already, and the page knows where the customer was going.
    const isThere = this.page().startsWith('/auth/sign-in');
    // An open modal would cover the sign-in page.
    await this.dialogs.closeAll();
    if (isThere) return;
    await this.navigation.navigateForward('/auth/sign-in', {
      queryParams: { redirect },
      state: SIGN_IN_ANEW,
    });
  }

  private page(): string {
    // On a slow network, the next page may still be loading.
    return String(this.router.currentNavigation()?.extractedUrl ?? this.router.url);
  }
}
