import { computed, type Signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { follow } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';

/** What the owner of a form tells of its submissions. */
interface Submissions {
  formSubmiting?: boolean;
  formSubmitAttempts?: number;
}

/** Whether the buttons of a form can be pressed. */
export function followForm(config: Signal<BuilderFormFieldConfig>, group: Signal<FormGroup>) {
  const submissions = () => group() as Submissions;
  const isInvalid = follow(group, (form) => form.invalid);
  const isSubmitting = computed(() => !!submissions().formSubmiting);
  return {
    isSubmitting,
    // Before the first attempt a press is what shows the faults.
    isDisabled: computed(
      () =>
        !!config().disabled ||
        isSubmitting() ||
        ((submissions().formSubmitAttempts ?? 0) > 0 && isInvalid() === true),
    ),
  };
}
