import { Directive, inject, signal } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { AuthService, BrevaneDataStore, type AuthResult } from '@qov/core/services';
import { map, type Observable } from 'rxjs';
import { AUTH_OPTIONS } from '../../auth-options';
import { userDocument } from '../../user-document';

/** The login of an account: the digits of the customer's CPF or CNPJ, or the e-mail address. */
export type AccountName = { username: string } | { email: string };

/** Sets a new password, of customers or staff, with a code that the server sends by e-mail. */
@Directive()
export abstract class BaseRequestPasswordComponent {
  protected readonly auth = inject(AuthService);
  private readonly store = inject(BrevaneDataStore);
  private readonly forms = inject(AUTH_OPTIONS).forms;

  /** The e-mail address that the code was sent to, mostly hidden: anybody can ask for a code. */
  protected readonly hiddenMail = signal('');

  protected requestPass(account: AccountName): Observable<AuthResult> {
    return this.auth.requestPassword(this.forms.requestPassword.strategy, userDocument(account));
  }

  /** The token that the server returns for the right code. Fails for a wrong one. */
  protected tokenFor(account: AccountName, code: string): Observable<string | undefined> {
    const check = userDocument({ ...account, data: { code: code.trim().toUpperCase() } });
    return this.store
      .httppost<{ data?: { token?: string } }>('api/user/validate_code/', check, {
        headers: { 'Content-Type': 'application/vnd.api+json' },
      })
      .pipe(map(({ data }) => data?.token));
  }

  /** `token` comes from `tokenFor`. */
  protected resetPass(token: string, password: string): Observable<AuthResult> {
    return this.auth.resetPassword(this.forms.resetPassword.strategy, userDocument({ token, password }));
  }

  /**
   * Tries to sign in with the new password after a failed change: the password may have changed all the same, if
   * an answer was lost or the browser has sent the request twice.
   */
  protected unlessChanged(failed: AuthResult, account: string, password: string): Observable<AuthResult> {
    return this.auth
      .authenticate(this.forms.resetPassword.strategy, { username_or_email: account, password })
      .pipe(map((result) => (whyFailed(result.response).isRefused ? failed : result)));
  }

  protected obfuscateEmail(address: string): void {
    this.hiddenMail.set(address.replace(/^([^*@]{1,2})[^@]*/, '$1•••••'));
  }
}
