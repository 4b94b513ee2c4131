import type { AbstractControl, ValidatorFn } from '@angular/forms';

/** Puts one check in the place of the field's others. Those that ask the server stay. */
export function useRule(control: AbstractControl, rule: ValidatorFn): void {
  // In place already, it has judged this value: a second run would ask the server once more.
  if (control.validator === rule) return;
  control.setValidators(rule);
  // What the server says would go unheard if the question was silent.
  control.updateValueAndValidity({ emitEvent: control.asyncValidator !== null });
}
