import { expect, knowTheShop, test } from './fixture.ts';

const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: PIXEL });

test('a new product shows its pictures in the order that staff gave them before the first save', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/Product/new');
  await page.getByRole('combobox', { name: 'Type', exact: true }).click();
  await page.getByRole('option', { name: 'Mercadoria' }).click();
  await page.getByLabel('SKU').fill('pao-de-mel');
  await page.getByLabel('Name', { exact: true }).fill('Pão de mel');
  await page.getByLabel('Visibility').selectOption('all');
  await page.getByLabel('List', { exact: true }).fill('10');
  const pictures = page.locator('qov-form-media');
  const cards = pictures.locator('qov-form-file-card').getByRole('listitem');
  await pictures.locator('input').setInputFiles(['um.png', 'dois.png', 'tres.png'].map(photo));
  await expect(cards).toHaveCount(3);
  await expect(pictures.getByRole('img', { name: 'Uploaded' })).toHaveCount(3);
  for (const place of [2, 1]) await cards.nth(place).getByLabel('Mover para a esquerda').click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();

  const product = async () => (await server.records('Product', { name: 'Pão de mel' }))[0];
  await expect.poll(product).toBeTruthy();
  const { id } = (await product())!;
  const names = async () => {
    const images = await server.records('ProductMedia', { product: id });
    return images
      .sort((one, other) => Number(one['position']) - Number(other['position']))
      .map(({ file }) => file);
  };
  await expect.poll(names).toEqual(['tres.png', 'um.png', 'dois.png']);
});

test('a picture that is sent later goes behind the last one, however far that is', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const [first] = await server.records('ProductMedia', { product: '101' });
  await server.change('ProductMedia', first!.id, { position: 9 });
  await page.goto('/test/records/Product/101');
  const cards = page.locator('qov-form-media qov-form-file-card').getByRole('listitem');
  await expect(cards).toHaveCount(2);
  await page.locator('qov-form-media input').setInputFiles(photo('nova.png'));
  await expect(cards).toHaveCount(3);
  const [added] = await server.records('ProductMedia', { product: '101', file: 'nova.png' });
  expect(added!['position']).toBeGreaterThan(9);
});

test('a picture that was deleted elsewhere leaves the list, and the others are put in order', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const lost = await server.create('ProductMedia', { product: '101', position: 2, file_url: '/a.png' });
  await page.goto('/test/records/Product/101');
  const cards = page.locator('qov-form-media qov-form-file-card').getByRole('listitem');
  await expect(cards).toHaveCount(3);
  await page.request.delete(`/test/records/ProductMedia/${lost.id}`);
  const before = await server.records('ProductMedia', { product: '101' });
  await cards.nth(0).getByLabel('Mover para a direita').click();
  await cards.nth(1).getByLabel('Mover para a direita').click();
  await expect(cards).toHaveCount(2);
  const after = await server.records('ProductMedia', { product: '101' });
  expect(after.map(({ id, position }) => [id, position])).toEqual([
    [before[0]!.id, 2],
    [before[1]!.id, 0],
  ]);
  await expect(page.getByText('Não foi possível')).toHaveCount(0);
});

test("a category's icon is picked from the library, and gone once it was taken away", async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/ProductCategory/1');
  const icon = page.getByRole('group', { name: 'Icone da Category' });
  const save = page.getByRole('button', { name: 'Save & Continue' });
  const stored = async () => (await server.records('ProductCategory', { id: '1' }))[0]!['icon'];
  const before = await stored();

  await icon.getByRole('button', { name: /^Selecionar imagem/ }).click();
  const library = page.getByRole('dialog');
  const choice = library.locator('qov-form-file-card').getByRole('button').nth(1);
  const name = await choice.getAttribute('aria-label');
  await choice.click();
  await expect(library).toHaveCount(0);
  await save.click();
  await expect.poll(stored).not.toBe(before);
  const [picked] = await server.records('Media', { id: String(await stored()) });
  expect([picked!['alt'], picked!['file']]).toContain(name);

  await icon.getByRole('button', { name: 'Remover imagem atual' }).click();
  await save.click();
  await expect.poll(stored).toBeNull();
  // Only the first of two saves could know of the old picture.
  await page.getByLabel('Name', { exact: true }).first().fill('Frutas');
  await save.click();
  await expect
    .poll(async () => (await server.records('ProductCategory', { id: '1' }))[0]!['name'])
    .toBe('Frutas');
  expect(await stored()).toBeNull();
});
