import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { CMS_MODELS } from '@qov/core/cms';
import { ADMIN_MODELS, type AbstractForm, type ModelClass } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { SOCIAL_MODELS } from '@qov/plugins/social_network';
import { CATALOG_MODELS, ORDER_MODELS } from '@qov/plugins/store';
import { CARRIER_MODELS } from '@qov/plugins/store_carrier_manual';
import { EREDE_MODELS } from '@qov/plugins/store_payment_erede';
import { PIX_MODELS } from '@qov/plugins/store_payment_pix';

addModels(ADMIN_MODELS, CMS_MODELS, MEDIA_MODELS, CATALOG_MODELS, ORDER_MODELS);
addModels(CARRIER_MODELS, EREDE_MODELS, PIX_MODELS, SOCIAL_MODELS);

interface Resource {
  type: string;
  id: string;
  attributes?: Record<string, unknown>;
  relationships?: Record<string, { data: unknown }>;
}

describe('The form of every record', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  /** What the saves have sent, by method and type. */
  let sent: { method: string; data: Resource }[];

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    sent = [];
  });

  /** Answers every request until none is left. Records that are new get the next id. */
  function answer(resource: Resource, included: Resource[] = []): void {
    for (let requests = server.match(() => true); requests.length; requests = server.match(() => true)) {
      for (const { request, flush } of requests.map((one) => ({
        request: one.request,
        flush: one.flush.bind(one),
      }))) {
        if (request.method === 'GET') flush({ data: resource, included });
        else {
          const { data } = JSON.parse(JSON.stringify(request.body)) as { data: Resource };
          sent.push({ method: request.method, data });
          flush({ data: { type: data.type, id: data.id ?? '90' } });
        }
      }
    }
  }

  const save = (form: AbstractForm) => {
    sent = [];
    form.save().subscribe();
    answer({ type: '', id: '' });
    return sent;
  };

  const types = Object.entries(BrevaneDataStore.config.models).filter(
    ([, model]) => new model({} as BrevaneDataStore).extraOptions.size > 0,
  );

  /** A record as a list answers it: without its lists, and without the fields for which forms have a start value. */
  function open(model: ModelClass) {
    const pattern = store.createRecord(model);
    const fields = [...pattern.extraOptions];
    const attributes = Object.fromEntries(
      fields
        .filter(
          ([name, { value }]) =>
            pattern.getAttributeMetada().has(name) && name !== 'id' && value === undefined,
        )
        .map(([name, { type }]) => [
          name,
          type === 'switch' ? false : type === 'jsonLogic' ? { '==': [1, 1] } : `${name} 1`,
        ]),
    );
    const linked = pattern.belongsTo.map(
      ({ relationship }, place) => [relationship, `${20 + place}`] as const,
    );
    const relationships = Object.fromEntries(
      linked.map(([name, id]) => [name, { data: { type: 'Media', id } }]),
    );
    const included = linked.map(([, id]) => ({ type: 'Media', id, attributes: { alt: id } }));
    let form!: AbstractForm;
    store.findRecord(model, '1').subscribe((record) => {
      form = record.getForm();
      form.generateForm();
      form.populateForm(record);
    });
    answer({ type: model.type, id: '1', attributes, relationships }, included);
    return { form, held: linked };
  }

  it.each(types)('sends of a %s what was changed, once', (_type, model) => {
    const { form, held } = open(model);
    const [untouched] = save(form);
    expect(untouched.data.attributes).toEqual({});
    const links = Object.entries(untouched.data.relationships ?? {});
    expect(links.map(([name, { data }]) => [name, (data as Resource).id])).toEqual(held);

    const name = Object.keys(form.controls).find(
      (key) =>
        key !== 'id' && form.get(key) instanceof FormControl && form.entity!.getAttributeMetada().has(key),
    );
    if (!name) return;
    form.get(name)!.setValue('changed');
    expect(save(form).map(({ data }) => data.attributes)).toEqual([{ [name]: 'changed' }]);
    expect(save(form).map(({ data }) => data.attributes)).toEqual([{}]);
  });
});
