import { inject, Injectable } from '@angular/core';
import type { AsyncValidatorFn, ValidatorFn } from '@angular/forms';
import { ErrorResponse, QOVValidators } from '@qov/core/data';
import { UserModel } from '@qov/core/users';
import { catchError, map, of } from 'rxjs';
import { BrevaneDataStore } from '../data-store/brevane-data-store';
import { NumberToolsService } from './number-tools.service';

const ATOM = String.raw`[^<>()[\]\\.,;:\s@"]+`;
const LOCAL_PART = String.raw`(?:${ATOM}(?:\.${ATOM})*|".+")`;
const DOMAIN = String.raw`(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-zA-Z\d-]+\.)+[a-zA-Z]{2,})`;
const EMAIL = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`);

/** Shorter texts are not looked up as a CPF or CNPJ, which customers type with its punctuation. */
const TAXPAYER_NUMBER_LENGTH = 13;

/** Form checks that the sign-up, account and password screens share. */
@Injectable({ providedIn: 'root' })
export class ValidatorToolsService {
  private readonly store = inject(BrevaneDataStore);
  private readonly numbers = inject(NumberToolsService);

  validateEmail(email: string): boolean {
    return EMAIL.test(email);
  }

  /**
   * Refuses an e-mail address, CPF or CNPJ that already has an account. If the server does not answer, or a proxy does in
   * its place, the text passes, and `onFailure` is called with it.
   */
  uniqueEmailUsername(onFailure: (value: unknown) => void = () => undefined): AsyncValidatorFn {
    return ({ value }) => {
      const account = this.accountNamed(String(value ?? '').trim());
      if (!account) return of(null);
      return this.store
        .createRecord(UserModel, account)
        .save(null, { Authorization: 'none' }, 'api/user/username_email_check')
        .pipe(
          map(() => true),
          catchError((failure: unknown) => {
            // Any JSON with a success status means that the account exists, even if it is no record.
            if (!(failure instanceof ErrorResponse)) return of(true);
            if (!failure.isRefused) onFailure(value);
            return of(false);
          }),
          map((taken) => (taken ? { uniqueEmailUsername: true } : null)),
        );
    };
  }

  /** Runs on the form and marks the second of the two fields while it differs from the first. */
  mustMatchValidator(controlName: string, matchingControlName: string): ValidatorFn {
    return (form) => {
      const matching = form.get(matchingControlName);
      if (!matching || (matching.errors && !matching.hasError('invalidMatch'))) return null;
      const differs = form.get(controlName)?.value !== matching.value;
      if (differs || matching.errors) matching.setErrors(differs ? { invalidMatch: true } : null);
      return null;
    };
  }

  private accountNamed(text: string): { email: string } | { username: string } | null {
    if (this.validateEmail(text)) return { email: text };
    const username = text.length < TAXPAYER_NUMBER_LENGTH ? '' : this.numbers.getNumbersFromString(text);
    return username ? { username } : null;
  }

  // This app doesn't use the members below.

  /** Unlike `QOVValidators.fullName`, this one refuses an empty field too. */
  fullNameValidator(): ValidatorFn {
    return ({ value }) =>
      String(value ?? '')
        .trim()
        .includes(' ')
        ? null
        : { invalidName: true };
  }

  cpfValidator(): ValidatorFn {
    return QOVValidators.cpf();
  }

  cnpjValidator(): ValidatorFn {
    return QOVValidators.cnpj();
  }
}
