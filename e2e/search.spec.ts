import { expect, test } from './fixture.ts';
import { Phone } from './phone.ts';

test.beforeEach(async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  });
});

test('typing brings suggestions, and a search its products, whatever the accents', async ({ page }) => {
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  await expect(box).toBeFocused();
  await box.pressSequentially('lingui');
  await page.getByRole('link', { name: /^linguiça toscana/ }).click();
  await expect(box).toHaveValue(/^linguiça toscana/);
  await expect(page.getByText('1 Produto Encontrado')).toBeVisible();

  for (const text of ['linguica', 'LINGUIÇA']) {
    await box.click();
    await expect(page.getByRole('heading', { name: 'Buscas Recentes' })).toBeVisible();
    await box.fill(text);
    await box.press('Enter');
    await expect(page).toHaveURL(`/shopping/catalog?q=${encodeURIComponent(text)}`);
    await expect(page.getByText('1 Produto Encontrado')).toBeVisible();
  }
});

test('a slip of the thumb finds what was meant; what nobody sells is told below the chips', async ({
  page,
}) => {
  await page.goto('/shopping/catalog?q=bananna');
  await expect(page.getByText('Você quis dizer: banana')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Banana Nanica' })).toBeVisible();
  await expect(page.getByRole('searchbox')).toHaveValue('bananna');
  // The order keeps to the better text.
  await page.getByText('Ordenar Por').click();
  await page.getByText('Maior Preço').click();
  await expect(page.getByRole('listitem').first()).toContainText('Papinha');

  await page.getByRole('searchbox').fill('xyzwq');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.getByText('Nenhum Produto Encontrado')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Hortifruti' })).toBeVisible();
});

test('an answer that comes late or never does not stand for the shelf', async ({ page, server }) => {
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  await server.fault({ path: 'store/product/search', delay: 2000 });
  await box.fill('arroz');
  await box.press('Enter');
  await server.fault({ path: 'store/product/search', status: 500 });
  await box.fill('feijão');
  await box.press('Enter');
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect(page.getByRole('listitem').first()).toContainText('Feijão');
  await page.waitForTimeout(2000);
  await expect(page.getByRole('listitem').first()).toContainText('Feijão');
});
