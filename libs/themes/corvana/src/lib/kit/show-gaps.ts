import type { FormGroup } from '@angular/forms';

/**
 * Shows at once which fields of a stored record are invalid. By default a field shows its error only after the
 * customer has left it.
 */
export function showGaps(form: FormGroup): void {
  for (const field of Object.values(form.controls)) if (field.invalid) field.markAsTouched();
}
