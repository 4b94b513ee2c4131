import { Directive, inject, input } from '@angular/core';
import { AuthService, isRefusal, type AuthResult } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { Admission } from '../../admission.service';
import { AUTH_OPTIONS } from '../../auth-options';
import { userDocument } from '../../user-document';

/** The attributes of an account that is to be. */
export interface NewAccount {
  username: string;
  full_name: string;
  email: string;
  password: string;
  [attribute: string]: unknown;
}

/** Gives a customer an account with what a screen has asked him, and signs him in. */
@Directive()
export abstract class BaseSignUpComponent {
  private readonly auth = inject(AuthService);
  private readonly admission = inject(Admission);
  private readonly strategy = inject(AUTH_OPTIONS).forms.register.strategy;

  /** Where the customer was going when he had to sign up. */
  readonly redirect = input<string>();

  /** Resolves when the new customer stands where he wanted to go, and at once where he gets no account. */
  protected async signUp(user: NewAccount): Promise<AuthResult> {
    const registered = await firstValueFrom(this.auth.register(this.strategy, userDocument(user)));
    return this.onAuthenticateResult(
      registered.success ? registered : await this.signInInstead(user, registered),
    );
  }

  /**
   * The answer to this try or an earlier one may have been lost: then the account is there, and it is his. While
   * nobody can tell, the refusal may be wrong.
   */
  private async signInInstead({ username, password }: NewAccount, refusal: AuthResult): Promise<AuthResult> {
    const credentials = { username_or_email: username, password, rememberMe: true };
    const signedIn = await firstValueFrom(this.auth.authenticate(this.strategy, credentials));
    return isRefusal(signedIn.response) ? refusal : signedIn;
  }

  protected async onAuthenticateResult(result: AuthResult): Promise<AuthResult> {
    if (result.success) await this.admission.admit(result.token!, this.redirect());
    return result;
  }
}
