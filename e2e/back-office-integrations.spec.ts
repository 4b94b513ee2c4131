/*
 * Opens a Voalle integration under the Flex address while its departments cannot be read, saves
 * one field, and checks both the request and the stored record.
 */
import { expect, knowTheShop, test } from './fixture.ts';

test('an ERP opened from the list of another kind stays its own, also while its departments cannot be read', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  const [before] = await server.records('Integration', { subtype: 'Voalle' });
  await server.fault({ path: 'integrator/issue_department', status: 500, times: 99 });
  await page.goto('/test/records/Flex');
  await page.locator(`a[href="/test/records/Flex/${before!.id}"]`).click();

  const departments = page.locator('qov-form-ngselect', { hasText: 'Processo para atendimentos' });
  await expect(departments.filter({ hasText: 'Erro e/ou Inexistente' })).toHaveCount(3);
  await expect(page.getByText('Flex - Configurações')).toHaveCount(0);
  await page.getByLabel('Syndata').fill('novo');
  await page.getByRole('button', { name: 'Save & Continue' }).click();

  const path = `integrator/integration/${before!.id}`;
  await expect.poll(() => server.requests('PATCH', path)).toMatchObject([{ status: 200 }]);
  const [{ body } = {}] = await server.requests('PATCH', path);
  // The type must come from the record, not from the address. Sending just the edited attribute
  // keeps the unreadable departments from being overwritten.
  expect(body).toHaveProperty('data.type', 'Voalle');
  expect(body).toHaveProperty('data.attributes', { syndata: 'novo' });
  const [after] = await server.records('Integration', { id: before!.id });
  // The time of the update is taken from the new record, since saving may alter it; everything
  // else must equal the old one.
  expect(after).toEqual({ ...before, syndata: 'novo', updated: after!.updated });
});
