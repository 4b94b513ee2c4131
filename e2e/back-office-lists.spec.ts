import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
});

test('a list shows what has been changed and deleted on the pages of its records', async ({ page }) => {
  await page.goto('/test/records/ProductTag');
  const list = page.locator('qov-records-page');
  const rows = list.getByRole('listitem');
  await expect(rows).toHaveCount(10);
  await rows.first().getByRole('link').click();
  await page.getByRole('textbox', { name: 'Value' }).fill('Novidade');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(rows.first()).toContainText('Novidade');

  await rows.first().getByRole('link').click();
  await page.getByRole('button', { name: 'Excluir', exact: true }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Excluir' }).click();
  await expect(rows).toHaveCount(9);
  await expect(list).not.toContainText('Novidade');
});

test('a list draws pictures, leads to files, and calls no record by markup', async ({ page, server }) => {
  await page.goto('/test/records/Channel');
  const channel = page.getByRole('listitem').first();
  await expect(channel.getByRole('img', { name: 'logo' })).toBeVisible();
  await expect(channel.getByRole('link')).toHaveText('Goiaba Esportes');

  await server.create('Report', { type: 'lead_report', result: '<a href="/media/logo.svg">Baixar</a>' });
  await page.goto('/test/records/Report');
  await page.getByRole('link', { name: 'Baixar' }).click();
  await expect(page).toHaveURL('/media/logo.svg');
});

test('staff without the right to records are told so', async ({ page, server }) => {
  await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  for (const address of ['Integration', 'Integration/1']) {
    await page.goto(`/test/records/${address}`);
    await expect(page.getByText('Você não tem permissão')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Recarregar' })).toHaveCount(0);
  }
});

test('settings can be changed, but neither added nor deleted', async ({ page }) => {
  await page.goto('/test/records/CoreConfig');
  const settings = page.getByRole('link', { name: 'store_manager_config' });
  await expect(settings).toBeVisible();
  await expect(page.getByRole('link', { name: 'Novo' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: /^Excluir/ })).toHaveCount(0);
  await settings.click();
  await expect(page.getByRole('button', { name: 'Save', exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Excluir' })).toHaveCount(0);
});
