/*
 * Sends a new record twice and checks whether the second send is answered with the first record or
 * makes another. Each case has two bodies and, where needed, a change to the first record in
 * between, since what happened to that record can make the second a new one.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from './client.testing.ts';

const box = (attributes: object) => document('BoxLine', attributes, { box_list: ['Box', 'packing'] });
const line = document('OrderLine', {}, { order: ['Order', 'open'], product: ['Product', '101'] });
const home = { street_address_1: 'Rua das Flores', number: '10', city: 'São Paulo' };
const card = { alias: 'Da casa', cc_number: '4111111111111111', cc_ccv: '123', cc_exp_month: '12' };
const message = document('FormSubmitted', { data: { mensagem: 'Oi' } }, { form: ['Form', '1'] });
/**
 * Moves a form answer 90 seconds back, which is already too long ago for an equal one to count as
 * its repeat.
 */
const earlier = { created: new Date(Date.now() - 90_000).toISOString() };

for (const [what, path, first, second, isOne, meanwhile] of [
  ['a box with a code', 'store/box-line', box({ code: '001' }), box({ code: '001' }), true],
  [
    'a box of another kind',
    'store/box-line',
    box({ code: '001' }),
    box({ code: '001', type: 'frozen' }),
    false,
  ],
  ['a box without a code', 'store/box-line', box({}), box({}), false],
  ['a product for an order', 'store/order-line', line, line, true],
  ['one that is picked already', 'store/order-line', line, line, false, { collected: 1 }],
  ['an address', 'address', document('Address', home), document('Address', home), true],
  [
    'one kept for an order',
    'address',
    document('Address', home),
    document('Address', home),
    false,
    { archived: true },
  ],
  ['a card', 'store/credit-card', document('CreditCard', card), document('CreditCard', card), true],
  ['a form answer', 'cms/form-submit', message, message, true],
  ['one of two minutes ago', 'cms/form-submit', message, message, false, earlier],
] as const) {
  test(`${what}, sent twice, is ${isOne ? 'one' : 'two'}`, async () => {
    const rita = await new Visitor().as('rita');
    await rita.post('/test/records/Order', { id: 'open', warehouse: '1' });
    await rita.post('/test/records/Box', { id: 'packing', order: 'open' });
    const made = await rita.post(`${path}/`, first);
    const { type, id } = made.body.data;
    // Changes the stored record between the two sends: a picked line, an archived address or an
    // old form answer must not absorb the second.
    if (meanwhile) await rita.patch(`/test/records/${type}/${id}`, meanwhile);
    const again = await rita.post(`${path}/`, second);
    // A repeat answers 201 like the first save, so only the id tells the two outcomes apart.
    assert.deepEqual([made.status, again.status, again.body.data.id === id], [201, 201, isOne]);
  });
}

test('a card that is typed in again another day needs no other proof', async () => {
  const ana = await new Visitor().as('ana');
  const add = async () => (await ana.post('store/credit-card/', document('CreditCard', card))).body.data;
  const { id } = await add();
  // Ages the proof of the card, so that the last check can only pass if adding the card again
  // renewed it within the last minute.
  await ana.patch(`/test/records/CreditCard/${id}`, { last_ccv_transaction: '2026-01-01T12:00:00Z' });
  const again = await add();
  assert.equal(again.id, id);
  assert.ok(Date.parse(again.attributes.last_ccv_transaction) > Date.now() - 60_000);
});
