import type { AbstractControl, FormGroup } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';

/**
 * The options of a form's field. They come from a model class, from a form that staff made in the CMS, or from
 * code.
 */
export type BuilderFormFieldConfig = FieldOptions;

/**
 * The control of a field. The name is passed as a list: it may hold dots, and a plain string would be read as a
 * path.
 */
export function memberOf(group: FormGroup, config: BuilderFormFieldConfig): AbstractControl | null {
  return group.get([config.name!]);
}
