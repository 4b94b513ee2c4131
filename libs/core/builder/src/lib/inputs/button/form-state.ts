import { computed, type Signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { follow } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';

/** The state of a form's submissions, which plain groups don't have. */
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
    // Before the first attempt the button stays enabled, because pressing it is what shows the errors.
    isDisabled: computed(
      () =>
        !!config().disabled ||
        isSubmitting() ||
        ((submissions().formSubmitAttempts ?? 0) > 0 && isInvalid() === true),
    ),
  };
}
