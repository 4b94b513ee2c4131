import { Directive, ElementRef, inject } from '@angular/core';
import { NG_VALIDATORS, type ValidationErrors, type Validator } from '@angular/forms';

/**
 * Makes a date input invalid while its text is half typed. Browsers report an empty value then, and a save would
 * erase the record's date.
 */
@Directive({
  selector: '[qovHalfTyped]',
  providers: [{ provide: NG_VALIDATORS, useExisting: HalfTypedDirective, multi: true }],
  host: { '(blur)': 'check()' },
})
export class HalfTypedDirective implements Validator {
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected check = (): void => undefined;

  registerOnValidatorChange(check: () => void): void {
    this.check = check;
  }

  validate(): ValidationErrors | null {
    return this.box.validity?.badInput ? { invalidDate: true } : null;
  }
}
