/*
 * Sends requests through the app in process and checks who may open, write and delete back-office
 * records and what the answers leave out. Each test starts from a new `Visitor`, whose random
 * `x-world` gives it its own copy of the shop, so deletions and patches don't reach the other
 * tests. The first block makes one test for each entry of `BACK_OFFICE_TYPES`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from './client.testing.ts';
import { BACK_OFFICE_TYPES } from './types/back-office/index.ts';
import type { TypeInfo } from './world.ts';

for (const [type, { endpoint, isReadOnly }] of Object.entries<TypeInfo>(BACK_OFFICE_TYPES)) {
  test(`a superuser alone opens ${endpoint}${isReadOnly ? ', and nobody writes there' : ''}`, async () => {
    const visitor = new Visitor();
    const rita = await visitor.as('rita');
    const { data } = (await rita.get(`${endpoint}/`)).body;
    const kinds = Map.groupBy(data as { type: string }[], ({ type }) => type);
    // One endpoint may list several types, so each is counted by itself. An empty list passes here
    // but fails at `data[0].id` below.
    for (const [kind, records] of kinds) assert.ok(records.length > 1, `two records show a ${kind} best`);
    const path = `${endpoint}/${data[0].id}/`;
    assert.equal((await rita.get(path)).status, 200);

    const carlos = await visitor.as('carlos');
    for (const closed of [`${endpoint}/`, path]) assert.equal((await carlos.get(closed)).status, 403);

    const sent = document(type, {});
    // Awaited one after the other: the delete comes last because the patch needs the same record.
    const writes = [
      await rita.post(`${endpoint}/`, sent),
      await rita.patch(path, sent),
      await rita.delete(path),
    ];
    assert.deepEqual(
      writes.map(({ status }) => status),
      isReadOnly ? [403, 403, 403] : [201, 200, 204],
    );
  });
}

test('what goes takes its parts along, but no debt', async () => {
  const rita = await new Visitor().as('rita');
  const left = async (path: string) => (await rita.get(path)).body.meta.pagination.count as number;
  const numbers = await left('provider/number-range/?filter[street]=1');
  // Without any number ranges before the delete, the zero below would prove nothing.
  assert.deepEqual([numbers > 0, (await rita.delete('provider/city/1/')).status], [true, 204]);
  assert.equal(await left('provider/street/?filter[city]=1'), 0);
  assert.equal(await left('provider/number-range/?filter[street]=1'), 0);

  const debts = await left('financial-consultation/debt/');
  await rita.delete('financial-consultation/consultation/1/');
  assert.equal(await left('financial-consultation/debt/'), debts);
});

test('the logins of outside services come only with the one record whose form needs them', async () => {
  const rita = await new Visitor().as('rita');
  const login = /flex-demo|ixc-demo|segredo-demo/;
  // The city needs a link to integration 1, or the `include` below would have no login to leave
  // out.
  await rita.patch('/test/records/City/1', { integration: '1' });
  for (const path of ['integrator/integration/', 'provider/city/1/?include=integration'])
    assert.doesNotMatch(JSON.stringify((await rita.get(path)).body), login, path);
  // Shows that the pattern does match the seeded logins, so the checks above can fail.
  assert.match(JSON.stringify((await rita.get('integrator/integration/1/')).body), login);
  assert.equal((await rita.get('integrator/integration/?filter[password]=flex-demo')).status, 400);
});

test('an integration without a kind of its own is named by the system that was chosen', async () => {
  const rita = await new Visitor().as('rita');
  // No name is sent, so the one in the answer has to come from the server.
  const { body } = await rita.post(
    'integrator/integration/',
    document('Integration', { integration: 'poi' }),
  );
  assert.equal(body.data.attributes.name, 'poi');
});

test('the hash of a card is answered to nobody', async () => {
  const rita = await new Visitor().as('rita');
  await rita.patch('/test/records/Recarga/1', { cc_hash: 'HASH', recaptcha: 'HASH' });
  assert.doesNotMatch(JSON.stringify((await rita.get('mobile/recarga/1/')).body), /HASH/);
});
