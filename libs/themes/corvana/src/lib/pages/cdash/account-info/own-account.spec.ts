/*
 * Runs renamed over a table of typed names, for a person and for a company, and compares the three
 * resulting name parts with the expected ones.
 */
import type { UserModel } from '@qov/core/users';
import { renamed } from './own-account.service';

describe('renamed', () => {
  const ANA = { username: '52998224725', first_name: 'Ana', middle_name: 'Clara', last_name: 'Silva' };
  // Both names contain blanks, so splitting at blanks alone couldn't tell where one ends. The rows
  // change one of them at a time, then replace both with a single word.
  const BAKERY = { username: '11222333000181', first_name: 'Pão Quente', last_name: 'Souza Pães Ltda' };

  it.each([
    { user: ANA, typed: ' Ana  Maria de Souza ', names: ['Ana', 'Maria de', 'Souza'], keeps: 'no part' },
    { user: ANA, typed: 'Ana Souza', names: ['Ana', '', 'Souza'], keeps: 'no part' },
    {
      user: BAKERY,
      typed: 'Pão Bom Souza Pães Ltda',
      names: ['Pão Bom', '', 'Souza Pães Ltda'],
      keeps: 'its legal name',
    },
    {
      user: BAKERY,
      typed: 'Pão Quente Lima Pães SA',
      names: ['Pão Quente', '', 'Lima Pães SA'],
      keeps: 'its trading name',
    },
    { user: BAKERY, typed: 'Trigo', names: ['Trigo', '', ''], keeps: 'no part' },
  ])('stores "$typed" as $names and keeps $keeps', ({ user, typed, names }) => {
    // The cast admits plain objects, which therefore need each attribute that renamed depends on.
    const { first_name, middle_name, last_name } = renamed(user as UserModel, typed);
    expect([first_name, middle_name, last_name]).toEqual(names);
  });
});
