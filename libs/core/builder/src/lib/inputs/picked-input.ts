import { computed, Directive } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { follow } from '../control-changes';
import { BuilderInput } from './builder-input';

/** An input whose control holds the id of the picked record or choice. */
@Directive()
export abstract class PickedInput extends BuilderInput {
  /** Whether the field's control is a form of the related record: the picked id is then in its control `id`. */
  readonly isFormGroup = computed(() => {
    const { model, formType } = this.config();
    return Boolean(model) && formType === 'group';
  });
  protected readonly idControl = computed(
    () => (this.isFormGroup() ? this.control().get('id') : this.control()) as FormControl<unknown>,
  );
  protected readonly chosen = follow<FormControl<unknown>, unknown>(this.idControl, ({ value }) => value);
}

/** The id of a record or a choice; all else is an id itself. */
export const idOf = (value: unknown): unknown =>
  typeof value === 'object' && value ? (value as { id?: unknown }).id : value;
