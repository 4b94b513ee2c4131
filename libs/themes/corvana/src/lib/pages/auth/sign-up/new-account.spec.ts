/*
 * Checks how the typed values of a sign-up become the account that the server is asked for. Each
 * case lays its own changes over one set of typed values and compares the whole result, so a value
 * that slips in from the other kind of account fails the test.
 */
import { accountOf } from './new-account';
import type { RegistrationValues } from './sign-up-form';

/**
 * Holds the names of a person and of a company at once, to show that only those of the chosen kind
 * are used. The empty postal code keeps an `address` out of the results.
 */
const TYPED: RegistrationValues = {
  kind: 'individual',
  name: ' Ana  Clara da Silva ',
  company: 'Padaria Sol',
  full_company: 'Sol Pães Ltda',
  username: '529.982.247-25',
  phone: '(11) 98765-4321',
  dob: '21/08/1990',
  gender: 'F',
  marital_status: 'C',
  email: 'ana@example.org',
  password: ' segredo ',
  confirmPassword: ' segredo ',
  place_code: '',
  postal_code: '',
  street_address_1: 'Rua das Camélias',
  number: '8',
  street_address_2: '',
  street_address_3: '',
  city: 'São Paulo',
  state: 'SP',
  tos: true,
};

/**
 * These pass as typed: the password keeps its outer blanks, and the phone number its punctuation.
 */
const login = { email: 'ana@example.org', password: ' segredo ', phone: '(11) 98765-4321' };

it.each<{ of: string; typed?: Partial<RegistrationValues>; account: object }>([
  {
    of: 'a person',
    account: {
      ...{ ...login, type: 'F', username: '52998224725', full_name: 'Ana Clara da Silva' },
      ...{ first_name: 'Ana', middle_name: 'Clara da', last_name: 'Silva' },
      ...{ dob: '1990-08-21', gender: 'F', marital_status: 'C' },
    },
  },
  {
    of: 'a person who tells little',
    typed: { name: 'Ana Silva', gender: '', marital_status: '' },
    account: {
      ...{ ...login, type: 'F', username: '52998224725', full_name: 'Ana Silva' },
      ...{ first_name: 'Ana', middle_name: '', last_name: 'Silva', dob: '1990-08-21', gender: 'I' },
    },
  },
  {
    of: 'a company',
    typed: { kind: 'corporate', username: '11.222.333/0001-81' },
    account: {
      ...{ ...login, type: 'J', username: '11222333000181', full_name: 'Padaria Sol Sol Pães Ltda' },
      ...{ first_name: 'Padaria Sol', last_name: 'Sol Pães Ltda', gender: 'I' },
    },
  },
])('asks for the account of $of', ({ typed, account }) => {
  expect(accountOf({ ...TYPED, ...typed })).toEqual(account);
});
