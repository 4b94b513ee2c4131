import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ErrorResponse } from '@qov/core/data';
import { toErrorResponse, TokenStorage } from '@qov/core/services';
import { filter } from 'rxjs';
import { Dialogs } from './dialogs.service';

const UNKNOWN = 'Ocorreu um erro, por favor tente novamente mais tarde';

/** What a screen says in place of the common words. */
interface OwnWords {
  header?: string;
  /** Where the server gives no reason. */
  otherwise?: string;
}

/** Sign-in services hand on the failure of the request itself. */
export const hasNoAnswer = (failure: unknown) =>
  (failure instanceof ErrorResponse || failure instanceof HttpErrorResponse) && failure.status === 0;

export const isSignedOut = (failure: unknown) => failure instanceof ErrorResponse && failure.status === 401;

/** Signed in, but without the right to it. */
export const isForbidden = (failure: unknown) => failure instanceof ErrorResponse && failure.status === 403;

/** There is no such record, or it is somebody else's. */
export const isMissing = (failure: unknown) =>
  failure instanceof ErrorResponse && [403, 404].includes(failure.status);

/** The server's own words for a failure; empty where it gave none. */
export const wordsOf = (failure: unknown) =>
  failure instanceof ErrorResponse ? failure.details.join(', ') : '';

/** The state that opens the sign-in also for those whose token still looks good, and again after a reload. */
export const SIGN_IN_ANEW = { isSignInAnew: true };

/** Tells customers why something did not work, for screens that have no words of their own for it. */
@Injectable({ providedIn: 'root' })
export class Failures {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  /** The customer has been told since he was last signed in. */
  private wasOffered = false;

  constructor() {
    inject(TokenStorage)
      .changes.pipe(filter((token) => token.isValid()))
      .subscribe(() => (this.wasOffered = false));
  }

  /** No network, the server's own reason, or that something went wrong. */
  reason(failure: unknown, otherwise = UNKNOWN): string {
    if (hasNoAnswer(failure)) return 'Oops. ocorreu um erro de conexão';
    const answer = failure instanceof HttpErrorResponse ? toErrorResponse(failure) : failure;
    // What breaks inside the server is not meant for customers.
    if (!(answer instanceof ErrorResponse) || answer.status >= 500) return otherwise;
    return answer.details.join('\n') || otherwise;
  }

  /** Says why, and leads those whose sign-in has ended to a new one and back. */
  async tell(failure: unknown, { header, otherwise }: OwnWords = {}): Promise<void> {
    if (isSignedOut(failure)) await this.offerSignIn();
    else if (!header && hasNoAnswer(failure)) await this.tellNoConnection();
    else await this.dialogs.tell(header ?? 'Ops.', this.reason(failure, otherwise));
  }

  /** Says that there was no answer. */
  async tellNoConnection(): Promise<void> {
    await this.dialogs.tell('Falha de conexão', 'Ocorreu um problema, por favor tente novamente');
  }

  /** For a session that has ended by itself. */
  async tellSessionEnd(): Promise<void> {
    await this.dialogs.inTurn(async () => {
      // What the customer was doing may have been refused, and have told him.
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
    const redirect = this.router.url;
    // A page that lies over the others would cover the sign-in.
    await this.dialogs.closeAll();
    await this.navigation.navigateForward('/auth/sign-in', {
      queryParams: { redirect },
      state: SIGN_IN_ANEW,
    });
  }
}
