import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { isCnpj, isCpf } from './taxpayer-number';

const URL_PATTERN = /^(ftp|http|https):\/\/[^ "]+$/;
const SLUG_PATTERN = /^[a-z0-9\-_/]+$/;
const DAY_PATTERN = /^(\d{2})\/(\d{2})\/(\d{4})$/;
/** The length of a landline's number with its punctuation. */
const PHONE_LENGTH = 14;
const MS_PER_AVERAGE_YEAR = 365.2425 * 24 * 60 * 60 * 1000;

/** Form checks for general and Brazilian formats. Screens choose their messages by the error's key. */
export class QOVValidators {
  static json(control: AbstractControl): ValidationErrors | null {
    // The control holds an object until the user types into the code editor, which then writes JSON text.
    if (!control.value || typeof control.value !== 'string') return null;
    try {
      JSON.parse(control.value);
      return null;
    } catch {
      return { pattern: { requiredPattern: 'json', actualValue: 'not json' } };
    }
  }

  static slug(control: AbstractControl): ValidationErrors | null {
    return patternError(control, SLUG_PATTERN);
  }

  static date(): ValidatorFn {
    return (control) => (readDay(textOf(control)) ? null : { invalidDate: true });
  }

  static cpf(): ValidatorFn {
    return failing('invalidCPF', (text) => !isCpf(text));
  }

  static cnpj(): ValidatorFn {
    return failing('invalidCNPJ', (text) => !isCnpj(text));
  }

  static fullName(): ValidatorFn {
    return failing('invalidName', (text) => !text.trim().includes(' '));
  }

  /** A single character passes: it is what an emptied mask leaves behind. */
  static cellphone(): ValidatorFn {
    return (control) => {
      const { length } = textOf(control);
      return length > 1 && length < PHONE_LENGTH
        ? { minlength: { requiredLength: PHONE_LENGTH, actualLength: length } }
        : null;
    };
  }

  // This app doesn't use the members below.

  static url(control: AbstractControl): ValidationErrors | null {
    return patternError(control, URL_PATTERN);
  }

  static over18(): ValidatorFn {
    return failing('notOver18', (text) => {
      const birth = readDay(text);
      return birth !== null && (Date.now() - birth.getTime()) / MS_PER_AVERAGE_YEAR <= 18;
    });
  }

  static rg(): ValidatorFn {
    return failing('invalidRG', (text) => text.length < 8);
  }
}

const textOf = (control: AbstractControl): string => String(control.value ?? '');

/** A check that leaves empty fields to the check for required ones. */
function failing(error: string, fails: (text: string) => boolean): ValidatorFn {
  return (control) => {
    const text = textOf(control);
    return text !== '' && fails(text) ? { [error]: true } : null;
  };
}

function patternError(control: AbstractControl, pattern: RegExp): ValidationErrors | null {
  const text = textOf(control);
  if (text === '' || pattern.test(text)) return null;
  return { pattern: { requiredPattern: pattern.source, actualValue: control.value } };
}

/** The local start of a day written DD/MM/YYYY; null when the calendar has no such day. */
function readDay(text: string): Date | null {
  const [, day = 0, month = 0, year = 0] = (DAY_PATTERN.exec(text) ?? []).map(Number);
  if (!day) return null;
  const read = new Date(2000, 0, 1);
  // The constructor would take the years 0 to 99 for those of the last century.
  read.setFullYear(year, month - 1, day);
  return read.getMonth() === month - 1 && read.getDate() === day ? read : null;
}
