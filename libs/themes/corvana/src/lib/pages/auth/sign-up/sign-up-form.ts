import { inject } from '@angular/core';
import { FormControl, FormGroup, Validators, type AsyncValidatorFn, type ValidatorFn } from '@angular/forms';
import { QOVValidators } from '@qov/core/data';
import { NumberToolsService, ValidatorToolsService } from '@qov/core/services';
import { of } from 'rxjs';

/** Who gets the account: a person or a company. */
export type AccountKind = 'individual' | 'corporate';

export type RegistrationValues = ReturnType<ReturnType<typeof registrationForm>['getRawValue']>;
/** What both forms ask for. */
export type CompletionValues = ReturnType<ReturnType<typeof completionForm>['getRawValue']>;
export type SignUpField = keyof RegistrationValues;

const { required } = Validators;

/** The checks that depend on who gets the account. */
const RULES: Record<AccountKind, Partial<Record<SignUpField, ValidatorFn[]>>> = {
  individual: {
    name: [required, QOVValidators.fullName()],
    company: [],
    full_company: [],
    username: [required, QOVValidators.cpf()],
    dob: [required, QOVValidators.date()],
  },
  corporate: {
    name: [],
    company: [required],
    full_company: [required],
    username: [required, QOVValidators.cnpj()],
    dob: [],
  },
};

const text = (value = '', validators: ValidatorFn[] = [], isFree?: AsyncValidatorFn) =>
  new FormControl(value, { nonNullable: true, validators, asyncValidators: isFree });

/** What a new customer is asked for, as for a person. */
export function registrationForm(isFree: AsyncValidatorFn) {
  const form = new FormGroup(
    {
      ...holderFields(isFree),
      email: text('', [required, Validators.email], isFree),
      password: text('', [required, Validators.minLength(6)]),
      confirmPassword: text('', [required]),
      ...addressFields(),
    },
    inject(ValidatorToolsService).mustMatchValidator('password', 'confirmPassword'),
  );
  checkAs('individual', form);
  return form;
}

/** What a signed-in customer is asked for: they have a password, and need an address. */
export function completionForm(isFree: AsyncValidatorFn) {
  const form = new FormGroup({ ...holderFields(isFree), ...addressFields(required) });
  form.controls.postal_code.setValidators([required, Validators.pattern(/^\d{5}-?\d{3}$/)]);
  checkAs('individual', form);
  return form;
}

const holderFields = (isFree: AsyncValidatorFn) => ({
  name: text(),
  company: text(),
  full_company: text(),
  username: text('', [], isFree),
  phone: text('', [required, QOVValidators.cellphone()]),
  dob: text(),
  gender: text(),
  marital_status: text(),
});

const addressFields = (...always: ValidatorFn[]) => ({
  postal_code: text('', always),
  street_address_1: text('', always),
  number: text('', [...always, Validators.maxLength(8)]),
  street_address_2: text(),
  street_address_3: text(),
  city: text('', always),
  state: text('', always),
  tos: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
});

/** Puts the checks for a person or a company in place. What was typed before stays. */
export function checkAs(kind: AccountKind, form: FormGroup): void {
  for (const [name, rules] of Object.entries(RULES[kind])) {
    const field = form.get(name)!;
    field.setValidators(rules);
    field.updateValueAndValidity();
  }
}

/** What a customer reads where the server gives no reason. */
export const UNKNOWN = 'Um erro desconhecido aconteceu por favor tente novamente';

/** Refuses the number and the e-mail address of another account. Those in `own` are this customer's. */
export function freeOrOwn(own: readonly string[]): AsyncValidatorFn {
  const isUnique = inject(ValidatorToolsService).uniqueEmailUsername();
  const numbers = inject(NumberToolsService);
  return (field) => {
    const typed = String(field.value);
    const isOwn = own.includes(typed) || own.includes(numbers.getNumbersFromString(typed));
    return isOwn ? of(null) : isUnique(field);
  };
}
