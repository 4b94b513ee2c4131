/*
 * Sends requests to the server as a visitor or a signed-in user and checks the answers: filters,
 * pages, included records, saves, links, search and error documents. Each test opens its own
 * `Visitor`, so none builds on the changes of another. Tables of cases become one test per row.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from './client.testing.ts';

interface Named {
  attributes: { name?: string; value?: string };
}

const ids = (body: { data: { id: string }[] }) => body.data.map(({ id }) => id);

test('filters behind one link must hold for the same related record', async () => {
  const visitor = new Visitor();
  // Product 101 is now sold out in store 1 only. Were each filter matched on its own, the record
  // of store 1 would satisfy the warehouse and that of store 2 the quantity, and the product would
  // be listed by mistake.
  await visitor.patch('/test/records/Inventory/1011', { quantity: 0 });
  const inStock = (store: string) =>
    visitor.get(`store/product/?filter[inventory__warehouse]=${store}&filter[inventory__quantity__gt]=0`);

  assert.ok(!ids((await inStock('1')).body).includes('101'), 'sold out in store 1, although store 2 has it');
  assert.ok(ids((await inStock('2')).body).includes('101'));
});

// A trailing comma adds no empty id, and an empty list of ids finds nothing rather than
// everything. Three ids at two a page leave one, 103, for page 2.
for (const [query, expected] of [
  ['filter[id__in]=103,101,', ['101', '103']],
  ['filter[id__in]=101,103&sort=-name', ['103', '101']],
  ['filter[name__icontains]=limao%20tah', ['112']],
  ['filter[categories.id]=101&filter[id__in]=101,121', ['101']],
  ['filter[id__in]=101,102,103&page[size]=2&page[number]=2', ['103']],
  ['filter[id__in]=', []],
] as const) {
  test(`lists products by ${query}`, async () => {
    const { body } = await new Visitor().get(`store/product/?${query}`);
    // Both sides are sorted, so a case states which ids come back and not their order.
    assert.deepEqual(ids(body).sort(), [...expected].sort());
  });
}

test('an empty list has one page, and a page past the end is refused by name', async () => {
  const visitor = new Visitor();
  const { body } = await visitor.get('store/product/?filter[sku]=nada&page[size]=10');
  assert.deepEqual(body.meta.pagination, { count: 0, page: 1, pages: 1 });

  // At the default size of 200, page 99 would begin after 19,600 records.
  const past = await visitor.get('store/product/?page[number]=99');
  assert.deepEqual([past.status, past.body.errors[0].detail], [404, 'Página inválida.']);
});

test('fields thin the records asked for and leave the related ones whole', async () => {
  const visitor = new Visitor();
  // `inventory.quantity` counts as the link `inventory`, so naming it does not thin the included
  // record: `min_stock` must still come.
  const { body } = await visitor.get(
    'store/product/101/?fields=name,inventory,inventory.quantity&include=inventory',
  );
  // The product page shows `extra_attributes` without naming it in `fields`.
  assert.deepEqual(Object.keys(body.data.attributes), ['name', 'extra_attributes']);
  assert.deepEqual(Object.keys(body.data.relationships), ['inventory']);
  const [inventory] = body.included;
  assert.ok('min_stock' in inventory.attributes);
  assert.deepEqual(inventory.relationships.warehouse.data, { type: 'Warehouse', id: '1' });

  const whole = await visitor.get('store/product/101/');
  assert.ok(!('inventory' in whole.body.data.relationships), 'a list nobody asked for would read as empty');
});

/**
 * Seven links, within the limit of eight names that `pathOf` sets. With `__name` the filter
 * reaches exactly eight; the two longer paths in the table below have nine and are refused.
 */
const AROUND = 'categories.products.categories.products.categories.products.categories';

test('links that lead back are followed once, so that no request holds up the others', async () => {
  const visitor = new Visitor();
  const { body } = await visitor.get(`store/product/?page[size]=1000&include=${AROUND}`);
  // Each category brings its list of products, whichever path led to it first.
  for (const { id, relationships } of body.included) assert.ok(relationships.products.data.length, id);
  const filter = `${AROUND.replaceAll('.', '__')}__name`;
  assert.deepEqual((await visitor.get(`store/product/?filter[${filter}]=nada`)).body.data, []);
});

/**
 * Two levels give {"data":{"a":{"a":1}}}. Ten thousand must end in a 400, although code that calls
 * itself for each level could exhaust the call stack.
 */
const nested = (levels: number) => `{"data":${'{"a":'.repeat(levels)}1${'}'.repeat(levels)}}`;

// Every row is sent by a customer. `cost` is for staff only, and filtering by it would give it
// away by comparison; `constructor` is a name that plain JavaScript objects inherit, not a field.
for (const [method, path, body, status] of [
  ['GET', `store/product/?include=${AROUND}.products.categories`, undefined, 400],
  ['GET', `store/product/?filter[${AROUND}.products.name]=a`, undefined, 400],
  ['POST', 'store/cart/', nested(10_000), 400],
  ['POST', 'token/', { username_or_email: { toString: 1 }, password: 'a' }, 400],
  ['GET', 'store/nothing/', undefined, 404],
  ['GET', 'store/product/?filter[constructor]=1', undefined, 400],
  ['GET', 'store/product/?filter[cost__gt]=1', undefined, 400],
  ['GET', 'store/product/?include=secrets', undefined, 400],
  ['GET', 'store/product/?sort=nothing', undefined, 400],
  ['PUT', 'store/product/101/', '{}', 405],
  ['PATCH', 'media//', document('Media', { is_secure: true, file_url: '/media/logo.svg' }), 404],
  ['POST', 'address/', '{"data":', 400],
  ['POST', 'address/', '[]', 400],
  ['POST', 'address/', document('Product', {}), 400],
  ['POST', 'address/', { data: { type: 'Address', relationships: { user: 5 } } }, 400],
] as const) {
  // The body in the title is cut, as the nested one has over 60,000 characters. Without a body
  // `stringify` returns undefined, hence the `?.`.
  test(`refuses ${method} ${path} ${JSON.stringify(body)?.slice(0, 80) ?? ''} with an error document`, async () => {
    const ana = await new Visitor().as('ana');
    const answer = await ana.ask(method, path, body);
    assert.equal(answer.status, status);
    assert.equal(answer.body.errors[0].status, String(status));
    assert.ok(answer.body.errors[0].detail);
  });
}

test('a save answers the record, and null clears a link', async () => {
  const ana = await new Visitor().as('ana');
  const made = await ana.post('address/', document('Address', { nickname: 'Chácara', city: 'Santos' }));
  assert.equal(made.status, 201);
  const { id } = made.body.data;

  const linked = document('User', {}, { default_billing_address: ['Address', id] });
  assert.equal(
    (await ana.patch('user/2/', linked)).body.data.relationships.default_billing_address.data.id,
    id,
  );
  const cleared = await ana.patch('user/2/', document('User', {}, { default_billing_address: null }));
  assert.equal(cleared.body.data.relationships.default_billing_address.data, null);

  assert.equal((await ana.delete(`address/${id}/`)).status, 204);
  assert.equal((await ana.get(`address/${id}/`)).status, 404);
});

// Case and accents do not count, part of a word is enough, and the words need not all stand in the
// name: `campinas` is not in 'Loja Estação'.
for (const [path, text, names] of [
  ['store/warehouse', 'estacao campinas', ['Loja Estação']],
  ['store/product-tag', 'SEM ALC', ['Sem álcool']],
  ['store/product', 'cerveja ipa', ['Cerveja IPA Bicudo Long Neck 355 ml']],
] as const) {
  test(`the search box of ${path} finds ${names[0]} by "${text}"`, async () => {
    const rita = await new Visitor().as('rita');
    const { body } = await rita.get(
      `${path}/?search=${encodeURIComponent(text)}&page[size]=12&page[number]=1`,
    );
    // Product tags carry their text in `value`, not in `name`.
    const found = body.data.map(({ attributes }: Named) => attributes.name ?? attributes.value);
    assert.deepEqual(found, names);
    assert.equal(body.meta.pagination.count, names.length);
    assert.ok((await rita.get(`${path}/?search=`)).body.data.length > 1, 'an emptied box finds all');
  });
}

test('a list of links is saved as it was sent, and never deletes what it leaves out', async () => {
  const rita = await new Visitor().as('rita');
  const links = {
    warehouse: { data: [{ type: 'Warehouse', id: '3' }] },
    booking_rules: { data: [] },
  };
  // The list of warehouses is replaced, but an empty `booking_rules` leaves both rules in place.
  // They are records of their own, and it takes a DELETE to remove one, as the end of the test
  // shows.
  const sent = { data: { type: 'StoreCarrierManual', id: '11', relationships: links } };
  const saved = await rita.patch('store/shipping-method/11/?include=warehouse,booking_rules', sent);
  const { warehouse, booking_rules } = saved.body.data.relationships;
  assert.deepEqual([warehouse.data.length, booking_rules.data.length], [1, 2]);

  assert.equal((await rita.delete('store/booking-rules/110/')).status, 204);
  const { body } = await rita.get('store/shipping-method/11/?include=booking_rules');
  assert.deepEqual(ids(body.data.relationships.booking_rules), ['111']);
});

test('settings saved by the back office are those that phones read', async () => {
  const rita = await new Visitor().as('rita');
  const group = await rita.get('core_config_group/cms_core/');
  // The other settings of the group go back unchanged along with the new title.
  const value = { ...group.body.data.attributes.value, site_title: 'Goiaba' };
  await rita.patch('core_config_group/cms_core/', document('core_config_group', { value }));
  assert.equal((await rita.get('core_init/')).body.data.core_config.cms_core.site_title, 'Goiaba');
});
