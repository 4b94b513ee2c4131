import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { QOVValidators } from '@qov/core/data';

const isLongEnough = QOVValidators.cellphone();
const isDay = QOVValidators.date();

/** Eleven digits are a mobile number, which has a 9 after the area code. */
const NO_LINE = /^\d{2}[^9]\d{8}$/;

/**
 * Refuses phone numbers that no line in Brazil has. A stored number that the customer has not changed may be of another
 * country, and must not keep them from saving the rest.
 */
export const phoneNumber: ValidatorFn = (field) => {
  if (field.pristine) return null;
  const digits = textOf(field).replace(/\D/g, '');
  return isLongEnough(field) ?? (NO_LINE.test(digits) ? { invalidPhone: true } : null);
};

/** Like `Validators.required`, but takes blanks for no text. */
export const filled: ValidatorFn = (field) => (textOf(field).trim() ? null : { required: true });

/** Eight digits, however a stored code is laid out. */
export const postalCode: ValidatorFn = (field) =>
  /^((\D*\d){8})?\D*$/.test(textOf(field)) ? null : { postalCode: true };

/** Refuses what is no day of the calendar, and days that are not over yet. */
export const birthDate: ValidatorFn = (field) => {
  const [day, month, year] = textOf(field).split('/').map(Number);
  return isDay(field) ?? (new Date(year!, month! - 1, day! + 1) > new Date() ? { invalidDate: true } : null);
};

const textOf = (field: AbstractControl) => String(field.value ?? '');
