import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

const signIn = (visitor: Visitor, name: string, password: string) =>
  visitor.post('token/', { username_or_email: name, password, rememberMe: true });

const NEW = {
  username: '74185296355',
  first_name: 'Lia',
  last_name: 'Prado',
  email: 'lia@example.org',
  password: 'segredo',
  type: 'F',
  address: {
    street_address_1: 'Praça da Sé',
    number: '1',
    city: 'São Paulo',
    state: 'SP',
    postal_code: '01001000',
  },
};

test('signs in by taxpayer number or e-mail, and by nothing else', async () => {
  const visitor = new Visitor();
  assert.equal((await signIn(visitor, '52998224725', 'mercado')).status, 200);
  assert.equal((await signIn(visitor, 'Ana@example.org', 'mercado')).status, 200);
  assert.equal((await signIn(visitor, 'ana@example.org', 'errada')).status, 400);
  assert.equal((await signIn(visitor, 'ninguem@example.org', '')).status, 400);
  assert.equal((await visitor.post('token/', {})).status, 400);
});

test('a sign-up signs in and makes its address both default ones', async () => {
  const visitor = new Visitor();
  const { status, body } = await visitor.post(
    'user/sign-up/',
    document('User', { ...NEW, is_superuser: true }),
  );
  assert.equal(status, 201);
  const { user_id } = JSON.parse(Buffer.from(body.data.token.split('.')[1], 'base64url').toString());

  const lia = await visitor.get(`/test/records/User/${user_id}`);
  assert.equal(lia.body.default_shipping_address, lia.body.default_billing_address);
  assert.equal(lia.body.is_superuser, false);
  assert.notEqual(lia.body.password, NEW.password);
  const address = await visitor.get(`/test/records/Address/${lia.body.default_shipping_address}`);
  assert.deepEqual([address.body.user, address.body.city], [user_id, 'São Paulo']);
});

test('names that are taken are told as texts', async () => {
  const visitor = new Visitor();
  const taken = document('User', { ...NEW, username: '52998224725', email: 'joao@example.org' });
  const { status, body } = await visitor.post('user/sign-up/', taken);
  assert.deepEqual([status, body.errors], [400, ['CPF já cadastrado.', 'Email já cadastrado.']]);

  const check = (name: object) => visitor.post('user/username_email_check/', document('User', name));
  assert.equal((await check({ email: 'joao@example.org' })).status, 200);
  assert.equal((await check({ email: 'livre@example.org' })).status, 404);
});

test('changes a password only for who knows the current one, and ends all other sessions', async () => {
  const visitor = new Visitor();
  const [ana, other] = [await visitor.as('ana'), await visitor.as('ana')];
  const change = (password: string, newPass: string) =>
    ana.patch('user/change_pass/', document('User', { password, data: { newPass } }));
  assert.equal((await change('errada', 'novinha')).status, 400);
  assert.equal((await other.get('user/2/')).status, 200);
  for (const [before, after] of [
    ['mercado', 'novinha'],
    ['novinha', 'mercado'],
  ] as const) {
    assert.equal((await change(before, after)).body.data.id, '2');
    assert.equal((await signIn(visitor, 'ana@example.org', after)).status, 200);
    assert.equal((await ana.get('user/2/')).status, 200);
    assert.equal((await other.get('user/2/')).status, 401);
  }
});

const ask = (visitor: Visitor, name: object) => visitor.post('user/forget-password/', name);
const check = (visitor: Visitor, email: string, code: string) =>
  visitor.post('user/validate_code/', document('User', { email, data: { code } }));
const reset = async (visitor: Visitor, token: string, password: string) =>
  (await visitor.post('user/reset-password/', document('User', { token, password }))).status;
const mail = async (visitor: Visitor) => (await visitor.get('/test/codes')).body.at(-1);

test('a code is asked for without learning whose mail it goes to', async () => {
  const visitor = new Visitor();
  assert.equal((await ask(visitor, { email: 'ana@example.org' })).body.data.email, 'a***@example.org');
  const asked = await visitor.fetch('POST', 'http://evil.example/api/user/forget-password/', {
    username: '52998224725',
  });
  assert.deepEqual((await asked.json()).data, {});
  assert.match((await mail(visitor)).link, /^http:\/\/localhost:4200\//);
});

test('a new password ends all codes and links, and setting it twice changes nothing', async () => {
  const visitor = new Visitor();
  await ask(visitor, { email: 'ana@example.org' });
  const { code, link } = await mail(visitor);
  const { token } = (await check(visitor, 'ana@example.org', code)).body.data;
  assert.equal(await reset(visitor, token, 'novinha'), 200);
  const ana = await visitor.as('ana', 'novinha');
  assert.equal(await reset(visitor, token, 'novinha'), 200);
  assert.equal((await ana.get('user/2/')).status, 200);
  for (const pass of [token, new URL(link).searchParams.get('code')])
    assert.equal(await reset(visitor, pass, 'outra-senha'), 400);
  assert.equal((await check(visitor, 'ana@example.org', code)).status, 400);
});

test('codes and links that went to a former e-mail set no password', async () => {
  const ana = await new Visitor().as('ana');
  await ask(ana, { email: 'ana@example.org' });
  const { code, link } = await mail(ana);
  await ana.patch('user/2/', document('User', { email: 'ana.clara@example.org' }));
  assert.equal((await check(ana, '52998224725', code)).status, 400);
  assert.equal(await reset(ana, new URL(link).searchParams.get('code')!, 'outra-senha'), 400);
});

for (const email of ['ana@example.org', 'ninguem@example.org']) {
  test(`after five wrong codes for ${email} a new one is needed`, async () => {
    const visitor = new Visitor();
    await ask(visitor, { email });
    const answers = [];
    for (let tries = 0; tries < 6; tries++)
      answers.push((await check(visitor, email, 'ERRADO')).body.errors[0].detail);
    assert.deepEqual(new Set(answers.slice(0, 4)), new Set(['Código Inválido']));
    assert.match(answers[4], /novo código/);
    assert.equal(answers[5], answers[4]);
  });

  test(`ten wrong passwords for ${email} end its tries for a minute`, async ({ mock }) => {
    mock.timers.enable({ apis: ['Date'], now: Date.now() });
    const visitor = new Visitor();
    const tries = Array.from({ length: 12 }, () => signIn(visitor, email, 'errada'));
    const answers = (await Promise.all(tries)).map(({ status }) => status).sort();
    assert.deepEqual(answers, [...Array(10).fill(400), 429, 429]);
    assert.equal((await signIn(visitor, email, 'mercado')).status, 429);
    assert.equal((await signIn(visitor, 'joao@example.org', 'mercado')).status, 200);
    mock.timers.tick(61_000);
    assert.equal((await signIn(visitor, email, 'mercado')).status, email.startsWith('ana') ? 200 : 400);
  });
}

test('whoever signs out ends this session alone', async () => {
  const visitor = new Visitor();
  const [ana, other] = [await visitor.as('ana'), await visitor.as('ana')];
  assert.equal((await ana.delete('/logout/')).status, 200);
  assert.equal((await ana.get('user/2/')).status, 401);
  assert.equal((await other.get('user/2/')).status, 200);
});

test('a superuser gives a customer a new password', async () => {
  const visitor = new Visitor();
  const [ana, rita] = [await visitor.as('ana'), await visitor.as('rita')];
  assert.equal((await rita.patch('user/2/', document('User', { password: 'novinha' }))).status, 200);
  assert.equal((await ana.get('user/2/')).status, 401);
  assert.equal((await signIn(visitor, 'ana@example.org', 'novinha')).status, 200);
});
