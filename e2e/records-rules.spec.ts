/*
 * Fills in the forms of discounts and vouchers in a browser, then checks what became of them: in
 * the server's records, or, for the last voucher, in a customer's cart. Every test calls
 * knowTheShop before it opens its first form. Server faults and the aborted request are set up
 * just before the step that has to meet them, so their place in a test matters.
 */
import { fillCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { saved } from './saves.ts';

test('a new discount keeps its conditions, also while the variables are refused', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/CatalogRules/new');
  await page.getByLabel('Name', { exact: true }).fill('Novidades');
  await page.getByRole('combobox', { name: 'Discount Type' }).click();
  await page.getByRole('option', { name: 'Percentage' }).click();
  await page.getByLabel('Discount Ammount').pressSequentially('5,5');
  const editor = page.locator('qov-form-json-logic');
  await editor.getByRole('button', { name: 'Add Group' }).click();
  const addCondition = editor.getByRole('button', { name: 'Add Condition' });
  // One button belongs to the outer group and one to the group just added. Without this wait,
  // last() could still be the outer one, and the condition would land in the wrong group.
  await expect(addCondition).toHaveCount(2);
  await addCondition.last().click();
  await editor.getByLabel('Select Condition').selectOption('Contains');
  const variables = editor.getByRole('combobox', { name: 'Variable' });
  for (const [place, name] of ['Product.tags', 'rotulo'].entries()) {
    await variables.nth(place).pressSequentially(name);
    await page.keyboard.press('Enter');
  }
  await editor.getByLabel('Value').fill('novo');
  await page.getByRole('button', { name: 'Save' }).first().click();

  const stored = async () => (await server.records('CatalogRules', { name: 'Novidades' }))[0];
  const contains = { contains: [{ var: 'Product.tags' }, { '==': [{ var: 'rotulo' }, 'novo'] }] };
  // The click on Save does not wait for the answer, hence the poll. Arrays must match in length
  // here, so an extra condition fails, while other fields of the record are ignored.
  await expect.poll(stored).toMatchObject({ value: '5.5', conditions: { AND: [{ AND: [contains] }] } });

  await server.fault({ path: 'store/discount/catalog-rule/discount_options', status: 500 });
  await page.goto(`/test/records/CatalogRules/${(await stored())!.id}`);
  await expect(editor.getByRole('alert')).toBeVisible();
  await expect(editor.getByLabel('Value')).toHaveValue('novo');
  // This time the outer group's button is used, so the new condition comes after the inner group
  // in the outer AND.
  await addCondition.first().click();
  await expect(editor.getByLabel('Value')).toHaveCount(2);
  await editor.getByLabel('Value').last().fill('10');
  await page.getByRole('button', { name: 'Save' }).first().click();
  const added = { '==': [{ var: '' }, '10'] };
  await expect.poll(stored).toMatchObject({ conditions: { AND: [{ AND: [contains] }, added] } });
});

test('a new voucher of which the answer was lost is made once, whatever mark its amount has', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  await page.goto('/test/records/CartRule/new');
  const save = page.getByRole('button', { name: 'Save & Continue' });
  await expect(save).toBeDisabled();
  await page.getByRole('button', { name: 'Ver o que falta' }).click();
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused();
  // No field is named, because the button pressed before has already put the focus into Name.
  await page.keyboard.type('Volte sempre');
  await page.getByLabel('Rule Type').selectOption('fixed');
  await page.getByLabel('Value', { exact: true }).pressSequentially('5,50');
  await page.getByLabel('End Date/Time').fill('2030-12-31');
  // Aborted here: if the server cut the connection, the browser would repeat the request by itself.
  await page.route(
    '**/api/store/discount/cart-rule/',
    async (route) => {
      // The server gets the request and stores the voucher; only the answer is withheld from the
      // page. The second save goes through untouched, because the route works once.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await save.click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await save.click();
  await expect(page).toHaveURL(/CartRule\/\d+$/);
  // The end of the day in São Paulo.
  const made = { value: '5.50', end: '2031-01-01T02:59:59.000Z' };
  // The list has one element, so a second voucher of the same name would fail. At UTC-3, 23:59:59
  // on 31 December is 02:59:59 UTC on 1 January.
  expect(await server.records('CartRule', { name: 'Volte sempre' })).toMatchObject([made]);
});

test('Ctrl+S saves nothing while a date is half typed', async ({ page, server }) => {
  await knowTheShop(page);
  await page.goto('/test/records/CartRule/new');
  await page.getByLabel('Name', { exact: true }).fill('Natal');
  await page.getByLabel('Rule Type').selectOption('fixed');
  await page.getByLabel('Value', { exact: true }).fill('5');
  const end = page.getByLabel('End Date/Time');
  await end.focus();
  // Day and month are the same, because their order depends on the browser's language.
  for (const part of ['12', '12', '20']) {
    // After 12 and 12 the year is still empty, and 20 is just the start of one, so the save is
    // refused in each round.
    await page.keyboard.type(part);
    await page.keyboard.press('Control+s');
    await expect(end).toHaveAccessibleDescription('Data inválida!');
  }
  await page.keyboard.type('2030');
  await page.keyboard.press('Control+s');
  await expect(page).toHaveURL(/CartRule\/\d+$/);
  expect(await server.records('CartRule', { name: 'Natal' })).toMatchObject([
    { end: '2030-12-13T02:59:59.000Z' },
  ]);
  // Ctrl+S was pressed four times, but only the press with the full date may have sent a request.
  expect(await server.requests('POST', 'store/discount/cart-rule')).toHaveLength(1);
});

test('a voucher for carts from R$ 1.500 on is not for a small one', async ({ page, server, newPhone }) => {
  await server.signIn(page, 'rita@example.org', 'mercado');
  await knowTheShop(page);
  const rule = await server.create('CartRule', {
    name: 'Compra grande',
    rule_type: 'fixed',
    value: '50',
    voucher: 'GRANDE',
    is_active: true,
  });
  await page.goto(`/test/records/CartRule/${rule.id}`);
  const editor = page.locator('qov-form-json-logic').first();
  await editor.getByRole('button', { name: 'Add Condition' }).click();
  await editor.getByRole('combobox', { name: 'Variable' }).click();
  await page.getByRole('option', { name: 'cart.subtotal' }).click();
  await expect(page.getByRole('button', { name: 'Save & Continue' })).toBeDisabled();
  await editor.getByLabel('Select Condition').selectOption('>=');
  const least = editor.getByLabel('Value');
  await least.pressSequentially('R$ 1.500');
  await least.blur();
  // The dot groups thousands, and the currency sign is dropped once the field is left.
  await expect(least).toHaveValue('1500');
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  // The voucher is created without a condition, so the phone has to wait for this save; else
  // GRANDE could still be accepted for a small cart.
  await saved(page);

  const phone = await newPhone();
  await fillCart(phone, server);
  await phone.goto('/home/cart');
  await phone.getByRole('button', { name: 'Adicionar Cupom' }).click();
  await phone.getByRole('textbox', { name: 'Cupom' }).fill('GRANDE');
  await phone.keyboard.press('Enter');
  await expect(phone.getByRole('alertdialog')).toContainText('desconto');
});
