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
