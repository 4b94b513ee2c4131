import type { ModelClass } from '@qov/core/data';
import { FormModel } from './Form.model';
import { FormActionModel } from './FormAction.model';
import { FormFieldModel } from './FormField.model';
import { FormSubmittedModel } from './FormSubmitted.model';

/** The records of forms, apart from the others: only pages that show a form and the back office need them. */
export const FORM_MODELS: Record<string, ModelClass> = {
  Form: FormModel,
  FormField: FormFieldModel,
  FormAction: FormActionModel,
  FormSubmitted: FormSubmittedModel,
};
