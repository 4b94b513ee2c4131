/*
 * Proves that catalog records survive the trip through their forms and that the stock button
 * reports a refusal. Every test gets a new injector with a fake HTTP backend, so a request stays
 * pending until the test looks for it and answers it. `savedThroughForm` carries a record into its
 * form, back out and into a PATCH, and returns the data of that request.
 */
import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { AbstractModel } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { CATALOG_MODELS } from './catalog-models';
import { ProductModel } from './Product.model';
import { refreshInventories } from './product-form';
import { ProductAttributeModel } from './ProductAttribute.model';

addModels(MEDIA_MODELS, CATALOG_MODELS);

describe('catalog models', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [BrevaneDataStore, provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
  });

  /** The data that a save of the record sends after its form was filled, changed and written back. */
  const savedThroughForm = (record: AbstractModel, change = {}) => {
    const form = record.getForm();
    form.generateForm();
    form.populateForm(record);
    form.patchValue(change);
    form.updateModel(record);
    record.save().subscribe();
    // Matches on the method alone, so it fails unless exactly one PATCH is pending. The records
    // passed in need an id, since a record without one is created rather than patched.
    const { request } = server.expectOne(({ method }) => method === 'PATCH');
    // The JSON round trip drops keys that are undefined and leaves plain data, which is what the
    // server would get.
    return JSON.parse(JSON.stringify(request.body)).data;
  };

  it.each(Object.entries(CATALOG_MODELS))('make a form of %s', (_type, model) => {
    const form = store.createRecord(model).getForm();
    form.generateForm();
    const shown = form.displayGroups.flatMap(({ groups }) => groups.flatMap(({ fields }) => fields));
    // A field whose section is missing from the display groups counts in `formFields` but not in
    // `shown`, so a wrong section name fails here.
    expect(shown).toHaveLength(form.formFields.filter(({ type }) => type !== 'hidden').length);
  });

  it('send the choices of an attribute as plain rows', () => {
    const options = [{ label: 'Azul', value: 'blue' }];
    const attribute = store.createRecord(ProductAttributeModel, { id: '1', code: 'colour', options });
    expect(savedThroughForm(attribute).attributes.options).toEqual(options);
  });

  it('send nothing of the button in the form of a product', () => {
    const saved = savedThroughForm(store.createRecord(ProductModel, { id: '5', name: 'Café' }), {
      name: 'Chá',
    });
    expect(saved.attributes.name).toBe('Chá');
    expect(saved.attributes).not.toHaveProperty('inventory_button');
  });

  it('tell why the stock of a product is not read again', () => {
    const toaster = { success: vi.fn(), error: vi.fn() };
    refreshInventories({ group: { value: { id: '5' } }, dataStore: store, toaster });
    server
      .expectOne(({ url }) => url.includes('store/product/5/create_update_inventory'))
      .flush({ errors: [{ detail: 'Sem permissão' }] }, { status: 403, statusText: 'Forbidden' });
    // The server's `detail` becomes the message. The general advice to try again appears only if
    // the failure has no details.
    expect(toaster.error).toHaveBeenCalledWith('Sem permissão', 'Inventários não atualizados');
    expect(toaster.success).not.toHaveBeenCalled();
  });
});
