import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import type { AbstractForm, ModelClass } from '@qov/core/data';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { BACK_OFFICE_MODELS } from '@qov/plugins/back_office';
import { isJson } from './member-values';

addModels(BACK_OFFICE_MODELS);

interface Resource {
  type: string;
  id: string;
  attributes?: Record<string, unknown>;
  relationships?: Record<string, { data: unknown }>;
}

const types = Object.entries(BrevaneDataStore.config.models).filter(
  ([, model]) => new model({} as BrevaneDataStore).extraOptions.size > 0,
);

describe('The form of every record', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  let lastId: number;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    lastId = 90;
  });

  const answerRead = (data: Resource, included: Resource[] = []) =>
    server.expectOne(({ method }) => method === 'GET').flush({ data, included });

  /** Saves the form and answers its requests until none is left. Returns the resources that were sent. */
  function save(form: AbstractForm): Resource[] {
    const sent: Resource[] = [];
    form.save().subscribe();
    for (let requests = server.match(() => true); requests.length; requests = server.match(() => true)) {
      for (const one of requests) {
        const { data } = JSON.parse(JSON.stringify(one.request.body)) as { data: Resource };
        sent.push(data);
        one.flush({ data: { type: data.type, id: data.id ?? String(++lastId) } });
      }
    }
    return sent;
  }

  function open(model: ModelClass, data: Resource, included?: Resource[]): AbstractForm {
    let form!: AbstractForm;
    store.findRecord(model, data.id).subscribe((record) => {
      form = record.getForm();
      // Without validators, which would refuse the made-up values.
      form.generateForm(true);
      form.populateForm(record);
    });
    answerRead(data, included);
    return form;
  }

  /** Opens a record that came without its lists, and without the attributes for which forms have a start value. */
  function openThin(model: ModelClass) {
    const { belongsTo, extraOptions, hasMany } = store.createRecord(model);
    const links = [...belongsTo, ...hasMany].map(({ propertyName }) => propertyName);
    const names = [...extraOptions.keys()].filter(
      (name) => !links.includes(name) && extraOptions.get(name)!.value === undefined,
    );
    const attributes = Object.fromEntries(names.map((name) => [name, `${name} 1`]));
    const linked = belongsTo.map(({ relationship }, place) => [relationship, String(20 + place)] as const);
    const relationships = Object.fromEntries(
      linked.map(([name, id]) => [name, { data: { type: 'Media', id } }]),
    );
    const included = linked.map(([, id]) => ({ type: 'Media', id, attributes: { alt: id } }));
    return { form: open(model, { type: model.type, id: '1', attributes, relationships }, included), linked };
  }

  it.each(types)('sends of a %s what was changed, once', (_type, model) => {
    const { form, linked } = openThin(model);
    const untouched = save(form)[0]!;
    expect(untouched.attributes).toEqual({});
    const links = Object.entries(untouched.relationships ?? {});
    expect(links.map(([name, { data }]) => [name, (data as Resource).id])).toEqual(linked);

    const declared = form.entity!.getAttributeMetada();
    const names = Object.keys(form.controls).filter((name) => form.get(name) instanceof FormControl);
    const name = names.find((name) => name !== 'id' && declared.has(name));
    if (!name) return;
    form.get(name)!.setValue(isJson(form.getFormFieldByName(name)!) ? '"changed"' : 'changed');
    expect(save(form).map(({ attributes }) => attributes)).toEqual([{ [name]: 'changed' }]);
    expect(save(form).map(({ attributes }) => attributes)).toEqual([{}]);
  });

  const lists = types.flatMap(([type, model]) => {
    const record = new model({} as BrevaneDataStore);
    const names = record.hasMany.map(({ propertyName }) => propertyName);
    const fields = [...record.extraOptions].filter(([name, field]) => names.includes(name) && field.formType);
    return fields.map(([name, field]) => [name, type, model, field] as const);
  });

  it.each(lists)('adds to the %s of a %s once, and takes nothing from them', (name, _type, model, field) => {
    const { form } = openThin(model);
    const row =
      typeof field.model === 'string' ? store.modelOfType(field.model)! : (field.model as ModelClass);
    const held = ['31', '32'].map((id) => ({ type: row.type, id }));
    const text = [...store.createRecord(row).getAttributeMetada().keys()].find((key) => key !== 'id')!;
    form.readList(name).subscribe();
    answerRead({ type: model.type, id: '1', relationships: { [name]: { data: held } } }, held);
    form.pushToFormArrayAttribute(name, store.createRecord(row, { [text]: 'new' }));

    const created = save(form).filter(({ id }) => !id);
    expect(created.length).toBeLessThanOrEqual(1);
    const again = save(form);
    expect(again).toHaveLength(1);
    const added = created.map(({ type }) => ({ type, id: String(lastId) }));
    expect(again[0]!.relationships![name]!.data).toEqual([...held, ...added]);
  });

  it.each([
    { asked: 'Page', type: 'Page', attributes: { page_class: 'post' }, field: 'summary' },
    { asked: 'ShippingMethod', type: 'StoreCarrierManual', field: 'fixed_price' },
    { asked: 'PaymentMethod', type: 'PaymentPix', field: 'pix_integration' },
    { asked: 'IntegrationPix', type: 'SantanderPix', field: 'consumer_key' },
  ])('shows and saves the $field of a $asked that is a kind of its own', ({ asked, field, ...resource }) => {
    const form = open(store.modelOfType(asked)!, { id: '1', ...resource });
    const shown = form.displayGroups.flatMap(({ groups }) => groups.flatMap(({ fields }) => fields));
    expect(shown).toContain(form.getFormFieldByName(field));
    if (form.get(field) instanceof FormControl) form.get(field)!.setValue('9');
    else form.get(field)!.patchValue({ id: '9' });
    const { type, attributes, relationships } = save(form)[0]!;
    expect(type).toBe(resource.type);
    expect(attributes![field] ?? (relationships![field]!.data as Resource).id).toBe('9');
  });
});
