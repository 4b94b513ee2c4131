import { inject } from '@angular/core';
import { FormControl, FormGroup, Validators, type AsyncValidatorFn, type ValidatorFn } from '@angular/forms';
import { QOVValidators } from '@qov/core/data';
import { ValidatorToolsService } from '@qov/core/services';
import { distinctUntilChanged, map, merge } from 'rxjs';
import { birthDate, filled, phoneNumber, postalCode } from '../../../kit';
import { isCompany } from '../../../services/account-facts';

/** The owner of the new account: a person or a company. */
export type AccountKind = 'individual' | 'corporate';

export type RegistrationValues = ReturnType<ReturnType<typeof registrationForm>['getRawValue']>;
/** The values of the form for signed-in customers. The registration has them too. */
export type CompletionValues = ReturnType<ReturnType<typeof completionForm>['getRawValue']>;
export type SignUpField = keyof RegistrationValues;

const { required } = Validators;

export const digitsOf = (text: string) => text.replace(/\D/g, '');

/** The kind of account that a typed taxpayer number belongs to. */
export const kindOf = (number: string): AccountKind =>
  isCompany({ username: digitsOf(number) }) ? 'corporate' : 'individual';

/** The validators of the taxpayer number for each kind of account. */
export const NUMBER_RULES: Record<AccountKind, ValidatorFn[]> = {
  individual: [required, QOVValidators.cpf()],
  corporate: [required, QOVValidators.cnpj()],
};

const ofItsKind: ValidatorFn = (field) =>
  Validators.compose(NUMBER_RULES[kindOf(field.value as string)])!(field);

/** The validators of the other fields that depend on the kind of account. */
const RULES: Record<AccountKind, Partial<Record<SignUpField, ValidatorFn[]>>> = {
  individual: {
    name: [required, QOVValidators.fullName()],
    company: [],
    full_company: [],
    dob: [required, birthDate],
  },
  corporate: {
    name: [],
    company: [required],
    full_company: [required],
    dob: [],
  },
};

/** The fields that begin an address. The state doesn't: customers can't take their choice back. */
const ADDRESS_TEXTS = [
  'postal_code',
  'street_address_1',
  'number',
  'street_address_2',
  'street_address_3',
  'city',
] as const;

const text = (value = '', validators: ValidatorFn[] = [], isFree?: AsyncValidatorFn) =>
  new FormControl(value, { nonNullable: true, validators, asyncValidators: isFree });

/** The form for a new customer. */
export function registrationForm(isFree: AsyncValidatorFn) {
  const form = new FormGroup(
    {
      kind: new FormControl<AccountKind>('individual', { nonNullable: true }),
      ...holderFields(isFree),
      email: text('', [required, Validators.email], isFree),
      password: text('', [required, Validators.minLength(6)]),
      confirmPassword: text('', [required]),
      ...addressFields(),
    },
    inject(ValidatorToolsService).mustMatchValidator('password', 'confirmPassword'),
  );
  // The address can wait, but one that the customer begins has to be whole.
  merge(...ADDRESS_TEXTS.map((name) => form.controls[name].valueChanges))
    .pipe(
      // The texts that a postal code has filled in are not dirty: they begin no address.
      map(() => ADDRESS_TEXTS.some((name) => form.controls[name].dirty && form.controls[name].value.trim())),
      distinctUntilChanged(),
    )
    .subscribe((isBegun) => requireAddress(form, isBegun));
  return form;
}

/** The form for a signed-in customer, who already has a password but needs an address. */
export function completionForm(isFree: AsyncValidatorFn) {
  const form = new FormGroup({ ...holderFields(isFree), ...addressFields() });
  requireAddress(form, true);
  return form;
}

const holderFields = (isFree: AsyncValidatorFn) => ({
  name: text(),
  company: text(),
  full_company: text(),
  username: text('', [ofItsKind], isFree),
  phone: text('', [required, phoneNumber]),
  dob: text(),
  gender: text(),
  marital_status: text(),
});

const addressFields = () => ({
  place_code: text(),
  postal_code: text('', [postalCode]),
  street_address_1: text(),
  number: text('', [Validators.maxLength(8)]),
  street_address_2: text(),
  street_address_3: text(),
  city: text(),
  state: text(),
  tos: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
});

function requireAddress(form: FormGroup, isRequired: boolean): void {
  for (const name of ['postal_code', 'street_address_1', 'number', 'city', 'state']) {
    const field = form.get(name)!;
    if (isRequired) field.addValidators(filled);
    else field.removeValidators(filled);
    field.updateValueAndValidity();
  }
}

/** Sets the validators for a person or a company. The values stay. */
export function checkAs(kind: AccountKind, form: FormGroup): void {
  for (const [name, rules] of Object.entries(RULES[kind])) {
    const field = form.get(name)!;
    field.setValidators(rules);
    field.updateValueAndValidity();
  }
}

/** Marks filled fields as touched. Otherwise they would show no error while they disable the "next" button. */
export function touchFilled(form: FormGroup): void {
  for (const field of Object.values(form.controls)) if (field.value) field.markAsTouched();
}

/** The message when the server gives no reason. */
export const UNKNOWN = 'Um erro desconhecido aconteceu, por favor tente novamente';
