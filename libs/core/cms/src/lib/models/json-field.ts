import { QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

/** An attribute that holds an object: a code editor shows it as JSON text. */
export const jsonField = (label: string) =>
  inputs().code(label, {
    element_class: 'small',
    options: { language: 'json' },
    validators: [QOVValidators.json],
  });
