import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** Refuses a date such as 03/29 that is none, or that is over at the end of this month; `expiration` says why. */
export function cardExpiration({ value }: AbstractControl<string>): ValidationErrors | null {
  const reason = value && problemOf(value);
  return reason ? { expiration: reason } : null;
}

function problemOf(text: string): string | undefined {
  const parts = text.split('/');
  const month = Number.parseInt(parts[0]!);
  if (parts.length !== 2 || !month) return 'vencimento inválido';
  // What is still missing of the year leaves one long past.
  const year = Number.parseInt(`20${parts[1]}`);
  const now = new Date();
  if (year < now.getFullYear()) return 'ano inválido';
  if (month > 12) return 'mês inválido';
  const isOver = year === now.getFullYear() && month <= now.getMonth() + 1;
  return isOver ? 'vencimento inválido' : undefined;
}
