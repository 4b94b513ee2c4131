/*
 * Checks carts through requests like those of the app: prices by store, merged lines, stock and
 * purchase limits, vouchers, and who may open a cart. Each test starts with a new `Visitor` and a
 * cart from `cartWith`, then acts on it and reads the result back with further requests. Cases
 * that need other stock, products or voucher rules write them under `/test/records` first. The
 * expected amounts depend on the server's test catalogue, so a changed price or weight there
 * breaks them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

/** A cart of this store with these products in it, by id and quantity. */
async function cartWith(who: Visitor, store: string, goods: [product: string, quantity: number][]) {
  const cart = (await who.post('store/cart/', document('Cart', {}, { warehouse: ['Warehouse', store] }))).body
    .data;
  // Products are added one after another, since some tests find a line by its position. A refused
  // product fails the test here and not in a later, less clear assertion.
  for (const [product, quantity] of goods)
    assert.equal((await add(who, cart.id, product, quantity)).status, 201);
  return { id: cart.id as string, token: cart.attributes.token as string };
}

/**
 * Returns the whole answer, so that callers can check a refusal as well as a success.
 */
const add = (who: Visitor, cart: string, product: string, quantity: number) =>
  who.post(
    'store/cart-item/',
    document('CartItem', { quantity }, { cart: ['Cart', cart], product: ['Product', product] }),
  );

/**
 * Works only for a visitor who may open the cart: a refusal has no `data` to read from.
 */
const read = async (who: Visitor, cart: string) =>
  (await who.get(`store/cart/${cart}/`)).body.data.attributes;
const linesOf = async (who: Visitor, cart: string) =>
  (await who.get(`store/cart-item/?filter[cart]=${cart}`)).body.data.map(
    (line: { attributes: object }) => line.attributes,
  );

// Rice costs 27.90 instead of 32.90, so two packs make 55.80 and save 10. A portion is rounded
// before it is multiplied: 0.2 × 5.99 = 1.198 becomes 1.20, and three make 3.60, not 3.59. Two
// pieces of 8 kg cost 2 × 23.92 = 47.84 in store 1 and 2 × 24.72 = 49.44 in store 2.
for (const [what, store, goods, subtotal, savings, weighed] of [
  ['packs on sale', '1', [['501', 2]], 55.8, 10, false],
  // Portions of 200 g at 5.99 a kilogram.
  ['goods by weight', '1', [['101', 3]], 3.6, 0.9, true],
  // Eight kilograms each, at 2.99 a kilogram in store 1 and 3.09 in store 2.
  ['pieces paid by weight', '1', [['104', 2]], 47.84, 0, true],
  ['the same pieces in a dearer store', '2', [['104', 2]], 49.44, 0, true],
] as const) {
  test(`the cart counts ${what} at the store's prices`, async () => {
    const visitor = new Visitor();
    // `as const` makes the pairs readonly, which the parameter of `cartWith` does not accept, so
    // they are copied.
    const { id } = await cartWith(
      visitor,
      store,
      goods.map(([product, quantity]) => [product, quantity]),
    );
    const cart = await read(visitor, id);
    // `total` is compared with the subtotal as well: these carts have no voucher to lower it.
    assert.deepEqual(
      [cart.subtotal, cart.total, cart.savings, cart.has_variable_weight],
      [subtotal, subtotal, savings, weighed],
    );
  });
}

test('another store reprices the cart; amounts and lines that a phone sends are ignored', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [['104', 1]]);
  const save = document(
    'Cart',
    { total: 1, status: 'completed', token: 'x' },
    { warehouse: ['Warehouse', '2'] },
  );
  // If the server obeyed the empty `items`, the cart would lose its line and the count below would
  // be 0.
  Object.assign(save.data.relationships, { items: { data: [] }, terms: { data: [] } });
  const { attributes } = (await visitor.patch(`store/cart/${id}/`, save)).body.data;
  // One piece of 8 kg at store 2's 3.09 is 24.72; store 1's price would give 23.92, and the amount
  // sent was 1.
  assert.deepEqual([attributes.total, attributes.status], [24.72, 'open']);
  assert.equal((await linesOf(visitor, id)).length, 1);
});

// The second request finds the line of the first and adds to it, 2 + 3 = 5, and still answers 201,
// as `cartWith` demands.
test('a product added twice is one line', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [
    ['401', 2],
    ['401', 3],
  ]);
  const lines = await linesOf(visitor, id);
  assert.deepEqual(
    lines.map(({ quantity }: { quantity: number }) => quantity),
    [5],
  );
});

test('a line can shrink, but not grow beyond stock and limits', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [['401', 4]]);
  const line = (await visitor.get(`store/cart-item/?filter[cart]=${id}`)).body.data[0];
  // Leaves less in stock than the four that the cart already holds.
  await visitor.patch('/test/records/Inventory/4011', { quantity: 2 });
  const setTo = async (quantity: number) => {
    const { status, body } = await visitor.patch(
      `store/cart-item/${line.id}/`,
      document('CartItem', { quantity }),
    );
    return [status, body.errors?.[0].detail];
  };
  // Going from 4 to 3 passes although only 2 are left, because a decrease skips the stock check.
  // Going back to 4 is an increase and is refused. The order matters: each call starts from the
  // quantity that the last accepted one left.
  assert.deepEqual(await setTo(3), [200, undefined]);
  assert.deepEqual(await setTo(4), [400, 'Leite Integral Sítio Claro 1 L: restam só 2 un.']);
  // -1 is below the present quantity too, so it must be refused as invalid before it can pass as a
  // decrease.
  assert.deepEqual(await setTo(-1), [400, 'Quantidade inválida.']);
});

test('a note that is no text is refused', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', []);
  const write = (customer_notes: unknown) =>
    visitor.post(
      'store/cart-item/',
      document(
        'CartItem',
        { quantity: 1, customer_notes },
        { cart: ['Cart', id], product: ['Product', '401'] },
      ),
    );
  // The refused note leaves no line behind, so the second request creates one.
  assert.deepEqual([(await write(5)).status, (await write('Bem gelado')).status], [400, 201]);
});

// Five pieces weigh 5 × 1.2 = 6 kg and fit. Six weigh 7.2 kg, more than the 6.6 kg that the half
// piece allows.
for (const [product, quantity, detail] of [
  // Six kilograms may be sold, and half a piece of 1.2 kg more.
  ['201', 5, undefined],
  ['201', 6, 'Picanha Bovina Peça: limite de 6 kg por compra.'],
  ['211', 9, 'Filé de Peito de Frango Seu Juca 1 kg: limite de 8 un por compra.'],
] as const) {
  test(`${quantity} of product ${product} are ${detail ? 'refused' : 'sold'}`, async () => {
    const visitor = new Visitor();
    const { id } = await cartWith(visitor, '1', []);
    // A sale has no `errors`, so its detail is undefined, just like the expected value in the
    // table.
    assert.equal((await add(visitor, id, product, quantity)).body.errors?.[0].detail, detail);
  });
}

test('portions add up to the limit of a purchase without binary errors', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', []);
  // Four portions of 200 g pass it by half a portion, which is allowed.
  await visitor.patch('/test/records/Inventory/1011', { max_quantity_per_sale: 0.7 });
  // The portions weigh 0.8 kg and the limit with half a portion is 0.7 + 0.1, which in binary is
  // 0.7999999999999999. A plain comparison would refuse them.
  assert.equal((await add(visitor, id, '101', 4)).status, 201);
});

test('a new product is sold once it has a price; without a weight it adds none to the others', async () => {
  const visitor = new Visitor();
  // The rice supplies the weight for the delivery price checked at the end, which a missing weight
  // must not spoil.
  const { id } = await cartWith(visitor, '2', [['501', 5]]);
  await visitor.post('/test/records/Product', { id: '9', name: 'Vela', is_active: true });
  const stock = { id: '9', product: '9', warehouse: '2', is_active: true, quantity: 5 };
  await visitor.post('/test/records/Inventory', stock);
  // The product is active and in stock, so the missing price is what keeps it from being sold.
  assert.match((await add(visitor, id, '9', 1)).body.errors[0].detail, /indisponível/);

  await visitor.patch('/test/records/Inventory/9', { pricing_list: '2.50' });
  assert.equal((await add(visitor, id, '9', 1)).status, 201);
  // 25 kg of rice cost more to deliver than goods below 20 kg.
  assert.equal((await read(visitor, id)).available_shipping_methods[0].price, 14.9);
});

// The first case has an empty cart; the others hold one pack of rice. CAFE20 does exist, but its
// discount is for coffee, so it finds nothing here to reduce.
for (const [code, goods, detail] of [
  ['BEMVINDO', [], 'no itens on cart'],
  ['NADA', ['501'], 'voucher invalid'],
  ['VERAO', ['501'], 'voucher invalid'],
  ['PRIMEIROS', ['501'], 'voucher invalid'],
  ['FEIRA15', ['501'], 'no discount'],
  ['CAFE20', ['501'], 'no discount'],
] as const) {
  test(`voucher ${code} for a cart with ${goods.length} products is refused with "${detail}"`, async () => {
    const visitor = new Visitor();
    const { id } = await cartWith(
      visitor,
      '1',
      goods.map((product) => [product, 1]),
    );
    const { status, body } = await visitor.patch(
      `store/cart/${id}/`,
      document('Cart', { voucher_code: code }),
    );
    assert.deepEqual([status, body.errors[0].detail], [400, detail]);
    // A refused code must not stay on the cart.
    assert.equal((await read(visitor, id)).voucher_code, '');
  });
}

test('a rule without a code is no voucher', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [['501', 1]]);
  // Were the missing code turned into text before the comparison, it would equal the code 'null'
  // sent below and take off half the price.
  const codeless = { rule_type: 'percentage', value: '50', is_active: true, voucher: null };
  await visitor.post('/test/records/CartRule', codeless);
  const { body } = await visitor.patch(`store/cart/${id}/`, document('Cart', { voucher_code: 'null' }));
  assert.equal(body.errors?.[0].detail, 'voucher invalid');
});

test('a condition of a voucher compares amounts, however many decimals they are written with', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [['501', 1]]);
  // Tries one rule and cleans up after it: the code leaves the cart and the rule is deleted, so
  // the next call finds no older rule named ARROZ. The answer to the save is not checked, since a
  // voucher whose condition fails shows as a discount of 0.
  const discountWith = async (conditions: object, item_conditions = {}) => {
    const rule = { rule_type: 'fixed', value: '5', voucher: 'ARROZ', is_active: true };
    const { body } = await visitor.post('/test/records/CartRule', { ...rule, conditions, item_conditions });
    await visitor.patch(`store/cart/${id}/`, document('Cart', { voucher_code: 'ARROZ' }));
    const { discount } = await read(visitor, id);
    await visitor.patch(`store/cart/${id}/`, document('Cart', { voucher_code: '' }));
    await visitor.delete(`/test/records/CartRule/${body.id}`);
    return discount;
  };
  const compare = (comparison: string, field: string, value: string) => ({
    AND: [{ [comparison]: [{ var: field }, value] }],
  });
  // The subtotal is the number 27.9. Compared as text with '27.90' it would differ, and both this
  // assertion and the next would fail.
  assert.equal(await discountWith(compare('==', 'Cart.subtotal', '27.90')), -5);
  assert.equal(await discountWith(compare('!=', 'Cart.subtotal', '27.90')), 0);
  // Here the condition is on the product: 32.9 is the list price of the rice, not the price paid.
  assert.equal(await discountWith({}, compare('==', 'Product.pricing_list', '32.9')), -5);
});

test('a voucher takes its part off the goods it is for, for as long as they are there', async () => {
  const visitor = new Visitor();
  const { id } = await cartWith(visitor, '1', [
    ['501', 1],
    ['701', 2],
  ]);
  // The spaces and small letters are deliberate: the cart must show the code as CAFE20.
  await visitor.patch(`store/cart/${id}/`, document('Cart', { voucher_code: ' cafe20 ' }));
  const cart = await read(visitor, id);
  // Two coffees cost 65.70 - 27.90 = 37.80, and 20% of that is 7.56. The rice stays at full price,
  // so the total is 65.70 - 7.56 = 58.14.
  assert.deepEqual(
    [cart.voucher_code, cart.subtotal, cart.discount, cart.total],
    ['CAFE20', 65.7, -7.56, 58.14],
  );
  const lines = await linesOf(visitor, id);
  // The discount is a line of its own, after the rice and the coffee.
  assert.deepEqual([lines[2].data.name, lines[2].total], ['20% nos cafés Vô Nico', -7.56]);

  const coffee = (await visitor.get(`store/cart-item/?filter[cart]=${id}`)).body.data[1];
  await visitor.delete(`store/cart-item/${coffee.id}/`);
  // With the coffee gone, the discount line goes as well, which leaves the rice alone at 27.90.
  assert.deepEqual([(await linesOf(visitor, id)).length, (await read(visitor, id)).total], [1, 27.9]);
});

test("a visitor's cart is open to anyone with its id, a customer's only to them; a token reads both", async () => {
  const visitor = new Visitor();
  const [ana, joao] = [await visitor.as('ana'), await visitor.as('joao')];
  const { id, token } = await cartWith(visitor, '1', [['501', 1]]);
  const line = (await visitor.get(`store/cart-item/?filter[cart]=${id}`)).body.data[0].id;
  // Tries four ways into the cart: the cart, its lines, a change to a line, and the token. The
  // change sets the same quantity each time, so repeated calls do not affect each other.
  const seen = async (who: Visitor) => [
    (await who.get(`store/cart/${id}/`)).status,
    (await who.get(`store/cart-item/?filter[cart]=${id}`)).status,
    (await who.patch(`store/cart-item/${line}/`, document('CartItem', { quantity: 2 }))).status,
    (await who.get(`store/cart/${token}/by_token/`)).status,
  ];
  assert.deepEqual(await seen(joao), [200, 200, 200, 200]);
  // Having the id opens a cart without an owner, but does not put it in another customer's list.
  assert.deepEqual((await joao.get('store/cart/')).body.data, []);

  await ana.patch(`store/cart/${id}/`, document('Cart', {}, { user: ['User', '2'] }));
  assert.equal((await ana.get('store/cart/?filter[user]=2')).body.data[0].id, id);
  // Another customer gets 404, as if the cart did not exist, and a visitor who is not signed in
  // gets 401. The token still reads it for both.
  assert.deepEqual(await seen(joao), [404, 404, 404, 200]);
  assert.deepEqual(await seen(visitor), [401, 401, 401, 200]);

  const give = (who: Visitor, user: ['User', string] | null) =>
    who.patch(`store/cart/${id}/`, document('Cart', {}, { user }));
  assert.equal((await give(joao, null)).status, 404);
  // Ana cannot hand her cart to another customer: the save is answered, but the owner is still
  // user 2.
  assert.equal((await give(ana, ['User', '3'])).body.data.relationships.user.data.id, '2');
  await give(ana, null);
  // Once its owner lets go of it, the cart is open by its id again, until she takes it back.
  assert.deepEqual(await seen(joao), [200, 200, 200, 200]);
  await give(ana, ['User', '2']);
  assert.deepEqual(await seen(joao), [404, 404, 404, 200]);

  await ana.delete(`store/cart/${id}/`);
  // Deleting the cart ends access by token too, which changes of owner did not.
  assert.equal((await ana.get(`store/cart/${token}/by_token/`)).status, 404);
});
