import { expect, knowTheShop, test } from './fixture.ts';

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
  await expect.poll(() => server.requests('PATCH', 'atm/unit/1')).toHaveLength(1);

  await page.reload();
  await expect(box('Revendedor')).toContainText('Marina Duarte [ID: 1]');
  await expect(template).toContainText('Select Option');
  expect(await server.records('AtmUnit', { id: '1' })).toMatchObject([
    { share_email_template: null, totem_reseller: '1' },
  ]);
});
