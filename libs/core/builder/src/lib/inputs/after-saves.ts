import { effect, type Signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { AbstractForm } from '@qov/core/data';

/** Runs after every try to save the form, when it may turn out what others have deleted since it was opened. */
export function afterSaves(group: Signal<FormGroup>, run: () => void): void {
  let wasSaving = false;
  effect(() => {
    const isSaving = (group() as AbstractForm).formSubmiting;
    if (wasSaving && !isSaving) run();
    wasSaving = isSaving;
  });
}
