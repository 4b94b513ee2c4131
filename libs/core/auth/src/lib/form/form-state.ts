import { signal } from '@angular/core';
import type { AuthResult } from '@qov/core/services';
import { firstValueFrom, type Observable } from 'rxjs';

/** The state of a screen's last request. */
export class FormState {
  /** A request is pending. */
  readonly submitted = signal(false);
  readonly errors = signal<readonly string[]>([]);
  readonly messages = signal<readonly string[]>([]);

  constructor(readonly showMessages: { success: boolean; error: boolean }) {}

  /** Resolves to the result, or to undefined after a failure. Sends nothing while another request is pending. */
  async send(request: Observable<AuthResult>): Promise<AuthResult | undefined> {
    if (this.submitted()) return undefined;
    this.submitted.set(true);
    const result = await firstValueFrom(request);
    this.messages.set(result.messages);
    this.errors.set(result.success || result.errors.length ? result.errors : ['Something went wrong.']);
    this.submitted.set(false);
    return result.success ? result : undefined;
  }
}
