import { computed, Directive, input, output } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';
import { follow } from '../control-changes';
import { memberOf, type BuilderFormFieldConfig } from '../field-config';

let inputs = 0;

/**
 * The base of all inputs of a form. `ScaffoldFieldDirective` binds the field and the form, and may bind another
 * field or form later: whatever an input derives from them must be a `computed`.
 */
@Directive()
export abstract class BuilderInput {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly group = input.required<FormGroup>();
  /** Would tell the component that shows the form about changed related records. No input emits it. */
  readonly relationshipUpdated = output<unknown>();

  /** Links the label and the messages to the input element. */
  protected readonly inputId = `builder-input-${++inputs}`;
  protected readonly control = computed(() => memberOf(this.group(), this.config()) as FormControl);
  protected readonly value = follow<FormControl<unknown>, unknown>(this.control, (control) => control.value);
}
