/*
 * Opens back-office records of many kinds, saves them unchanged and checks that the server's copy
 * stays equal, then tests a save of which one part is refused. The server's own tables of types
 * drive the loop, so a kind added to one of them is tested as soon as it has a record. The path
 * for a kind goes from the list to the record, to the save button, to the PATCH that the server
 * received and back to the stored record.
 */
import { ERP_TYPES } from '../server/types/back-office/erp.ts';
import { INTEGRATOR_TYPES } from '../server/types/back-office/integrator.ts';
import { PROVIDER_TYPES } from '../server/types/back-office/provider.ts';
import { SERVICE_TYPES } from '../server/types/back-office/services.ts';
import { ORDER_TYPES } from '../server/types/orders.ts';
import type { TypeInfo } from '../server/world.ts';
import { expect, knowTheShop, test } from './fixture.ts';

const GROUPS: Record<string, Record<string, TypeInfo>> = {
  integrations: { ...INTEGRATOR_TYPES, IntegrationPix: ORDER_TYPES.IntegrationPix },
  'ERP lists': ERP_TYPES,
  'places and offers': PROVIDER_TYPES,
  services: SERVICE_TYPES,
};

/** Kinds of records whose forms have no fields to fill in. */
const WITHOUT_FIELDS = ['Consultation', 'Debt', 'FraudConsultation'];

for (const [group, types] of Object.entries(GROUPS)) {
  test(`${group}: records of each kind open, and saved as they are stay as they are`, async ({
    page,
    server,
  }) => {
    // Triples the timeout, since one test walks through a whole group.
    test.slow();
    await server.signIn(page, 'rita@example.org', 'mercado');
    await knowTheShop(page);
    await page.goto('/test/list');
    await expect(page.getByRole('heading', { name: 'Produtos' })).toBeVisible();
    for (const [type, info] of Object.entries(types)) {
      // A later entry of a Map replaces an earlier one with the same key. With the records
      // reversed, the first one of a kind is written last and is the one that stays.
      const records = (await server.records(type)).reverse();
      // The first of each kind stands on the list's first page.
      const kinds = new Map(records.map((record) => [String(record.subtype ?? type), record]));
      for (const [kind, before] of kinds) {
        await test.step(kind, async () => {
          // Navigates without a reload, which would take most of the time.
          await page.evaluate((address) => {
            // pushState changes the address without firing an event, so popstate is sent by hand
            // to make the router look at it.
            history.pushState(null, '', address);
            dispatchEvent(new PopStateEvent('popstate'));
          }, `/test/records/${kind}`);
          await page.locator(`a[href="/test/records/${kind}/${before.id}"]`).click();
          const opened = page.locator('qov-record-page', {
            has: page.getByRole('heading', { name: kind, exact: true }),
          });
          const save = opened.getByRole('button', { name: 'Save & Continue' });
          if (info.isReadOnly || WITHOUT_FIELDS.includes(kind)) {
            await expect(opened.locator('.card').first()).toBeVisible();
            await expect(save).toHaveCount(0);
            // Leaves just this step; the loop goes on with the next kind.
            return;
          }
          await save.click();
          const path = `${info.endpoint}/${before.id}`;
          await expect.poll(() => server.requests('PATCH', path)).toMatchObject([{ status: 200 }]);
          const [sent] = await server.requests('PATCH', path);
          expect(sent!.body).toMatchObject({ data: { type: kind, attributes: {} } });
          const [after] = await server.records(type, { id: before.id });
          // A save may change the time of the update, so that field is levelled out. The rest must
          // equal the record as it was read before the form was opened.
          expect({ ...after, updated: before.updated }).toEqual(before);
        });
      }
    }
  });
}

test('an ERP gets two bill identifiers, and keeps each once after the second was refused', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/Flex/1');
  const table = page.locator('details', { hasText: 'Métodos Pix' }).getByRole('table');
  for (const identifier of ['BOLETO-A', 'BOLETO-B']) {
    await table.getByRole('button', { name: 'New' }).click();
    const window = page.getByRole('dialog');
    await window.getByLabel('Identificador no Boleto').fill(identifier);
    await window.getByRole('combobox', { name: 'Metodo de Pagamento' }).click();
    await page.getByRole('option', { name: 'Dinheiro' }).click();
    await window.getByRole('button', { name: 'Save' }).click();
    await expect(window).toHaveCount(0);
  }
  const refusal = { errors: [{ status: '400', detail: 'Identificador em uso' }] };
  // The two faults are meant for one request each: the first POST is merely slowed down, the
  // second is refused.
  await server.fault({ method: 'POST', path: 'integrator/integration_pix', delay: 300 });
  await server.fault({ method: 'POST', path: 'integrator/integration_pix', status: 400, body: refusal });
  const save = page.getByRole('button', { name: 'Save & Continue' });
  await save.click();
  await expect(page.getByRole('alertdialog')).toContainText('Identificador em uso');
  await page.getByRole('alertdialog').getByRole('button').click();
  // The first identifier is stored by now, so this save must send just the refused one; posting
  // both would leave BOLETO-A twice.
  await save.click();
  const kept = async () =>
    (await server.records('IntegrationPixMethod', { integration: '1' })).map(
      ({ identifier, payment_method }) => `${identifier} ${payment_method}`,
    );
  // One method was there before, BOLETO-MATRIZ, so the two new ones make three.
  await expect.poll(kept).toHaveLength(3);
  expect((await kept()).sort()).toEqual(['BOLETO-A 3', 'BOLETO-B 3', 'BOLETO-MATRIZ 1']);
});
