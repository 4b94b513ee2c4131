/*
 * Sends requests to the store through `Visitor` and compares the answers with fixed records:
 * search, lists, prices, availability, favourites, barcodes, stores and new products. Most cases
 * come from tables whose rows hold a request and the expected ids or numbers. Tests that need
 * other data first change records through the `/test/` paths, then read the result back through
 * the shop's own paths. Visitors that come from one another by `as` see the same records, so what
 * one user saves can be checked as another.
 */
import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

/**
 * The random `x-world` keeps the changes of one test away from the others. The product page has no
 * store in its path, so `X-Warehouse` decides whose prices it shows.
 */
const customerOf = (store: string) => new Visitor({ 'x-world': randomUUID(), 'X-Warehouse': store });
/**
 * Keeps the order of the answer, so comparing ids also checks the ranking.
 */
const ids = (body: { data: { id: string }[] }) => body.data.map(({ id }) => id);

for (const [text, found] of [
  ['cafe', ['701', '702', '703', '704', '705']],
  ['Pão de ALHO', ['1504']],
  ['arroz 5kg', ['501']],
  ['tomates', ['121', '535', '512']],
  ['água gás', ['601', '602']],
  ['banana leite', []],
  ['xyzwq', []],
] as const) {
  test(`a search for "${text}" finds ${found.length} products, the likeliest first`, async () => {
    const query = `text=${encodeURIComponent(text)}&filter[warehouse]=1&filter[quantity__gt]=0`;
    const { status, body } = await new Visitor().get(`store/product/search/?${query}`);
    // Nothing found and nothing to suggest is still a 200 with an empty list; a misspelt text, as
    // in the next table, gets a 404 instead.
    assert.deepEqual([status, ids(body)], [200, [...found]]);
  });
}

// A suggestion may drop a word as well as correct one: "coca cola" leads to "cola".
for (const [text, suggestion] of [
  ['arrzo', 'arroz'],
  ['bananna', 'banana'],
  ['detergnte zaza', 'detergente zazá'],
  ['macarao', 'macarrão'],
  ['queijo mussarela', 'muçarela'],
  ['coca cola', 'cola'],
] as const) {
  test(`a search for "${text}" fails and suggests "${suggestion}"`, async () => {
    const { status, body } = await new Visitor().get(`store/product/search/?text=${text}`);
    assert.deepEqual([status, body.errors[0].suggestion], [404, suggestion]);
  });
}

test('best sellers, bought products and favourites are lists of their own', async () => {
  const visitor = customerOf('1');
  const ana = await visitor.as('ana');
  const [sold, bought, marked] = ['bestsellers', 'user_bought', 'favorites'].map(
    (name) =>
      `store/product/${name}/?filter[inventory__warehouse]=1&filter[inventory__quantity__gt]=0&page[size]=16`,
  ) as [string, string, string];
  const firsts = [];
  for (const path of [sold, bought, marked]) {
    const { data, meta } = (await ana.get(path)).body;
    // With a single page, the lists might differ merely by their length; more than 16 products are
    // needed in each.
    assert.ok(meta.pagination.pages > 1, path);
    firsts.push(ids({ data }).join());
  }
  // Three different strings mean that no two lists begin with the same page.
  assert.equal(new Set(firsts).size, 3);

  assert.equal((await visitor.get(sold)).status, 200);
  for (const path of [bought, marked]) {
    const { status, body } = await visitor.get(path);
    // A visitor without a login gets a 401 whose body has no `errors`.
    assert.deepEqual([status, body.errors], [401, undefined]);
  }
});

test('a test can fill a category, every product of which is in stock', async () => {
  const customer = customerOf('2');
  await customer.post('/test/categories/101', { products: 500 });
  const filters =
    'filter[categories__id]=101&filter[inventory__warehouse]=2&filter[inventory__quantity__gt]=0';
  // 62 pages of 8 hold 496 products, which leaves 4 for page 63.
  const { body } = await customer.get(`store/product/?${filters}&page[size]=8&page[number]=63`);
  assert.deepEqual([body.meta.pagination.count, body.data.length], [500, 4]);
});

test('suggestions are short texts that find something, also for a slip of the thumb', async () => {
  const { body } = await new Visitor().get('store/product/autocomplete/?q=macarao&page[size]=4');
  const texts = body.data.map((one: { attributes: { autocomplete: string } }) => one.attributes.autocomplete);
  assert.deepEqual(texts, ['macarrão espaguete', 'macarrão instantâneo de galinha']);
});

/** Prices of a piece and of a kilogram; for weighed goods the list price is that of a kilogram. */
for (const [what, product, store, base_price, price, kilogram_price] of [
  ['a pack on sale', '501', '1', 32.9, 27.9, 5.58],
  ['a pack at the price of the club', '701', '1', 24.9, 18.9, 37.8],
  ['goods by weight, on sale', '101', '1', 7.49, 1.2, 5.99],
  ['pieces paid by weight', '104', '1', 2.99, 23.92, 2.99],
  ['the same pieces in a dearer store', '104', '2', 3.09, 24.72, 3.09],
] as const) {
  // The columns depend on each other: a 5 kg pack at 27.90 makes 5.58 a kilogram, and 23.92 is 8
  // kg at 2.99.
  test(`the price of ${what} is the same at the product and in the store's inventory`, async () => {
    const customer = customerOf(store);
    const query = `filter[product__id]=${product}&filter[warehouse__id]=${store}`;
    const inventory = (await customer.get(`store/inventory/?${query}`)).body.data[0].attributes;
    const shown = (await customer.get(`store/product/${product}/`)).body.data.attributes;
    for (const prices of [inventory, shown])
      assert.deepEqual(
        [prices.base_price, prices.price, prices.kilogram_price],
        [base_price, price, kilogram_price],
      );
  });
}

test('offers and the order by price are those of the store that the list asks for', async () => {
  // The header names store 1 throughout, so the answers for store 2 can come from the filter
  // alone.
  const customer = customerOf('1');
  // An inventory's id is the product's id followed by the store's: 1012 is product 101 in store 2.
  await customer.patch('/test/records/Inventory/1012', { pricing_sale: null });
  await customer.patch('/test/records/Inventory/1022', { pricing_list: '0.50' });
  const fruit = (store: string, more: string) =>
    customer.get(`store/product/?filter[categories__id]=101&filter[inventory__warehouse]=${store}&${more}`);

  assert.ok(ids((await fruit('1', 'filter[is_in_promotion]=true')).body).includes('101'));
  assert.ok(!ids((await fruit('2', 'filter[is_in_promotion]=true')).body).includes('101'));
  // Weighed goods are sorted by their kilogram price. By the price of a piece, 101 at 1.20 would
  // come before 104 at 23.92.
  assert.equal(ids((await fruit('1', 'sort=pricing_sorting')).body)[0], '104');
  assert.equal(ids((await fruit('2', 'sort=pricing_sorting')).body)[0], '102');
});

for (const [when, record, values] of [
  ['the store has stopped selling it', 'Inventory/7011', { is_active: false }],
  ['the shop has switched it off', 'Product/701', { is_active: false }],
  ['it has no price', 'Inventory/7011', { pricing_list: null }],
] as const) {
  test(`a product is unavailable when ${when}`, async () => {
    const customer = customerOf('1');
    const isAvailable = async () =>
      (await customer.get('store/inventory/7011/')).body.data.attributes.is_available;
    // Checked before the change too, so that the later `false` can only come from the changed
    // record.
    assert.equal(await isAvailable(), true);
    await customer.patch(`/test/records/${record}`, values);
    assert.equal(await isAvailable(), false);
  });
}

test('a heart tapped twice is one favourite, of its owner alone', async () => {
  const visitor = new Visitor();
  const ana = await visitor.as('ana');
  const heart = document('ProductFavorite', {}, { user: ['User', '2'], product: ['Product', '103'] });
  await ana.post('store/product-favorite/', heart);
  await ana.post('store/product-favorite/', heart);
  // `is` is declared further down; this line runs after several awaits, when the module has been
  // evaluated.
  assert.equal((await ana.get('store/product/favorites/?fields=id')).body.data.filter(is('103')).length, 1);

  const { body } = await ana.get('store/product-favorite/?filter[user]=2&filter[product]=103');
  // The list above shows products and could hide a double, so the favourite records are counted as
  // well.
  assert.equal(body.data.length, 1);
  const joao = await visitor.as('joao');
  // Another customer gets a 404, as if the favourite did not exist, rather than a 403.
  assert.equal((await joao.delete(`store/product-favorite/${body.data[0].id}/`)).status, 404);
  await ana.delete(`store/product-favorite/${body.data[0].id}/`);
  assert.ok(!ids((await ana.get('store/product/favorites/')).body).includes('103'));
});

const is = (id: string) => (record: { id: string }) => record.id === id;

for (const [code, found] of [
  ['7890000007016', ['701']],
  ['0000000000101', ['101']],
  ['2001010012340', ['101']],
  ['7891234567895', []],
] as const) {
  // An unknown code must still be answered with a `data` list, since `ids` maps over it.
  test(`the barcode ${code} belongs to ${found[0] ?? 'nothing'}`, async () => {
    assert.deepEqual(ids((await new Visitor().get(`store/product/${code}/get_by_barcode/`)).body), [
      ...found,
    ]);
  });
}

for (const [place, served] of [
  ['01001000/available_zip', { 1: 'delivery,pickup', 3: 'pickup' }],
  ['-22,9;-47,06/available_geo', { 2: 'delivery,pickup' }],
  ['50000000/available_zip', {}],
  ['99999999/available_zip', {}],
] as const) {
  test(`the stores that serve ${place} are ${JSON.stringify(served)}`, async () => {
    const { body } = await new Visitor().get(`store/warehouse/${place}/`);
    const stores = body.data.map((one: { warehouse: { id: string }; type: string[] }) => [
      one.warehouse.id,
      one.type.join(),
    ]);
    // As an object, the result does not depend on the order of the stores, but the order of the
    // types within a store counts.
    assert.deepEqual(Object.fromEntries(stores), served);
  });
}

test('a new product stands in its category at once and in the stores when staff asks for it', async () => {
  const visitor = new Visitor();
  const rita = await visitor.as('rita');
  const sent = document('Product', {
    name: 'Caju',
    sku: '1',
    pricing_list: '9.90',
    quantity: 5,
    unit_type: 'regular',
  });
  const { id } = (
    await rita.post('store/product/', {
      data: {
        ...sent.data,
        relationships: { categories: { data: [{ type: 'ProductCategory', id: '101' }] } },
      },
    })
  ).body.data;
  const category = await visitor.get('store/category/101/?include=products&fields=products');
  // Only the product was saved with a link; its `saved` hook writes the link back into the
  // category.
  assert.ok(category.body.data.relationships.products.data.some(is(id)));

  const fill = `store/product/${id}/create_update_inventory/`;
  assert.equal((await (await visitor.as('ana')).get(fill)).status, 403);
  // Asked twice on purpose: stores that already keep the product are skipped, so three records
  // remain instead of six.
  await rita.get(fill);
  await rita.get(fill);
  const { body } = await visitor.get(`store/inventory/?filter[product__id]=${id}`);
  assert.deepEqual(
    body.data.map((one: { attributes: { price: number } }) => one.attributes.price),
    [9.9, 9.9, 9.9],
  );
});
