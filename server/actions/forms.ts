import type { Extension, TypeRules } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { isObject, keepOnly, pick } from '../values.ts';

/** Comes with the form that holds it. */
const part: TypeRules = { order: ['position'] };

/** The forms on the shop's pages: visitors fill them in, staff reads what was sent. */
export const FORMS: Extension = {
  actions: {
    'POST cms/form-submit': (call) => {
      const answer = call.sent('FormSubmitted');
      // Deleted by its editors while somebody was filling it in. He reads these words.
      if (answer['form'] && !call.world.get('Form', answer['form']))
        throw invalid(
          'Este formulário foi encerrado. Copie o que você escreveu, se ainda precisar, e fale direto com a sua loja.',
        );
      return call.one('FormSubmitted', call.save('FormSubmitted', answer), 201);
    },
  },
  types: {
    FormField: part,
    FormAction: part,
    FormSubmitted: {
      saving: (values, before, { world }) => {
        keepOnly(values, ['form', 'data']);
        const { form, data } = { ...before, ...values };
        if (!form || !isObject(data)) throw invalid('Uma resposta precisa do formulário e dos seus valores.');
        // Strangers send these, and the report has a column for each name.
        const fields = world.with('FormField', 'form', form).map(({ slug }) => String(slug));
        if (!before) values['data'] = pick(data, fields);
      },
    },
  },
};
