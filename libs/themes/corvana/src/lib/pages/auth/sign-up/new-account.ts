import type { NewAccount } from '@qov/core/auth';
import type { AccountKind, CompletionValues, RegistrationValues } from './sign-up-form';

export const digitsOf = (text: string) => text.replace(/\D/g, '');

/** The account that the server is asked for, with its first address where one was given. */
export function accountOf(values: RegistrationValues, kind: AccountKind): NewAccount {
  const { email, password, phone, company, full_company } = values;
  const isCompany = kind === 'corporate';
  return {
    username: digitsOf(values.username),
    email,
    password,
    phone,
    gender: 'I',
    ...(isCompany
      ? { type: 'J', first_name: company, last_name: full_company, full_name: `${company} ${full_company}` }
      : { type: 'F', ...personOf(values) }),
    ...(digitsOf(values.postal_code) && { address: { ...addressOf(values, kind), type: '' } }),
  };
}

/** What is told of a person only. What he leaves open is left out. */
export function personOf({ name, dob, gender, marital_status }: CompletionValues) {
  return {
    ...namesIn(name),
    ...(dob && { dob: dob.split('/').reverse().join('-') }),
    ...(gender && { gender }),
    ...(marital_status && { marital_status }),
  };
}

/** The parts in which the server stores the name of a person. */
export function namesIn(fullName: string) {
  const names = fullName.trim().split(/\s+/);
  return {
    full_name: names.join(' '),
    first_name: names[0]!,
    middle_name: names.slice(1, -1).join(' '),
    last_name: names.at(-1)!,
  };
}

export function addressOf(values: CompletionValues, kind: AccountKind) {
  const { street_address_1, number, street_address_2, street_address_3, city, state, phone } = values;
  const { first_name, last_name } = namesIn(values.name);
  return {
    postal_code: digitsOf(values.postal_code),
    street_address_1,
    number,
    street_address_2,
    street_address_3,
    city,
    state,
    phone,
    country: 'BR',
    ...(kind === 'corporate'
      ? { nickname: 'Empresa', company_name: values.company }
      : { nickname: 'Minha casa', first_name, last_name }),
  };
}
