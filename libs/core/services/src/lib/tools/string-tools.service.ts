import { Injectable } from '@angular/core';

/** Takes full names apart and puts them together again. */
@Injectable({ providedIn: 'root' })
export class StringToolsService {
  getFirstName(fullName?: string | null): string {
    return wordsOf(fullName)[0]!;
  }

  getMiddleName(fullName?: string | null): string {
    return wordsOf(fullName).slice(1, -1).join(' ');
  }

  getLastName(fullName?: string | null): string {
    return wordsOf(fullName).slice(1).at(-1) ?? '';
  }

  // This app doesn't use the members below.

  getFullName(firstName?: string | null, middleName?: string | null, lastName?: string | null): string {
    const names = [firstName, ...(middleName ? [middleName] : []), lastName];
    return names
      .map((name) => name ?? '')
      .join(' ')
      .trim();
  }
}

/** At least one word, perhaps empty. Double blanks make empty words, so that `getFullName` restores the name. */
const wordsOf = (name?: string | null): string[] => (name ?? '').trim().split(' ');
