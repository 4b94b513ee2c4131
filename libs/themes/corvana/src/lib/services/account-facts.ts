import { StringToolsService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';

const names = new StringToolsService();

/** The username is the taxpayer number, which has 11 digits for a person and 14 for a company. */
export const isPerson = ({ username }: Pick<UserModel, 'username'>) => username.length === 11;

/** False for guest accounts too: their username begins with "guest_". */
export const isCompany = ({ username }: Pick<UserModel, 'username'>) => /^\d{14}$/.test(username);

/** A stored day, 1990-08-21, as customers write it: 21/08/1990. */
export const dayAsTyped = (day: string) => day.split('-').reverse().join('/');

/** The parts in which the server stores the name of a person. */
export function namesIn(typed: string) {
  const full_name = typed.trim().replace(/\s+/g, ' ');
  return {
    full_name,
    first_name: names.getFirstName(full_name),
    middle_name: names.getMiddleName(full_name),
    last_name: names.getLastName(full_name),
  };
}

const GENDERS: Record<string, string> = { M: 'Masculino', F: 'Feminino', O: 'Outro' };
const ENDINGS: Record<string, string> = { M: 'o', F: 'a' };
const MARITAL_STATUSES: Record<string, string> = { S: 'Solteir', C: 'Casad', D: 'Divorciad', V: 'Viúv' };

/** Undefined if the customer has not told it. */
export const genderOf = ({ gender }: Pick<UserModel, 'gender'>): string | undefined => GENDERS[gender ?? ''];

export function maritalStatusOf({
  gender,
  marital_status,
}: Pick<UserModel, 'gender' | 'marital_status'>): string | undefined {
  const stem = MARITAL_STATUSES[marital_status ?? ''];
  return stem && stem + (ENDINGS[gender ?? ''] ?? 'o (a)');
}
