import { QOVValidators } from '@qov/core/data';
import type { FieldOptions } from '@qov/core/decorator';

/** The options of an attribute that holds an object: a code editor shows it as JSON text. */
export const jsonField = (label: string): FieldOptions => ({
  type: 'codeEditor',
  options: { language: 'json' },
  element_class: 'small',
  label,
  validators: [QOVValidators.json],
});
