/*
 * Fills in back-office forms in a browser and then checks what the server stored, not just what
 * the page shows. A click on save returns before the request has ended, so the tests poll the
 * server's records until the expected values are there. The user is signed in before a test opens
 * its first page.
 */
import { expect, knowTheShop, test } from './fixture.ts';

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
});

test('a reseller and a due date are linked to those of the ERP by their ids', async ({ page, server }) => {
  const choose = async (label: string, entry: string) => {
    await page.getByRole('combobox', { name: label }).click();
    await page.getByRole('option', { name: entry, exact: true }).click();
  };
  const save = () => page.getByRole('button', { name: 'Save & Continue' }).click();

  await page.goto('/test/records/Reseller/2');
  await choose('Revendedor ERP', 'Otávio Lima (ID: 701)');
  await choose('Funcionário responsável', 'Vendedor (ID: 702)');
  await save();
  // The option's label carries the number 701, but what is stored is the id of the linked record,
  // here '2'; the same goes for 702 and '3'.
  await expect
    .poll(async () => (await server.records('Reseller', { id: '2' }))[0])
    .toMatchObject({ internal_reseller_code: '2', staff: '3' });

  await page.goto('/test/records/DueDate/1');
  await expect(page.getByText('Dia 10 (ID: 700)')).toBeVisible();
  await choose('Vencimento ERP', 'Dia 25 (ID: 701)');
  await save();
  await expect
    .poll(async () => (await server.records('DueDate', { id: '1' }))[0])
    .toMatchObject({ internal_due_date_code: '2' });
});

test('a new prize has a discount unless it is none, and goes onto a wheel', async ({ page, server }) => {
  await page.goto('/test/records/Prize/new');
  await page.getByLabel('Nome', { exact: true }).fill('Frete grátis');
  await page.getByLabel('Texto da Roleta').fill('Frete grátis');
  const chance = page.getByLabel('Probabilidade');
  for (const wrong of ['12,5', '1234']) {
    await chance.clear();
    // Adds key by key to what the field holds, which is why it is cleared first. A comma and a
    // fourth digit must both make the value invalid.
    await chance.pressSequentially(wrong);
    await expect(chance).toHaveAccessibleDescription('Probabilidade inválido');
  }
  await chance.fill('12');

  const rule = page.getByRole('combobox', { name: 'Regra Base' });
  await rule.click();
  await page.getByRole('option', { name: 'R$ 15 na feira do mês' }).click();
  const isBlank = page.getByRole('switch', { name: 'Sem premio' });
  await isBlank.click();
  await expect(rule).toHaveCount(0);
  // Switching the blank prize off again must bring back the discount chosen before, without a new
  // choice.
  await isBlank.click();
  await expect(page.getByText('R$ 15 na feira do mês')).toBeVisible();
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  const prize = async () => (await server.records('Prize', { name: 'Frete grátis' }))[0];
  await expect.poll(prize).toMatchObject({ base_rule: '2', win_chance: '12' });

  await page.goto('/test/records/Wheel/2');
  await page.getByRole('checkbox', { name: 'Frete grátis' }).click();
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  const onWheel = async () => (await server.records('Wheel', { id: '2' }))[0]!.prize_list;
  // Prize '2' was not touched here, so it must stay, with the new one after it.
  await expect.poll(onWheel).toEqual(['2', (await prize())!.id]);
});
