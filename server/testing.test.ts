/*
 * Tests the switches under `/test/`: faults, held requests and changed records. A visitor sets a
 * switch and then sends ordinary requests to see its effect, while a second `Visitor` shows that
 * other copies of the data stay as they were.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Visitor } from './client.testing.ts';

test('upsets as many requests as it was told, in its own copy of the shop only', async () => {
  const visitor = new Visitor();
  // `core_init` doesn't match the pattern and uses up neither fault. The product takes the first
  // and the category the second, so the next category request gets 200.
  await visitor.post('/test/faults', { path: 'store/*', times: 2, status: 503 });
  assert.equal((await visitor.get('store/product/101/')).status, 503);
  assert.equal((await new Visitor().get('store/product/101/')).status, 200);
  assert.equal((await visitor.get('core_init/')).status, 200);
  assert.equal((await visitor.get('store/category/')).status, 503);
  assert.equal((await visitor.get('store/category/')).status, 200);

  const { body } = await visitor.get('/test/requests');
  assert.deepEqual(
    body.map(({ path, status }: { path: string; status: number }) => [path, status]),
    [
      ['store/product/101', 503],
      ['core_init', 200],
      ['store/category', 503],
      ['store/category', 200],
    ],
  );
});

test('holds a request until it is told to let go, and then answers as asked', async () => {
  const visitor = new Visitor();
  await visitor.post('/test/faults', { path: 'store/category', isHeld: true, status: 503 });
  let status = 0;
  // Not awaited, because the answer can't come before the DELETE below. The product request gives
  // it time to arrive, and 0 then still means unanswered.
  const answered = visitor.get('store/category/').then((answer) => (status = answer.status));
  await visitor.get('store/product/101/');
  assert.equal(status, 0);
  await visitor.delete('/test/held');
  assert.equal(await answered, 503);
});

test('a changed record stays in its own copy', async () => {
  const visitor = new Visitor();
  await visitor.patch('/test/records/Product/101', { name: 'Banana Prata' });
  assert.equal((await visitor.get('store/product/101/')).body.data.attributes.name, 'Banana Prata');
  assert.equal((await new Visitor().get('store/product/101/')).body.data.attributes.name, 'Banana Nanica');
});
