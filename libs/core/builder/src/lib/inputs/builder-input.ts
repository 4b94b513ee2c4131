import { computed, Directive, input, output } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';
import { follow } from '../control-changes';
import { memberOf, type BuilderFormFieldConfig } from '../field-config';

let inputs = 0;

/**
 * What every input of a form is made of. The field host hands it its field and the form, and may hand it
 * others later: whatever an input derives from them is computed, so that it always shows the record at hand.
 */
@Directive()
export abstract class BuilderInput {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly group = input.required<FormGroup>();
  /** News of related records, for whoever shows the form. */
  readonly relationshipUpdated = output<unknown>();

  /** Joins the label and the messages to the control. */
  protected readonly inputId = `builder-input-${++inputs}`;
  protected readonly control = computed(() => memberOf(this.group(), this.config()) as FormControl);
  protected readonly value = follow<FormControl<unknown>, unknown>(this.control, (control) => control.value);
}
