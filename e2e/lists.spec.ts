import { expect, test } from './fixture.ts';

test('a list shows bones, says why it failed, goes on page by page and keeps what it has', async ({
  page,
  server,
}) => {
  await server.fault({ path: 'store/product', status: 500, times: 1 });
  await page.goto('/test/list');
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  const rows = page.getByRole('listitem');
  await expect(rows.first()).toBeVisible();

  await server.fault({ path: 'store/product', status: 500, times: 1 });
  await rows.last().scrollIntoViewIfNeeded();
  await expect(page.getByRole('alert')).toBeVisible();
  const before = await rows.count();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect.poll(() => rows.count()).toBeGreaterThan(before);
});

test('an empty list says so only after an answer', async ({ page, server }) => {
  await server.fault({ path: 'store/product', delay: 1000, status: 200, body: { data: [] } });
  await page.goto('/test/list');
  await expect(page.getByRole('status')).toContainText('Carregando');
  await expect(page.getByText('Nenhum produto encontrado')).toBeHidden();
  await expect(page.getByText('Nenhum produto encontrado')).toBeVisible();
});
