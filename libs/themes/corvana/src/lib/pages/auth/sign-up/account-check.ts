import { inject } from '@angular/core';
import type { AsyncValidatorFn, FormGroup, ValidationErrors } from '@angular/forms';
import { ValidatorToolsService } from '@qov/core/services';
import { filter, firstValueFrom, from, of, shareReplay, type Observable } from 'rxjs';
import { Dialogs } from '../../../kit';
import { digitsOf } from './sign-up-form';

/** The fields that name an account. */
const NAMES = ['username', 'email'];

/** Finds out from the server whether a typed taxpayer number or e-mail address belongs to somebody's account. */
export class AccountCheck {
  private readonly dialogs = inject(Dialogs);
  private readonly isUnique = inject(ValidatorToolsService).uniqueEmailUsername((typed) =>
    // The next validation asks again.
    this.answers.delete(String(typed)),
  );
  /**
   * The server's answers by typed text. Angular validates all fields again whenever a step is drawn, and tells nobody
   * the result: it must be the same at once, or the step shows neither the error nor the way to the sign-in.
   */
  private readonly answers = new Map<string, Observable<ValidationErrors | null>>();
  private readonly own = new Set<string>();

  /** Refuses the number and the e-mail address of another account. */
  readonly isFree: AsyncValidatorFn = (field) => {
    const typed = String(field.value);
    if (this.own.has(typed) || this.own.has(digitsOf(typed))) return of(null);
    const answer = this.answers.get(typed) ?? from(this.isUnique(field)).pipe(shareReplay(1));
    this.answers.set(typed, answer);
    return answer;
  };

  /**
   * Takes numbers and e-mail addresses for the customer's own: those of their account, and those from a request whose
   * answer was lost.
   */
  addOwn(...names: string[]): void {
    for (const name of names) this.own.add(name);
  }

  /** Resolves once the server has answered for all fields. */
  async finish(form: FormGroup): Promise<void> {
    if (form.pending) await this.dialogs.during('Cadastrando', () => this.settle(form));
  }

  /** Asks the server again, which has refused an account that was free before. */
  async repeat(form: FormGroup): Promise<void> {
    this.answers.clear();
    await this.settle(form);
  }

  private async settle(form: FormGroup): Promise<void> {
    // Without this, there would be no event for the result of a validation that the drawing of a step has started.
    for (const name of NAMES) form.get(name)?.updateValueAndValidity();
    if (form.pending) await firstValueFrom(form.statusChanges.pipe(filter((status) => status !== 'PENDING')));
  }
}
