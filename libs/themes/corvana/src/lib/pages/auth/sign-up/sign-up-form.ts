import { FormControl, FormGroup, Validators, type AsyncValidatorFn, type ValidatorFn } from '@angular/forms';
import { QOVValidators } from '@qov/core/data';
import type { ValidatorToolsService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';

/** Who gets the account: a person or a company. */
export type AccountKind = 'individual' | 'corporate';

export type SignUpForm = ReturnType<typeof signUpForm>;
export type SignUpValues = ReturnType<SignUpForm['getRawValue']>;
export type SignUpField = keyof SignUpValues;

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

/**
 * What the steps of the sign-up ask for, as for a person. A customer who is signed in has a password already, and
 * lacks an address. `isFree` refuses the taxpayer number and the e-mail of another account.
 */
export function signUpForm(checks: ValidatorToolsService, isFree: AsyncValidatorFn, user: UserModel | null) {
  const ofAll = user ? [required] : [];
  const ofNew = (...rules: ValidatorFn[]) => (user ? [] : [required, ...rules]);
  const form = new FormGroup(
    {
      name: text(user?.full_name),
      company: text(),
      full_company: text(),
      username: text('', [], isFree),
      phone: text('', [required, QOVValidators.cellphone()]),
      dob: text(),
      gender: text(),
      marital_status: text(),

      email: text(user?.email, ofNew(Validators.email), user ? undefined : isFree),
      password: text('', ofNew(Validators.minLength(6))),
      confirmPassword: text('', ofNew(Validators.minLength(6))),

      postal_code: text('', user ? [required, Validators.pattern(/^\d{5}-?\d{3}$/)] : []),
      street_address_1: text('', ofAll),
      number: text('', [...ofAll, Validators.maxLength(8)]),
      street_address_2: text(),
      street_address_3: text(),
      city: text('', ofAll),
      state: text('', ofAll),
      tos: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
    },
    user ? [] : checks.mustMatchValidator('password', 'confirmPassword'),
  );
  checkAs('individual', form);
  return form;
}

/** Puts the checks for a person or a company in place. What was typed before stays. */
export function checkAs(kind: AccountKind, form: SignUpForm): void {
  for (const [name, rules] of Object.entries(RULES[kind])) {
    const field = form.controls[name as SignUpField];
    field.setValidators(rules);
    field.updateValueAndValidity();
  }
}

/** What a customer reads under a field, by the check that it fails. */
const PROBLEMS: Partial<Record<SignUpField, Record<string, string>>> = {
  name: { required: 'Preencher o Nome e Sobrenome', invalidName: 'Preencher o Nome e Sobrenome' },
  company: { required: 'Preencher o Nome fantasia da sua empresa' },
  full_company: { required: 'Preencher a Razão Social da sua empresa' },
  phone: { required: 'Preencher o número de celular', minlength: 'Preencher o número de celular' },
  email: { required: 'Preencher o Email', email: 'Email inválido' },
  password: { required: 'Preencher a senha', minlength: 'Senha deve ter pelo menos 6 caracteres' },
  confirmPassword: {
    required: 'Preencher a confirmação de senha',
    minlength: 'Senha deve ter pelo menos 6 caracteres',
    invalidMatch: 'Senhas não estão iguais.',
  },
  tos: { required: 'Aceite os Termos de Serviço para continuar' },
};

/** What is wrong with a field, a line for each check that it fails. */
export const problemIn = (form: SignUpForm, name: SignUpField): string =>
  Object.keys(form.controls[name].errors ?? {})
    .flatMap((error) => PROBLEMS[name]?.[error] ?? [])
    .join('\n');
