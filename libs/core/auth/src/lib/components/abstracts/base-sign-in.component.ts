import { Directive, inject, input } from '@angular/core';
import { AuthService, type AuthResult } from '@qov/core/services';
import { firstValueFrom, type Observable } from 'rxjs';
import { Admission } from '../../admission.service';
import { AUTH_OPTIONS } from '../../auth-options';

/** Signs a customer or staff member in with the values of a screen's form. */
@Directive()
export abstract class BaseSignInComponent {
  private readonly auth = inject(AuthService);
  protected readonly admission = inject(Admission);
  private readonly strategy = inject(AUTH_OPTIONS).forms.login.strategy;

  /** The page that the customer wanted to open before signing in. */
  readonly redirect = input<string>();

  protected user = { username_or_email: '', password: '', rememberMe: true };

  /** Resolves once the page that the customer wanted is open, or when the server refuses the sign-in. */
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
