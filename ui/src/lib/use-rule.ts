import type { AbstractControl, ValidatorFn } from '@angular/forms';

/** Replaces a control's validators by one. Its async validators, which ask the server, stay. */
export function useRule(control: AbstractControl, rule: ValidatorFn): void {
  // This validator has already run for the value: another run would ask the server once more.
  if (control.validator === rule) return;
  control.setValidators(rule);
  // Without events here, there would be none for the result of the async validator either.
  control.updateValueAndValidity({ emitEvent: control.asyncValidator !== null });
}
