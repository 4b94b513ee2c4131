/*
 * Sends overlong, misshapen or costly requests through a test visitor and checks the status of the
 * answers and, where a row of the table names one, the reason for the refusal. The table makes one
 * test per row and pairs several values at a limit with values just beyond it. The tests after it
 * look at processor time, at search results and at what was really stored.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from './client.testing.ts';

const text = (length: number) => 'x'.repeat(length);
const user = (attributes: object) => document('User', attributes);
const street = { street_address_1: text(256) };
const cart = (shipping_method_extra_data: object) => document('Cart', { shipping_method_extra_data });
/**
 * A number such as 1e308 is finite and valid in JSON, so a check for infinity alone would let it
 * through.
 */
const hold = (hold_extra: number) => document('Cart', { payment_method_extra_data: { hold_extra } });
const answer = (data: object) => document('FormSubmitted', { data }, { form: ['Form', '1'] });
/**
 * One mebibyte in a single file. The driver's 404 shows that a body of this size gets past the
 * size limit, while as much text sent to `token/` is answered 413.
 */
const photo = document('DeliveryLine', { files: [text(1024 * 1024)] });
/**
 * Each link has 58 characters, so 40 of them make 2320. That is more than the 2000 allowed for
 * `mensagem`, yet an answer with these photos is accepted.
 */
const photos = '<a href="https://loja.example/media/0/1.png">1.png</a><br>'.repeat(40);

for (const [what, who, method, path, body, status, reason] of [
  ['a name', 'ana', 'PATCH', 'user/2/', user({ first_name: text(255) }), 200],
  ['a name too long', 'ana', 'PATCH', 'user/2/', user({ first_name: text(256) }), 400, /255/],
  ['a list of names', 'ana', 'PATCH', 'user/2/', user({ last_name: ['Ana'] }), 400, /texto/],
  [
    'a list of cities',
    'ana',
    'PATCH',
    'address/102/',
    document('Address', { city: ['Santos'] }),
    400,
    /texto/,
  ],
  [
    'an object for a latitude',
    'ana',
    'PATCH',
    'address/102/',
    document('Address', { latitude: {} }),
    400,
    /texto/,
  ],
  ['a list of notes', null, 'POST', 'store/cart/', document('Cart', { notes: ['Oi'] }), 400, /texto/],
  [
    'an object for a street at the sign-up',
    null,
    'POST',
    'user/sign-up/',
    user({ address: { street_address_1: {} } }),
    400,
    /texto/,
  ],
  ['a long e-mail', 'ana', 'PATCH', 'user/2/', user({ email: `${text(250)}@a.br` }), 400, /Email/],
  ['a street at the sign-up', null, 'POST', 'user/sign-up/', user({ address: street }), 400, /255/],
  ['a choice in the cart', null, 'POST', 'store/cart/', cart({ slotTime: { start: text(256) } }), 400, /255/],
  [
    'a cart of a thousand empty lists',
    null,
    'POST',
    'store/cart/',
    cart({ lists: Array(1000).fill([]) }),
    400,
    /grande/,
  ],
  ['a hold on a card without end', null, 'POST', 'store/cart/', hold(1e308), 400, /reserva/],
  ['a hold on a card', null, 'POST', 'store/cart/', hold(20), 201],
  [
    'an e-mail that clears the terminal',
    'ana',
    'PATCH',
    'user/2/',
    user({ email: 'a\u001b[2J@a.br' }),
    400,
    /Email/,
  ],
  ['a message', null, 'POST', 'cms/form-submit/', answer({ mensagem: text(2000), fotos: photos }), 201],
  ['a message too long', null, 'POST', 'cms/form-submit/', answer({ mensagem: text(2001) }), 400, /2000/],
  ['a long body of a customer', 'ana', 'PATCH', 'user/2/', user({ phone: text(100_000) }), 413, /grande/],
  ['a body without photos', null, 'POST', 'token/', { password: text(1024 * 1024) }, 413, /grande/],
  ['photos of a driver', 'diego', 'PATCH', 'store/delivery-line/1/complete/', photo, 404],
  // Refused before it is parsed.
  ['broken JSON of a stranger', null, 'PATCH', 'store/delivery-line/1/complete/', '{', 401],
  ['a long page', 'rita', 'PATCH', 'cms/block/1/', document('Block', { content: text(100_000) }), 200],
] as const) {
  test(`${what} is answered ${status}`, async () => {
    const visitor = new Visitor();
    const caller = who ? await visitor.as(who) : visitor;
    const answer = await caller.ask(method, path, body);
    assert.equal(answer.status, status);
    // Rows without a last element leave `reason` undefined, and then only the status counts.
    if (reason) assert.match(answer.body.errors[0].detail, reason);
  });
}

test('an e-mail of many "@" keeps nobody waiting', async () => {
  const rita = await new Visitor().as('rita');
  // Processor time: by the clock, a busy machine would take long for a quick answer, too.
  const before = process.cpuUsage();
  // In the table above, a body of this length from ana is answered 413, so rita has to send it.
  await rita.patch('user/2/', user({ email: `${'@'.repeat(100_000)} ` }));
  // `cpuUsage` counts in microseconds: the limit is one second of this process's own time.
  assert.ok(process.cpuUsage(before).user < 1_000_000);
});

test('a search looks at the beginning of a long text', async () => {
  // The plus signs stand for spaces. `nada` comes after 300 characters and would have to match too
  // if the whole text counted.
  const { body } = await new Visitor().get(`store/product/search/?text=${'arroz+'.repeat(50)}nada`);
  assert.ok(body.data.length);
});

test('a form answer keeps only what its form asks for', async () => {
  const visitor = new Visitor();
  const { body } = await visitor.post('cms/form-submit/', answer({ name: 'Lia', outro: 1 }));
  // Reads the stored record, because a 201 alone would not show that `outro` was dropped.
  const { data } = (await visitor.get(`/test/records/FormSubmitted/${body.data.id}`)).body;
  assert.deepEqual(data, { name: 'Lia' });
});

test('an address holds nothing but what belongs to one', async () => {
  const ana = await new Visitor().as('ana');
  await ana.patch('address/102/', document('Address', { number: '7', anything: 'x' }));
  // `number` proves that the change was saved. Without it, a refused request would pass this test
  // as well.
  const { number, anything } = (await ana.get('/test/records/Address/102')).body;
  assert.deepEqual([number, anything], ['7', undefined]);
});
