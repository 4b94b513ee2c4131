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

  /** Offers a new sign-in when the server has refused the stored token. */
  async tellSessionEnd(): Promise<void> {
    await this.dialogs.inTurn(async () => {
      // A refused request of the page may have offered it already.
      if (!this.wasOffered && !this.router.url.startsWith('/auth')) await this.offerSignIn();
    });
  }

  async offerSignIn(): Promise<void> {
    this.wasOffered = true;
    const wantsTo = await this.dialogs.ask('Sua sessão terminou', 'Entre novamente para continuar.', {
      yes: 'Entrar',
      no: 'Agora não',
    });
    if (wantsTo) await this.signIn();
  }

  /** Leads to the sign-in and, after it, back to where the customer is. */
  async signIn(): Promise<void> {
    // On a slow network, the next page may still be loading.
    const redirect = String(this.router.currentNavigation()?.extractedUrl ?? this.router.url);
    // An open modal would cover the sign-in page.
    await this.dialogs.closeAll();
    // A guard leads there already, and the page knows where the customer was going.
    if (redirect.startsWith('/auth/sign-in')) return;
    await this.navigation.navigateForward('/auth/sign-in', {
      queryParams: { redirect },
      state: SIGN_IN_ANEW,
    });
  }
}
