/*
 * Tests how the server divides memory and turns between network addresses, so that a greedy sender
 * runs into limits before the others notice. Some tests send requests through `Visitor`, while
 * others call `Shares` and `turnOf` directly or hand the app an invented connection. The queue and
 * the tally behind `turnOf` belong to its module, so tests that use the same sender name there
 * share them.
 */
import assert from 'node:assert/strict';
import { EventEmitter } from 'node:events';
import { IncomingMessage, ServerResponse } from 'node:http';
import { Socket } from 'node:net';
import { test } from 'node:test';
import { createApp } from './app.ts';
import { document, Visitor } from './client.testing.ts';
import { Shares } from './shares.ts';
import { turnOf } from './turns.ts';

/**
 * `latin1` keeps \x89 as one byte, where UTF-8 would write two. With the zeros the buffer has 104
 * bytes.
 */
const FILE = Buffer.concat([Buffer.from('\x89PNG', 'latin1'), Buffer.alloc(100)]);

/** Sends the first half of a file that is said to have 25 MB. */
async function startUpload(who: Visitor): Promise<string> {
  const form = new FormData();
  form.set('file', new File([FILE], 'foto.png'));
  // Chunk 1 of 2 leaves the upload unfinished. `bytes` announces 25 MB although the part holds 104
  // bytes, so nine uploads claim 225 MB at little cost to the test.
  const fields = { total_chunks: 2, current_chunk: 1, bytes: 25e6, extension: 'png', is_secure: true };
  for (const [name, value] of Object.entries(fields)) form.set(name, String(value));
  const { status, body } = await who.post('media/', form);
  assert.equal(status, 201);
  return `media/${body.data.id}/`;
}

const startCart = async (who: Visitor, attributes = {}) =>
  `store/cart/${(await who.post('store/cart/', document('Cart', attributes))).body.data.id}/`;

test('whoever fills the memory loses their own oldest records, and other people lose none', async () => {
  const customer = new Visitor();
  const stranger = customer.elsewhere();
  const cart = await startCart(customer);
  const answer = document('FormSubmitted', { data: { name: 'Lia' } }, { form: ['Form', '1'] });
  const { id } = (await customer.post('cms/form-submit/', answer)).body.data;
  // `used` is read again before each upload below and `unused` is not. That difference decides
  // which of the two carts is gone at the end.
  const [unused, used] = [await startCart(stranger), await startCart(stranger)];
  const ana = await stranger.as('ana');
  const owned = await startCart(ana);
  for (let count = 0; count < 60; count++) await startCart(ana);
  const files = [];
  for (let count = 0; count < 9; count++) {
    await stranger.get(used);
    files.push(await startUpload(stranger));
  }

  const rita = await customer.as('rita');
  const status = async (path: string) => (await rita.get(path)).status;
  assert.deepEqual(await Promise.all([unused, files[0]!].map(status)), [404, 404]);
  for (const path of [cart, `cms/form-submit/${id}/`, used, owned, files.at(-1)!])
    assert.equal(await status(path), 200, path);
});

test('an address whose records have to stay is refused once they fill the memory', () => {
  const shares = new Shares();
  const account = { id: '1' };
  shares.count(account, 1e9, 'stranger');
  shares.count({ id: '2' }, 1000, 'customer');
  const isFull = () => ['stranger', 'customer'].map((sender) => shares.isFull(sender));
  assert.deepEqual(isFull(), [true, false]);
  shares.free(account);
  assert.deepEqual(isFull(), [false, false]);
});

test('an upload that is not finished ends after an hour', async ({ mock }) => {
  // The timers have to be replaced before the upload starts, or its hour would run on a real one
  // that `tick` can't move.
  mock.timers.enable({ apis: ['setTimeout'] });
  const visitor = new Visitor();
  const file = await startUpload(visitor);
  const rita = await visitor.as('rita');
  mock.timers.tick(59 * 60_000);
  assert.equal((await rita.get(file)).status, 200);
  mock.timers.tick(60_000);
  assert.equal((await rita.get(file)).status, 404);
});

test('whoever signs up without end keeps nobody else waiting', async () => {
  const ana = new Visitor();
  const stranger = ana.elsewhere();
  const signUps = Array.from({ length: 40 }, (_, at) => {
    const person = { username: String(10_000_000_000 + at), first_name: 'Lia', password: 'segredo' };
    return stranger.post('user/sign-up/', document('User', { ...person, email: `lia${at}@example.org` }));
  });
  const order: string[] = [];
  // The 40 sign-ups are already under way here, so ana is the last to ask.
  const entered = ana.as('ana').then(() => order.push('ana'));
  const answers = await Promise.all(
    signUps.map(async (signUp) => {
      const { status } = await signUp;
      if (status === 201) order.push('stranger');
      return status;
    }),
  );
  // Without this wait `ana` could be missing from `order`, and the -1 from `indexOf` would pass
  // the check too. An index below 6 means that at most five sign-ups succeeded before her.
  await entered;
  assert.deepEqual(new Set(answers), new Set([201, 429]));
  assert.ok(order.indexOf('ana') < 6, order.join());
});

test('the server works for somebody who has left only if that changes something', async () => {
  const diego = await new Visitor().as('diego');
  // Emptied first, so that a latitude found at the end must have been written after this point.
  await diego.patch('/test/records/Address/102', { latitude: null });
  const answers = [
    ['GET', 'store/product/'],
    ['HEAD', 'store/product/'],
    ['GET', 'user/7/'],
    ['GET', 'address/102/geocode/'],
  ].map(([method, path]) => diego.leaving().ask(method!, path!));
  assert.deepEqual(
    (await Promise.all(answers)).map(({ status }) => status),
    [400, 400, 400, 200],
  );
  assert.ok((await diego.get('/test/records/Address/102')).body.latitude);
});

test('an address waits for its next answer while it leaves a hundred unread', async () => {
  const answers = Array.from({ length: 101 }, () => new ServerResponse(new IncomingMessage(new Socket())));
  let started = 0;
  const turns = answers.map((answer) => turnOf('stranger', answer).then(() => started++));
  await Promise.all(turns.slice(0, 100));
  // With 100 answers unread the stranger has reached the limit, and `startNext` passes over that
  // address. Two turns of the customer prove that the queue moves on while request 101 stays in
  // it.
  for (let turn = 0; turn < 2; turn++) await turnOf('customer');
  assert.equal(started, 100);
  // No connection stands behind these answers, so the test emits `close` itself. The tally falls
  // from 100 to 0, and the last request gets its turn.
  for (const answer of answers) answer.emit('close');
  await turns.at(-1);
});

test('an address is refused while it leaves a thousand answers unread, and others are not', async () => {
  const app = createApp();
  const answers: EventEmitter[] = [];
  const ask = async (remoteAddress: string) => {
    // A bare emitter doesn't close by itself, so the answer counts as unread until the test emits
    // `close`.
    const outgoing = new EventEmitter();
    answers.push(outgoing);
    const incoming = { socket: { remoteAddress } };
    return (await app.request('/media/product-101.svg', {}, { incoming, outgoing })).status;
  };
  for (let count = 0; count < 1000; count++) assert.equal(await ask('stranger'), 200);
  assert.equal(await ask('customer'), 200);
  assert.equal(await ask('stranger'), 429);
  for (const answer of answers) answer.emit('close');
  await Promise.resolve();
  assert.equal(await ask('stranger'), 200);
});

test('before each answer to one sender, others can connect', async () => {
  let rounds = 0;
  // Node accepts one new connection in each round of its event loop.
  const count = () => {
    rounds++;
    // An immediate set inside another runs in the next round, so the count rises by one per round.
    // `unref` lets the process end although the chain goes on.
    setImmediate(count).unref();
  };
  count();
  await Promise.all([turnOf('stranger'), turnOf('stranger')]);
  // Each turn waits 20 rounds, so two make about 40. If the second came along with the first, the
  // count would stay near 20.
  assert.ok(rounds > 30, String(rounds));
});
