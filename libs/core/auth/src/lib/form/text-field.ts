import { inject } from '@angular/core';
import { FormControl, Validators, type ValidatorFn } from '@angular/forms';
import { AUTH_OPTIONS } from '../auth-options';

/** What a form asks for in one line, and all that it says of it. */
export interface TextField {
  readonly control: FormControl<string>;
  readonly name: string;
  readonly label: string;
  /** Stands in the empty field in place of the label. */
  readonly placeholder?: string;
  readonly type?: 'email' | 'password';
  readonly autocomplete?: string;
  readonly autocapitalize?: string;
  /** A text for each check that the field may fail; without one the check fails silently. */
  readonly problems: Readonly<Record<string, string>>;
  /** What else is to be said of a field without an error. */
  readonly notice?: () => string | undefined;
}

type OwnWords = Pick<TextField, 'name' | 'label' | 'placeholder' | 'autocomplete'>;

/** Makes the fields of the back office's forms, with the checks that the settings want. */
export function fieldMaker() {
  const { validation } = inject(AUTH_OPTIONS).forms;
  const { minLength, maxLength } = validation.password;
  const tooShortOrLong = `Password should contains from ${minLength} to ${maxLength} characters`;

  /** The settings say of each kind whether it must be filled in. */
  const text = (
    kind: 'email' | 'password',
    words: Omit<TextField, 'control'>,
    ...checks: ValidatorFn[]
  ): TextField => {
    const validators = validation[kind].required ? [Validators.required, ...checks] : checks;
    return { ...words, control: new FormControl('', { nonNullable: true, validators }) };
  };
  return {
    text,
    email: (words: OwnWords) => {
      const problems = { required: 'Email is required!', pattern: 'Email should be the real one!' };
      const field = { type: 'email', autocomplete: 'email', problems, ...words } as const;
      return text('email', field, Validators.pattern(/^.+@.+\..+$/));
    },
    password: (words: OwnWords) => {
      const problems = {
        required: 'Password is required!',
        minlength: tooShortOrLong,
        maxlength: tooShortOrLong,
      };
      const checks = [Validators.minLength(minLength), Validators.maxLength(maxLength)];
      return text('password', { type: 'password', problems, ...words }, ...checks);
    },
  };
}
