import { Directive, inject, input } from '@angular/core';
import { AuthService, type AuthResult } from '@qov/core/services';
import { firstValueFrom, type Observable } from 'rxjs';
import { Admission } from '../../admission.service';
import { AUTH_OPTIONS } from '../../auth-options';

/** Signs a customer in with what a screen has asked him. */
@Directive()
export abstract class BaseSignInComponent {
  private readonly auth = inject(AuthService);
  protected readonly admission = inject(Admission);
  private readonly strategy = inject(AUTH_OPTIONS).forms.login.strategy;

  /** Where the customer was going when he had to sign in. */
  readonly redirect = input<string>();

  protected user = { username_or_email: '', password: '', rememberMe: true };

  /** Resolves when a signed-in customer stands where he wanted to go, and at once where the server refuses him. */
  protected async signIn(): Promise<AuthResult> {
    return this.onAuthenticateResult(await firstValueFrom(this.authenticate()));
  }

  protected authenticate(): Observable<AuthResult> {
    return this.auth.authenticate(this.strategy, this.user);
  }

  protected async onAuthenticateResult(result: AuthResult): Promise<AuthResult> {
    if (result.success) await this.admission.admit(result.token!, this.redirect());
    return result;
  }
}
