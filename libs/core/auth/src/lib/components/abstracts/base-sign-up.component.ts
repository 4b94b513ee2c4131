import { Directive, inject, input } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { AuthService, type AuthResult } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { Admission } from '../../admission.service';
import { AUTH_OPTIONS } from '../../auth-options';
import { userDocument } from '../../user-document';

/** The attributes of a new account. */
export interface NewAccount {
  username: string;
  full_name: string;
  email: string;
  password: string;
  [attribute: string]: unknown;
}

/** Creates an account from the values of a screen's form, and signs the customer in. */
@Directive()
export abstract class BaseSignUpComponent {
  private readonly auth = inject(AuthService);
  private readonly admission = inject(Admission);
  private readonly strategy = inject(AUTH_OPTIONS).forms.register.strategy;

  /** The page that the customer wanted to open before signing up. */
  readonly redirect = input<string>();

  /** Resolves once the page that the customer wanted is open, or when the server refuses the account. */
  protected async signUp(user: NewAccount): Promise<AuthResult> {
    const registered = await firstValueFrom(this.auth.register(this.strategy, userDocument(user)));
    return this.onAuthenticateResult(
      registered.success ? registered : await this.signInInstead(user, registered),
    );
  }

  /**
   * Tries to sign in after a refused sign-up: the account may exist because an earlier answer was lost. The refusal
   * counts only if the server refuses the sign-in too, not if that request fails.
   */
  private async signInInstead({ username, password }: NewAccount, refusal: AuthResult): Promise<AuthResult> {
    const credentials = { username_or_email: username, password, rememberMe: true };
    const signedIn = await firstValueFrom(this.auth.authenticate(this.strategy, credentials));
    return whyFailed(signedIn.response).isRefused ? refusal : signedIn;
  }

  protected async onAuthenticateResult(result: AuthResult): Promise<AuthResult> {
    if (result.success) await this.admission.admit(result.token!, this.redirect());
    return result;
  }
}
