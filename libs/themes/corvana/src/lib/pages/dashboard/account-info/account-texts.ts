import type { UserModel } from '@qov/core/users';

/** Persons are known by the 11 digits of their taxpayer number, companies by 14. */
export const isPerson = ({ username }: Pick<UserModel, 'username'>) => username.length === 11;

/** Visitors' accounts have a name in place of the number, and are neither. */
export const isCompany = ({ username }: Pick<UserModel, 'username'>) => /^\d{14}$/.test(username);

/** A stored day, 1990-08-21, as customers write it: 21/08/1990. */
export const dayAsTyped = (day: string) => day.split('-').reverse().join('/');

const GENDERS: Record<string, string> = { M: 'Masculino', F: 'Feminino', O: 'Outro' };
const ENDINGS: Record<string, string> = { M: 'o', F: 'a' };
const MARITAL_STATUSES: Record<string, string> = { S: 'Solteir', C: 'Casad', D: 'Divorciad', V: 'Viúv' };

/** None for customers who do not tell. */
export const genderOf = ({ gender }: Pick<UserModel, 'gender'>): string | undefined => GENDERS[gender ?? ''];

export function maritalStatusOf({
  gender,
  marital_status,
}: Pick<UserModel, 'gender' | 'marital_status'>): string | undefined {
  const stem = MARITAL_STATUSES[marital_status ?? ''];
  return stem && stem + (ENDINGS[gender ?? ''] ?? 'o (a)');
}
