import type { Extension, TypeRules } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { isObject, keepOnly } from '../values.ts';

/** Comes with the form that holds it. */
const part: TypeRules = { order: ['position'], rights: { read: 'anyone' } };

/** The forms on the shop's pages: visitors fill them in, staff reads what was sent. */
export const FORMS: Extension = {
  types: {
    Form: { rights: { read: 'anyone' } },
    FormField: part,
    // Holds the addresses to which answers are sent.
    FormAction: { ...part, staffOnly: ['data'] },
    FormSubmitted: {
      rights: { create: 'anyone' },
      saving: (values, before) => {
        keepOnly(values, ['form', 'data']);
        const { form, data } = { ...before, ...values };
        if (!form || !isObject(data)) throw invalid('Uma resposta precisa do formulário e dos seus valores.');
      },
    },
  },
};
