import type { AbstractControl, FormGroup } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';

/** The options of a form's field: taken from a model, written by an editor, or made by hand. */
export type BuilderFormFieldConfig = FieldOptions;

/**
 * The control of a field. The name is passed as a list: it may hold dots, and a plain string would be read as a
 * path.
 */
export function memberOf(group: FormGroup, config: BuilderFormFieldConfig): AbstractControl | null {
  return group.get([config.name!]);
}
