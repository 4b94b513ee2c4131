import type { AbstractControl, FormGroup } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';

/** One field of a form: a model's options for it, a form written by an editor, or made by hand. */
export type BuilderFormFieldConfig = FieldOptions;

/** The member of the form that a field stands for. Names may hold dots, so none is ever read as a path. */
export function memberOf(group: FormGroup, config: BuilderFormFieldConfig): AbstractControl | null {
  return group.get([config.name!]);
}
