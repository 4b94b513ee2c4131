import type { Extension, TypeRules } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { isObject, keepOnly, pick } from '../values.ts';
import { noteSent } from './uploads.ts';

/** Fields and actions of a form are sorted by position. */
const part: TypeRules = { order: ['position'] };

/** The forms on the shop's pages: visitors fill them in, staff reads what was sent. */
export const FORMS: Extension = {
  actions: {
    'POST cms/form-submit': (call) => {
      const answer = call.sent('FormSubmitted');
      // The form was deleted while a visitor was filling it in; the app shows them this text.
      if (answer.form && !call.world.get('Form', answer.form))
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
      isDisposable: () => true,
      saving: (values, before, { world }) => {
        keepOnly(values, ['form', 'data']);
        const { form, data } = { ...before, ...values };
        if (!form || !isObject(data)) throw invalid('Uma resposta precisa do formulário e dos seus valores.');
        // Only the form's own fields: anyone can send answers, and the report has a column for each name.
        const fields = world.with('FormField', 'form', form).map(({ slug }) => String(slug));
        if (!before) values.data = pick(data, fields);
      },
      saved: (answer, { world }) => noteSent(answer, world),
    },
  },
};
