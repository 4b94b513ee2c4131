import { expect, knowTheShop, test } from './fixture.ts';

test('a product gets another type and an add-on, and keeps its tags', async ({ page, server }) => {
  await server.change('Product', '631', { tags: ['1', '2'] });
  await knowTheShop(page);
  await page.goto('/test/records/Product/631');

  const type = page.getByRole('combobox', { name: 'Type', exact: true });
  await type.click();
  await type.pressSequentially('adic');
  const list = page.getByRole('listbox');
  await expect(list.getByRole('option')).toHaveText(['Adicional']);
  await page.keyboard.press('Escape');
  await expect(list).toHaveCount(0);
  await type.pressSequentially('adic');
  await page.keyboard.press('Enter');

  const addons = page.getByRole('group', { name: 'Product Addons' });
  await expect(addons.getByRole('checkbox', { checked: true })).toHaveCount(1);
  await addons.getByRole('searchbox').fill('vela');
  await page.keyboard.press('Enter');
  await expect(addons.getByRole('checkbox')).toHaveCount(1);
  await addons.getByLabel('Vela de Aniversário').check();
  await addons.getByRole('button', { name: 'Limpar' }).click();
  await expect(addons.getByRole('checkbox', { checked: true })).toHaveCount(2);
  await page.getByRole('button', { name: 'Save', exact: true }).click();

  await expect.poll(() => server.requests('PATCH', 'store/product/631')).toHaveLength(1);
  const [product] = await server.records('Product', { id: '631' });
  expect(product).toMatchObject({ product_type: '2', addons: ['4', '1'], tags: ['1', '2'] });
});
