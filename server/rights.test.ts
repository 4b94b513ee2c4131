import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from './test-client.ts';

/** Ana is user 2 with address 102; Carlos, of the staff, is user 5 with address 105. */
for (const [who, method, path, status] of [
  [null, 'GET', 'user/2/', 401],
  [null, 'GET', 'address/', 401],
  [null, 'GET', 'address/9001/', 200],
  ['ana', 'GET', 'address/102/', 200],
  ['ana', 'GET', 'address/105/', 404],
  ['ana', 'PATCH', 'address/105/', 404],
  ['ana', 'DELETE', 'address/105/', 404],
  ['ana', 'GET', 'user/5/', 404],
  ['ana', 'DELETE', 'store/product/101/', 403],
  ['ana', 'GET', 'core_config/', 403],
  ['ana', 'GET', 'address/102/geocode/', 403],
  ['carlos', 'GET', 'address/102/geocode/', 200],
  ['carlos', 'GET', 'user/2/', 200],
  ['carlos', 'PATCH', 'user/2/', 403],
  ['carlos', 'GET', 'store/discount/cart-rule/', 200],
  ['carlos', 'DELETE', 'store/discount/cart-rule/1/', 403],
  ['carlos', 'DELETE', 'store/inventory/1011/', 403],
  ['carlos', 'GET', 'pix/integration/', 403],
  ['rita', 'DELETE', 'store/inventory/1011/', 204],
] as const) {
  test(`${who ?? 'a visitor'} gets ${status} for ${method} ${path}`, async () => {
    const visitor = new Visitor();
    const caller = who ? await visitor.as(who) : visitor;
    const type = path.startsWith('user') ? 'User' : 'Address';
    const body = method === 'PATCH' ? document(type, { phone: '1' }) : undefined;
    assert.equal((await caller.ask(method, path, body)).status, status);
  });
}

test('a customer sees, links and makes only what is his own', async () => {
  const ana = await new Visitor().as('ana');
  const foreign = await ana.get('address/?filter[user]=5');
  assert.equal(foreign.body.meta.pagination.count, 0);

  const link = document('User', {}, { default_shipping_address: ['Address', '105'] });
  assert.equal((await ana.patch('user/2/', link)).status, 400);

  const gift = document('Address', { city: 'Santos' }, { user: ['User', '2'] });
  const { id } = (await ana.post('address/', gift)).body.data;
  const moved = await ana.patch(`address/${id}/`, document('Address', {}, { user: ['User', '5'] }));
  assert.equal(moved.body.data.relationships.user.data.id, '2');
});

test('what a customer writes about himself follows the rules of the sign-up', async () => {
  const ana = await new Visitor().as('ana');
  const stranger = '15350946056';
  for (const wrong of [
    { email: stranger },
    { username: null },
    { first_name: { a: 1 } },
    { phone: { a: 1 } },
    { dob: '2000-02-31' },
    { dob: '21/08' },
  ])
    assert.equal((await ana.patch('user/2/', document('User', wrong))).status, 400, JSON.stringify(wrong));

  // A visitor's account has a name that no sign-up would take, and sends it along.
  const visitor = await ana.as('visita');
  const sent = document('User', { username: 'guest_4f7a21', first_name: 'Lia' });
  assert.equal((await visitor.patch('user/4/', sent)).status, 200);
});

test('who is blocked is out, also with a token from before', async () => {
  const visitor = new Visitor();
  const ana = await visitor.as('ana');
  await visitor.patch('/test/records/User/2', { is_active: false });
  assert.equal((await ana.get('user/2/')).status, 401);
  const sent = { username_or_email: 'ana@example.org', password: 'mercado' };
  assert.equal((await visitor.post('token/', sent)).status, 400);
});

test('settings that would keep every phone from starting are refused', async () => {
  const rita = await new Visitor().as('rita');
  assert.equal((await rita.post('core_config/', document('core_config', { name: 'x' }))).status, 400);
  assert.equal((await rita.get('core_init/')).status, 200);
});

test('nobody makes himself staff, and passwords are never answered', async () => {
  const ana = await new Visitor().as('ana');
  const sent = document('User', {
    is_superuser: true,
    is_staff: true,
    password: 'outra-senha',
    phone: '123',
  });
  const { body } = await ana.patch('user/2/?include=groups', {
    data: { ...sent.data, relationships: { groups: { data: [{ type: 'Group', id: '1' }] } } },
  });
  const { phone, is_staff, is_superuser } = body.data.attributes;
  assert.deepEqual([phone, is_staff, is_superuser], ['123', false, false]);
  assert.deepEqual(body.data.relationships.groups.data, []);
  assert.ok(!JSON.stringify(body).includes('password'));
  assert.equal((await ana.get('user/?filter[password__icontains]=a')).status, 400);
  const { password } = (await ana.get('/test/records/User/2')).body;
  const found = async (text: string) => (await ana.get(`user/?search=${text}`)).body.data.length;
  assert.deepEqual([await found('ana'), await found(password)], [1, 0]);
});
