import { inject } from '@angular/core';
import { FormControl, Validators, type ValidatorFn } from '@angular/forms';
import { AUTH_OPTIONS } from '../auth-options';

export const textControl = (...checks: ValidatorFn[]) =>
  new FormControl('', { nonNullable: true, validators: checks });

/** The checks of the back office's fields as the settings want them, and what fields say that fail them. */
export function fieldChecks() {
  const { email, password } = inject(AUTH_OPTIONS).forms.validation;
  const { minLength, maxLength } = password;
  const tooShortOrLong = `Password should contains from ${minLength} to ${maxLength} characters`;
  const needEmail = email.required ? [Validators.required] : [];
  const needPassword = password.required ? [Validators.required] : [];
  return {
    needEmail,
    needPassword,
    email: [...needEmail, Validators.pattern(/^.+@.+\..+$/)],
    emailProblems: { required: 'Email is required!', pattern: 'Email should be the real one!' },
    password: [...needPassword, Validators.minLength(minLength), Validators.maxLength(maxLength)],
    passwordProblems: {
      required: 'Password is required!',
      minlength: tooShortOrLong,
      maxlength: tooShortOrLong,
    },
  };
}
