import type { NewAccount } from '@qov/core/auth';
import type { UserModel } from '@qov/core/users';
import { dayAsTyped, namesIn } from '../../../services/account-facts';
import {
  digitsOf,
  kindOf,
  type AccountKind,
  type CompletionValues,
  type RegistrationValues,
} from './sign-up-form';

/** The form values that a signed-in customer's account already has. */
export function knownOf(user: UserModel): Partial<CompletionValues> {
  const { username, first_name, middle_name, last_name, full_name, phone, dob, gender, marital_status } =
    user;
  const isCompany = kindOf(username) === 'corporate';
  return {
    // The username of a guest account begins with "guest_": it is no taxpayer number.
    username: /^\d+$/.test(username) ? username : '',
    ...(isCompany
      ? { company: [first_name, middle_name].filter(Boolean).join(' '), full_company: last_name ?? '' }
      : { name: full_name }),
    phone: phone ?? '',
    dob: dayAsTyped(dob ?? ''),
    gender: gender ?? '',
    marital_status: marital_status ?? '',
  };
}

/** The account to be created, with its first address if the customer has given one. */
export function accountOf(values: RegistrationValues): NewAccount {
  const { kind, email, password, phone } = values;
  return {
    username: digitsOf(values.username),
    email,
    password,
    phone,
    gender: 'I',
    ...(kind === 'corporate' ? { type: 'J', ...companyOf(values) } : { type: 'F', ...personOf(values) }),
    ...(digitsOf(values.postal_code) && { address: { ...addressOf(values, kind), type: '' } }),
  };
}

/** A person's names and, unless they are empty, the details that companies don't have. */
export function personOf({ name, dob, gender, marital_status }: CompletionValues) {
  return {
    ...namesIn(name),
    ...(dob && { dob: dob.split('/').reverse().join('-') }),
    ...(gender && { gender }),
    ...(marital_status && { marital_status }),
  };
}

/** The server has no fields for a company's two names: they go into those for a person's name. */
export const companyOf = ({ company, full_company }: CompletionValues) => ({
  full_name: `${company} ${full_company}`,
  first_name: company,
  last_name: full_company,
});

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
