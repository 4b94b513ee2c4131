/*
 * Follows form records from the server's answer to the Angular controls and list cells made from
 * them. The first test reads a whole form through a mocked HTTP answer; the others make single
 * records with `createRecord` and look at a control's validity, its first value, or the cells of a
 * sent form.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { FormModel } from './Form.model';
import { FORM_MODELS } from './form-models';
import { FormFieldModel } from './FormField.model';
import { FormSubmittedModel } from './FormSubmitted.model';

// The mocked answer names the types 'Form' and 'FormField', which `CMS_MODELS` lacks, so they are
// registered before a store reads it.
addModels(FORM_MODELS);

describe('Records of forms', () => {
  let store: BrevaneDataStore;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
  });

  it('makes of a form a group in the order of its fields, which know the form’s own messages', () => {
    const field = (id: string, attributes: object) => ({
      type: 'FormField',
      id,
      attributes,
      relationships: { form: { data: { type: 'Form', id: '1' } } },
    });
    // The list order 7, 3, 4 disagrees with the positions 9 and 1, and the expected keys follow
    // the list. Fields 3 and 4 share the slug 'name', so three fields yield two controls.
    const included = [
      field('7', { slug: 'email', input_type: 'email', required: true, position: 9, data: null }),
      field('3', { slug: 'name', position: 1, data: { display: false, mask: '00' } }),
      field('4', { slug: 'name', required: true }),
    ];
    const fields = { data: included.map(({ type, id }) => ({ type, id })) };
    const attributes = { error_required: 'Falta {label}', error_email: '' };
    let form!: FormModel;
    // Subscribing sends the request, so it has to come before `expectOne`; `flush` then answers
    // synchronously, and `form` is set for the lines below.
    store.findRecord(FormModel, '1').subscribe((read) => (form = read));
    TestBed.inject(HttpTestingController)
      .expectOne(({ method }) => method === 'GET')
      .flush({ data: { type: 'Form', id: '1', attributes, relationships: { fields } }, included });

    const group = form.getFormGroup();
    expect(group.value).toEqual({ email: null, name: null });
    expect(Object.keys(group.controls)).toEqual(['email', 'name']);
    // Takes the first two of the three fields. For 'name' the stored `display: false` gives way to
    // true, while its `mask` is kept.
    const [email, name] = form.fields!.map(({ config }) => config!);
    expect(email).toMatchObject({ options: [], validator_messages: { error_required: 'Falta {label}' } });
    expect(name).toMatchObject({ display: true, mask: '00' });
  });

  // Rows hold attributes, refused values and accepted ones. For a required text, false and 0 count
  // as answers, whereas a required checkbox refuses false; a label ignores `required`, and an
  // optional email may stay empty.
  it.each([
    [{ required: true }, ['', null, []], [false, 0]],
    [{ required: true, field_type: 'checkbox' }, [false, null, []], ['sim', ['sim']]],
    [{ required: true, field_type: 'label' }, [], [null]],
    [{ input_type: 'email' }, ['ana'], ['', null, 'ana@example.org']],
  ] as const)('checks a field with %o', (attributes, refused, taken) => {
    const { formControl } = store.createRecord(FormFieldModel, attributes);
    const isTaken = (value: unknown) => {
      formControl.setValue(value);
      return formControl.valid;
    };
    expect(refused.map(isTaken)).toEqual(refused.map(() => false));
    expect(taken.map(isTaken)).toEqual(taken.map(() => true));
  });

  it.each([
    [{ field_type: 'switch', default_value: 'true' }, true],
    [{ field_type: 'switch', default_value: 'false' }, false],
    // A required switch that nobody touches answers "no".
    [{ field_type: 'switch', required: true }, false],
    [{ field_type: 'text', input_type: 'range' }, '50'],
    [{ field_type: 'text', default_value: 'true' }, 'true'],
  ])('begins %o with %s', (attributes, value) => {
    expect(store.createRecord(FormFieldModel, attributes).formControl.value).toBe(value);
  });

  it.each([
    [{ name: 'Ana', email: 'a@b.c', taxvat: '1' }, ['Ana', 'a@b.c', '1']],
    [{ nota: 5, nome: 'Rui' }, ['Rui', 'Rui', '5']],
    [null, ['', '', '']],
  ])('tells who sent %o', (data, cells) => {
    const { columns } = FormSubmittedModel.smartTableOptions;
    const row = store.createRecord(FormSubmittedModel, { data });
    // The cell value is passed as null, so the text must come from the row. With `nome` but no
    // email, 'Rui' fills both the first and the email column, and the number 5 becomes '5'.
    const shown = ['data', 'email', 'taxvat'].map((key) => columns[key]!.valuePrepareFunction!(null, row));
    expect(shown).toEqual(cells);
  });
});
