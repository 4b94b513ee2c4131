import { Directive, ElementRef, inject } from '@angular/core';
import { NG_VALIDATORS, type ValidationErrors, type Validator } from '@angular/forms';

/**
 * Makes a date input invalid while its text is half typed. Browsers report an empty value then, or the year 20 while
 * 2030 is being typed, and a save would store that. An empty input gets the class `blank`, for which CSS has no selector.
 */
@Directive({
  selector: '[qovHalfTyped]',
  providers: [{ provide: NG_VALIDATORS, useExisting: HalfTypedDirective, multi: true }],
  // Not `input`: browsers don't fire it while the first date of an empty box is half typed. `keydown` comes before a
  // shortcut saves the form, even if the last digit's key is still held down.
  host: { '(keydown)': 'follow()', '(keyup)': 'follow()', '(blur)': 'follow()' },
})
export class HalfTypedDirective implements Validator {
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  private wasHalfTyped = false;
  private check = (): void => undefined;

  registerOnValidatorChange(check: () => void): void {
    this.check = check;
  }

  validate(): ValidationErrors | null {
    this.wasHalfTyped = this.isHalfTyped;
    this.box.classList.toggle('blank', !this.box.value && !this.wasHalfTyped);
    return this.wasHalfTyped ? { invalidDate: true } : null;
  }

  /** Does nothing at most keys: each check validates the whole form, and tells its listeners of a change. */
  protected follow(): void {
    if (this.isHalfTyped !== this.wasHalfTyped) this.check();
  }

  private get isHalfTyped(): boolean {
    const { type, validity, value } = this.box;
    return validity.badInput || (type.startsWith('date') && value.startsWith('0'));
  }
}
