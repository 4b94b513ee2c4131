/*
 * Takes the table of streets in the form of City 1 through one keyboard session: sorting, paging,
 * searching, then deleting, renaming and adding a row, and saving. The steps share one open form,
 * so each builds on the rows, focus and search text that the one before left. After a reload the
 * same table is searched again, to show what was stored.
 */
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { saved } from './saves.ts';

test('a long table is sorted, searched and changed by keyboard, and stored as it was left', async ({
  page,
  server,
}) => {
  // With the two of the demo shop, 47 streets.
  for (let number = 1; number <= 45; number++) {
    // Streets 41 to 45 are the five that a search for Luís finds. Short names count down, from R
    // 98 for street 1 to R 54 for street 45, so the two columns sort differently.
    const name = `Rua ${number} ${number > 40 ? 'São Luís' : 'Centro'}`;
    await server.create('Street', { city: '1', name, short_name: `R ${99 - number}` });
  }
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
  await page.goto('/test/records/City/1');
  const streets = page.locator('details', { hasText: 'Ruas' });
  const rows = streets.locator('tbody').getByRole('row');
  const button = (name: string) => streets.getByRole('button', { name, exact: true });
  const rowWindow = page.getByRole('dialog');

  // The order matters: the first press on a heading sorts upwards, the second downwards. Numbers
  // sort by value, so Rua 2 follows Rua 1, not Rua 10.
  for (const { heading, direction, first } of [
    { heading: 'Name', direction: 'ascending', first: ['Avenida Francisco Glicério', 'Rua 1', 'Rua 2'] },
    { heading: 'Name', direction: 'descending', first: ['Rua Barão de Jaguara', 'Rua 45', 'Rua 44'] },
    { heading: 'Short Name', direction: 'ascending', first: ['Av. F. Glicério', 'R 54', 'R 55'] },
    { heading: 'Short Name', direction: 'descending', first: ['R. B. Jaguara', 'R 98', 'R 97'] },
  ]) {
    await button(heading).press('Enter');
    await expect(streets.getByRole('columnheader', { name: heading, exact: true })).toHaveAttribute(
      'aria-sort',
      direction,
    );
    for (const [at, text] of first.entries()) await expect(rows.nth(at)).toContainText(text);
  }
  await button('Próxima página').focus();
  // The third Enter finds no further page; the button must stay in place and keep the focus.
  for (const page of ['2 / 3', '3 / 3', '3 / 3']) {
    await streets.page().keyboard.press('Enter');
    await expect(streets.getByRole('status')).toHaveText(page);
  }
  // Pages hold 20 rows: 47 - 40 = 7.
  await expect(rows).toHaveCount(7);
  await expect(button('Próxima página')).toBeFocused();

  const search = streets.getByRole('searchbox', { name: 'Buscar em Ruas' });
  // Case, accents and word order do not count.
  await search.fill('LUIS rua');
  await expect(rows).toHaveCount(5);
  await rows.filter({ hasText: 'Rua 41' }).getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(rows).toHaveCount(4);
  await rows.filter({ hasText: 'Rua 42' }).getByRole('button', { name: 'Edit' }).press('Enter');
  await rowWindow.getByLabel('Name', { exact: true }).fill('Travessa 42');
  await page.keyboard.press('Control+s');
  await expect(rowWindow).toHaveCount(0);
  // It keeps its place until the next search.
  await expect(rows.filter({ hasText: 'Travessa 42' }).getByRole('button', { name: 'Edit' })).toBeFocused();
  await button('New').press('Enter');
  await rowWindow.getByLabel('Name', { exact: true }).fill('Praça Nova');
  await rowWindow.getByLabel('Short Name').fill('Pç. Nova');
  await page.keyboard.press('Control+s');
  await expect(rowWindow).toHaveCount(0);
  await expect(search).toHaveValue('');
  await expect(rows.first()).toContainText('Praça Nova');
  await page.keyboard.press('Control+s');
  await saved(page);

  await page.reload();
  for (const { text, found } of [
    { text: 'praca', found: 1 },
    { text: '42 travessa', found: 1 },
    { text: 'luis', found: 3 },
  ]) {
    // Of the five, 41 was deleted and 42 renamed, which leaves 43 to 45 for the last search.
    await search.fill(text);
    await expect(rows.getByRole('button', { name: 'Edit' })).toHaveCount(found);
  }
  // 45 created and two seeded, less one deleted, plus one added.
  expect(await server.records('Street', { city: '1' })).toHaveLength(47);
});
