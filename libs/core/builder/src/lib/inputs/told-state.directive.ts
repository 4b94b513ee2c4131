import { Directive, input } from '@angular/core';
import { Validators, type FormControl } from '@angular/forms';
import { follow } from '../control-changes';

/** Tells screen readers that an input is invalid or required. All others see it by the red border and the message. */
@Directive({
  selector: 'input[formControl], select[formControl], textarea[formControl]',
  host: {
    '[attr.aria-invalid]': 'state()?.isWrong || null',
    '[attr.aria-required]': 'state()?.isNeeded || null',
  },
})
export class ToldStateDirective {
  readonly formControl = input.required<FormControl<unknown>>();

  protected readonly state = follow<FormControl<unknown>, { isWrong: boolean; isNeeded: boolean }>(
    this.formControl,
    (control) => ({
      isWrong: control.invalid && control.touched,
      isNeeded: control.hasValidator(Validators.required),
    }),
  );
}
