import { Directive, input } from '@angular/core';
import {
  NG_VALIDATORS,
  Validators,
  type AbstractControl,
  type ValidationErrors,
  type Validator,
} from '@angular/forms';

/**
 * Makes a control invalid while its text is too long. The attribute `maxlength` would not do: browsers then cut off the
 * end of a pasted text without a word.
 */
@Directive({
  selector: '[qovLongestText]',
  providers: [{ provide: NG_VALIDATORS, useExisting: LongestTextDirective, multi: true }],
})
export class LongestTextDirective implements Validator {
  readonly qovLongestText = input<number>();

  validate(control: AbstractControl): ValidationErrors | null {
    const longest = this.qovLongestText();
    return longest ? Validators.maxLength(longest)(control) : null;
  }
}
