import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Visitor } from '../test-client.ts';

const PNG = Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), Buffer.alloc(5000, 7)]);

function chunk(bytes: Buffer, number: number, more: Record<string, string> = {}): FormData {
  const form = new FormData();
  form.set('file', new File([new Uint8Array(bytes)], '../foto (1).png'));
  const fields = {
    total_chunks: '2',
    current_chunk: String(number),
    bytes: String(PNG.length),
    extension: 'png',
  };
  for (const [name, value] of Object.entries({ ...fields, ...more })) form.set(name, value);
  return form;
}

test('joins the chunks of a file and serves it until it is deleted', async () => {
  const ana = await new Visitor().as('ana');
  const first = await ana.post('media/', chunk(PNG.subarray(0, 3000), 1, { is_secure: 'true' }));
  assert.equal(first.status, 201);
  const path = `media/${first.body.data.id}/`;
  await ana.patch(path, chunk(PNG.subarray(3000), 2));
  // Sent once more, as by a phone that lost the answer.
  const last = await ana.patch(path, chunk(PNG.subarray(3000), 2));

  const { file_url, is_secure } = last.body.data.attributes;
  assert.equal(is_secure, true);
  const { pathname } = new URL(file_url);
  const served = await ana.fetch('GET', pathname);
  assert.equal(served.headers.get('Content-Type'), 'image/png');
  assert.deepEqual(Buffer.from(await served.arrayBuffer()), PNG);

  assert.equal((await ana.delete(path)).status, 204);
  assert.equal((await ana.fetch('GET', pathname)).status, 404);
});

for (const [what, form] of [
  ['a page that calls itself a picture', chunk(Buffer.from('<script>'), 1)],
  ['a kind of file that could run', chunk(PNG, 1, { extension: 'svg' })],
  ['more bytes than announced', chunk(PNG, 1, { bytes: '10' })],
  ['a file that is too large', chunk(PNG, 1, { bytes: '99999999' })],
] as const) {
  test(`refuses ${what} and keeps nothing`, async () => {
    const ana = await new Visitor().as('ana');
    assert.equal((await ana.post('media/', form)).status, 400);
    assert.equal((await ana.get('media/')).body.data.length, 0);
  });
}
