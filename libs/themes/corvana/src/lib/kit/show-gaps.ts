import type { FormGroup } from '@angular/forms';

/**
 * Names at once what a stored record lacks. Its form cannot be saved without, but speaks only of fields that the
 * customer has left.
 */
export function showGaps(form: FormGroup): void {
  for (const field of Object.values(form.controls)) if (field.invalid) field.markAsTouched();
}
