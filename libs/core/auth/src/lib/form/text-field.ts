import { inject } from '@angular/core';
import { FormControl, Validators, type ValidatorFn } from '@angular/forms';
import { AUTH_OPTIONS } from '../auth-options';

/** A one-line field of a form, with its texts. */
export interface TextField {
  readonly control: FormControl<string>;
  readonly name: string;
  readonly label: string;
  /** The text in the empty field. Without it, the label stands there. */
  readonly placeholder?: string;
  readonly type?: 'email' | 'password';
  readonly autocomplete?: string;
  readonly autocapitalize?: string;
  /** Error texts by the key of the validator's error. A check without a text fails silently. */
  readonly problems: Readonly<Record<string, string>>;
  /** A text to show below the field when it has no error. */
  readonly notice?: () => string | undefined;
}

type OwnTexts = Pick<TextField, 'name' | 'label' | 'placeholder' | 'autocomplete'>;

/** Makes the fields of the back office's forms, with the checks that the settings want. */
export function fieldMaker() {
  const { validation } = inject(AUTH_OPTIONS).forms;
  const { minLength, maxLength } = validation.password;
  const tooShortOrLong = `Password should contains from ${minLength} to ${maxLength} characters`;

  /** The settings decide for each kind whether the field is required. */
  const text = (
    kind: 'email' | 'password',
    texts: Omit<TextField, 'control'>,
    ...checks: ValidatorFn[]
  ): TextField => {
    const validators = validation[kind].required ? [Validators.required, ...checks] : checks;
    return { ...texts, control: new FormControl('', { nonNullable: true, validators }) };
  };
  return {
    text,
    email: (texts: OwnTexts) => {
      const problems = { required: 'Email is required!', pattern: 'Email should be the real one!' };
      const field = { type: 'email', autocomplete: 'email', problems, ...texts } as const;
      return text('email', field, Validators.pattern(/^.+@.+\..+$/));
    },
    password: (texts: OwnTexts) => {
      const problems = {
        required: 'Password is required!',
        minlength: tooShortOrLong,
        maxlength: tooShortOrLong,
      };
      const checks = [Validators.minLength(minLength), Validators.maxLength(maxLength)];
      return text('password', { type: 'password', problems, ...texts }, ...checks);
    },
  };
}
