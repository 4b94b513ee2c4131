/*
 * Checks two kinds of kiosk records in the back office: payments, which can be searched and sorted
 * but not edited, and units, whose e-mail template can be cleared. The second test follows the
 * change from the form through the PATCH request to the stored record.
 */
import { expect, knowTheShop, test } from './fixture.ts';

test('what kiosks have noted is searched, sorted and looked at, but not changed', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/AtmPayments');
  const rows = page.getByRole('listitem');
  const kiosks = rows.getByRole('link');
  await expect(kiosks).toHaveText(['totem-campinas-01', 'totem-valinhos-01']);
  await page.getByLabel('Ordem').selectOption('Totem UUID, decrescente');
  await expect(kiosks).toHaveText(['totem-valinhos-01', 'totem-campinas-01']);
  await page.getByText('Filtros').click();
  await expect(page.getByLabel('Tipo do pagamento')).toContainText('Escolha...');
  await page.getByLabel('Tipo do pagamento').selectOption('PIX');
  await expect(kiosks).toHaveText(['totem-campinas-01']);
  // The PIX filter has left only the Campinas kiosk, so searching for the other one matches
  // nothing. Showing all must drop both the filter and the search to bring back two rows.
  await page.getByLabel('Buscar').fill('valinhos');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Mostrar todos' }).click();
  await expect(kiosks).toHaveCount(2);

  await expect(page.getByRole('link', { name: 'Novo' })).toHaveCount(0);
  await expect(rows.getByRole('button')).toHaveCount(0);
  await kiosks.first().click();
  // Waits for the form, because the missing buttons below would also be missing on a page not yet
  // drawn.
  await expect(page.getByLabel('Valor', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: /Save|Excluir/ })).toHaveCount(0);
});

test("a kiosk's e-mail template is removed for good, and its reseller stays", async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/AtmUnit/1');
  const box = (label: string) => page.locator('qov-form-ngselect', { hasText: label });
  const template = box('Template de E-mail');
  await expect(template).toContainText('totem-fatura (ID: 4)');
  await expect(box('Revendedor')).toContainText('Marina Duarte [ID: 1]');
  await template.locator('.ng-clear-wrapper').click();
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  // Waits for the answer before reloading, which could otherwise cut the save off.
  await expect.poll(() => server.requests('PATCH', 'atm/unit/1')).toMatchObject([{ status: 200 }]);

  await page.reload();
  await expect(box('Revendedor')).toContainText('Marina Duarte [ID: 1]');
  await expect(template).toContainText('Select Option');
  // The cleared field has to be stored as null, with the untouched reseller still at 1.
  expect(await server.records('AtmUnit', { id: '1' })).toMatchObject([
    { share_email_template: null, totem_reseller: '1' },
  ]);
});
