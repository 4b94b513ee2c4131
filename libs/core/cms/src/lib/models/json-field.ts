import { QOVValidators } from '@qov/core/data';
import type { FieldOptions } from '@qov/core/decorator';

/** Edits a structure as a text. */
export const jsonField = (label: string): FieldOptions => ({
  type: 'codeEditor',
  options: { language: 'json' },
  element_class: 'small',
  label,
  validators: [QOVValidators.json],
});
