/*
 * Drives the record forms and the tables inside them, and compares the page with what the test
 * server stored or was asked. New rows of such a table are filled in in a window; slotRules finds
 * one of these tables, and addSlotRule adds a row to it. To see what happens during a save, a test
 * has the server hold an answer with fault, acts on the page, and then calls release. The fault
 * has to be set before the save starts, and without the release the save would stay open.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, knowTheShop, test } from './fixture.ts';
import { saved } from './saves.ts';

/**
 * A locator searches anew at each use, so the one returned here stays usable while the table gains
 * and loses rows.
 */
const slotRules = (page: Page) => page.locator('details', { hasText: 'Horários' }).getByRole('table');

/**
 * Adds a row through the table's window and leaves it to the caller to save the form, which is
 * when new rows are sent. Times are typed as digits alone: 060000 becomes 06:00:00.
 */
async function addSlotRule(table: Locator, start: string, end: string): Promise<void> {
  await table.getByRole('button', { name: 'New' }).click();
  const window = table.page().getByRole('dialog');
  await window.getByLabel('Horário Inicial').pressSequentially(start);
  await window.getByLabel('Horário Final').pressSequentially(end);
  await window.getByLabel('Tempo de segurança').selectOption('1h 00');
  await window.getByLabel('Max. pedidos').fill('4');
  await window.getByLabel('Domingo').check();
  await window.getByRole('button', { name: 'Save' }).click();
  await expect(window).toHaveCount(0);
}

test('a product gets a type and an add-on, and keeps its tags', async ({ page, server }) => {
  // The type is emptied so that the test can pick one. The tags are set but not touched in the
  // form, to see that saving leaves them alone.
  await server.change('Product', '631', { product_type: null, tags: ['1', '2'] });
  await knowTheShop(page);
  await page.goto('/test/records/Product/631');

  const type = page.getByRole('combobox', { name: 'Type', exact: true });
  await type.click();
  await type.pressSequentially('merc');
  const list = page.getByRole('listbox');
  await expect(list.getByRole('option')).toHaveText(['Mercadoria']);
  await page.keyboard.press('Escape');
  await expect(list).toHaveCount(0);
  await type.pressSequentially('merc');
  await page.keyboard.press('Enter');

  const addons = page.getByRole('group', { name: 'Product Addons' });
  await expect(addons.getByRole('checkbox', { checked: true })).toHaveCount(1);
  await addons.getByRole('searchbox').fill('vela');
  // Enter in the search box must only filter. Were it to submit the form, the single PATCH
  // expected below would become two.
  await page.keyboard.press('Enter');
  await expect(addons.getByRole('checkbox')).toHaveCount(1);
  await addons.getByLabel('Vela de Aniversário').check();
  await addons.getByRole('button', { name: 'Limpar' }).click();
  // Two are checked once the filter is gone: the one from before, which the search had hidden, and
  // the new one.
  await expect(addons.getByRole('checkbox', { checked: true })).toHaveCount(2);
  await page.getByRole('button', { name: 'Save', exact: true }).click();

  await expect.poll(() => server.requests('PATCH', 'store/product/631')).toMatchObject([{ status: 200 }]);
  const [product] = await server.records('Product', { id: '631' });
  expect(product).toMatchObject({ product_type: '1', addons: ['4', '1'], tags: ['1', '2'] });
});

test('a shipping method holds exactly the slot rules that its table shows, also after a refusal', async ({
  page,
  server,
}) => {
  const seen = await server.records('BookingRules', { storecarriermanual: '11' });
  await knowTheShop(page);
  await page.goto('/test/records/ShippingMethod/11');
  const table = slotRules(page);
  // The text may be any part of the row's name, so start and end can be given together to tell
  // apart rows that start alike.
  const row = (start: string) => table.getByRole('row', { name: start });
  await expect(table.getByRole('row')).toHaveCount(1 + seen.length);

  await addSlotRule(table, '060000', '070000');
  await addSlotRule(table, '050000', '055900');
  // This row is changed before it was ever stored, so only the later end, 05:50:00, may reach the
  // server.
  await row('05:00:00').getByRole('button', { name: 'Edit' }).click();
  await page.getByRole('dialog').getByLabel('Horário Final').fill('055000');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await row(`${seen[0]!.time_start} ${seen[0]!.time_end}`).getByRole('button', { name: 'Delete' }).click();

  const isOn = page.getByLabel('Ativo');
  await isOn.uncheck();
  const refusal = { errors: [{ status: '400', detail: 'Horário ocupado' }] };
  // Only the first POST of a rule is refused. The shipping method itself is stored all the same,
  // as the check after the dialog shows, so the next save has to complete one that was half done.
  await server.fault({ method: 'POST', path: 'store/booking-rules', status: 400, times: 1, body: refusal });
  const stay = page.getByRole('button', { name: 'Save & Continue' });
  await stay.click();
  await expect(page.getByRole('alertdialog')).toContainText('Horário ocupado');
  await page.getByRole('alertdialog').getByRole('button').click();
  expect(await server.records('ShippingMethod', { id: '11' })).toMatchObject([{ enabled: false }]);
  await isOn.check();
  // Sorted, since the order of storing does not matter; a rule stored twice would still show up
  // twice.
  const rules = async () =>
    (await server.records('BookingRules', { storecarriermanual: '11' }))
      .map(({ time_start, time_end }) => `${time_start} ${time_end}`)
      .sort();
  const wanted = ['05:00:00 05:50:00', '06:00:00 07:00:00']
    .concat(seen.slice(1).map(({ time_start, time_end }) => `${time_start} ${time_end}`))
    .sort();
  // The refused save was the first.
  for (const save of [2, 3]) {
    // The first round completes the refused save. The second has nothing new to send and must
    // leave the same rules, so rows that are stored by now may not be posted again.
    await stay.click();
    await saved(page, save);
    expect(await rules()).toEqual(wanted);
    expect(await server.records('ShippingMethod', { id: '11' })).toMatchObject([{ enabled: true }]);
    await expect(stay).toBeEnabled();
  }
  await expect(table.getByRole('row')).toHaveCount(1 + wanted.length);

  // A stored row has a screen of its own.
  await row('05:00:00').getByRole('button', { name: 'Edit' }).click();
  const screen = page.locator('qov-record-page', {
    has: page.getByRole('heading', { name: 'BookingRules', exact: true }),
  });
  await screen.getByLabel('Horário Final').fill('053000');
  await screen.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(row('05:00:00 05:30:00')).toBeVisible();
});

test('the table of a form that is being saved opens no row, and keeps the focus', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/ShippingMethod/11');
  const button = (name: string) => slotRules(page).getByRole('button', { name }).first();
  const rowWindow = page.getByRole('dialog');
  await button('New').focus();
  // The held answer keeps the save running until release, so that the disabled buttons can be
  // looked at without a race.
  await server.fault({ method: 'PATCH', path: 'store/shipping-method/11', isHeld: true });
  await page.keyboard.press('Control+s');
  for (const name of ['New', 'Edit', 'Delete']) await expect(button(name)).toBeDisabled();
  // The focus is on a disabled button here. The press must neither open a window now nor be made
  // up for after the save.
  await page.keyboard.press('Enter');
  await server.release();
  await saved(page);
  await expect(rowWindow).toHaveCount(0);
  await expect(button('New')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(rowWindow).toBeVisible();
});

test('a new product keeps the attributes that its type defines', async ({ page }) => {
  await knowTheShop(page);
  await page.goto('/test/records/Product/new');
  await page.getByRole('combobox', { name: 'Type' }).click();
  await page.getByRole('option', { name: 'Mercadoria' }).click();
  await page.getByLabel('SKU').fill('Pizza 1');
  await page.getByLabel('Name', { exact: true }).fill('Pizza');
  await page.getByLabel('Visibility').selectOption('all');
  await page.getByLabel('List', { exact: true }).fill('10');
  await page.getByLabel('Conservação').selectOption('Congelado');
  const inventories = page.getByRole('button', { name: 'Criar Inventários' });
  // Inventories can only be made for a stored product, so the button appears after the save.
  await expect(inventories).toHaveCount(0);
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  await expect(page).toHaveURL(/Product\/\d+$/);
  await expect(inventories).toBeVisible();

  await page.reload();
  // The reload brings the stored values: the SKU typed as Pizza 1 has become pizza-1.
  await expect(page.getByLabel('SKU')).toHaveValue('pizza-1');
  await expect(page.getByLabel('Conservação').locator(':checked')).toHaveText('Congelado');
});

test('another record, asked for by its number, brings its own values and takes none over', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/Product/101');
  const [name, storage] = [page.getByLabel('Name', { exact: true }), page.getByLabel('Conservação')];
  await storage.selectOption('Congelado');
  await name.fill('Banana');
  const stay = page.getByRole('button', { name: 'Save & Continue' });
  await stay.click();
  await saved(page);
  expect(await server.requests('PATCH', 'store/product/101')).toHaveLength(1);
  await expect(stay).toBeEnabled();
  // This change is never saved; it must not turn up in record 102, nor in a request.
  await name.fill('Banana de novo');

  await page.getByLabel('Registro').fill('102');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/102$/);
  // Until the form of 101 is gone, the locators for name and storage could match fields of both
  // records.
  await expect(page.locator('qov-record-page')).toHaveCount(1);
  await expect(name).not.toHaveValue(/Banana de novo/);
  await expect(storage).toHaveValue('');
  // Nothing was changed in 102, so its PATCH carries no attributes, the {} expected below.
  await page.keyboard.press('Control+s');
  await expect.poll(() => server.requests('PATCH', 'store/product/102')).toHaveLength(1);
  const sent = [
    ...(await server.requests('PATCH', 'store/product/101')),
    ...(await server.requests('PATCH', 'store/product/102')),
  ].map(({ body }) => (body as { data: { attributes: unknown } }).data.attributes);
  // toEqual lets no other attribute pass: 101 sends name and data, not its unchanged fields.
  // Within data, other entries may come along. The option Congelado is sent as congelado.
  expect(sent).toEqual([{ name: 'Banana', data: expect.objectContaining({ conservacao: 'congelado' }) }, {}]);
});

test('amounts are stored as people in Brazil type them, and each Enter saves', async ({ page, server }) => {
  await knowTheShop(page);
  await page.goto('/test/records/Inventory/1011');
  const stock = page.getByLabel('Quantidade', { exact: true });
  await stock.selectText();
  await stock.pressSequentially('1.500,00');
  // Without a comma, three digits after a dot are read as thousands: 1.299 is 1299.
  await page.getByLabel('Preço Lista').fill('1.299');
  await page.getByRole('button', { name: 'Save & Continue' }).press('Enter');
  await saved(page);
  // No locator here: the button must have kept the focus through the save.
  await page.keyboard.press('Enter');
  await saved(page, 2);
  await expect(page.getByText('Changes have been saved').first()).toBeVisible();
  expect(await server.records('Inventory', { id: '1011' })).toMatchObject([
    { quantity: '1500', pricing_list: '1299' },
  ]);
});

test('"1.500" is a weight where goods are sold by weight, else a count', async ({ page, server }) => {
  await knowTheShop(page);
  const save = async () => {
    await page.getByRole('button', { name: 'Save & Continue' }).click();
    await saved(page);
  };
  // The same text, 1.500, is read by the product's unit: a count gives 1500, a weight 1.5. The
  // product is changed on the server before the form opens.
  for (const { unit_type, stock } of [
    { unit_type: 'regular', stock: '1500' },
    { unit_type: 'by_weight', stock: '1.5' },
  ]) {
    await server.change('Product', '101', { unit_type });
    await page.goto('/test/records/Inventory/1011');
    for (const label of ['Quantidade', 'Estoque mínimo', 'Quantidade máxima por venda'])
      await page.getByLabel(label, { exact: true }).fill('1.500');
    await save();
    expect(await server.records('Inventory', { id: '1011' })).toMatchObject([
      { quantity: stock, min_stock: stock, max_quantity_per_sale: stock },
    ]);
  }

  await page.goto('/test/records/Product/101');
  // The last round left the product sold by weight. Regular is picked but not yet stored, so the
  // amounts must follow the choice in the form: -1.500 is -1500. Min Stock comes out without its
  // minus.
  await page.getByLabel('Unit Type').selectOption('Regular');
  for (const label of ['Quantity', 'Min Stock', 'Relevancia do Produto'])
    await page.getByLabel(label).fill('-1.500');
  await save();
  expect(await server.records('Product', { id: '101' })).toMatchObject([
    { quantity: '-1500', min_stock: '1500', position: '-1500' },
  ]);
});

test("back closes a row's window, not the form below, and waits while the row is being saved", async ({
  page,
  server,
}) => {
  await page.goto('/test/records/City');
  // Opened from the list, so that the history has the list right behind the form.
  await page.getByRole('listitem').getByRole('link').first().click();
  const add = page.getByRole('button', { name: 'New' }).first();
  const rowWindow = page.getByRole('dialog');
  await add.click();
  await expect(rowWindow).toBeVisible();
  await page.goBack();
  await expect(rowWindow).toHaveCount(0);
  await expect(add).toBeFocused();

  await page.getByRole('button', { name: 'Edit' }).first().click();
  await rowWindow.getByRole('textbox').last().fill('13075-998');
  // Held so that back is pressed in the middle of the save. The star stands for the number of the
  // row.
  await server.fault({ method: 'PATCH', path: 'provider/postal-code-range/*', isHeld: true });
  await rowWindow.getByRole('button', { name: 'Save' }).click();
  await page.goBack();
  await expect(rowWindow.getByRole('button', { name: 'Cancelar' })).toBeDisabled();
  await server.release();
  await expect(page.getByText('Changes have been saved')).toBeVisible();
  await expect(rowWindow).toHaveCount(0);
  // One step leads to the list: neither the windows nor the back press during the save left an
  // entry in the history.
  await page.goBack();
  await expect(page).toHaveURL('/test/records/City');
});

test("a row's window does not cover the page to which it leads", async ({ page, server }) => {
  await server.fault({ path: 'store/payment', status: 401, times: 9 });
  await page.goto('/test/records/Flex/1');
  await page.getByRole('button', { name: 'New' }).click();
  const signIn = page.getByRole('dialog').getByRole('link', { name: 'Entrar novamente' });
  await expect(signIn).toBeVisible();
  await page.evaluate(() => localStorage.clear());
  await signIn.click();
  await expect(page.getByRole('heading', { name: 'Entre com sua conta' })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('Ctrl+S saves the topmost window, and nothing of a form that has a fault', async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/City/1');
  const name = page.getByLabel('Nome', { exact: true });
  // The form below gets its fault first, so that the saves in the windows can be told from its
  // own.
  await name.fill('');
  const street = page.getByRole('row', { name: 'Rua Barão de Jaguara' });
  await street.getByRole('button', { name: 'Edit' }).click();
  const windows = page.getByRole('dialog');
  await windows.getByRole('button', { name: 'New' }).click();
  await windows.last().getByLabel('Start').fill('2001');
  await windows.last().getByLabel('End').fill('2099');
  // Two windows are open, and each press saves and closes the upper one.
  for (const left of [1, 0]) {
    await page.keyboard.press('Control+s');
    await expect(windows).toHaveCount(left);
  }
  await expect(page.getByText('Changes have been saved')).toHaveCount(1);

  await page.keyboard.press('Control+s');
  await expect(name).toBeFocused();
  const sent = [...(await server.requests('PATCH')), ...(await server.requests('POST', /^provider/))];
  // A third path would mean that the faulty city form was sent. PATCHes are listed before POSTs,
  // whatever their order in time.
  expect(sent.map(({ path }) => path)).toEqual(['provider/street/2', 'provider/number-range']);
});

test('Ctrl+S during a save sends what was typed since, before anything is called saved', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/ProductTag/1');
  const value = page.getByRole('textbox', { name: 'Value' });
  await value.fill('Natal');
  await server.fault({ method: 'PATCH', path: 'store/product-tag/1', isHeld: true });
  await page.keyboard.press('Control+s');
  // Typed while the first save, with Natal, is still open. The second Ctrl+S must lead to a
  // further save.
  await value.fill('Natal e Ano Novo');
  await page.keyboard.press('Control+s');
  await server.release();
  await expect(page.getByText('Changes have been saved')).toBeVisible();
  // Read once, without a poll: a message shown after the first save alone would find Natal here.
  expect(await server.records('ProductTag', { id: '1' })).toMatchObject([{ value: 'Natal e Ano Novo' }]);
});

test('the code editor stores what is typed, pasted and undone, and nothing else', async ({
  page,
  server,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await knowTheShop(page);
  const [before] = await server.records('Page', { id: '3' });
  await page.goto('/test/records/Page/3');
  const editor = page.getByRole('textbox', { name: 'Content' });
  await editor.press('Control+Home');
  await page.keyboard.type('<div>Novo</div><br>');
  await page.evaluate(() => navigator.clipboard.writeText('<p>Colado</p>'));
  await page.keyboard.press('Control+v');
  // Waits for the first paste, so that the undo after the second takes back that one alone.
  await expect(editor).toContainText('Colado');
  await page.keyboard.press('Control+v');
  await page.keyboard.press('Control+z');
  await page.keyboard.press('Control+s');
  await saved(page);
  expect(await server.records('Page', { id: '3' })).toMatchObject([
    { content: `<div>Novo</div><br><p>Colado</p>${String(before!.content)}` },
  ]);
});

test('a row shows the name of the record that was picked for it, before and after it is stored', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/Flex/1');
  const table = page.locator('details', { hasText: 'Métodos Pix' }).getByRole('table');
  const rowWindow = page.getByRole('dialog');
  // Needs an open row window and closes it by saving. The options are looked up in the whole page,
  // not in the window.
  const pick = async (method: string) => {
    await rowWindow.getByRole('combobox', { name: 'Metodo de Pagamento' }).click();
    await page.getByRole('option', { name: method }).click();
    await rowWindow.getByRole('button', { name: 'Save' }).click();
    await expect(rowWindow).toHaveCount(0);
  };
  await table.getByRole('button', { name: 'New' }).click();
  await rowWindow.getByLabel('Identificador no Boleto').fill('BOLETO-NOVO');
  await pick('(3) - Dinheiro');
  // The test never saves the form itself, so the name shown here is that of a row not yet stored.
  await expect(table.getByRole('row', { name: 'BOLETO-NOVO (3) - Dinheiro' })).toBeVisible();
  await table.getByRole('row', { name: 'BOLETO-MATRIZ' }).getByRole('button', { name: 'Edit' }).click();
  await pick('(6) - Boleto');
  await expect(table.getByRole('row', { name: 'BOLETO-MATRIZ (6) - Boleto' })).toBeVisible();
});

test('a list shows a record whose form was left while it was being saved', async ({ page, server }) => {
  await knowTheShop(page);
  await page.goto('/test/records/ProductTag');
  await page.locator('a[href="/test/records/ProductTag/new"]').click();
  await page.getByRole('textbox', { name: 'Value' }).fill('Festa junina');
  // The answer has to come after the form was left; a list read before that lacks the new tag and
  // must still take it in.
  await server.fault({ method: 'POST', path: 'store/product-tag', isHeld: true });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.goBack();
  await server.release();
  await expect(page.getByRole('listitem').filter({ hasText: 'Festa junina' })).toBeVisible();
});
