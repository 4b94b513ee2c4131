import { Directive, inject, signal } from '@angular/core';
import { AuthService, BrevaneDataStore, isRefusal, type AuthResult } from '@qov/core/services';
import { map, type Observable } from 'rxjs';
import { AUTH_OPTIONS } from '../../auth-options';
import { userDocument } from '../../user-document';

/** How a customer names his account: by the digits of his taxpayer number or by his e-mail address. */
export type AccountName = { username: string } | { email: string };

/** Gives a customer a new password by way of a code that the server sends him. */
@Directive()
export abstract class BaseRequestPasswordComponent {
  protected readonly auth = inject(AuthService);
  private readonly store = inject(BrevaneDataStore);
  private readonly forms = inject(AUTH_OPTIONS).forms;

  /** Where the code went, as far as anybody who asks for one may know. */
  protected readonly hiddenMail = signal('');

  protected requestPass(account: AccountName): Observable<AuthResult> {
    return this.auth.requestPassword(this.forms.requestPassword.strategy, userDocument(account));
  }

  /** What the server gives for the right code, however it was typed or copied; it fails for a wrong one. */
  protected tokenFor(account: AccountName, code: string): Observable<string | undefined> {
    const check = userDocument({ ...account, data: { code: code.trim().toUpperCase() } });
    return this.store
      .httppost<{ data?: { token?: string } }>('api/user/validate_code/', check, {
        headers: { 'Content-Type': 'application/vnd.api+json' },
      })
      .pipe(map(({ data }) => data?.token));
  }

  /** `token` is what the server gave for the right code. */
  protected resetPass(token: string, password: string): Observable<AuthResult> {
    return this.auth.resetPassword(this.forms.resetPassword.strategy, userDocument({ token, password }));
  }

  /**
   * What a failure comes to. The answer to this try or an earlier one may have been lost, or the browser has sent
   * the request twice: then the new password opens the account.
   */
  protected unlessChanged(failed: AuthResult, account: string, password: string): Observable<AuthResult> {
    return this.auth
      .authenticate(this.forms.resetPassword.strategy, { username_or_email: account, password })
      .pipe(map((result) => (isRefusal(result.response) ? failed : result)));
  }

  protected obfuscateEmail(address: string): void {
    this.hiddenMail.set(address.replace(/^([^*@]{1,2})[^@]*/, '$1•••••'));
  }
}
