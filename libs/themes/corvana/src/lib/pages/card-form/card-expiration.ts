import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** Refuses invalid dates, and those that end this month or earlier. The error `expiration` is the reason. */
export function cardExpiration({ value }: AbstractControl<string>): ValidationErrors | null {
  const reason = value && problemOf(value);
  return reason ? { expiration: reason } : null;
}

function problemOf(text: string): string | undefined {
  const parts = text.split('/');
  const month = Number.parseInt(parts[0]!);
  if (parts.length !== 2 || !month) return 'Vencimento inválido';
  // An incomplete year, such as "202", counts as past.
  const year = Number.parseInt(`20${parts[1]}`);
  const now = new Date();
  if (year < now.getFullYear()) return 'Ano inválido';
  if (month > 12) return 'Mês inválido';
  const isOver = year === now.getFullYear() && month <= now.getMonth() + 1;
  return isOver ? 'Vencimento inválido' : undefined;
}
