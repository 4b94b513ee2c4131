/*
 * Checks how the server delivers the built app, its pictures and its API answers: status codes,
 * caching, compression and protective headers. The tests share one app, which serves a small
 * temporary folder built before they run. Requests go straight to the app through `get`, without a
 * network port. Some tests create what they need themselves: a large file, a second app without
 * options, or a public address in the environment.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, mkdirSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { brotliDecompressSync } from 'node:zlib';
import { createApp } from './app.ts';
import { Visitor } from './client.testing.ts';

const folder = mkdtempSync(join(tmpdir(), 'app-'));
/**
 * The á takes two bytes in UTF-8, so 200 repetitions make 4,000 bytes, and a wrong encoding would
 * show when the text is compared.
 */
const script = 'console.log("Olá");'.repeat(200);
mkdirSync(join(folder, 'app'));
// Lies beside the served folder, one level up, where a path that climbs out would find it.
writeFileSync(join(folder, 'secret.txt'), 'secret');
writeFileSync(join(folder, 'app/index.html'), '<!doctype html>');
mkdirSync(join(folder, 'app/assets'));
writeFileSync(join(folder, 'app/assets/empty-category.png'), '');
writeFileSync(join(folder, 'app/main-3K7q_2aB.js'), script);

const app = createApp({ appFolder: join(folder, 'app') });
const get = (path: string, headers = {}) => app.request(`http://localhost${path}`, { headers }, {});

test("answers the app's own paths with its start page, which is never kept", async () => {
  for (const path of ['/', '/home/category/3', '/auth/sign-in']) {
    const answer = await get(path);
    assert.equal(await answer.text(), '<!doctype html>');
    assert.equal(answer.headers.get('Cache-Control'), 'no-cache');
  }
  // `no-cache` lets a browser store the page but makes it ask again each time; the matching ETag
  // then spares it the body.
  const known = { 'If-None-Match': (await get('/')).headers.get('ETag') };
  assert.equal((await get('/', known)).status, 304);
});

test('a page with a dot in its address opens in the browser, while other missing files stay missing', async () => {
  const page = await get('/promo-2.0', { Accept: 'text/html,*/*;q=0.8' });
  assert.deepEqual([page.status, await page.text()], [200, '<!doctype html>']);
  // Same path as before: the `Accept` header alone decides between the start page and a 404.
  assert.equal((await get('/promo-2.0', { Accept: '*/*' })).status, 404);
});

test('sends built files compressed and for ever, except those whose names stay', async () => {
  const answer = await get('/main-3K7q_2aB.js', { 'Accept-Encoding': 'gzip, br' });
  assert.match(answer.headers.get('Cache-Control')!, /immutable/);
  assert.equal(answer.headers.get('Content-Encoding'), 'br');
  assert.equal(brotliDecompressSync(await answer.bytes()).toString(), script);
  // `category` follows a hyphen and has eight characters, just like `3K7q_2aB`, so a rule that
  // looked at this shape alone would keep the picture for ever.
  assert.equal((await get('/assets/empty-category.png')).headers.get('Cache-Control'), 'no-cache');
});

test('downloads share the memory of their file', async () => {
  writeFileSync(join(folder, 'app/large.png'), new Uint8Array(5e6));
  // Downloaded once before measuring, so that what the first request leaves in memory is already
  // part of `before`.
  assert.equal((await (await get('/large.png')).bytes()).length, 5e6);
  const before = process.memoryUsage().arrayBuffers;
  const answers = await Promise.all(Array.from({ length: 20 }, async () => get('/large.png')));
  // The twenty bodies are still unread here. A copy for each would add 100 MB, while the limit
  // leaves room for less than one.
  assert.ok(process.memoryUsage().arrayBuffers < before + 5e6);
  assert.equal(answers[0]!.headers.get('Content-Length'), '5000000');
});

test('serves nothing from outside its folder', async () => {
  // The URL parser resolves `%2e%2e/` itself but leaves `%2f` encoded, so the first and third
  // paths reach the server with their climb intact. The last is a plain missing file.
  for (const path of ['/..%2fsecret.txt', '/%2e%2e/secret.txt', '/x/..%2f..%2fsecret.txt', '/missing-1.js'])
    assert.equal((await get(path)).status, 404);
});

test('the test switches and the choice of a copy exist only when tests start the server', async () => {
  const bare = createApp();
  assert.equal((await bare.request('http://localhost/test/codes', {}, {})).status, 404);
});

test('behind a proxy, pictures and links lead to the public address', async () => {
  process.env.PUBLIC_URL = 'https://loja.example';
  const visitor = new Visitor();
  const { website } = (await visitor.get('core_init/')).body.data;
  const { first_image } = (await visitor.get('store/product/101/')).body.data.attributes;
  // Removed before the assertions, so that a failing one can't leave the public address set for
  // later tests.
  delete process.env.PUBLIC_URL;
  assert.deepEqual(website, { protocol: 'https', domain: 'loja.example' });
  assert.match(first_image, /^https:\/\/loja\.example\/media\//);
});

for (const [origin, isAllowed] of [
  ['https://localhost', true],
  ['capacitor://localhost', true],
  ['https://evil.example', false],
] as const) {
  test(`${isAllowed ? 'lets' : 'does not let'} an app from ${origin} ask`, async () => {
    const { headers } = await get('/api/core_init/', { Origin: origin });
    // A refused origin gets no header at all, which `get` reports as null.
    assert.equal(headers.get('Access-Control-Allow-Origin'), isAllowed ? origin : null);
  });
}

test('no cache keeps what the API answers, except for the style sheet', async () => {
  const kept = async (path: string) => (await get(`/api/${path}`)).headers.get('Cache-Control');
  assert.deepEqual(await Promise.all(['user/2/', 'store/product/', 'cms/vars.css'].map(kept)), [
    'no-store',
    'no-store',
    'no-cache',
  ]);
});

test('no other site frames the app, and phones may show its pictures', async () => {
  const page = await get('/');
  assert.equal(page.headers.get('X-Frame-Options'), 'SAMEORIGIN');
  assert.match(page.headers.get('Content-Security-Policy')!, /frame-ancestors 'self'/);
  const { headers } = await get('/media/product-101.svg');
  assert.equal(headers.get('X-Content-Type-Options'), 'nosniff');
  assert.equal(headers.get('Cross-Origin-Resource-Policy'), 'cross-origin');
});
