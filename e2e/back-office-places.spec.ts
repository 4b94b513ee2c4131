/*
 * Enters a city with its streets and ranges in nested windows, and a map for a source of coverage,
 * then compares the server's records and requests with what was entered. The windows are saved
 * from the innermost outwards, and the page's own save button comes last. Waiting for windows to
 * close and for saved() keeps the steps in order, since several checks read the server once,
 * without polling.
 */
import { expect, knowTheShop, test } from './fixture.ts';
import { saved } from './saves.ts';

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
});

test('a new city is saved with its postal codes, and its street with two ranges of numbers, each once', async ({
  page,
  server,
}) => {
  await page.goto('/test/records/City/new');
  await page.getByLabel('Nome', { exact: true }).fill('Itatiba');
  await page.getByLabel('Name Resumido').fill('itatiba');

  // More than one section has a table with a New button, so the section's title picks the right
  // one.
  const table = (title: string) => page.locator('details', { hasText: title }).getByRole('table');
  await table('Zonas de CEP').getByRole('button', { name: 'New' }).click();
  const range = page.getByRole('dialog');
  await range.getByLabel('Start').fill('13250-000');
  await range.getByLabel('End').fill('13259-999');
  await range.getByRole('button', { name: 'Save' }).click();
  await expect(range).toHaveCount(0);

  await table('Ruas').getByRole('button', { name: 'New' }).click();
  // A range of numbers opens in a second window above this one. Locators are evaluated anew at
  // each use, so without first() this one would then match both.
  const street = page.getByRole('dialog').first();
  await street.getByLabel('Name', { exact: true }).fill('Rua Francisco Glicério');
  await street.getByLabel('Short Name').fill('R. F. Glicério');
  for (const [start, end] of [
    ['1', '99'],
    ['200', '350'],
  ] as const) {
    await street.getByRole('button', { name: 'New' }).click();
    const numbers = page.getByRole('dialog').nth(1);
    await numbers.getByLabel('Start').fill(start);
    await numbers.getByLabel('End').fill(end);
    await numbers.getByRole('button', { name: 'Save' }).click();
    // One window left means that the range's window is gone and the street's is on top again,
    // ready for the next range.
    await expect(page.getByRole('dialog')).toHaveCount(1);
  }
  await street.getByRole('button', { name: 'Save' }).click();
  await expect(street).toHaveCount(0);

  const stored = async () => {
    const [city] = await server.records('City', { name: 'Itatiba' });
    const [way] = await server.records('Street', { name: 'Rua Francisco Glicério', city: city?.id ?? '' });
    const codes = await server.records('PostalCodeRange', { city: city?.id ?? '' });
    const numbers = await server.records('NumberRange', { street: way?.id ?? '' });
    // Sorted as text, '1 99' comes before '13250-000 13259-999', because a space sorts before '3',
    // and '200 350' comes last.
    return [...codes, ...numbers].map(({ start, end }) => `${start} ${end}`).sort();
  };
  const five = ['1 99', '13250-000 13259-999', '200 350'];
  const save = page.getByRole('button', { name: 'Save & Continue' });
  await save.click();
  await saved(page);
  expect(await stored()).toEqual(five);
  await save.click();
  await saved(page, 2);
  expect(await server.requests('PATCH', /^provider\/city/)).toHaveLength(1);
  // Saving must be over before the requests are counted, or a late POST would be missed.
  await expect(save).toBeEnabled();
  // One city, one street, one range of postal codes and two of numbers make five. A second save
  // that created them again would raise the count.
  expect(await server.requests('POST', /^provider/)).toHaveLength(5);
  expect(await stored()).toEqual(five);
});

test('a street of a city gets one more range of numbers and keeps the others', async ({ page, server }) => {
  await page.goto('/test/records/City/1');
  await page
    .getByRole('row', { name: 'Avenida Francisco Glicério' })
    .getByRole('button', { name: 'Edit' })
    .click();
  const street = page.getByRole('dialog').first();
  // The street's present ranges must have arrived before one is added, as the test is about
  // keeping them.
  await expect(street.getByRole('row', { name: '1500' })).toBeVisible();
  await street.getByRole('button', { name: 'New' }).click();
  const numbers = page.getByRole('dialog').nth(1);
  await numbers.getByLabel('Start').fill('2000');
  await numbers.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await street.getByRole('button', { name: 'Save' }).click();
  await expect(street).toHaveCount(0);
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  await saved(page);
  expect(await server.requests('PATCH', 'provider/city/1')).toHaveLength(1);
  const stored = await server.records('NumberRange', { street: '1' });
  expect(stored.map(({ start }) => start)).toEqual(['1', '1500', '2000']);
});

test('a map goes into the media library, from there to a source of coverage, and away again', async ({
  page,
  server,
}) => {
  await page.goto('/test/back-office/media');
  await expect(page.locator('qov-form-file-card').getByRole('listitem')).toHaveCount(10);
  const file = { name: 'vinhedo.kmz', mimeType: '', buffer: Buffer.from('PK\x03\x04 and its areas') };
  await page.locator('input[type=file]').first().setInputFiles(file);
  await expect(page.getByRole('img', { name: 'Uploaded' })).toBeVisible();
  await page.goto('/test/records/Kmz/4');
  const save = page.getByRole('button', { name: 'Save & Continue' });
  // The form's address says Kmz, while the server keeps the record under Coverage.
  const map = async () => (await server.records('Coverage', { id: '4' }))[0]!.kmz_file;
  await page.getByRole('button', { name: 'Selecionar imagem' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'vinhedo.kmz' }).click();
  await save.click();
  const [{ id } = {}] = await server.records('Media', { file: 'vinhedo.kmz' });
  await saved(page);
  // The source refers to the map by the id of its media record, not by the file's name.
  expect(await map()).toBe(id);
  await page.getByRole('button', { name: 'Remover imagem atual' }).click();
  await save.click();
  await expect.poll(map).toBeNull();
});
