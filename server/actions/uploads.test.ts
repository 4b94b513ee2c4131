import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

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
  assert.match(served.headers.get('Cache-Control')!, /private/);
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
    const rita = await new Visitor().as('rita');
    assert.equal((await rita.post('media/', form)).status, 400);
    assert.deepEqual((await rita.get('/test/records/Media?file=foto1.png')).body, []);
  });
}

test('a visitor attaches a file that only superusers read, and nobody else deletes once it was sent', async () => {
  const visitor = new Visitor();
  const ana = await visitor.as('ana');
  const staff = await visitor.as('rita');
  assert.equal((await visitor.post('media/', chunk(PNG, 1, { total_chunks: '1' }))).status, 401);

  const attach = async (who: Visitor) => {
    const first = await who.post('media/', chunk(PNG.subarray(0, 3000), 1, { is_secure: 'true' }));
    const path = `media/${first.body.data.id}/`;
    const { status, body } = await who.patch(path, chunk(PNG.subarray(3000), 2));
    assert.equal(status, 200);
    return { path, url: body.data.attributes.file_url as string };
  };
  const [kept, dropped, own] = [await attach(visitor), await attach(visitor), await attach(ana)];
  assert.match(kept.path, /[\w-]{36}/);
  assert.equal((await visitor.delete(dropped.path)).status, 204);
  assert.equal((await visitor.fetch('GET', dropped.url)).status, 404);
  for (const { who, status } of [
    { who: visitor, status: 401 },
    { who: ana, status: 404 },
    { who: staff, status: 200 },
  ]) {
    assert.equal((await who.get(kept.path)).status, status);
  }

  const data = { fotos: [kept, own].map(({ url }) => `<a href="${url}">foto1.png</a><br>`).join('') };
  await visitor.post('cms/form-submit/', document('FormSubmitted', { data }, { form: ['Form', '1'] }));
  assert.equal((await visitor.delete(kept.path)).status, 403);
  assert.equal((await ana.delete(own.path)).status, 403);
  assert.equal((await staff.delete(kept.path)).status, 204);
});

test("a bank's certificate and key are sent and listed by superusers alone, and downloaded by nobody", async () => {
  const visitor = new Visitor();
  const [rita, carlos, ana] = [await visitor.as('rita'), await visitor.as('carlos'), await visitor.as('ana')];
  const text = Buffer.from('-----BEGIN PRIVATE KEY-----');
  for (const extension of ['crt', 'key']) {
    const more = { total_chunks: '1', bytes: String(text.length), extension, is_secure: 'true' };
    assert.equal((await ana.post('media/', chunk(text, 1, more))).status, 400);
    const { status, body } = await rita.post('media/', chunk(text, 1, more));
    assert.equal(status, 201);
    const { id, attributes } = body.data;
    const list = `media/?is_secure=true&extension=${extension}`;
    assert.deepEqual(
      (await rita.get(list)).body.data.map((file: { id: string }) => file.id),
      [id],
    );
    for (const { who, statuses } of [
      { who: visitor, statuses: [401, 401, 404] },
      { who: ana, statuses: [403, 404, 404] },
      { who: carlos, statuses: [403, 404, 404] },
      { who: rita, statuses: [200, 200, 404] },
    ]) {
      const answers = [
        await who.get(list),
        await who.get(`media/${id}/`),
        await who.fetch('GET', attributes.file_url),
      ];
      assert.deepEqual(
        answers.map((answer) => answer.status),
        statuses,
      );
    }
  }
});

test('the pictures of a new product join it with its first save, and the first one stands for it', async () => {
  const staff = await new Visitor().as('rita');
  const upload = async (position: number) => {
    const more = { total_chunks: '1', position: String(position), product: '{"type":"Product","id":null}' };
    const { status, body } = await staff.post('store/product-images/', chunk(PNG, 1, more));
    assert.equal(status, 201);
    return body.data as { id: string; attributes: { file_url: string } };
  };
  const [late, early] = [await upload(2), await upload(1)];
  const images = { data: [late, early].map(({ id }) => ({ type: 'ProductMedia', id })) };
  const made = document('Product', { name: 'Pão de mel' });
  Object.assign(made.data.relationships, { images });
  const { id } = (await staff.post('store/product/', made)).body.data;

  const read = async () => (await staff.get(`store/product/${id}/?include=images`)).body.data;
  const product = await read();
  assert.deepEqual(
    product.relationships.images.data.map((image: { id: string }) => image.id),
    [early.id, late.id],
  );
  assert.equal(product.attributes.first_image, early.attributes.file_url);

  const cleared = document('Product', {});
  Object.assign(cleared.data.relationships, { images: { data: [] } });
  await staff.patch(`store/product/${id}/`, cleared);
  assert.equal((await read()).relationships.images.data.length, 2);
  for (const picture of [early, late]) await staff.delete(`store/product-images/${picture.id}/`);
  assert.equal((await read()).attributes.has_image, false);
});
