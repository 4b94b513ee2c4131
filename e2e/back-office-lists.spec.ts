/*
 * Exercises the generic record lists and their forms in the back office, using several record
 * types as examples. Each test begins signed in with the shop known, and then opens the address of
 * a list or a record. Changes made on a record's page are followed back to the list, including a
 * re-read that fails and a save that ends late. Others cover how linked records are named and what
 * is withheld from users or record types without certain rights.
 */
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
});

test('a list shows what has been changed and deleted on the pages of its records', async ({ page }) => {
  await page.goto('/test/records');
  await page.getByRole('link', { name: 'ProductTag', exact: true }).click();
  const list = page.locator('qov-records-page');
  const rows = list.getByRole('listitem');
  await expect(rows).toHaveCount(10);
  await rows.first().getByRole('link').click();
  await page.getByRole('textbox', { name: 'Value' }).fill('Novidade');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(rows.first()).toContainText('Novidade');

  await rows.first().getByRole('link').click();
  await page.getByRole('button', { name: 'Excluir', exact: true }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Excluir' }).click();
  await expect(rows).toHaveCount(9);
  await expect(list).not.toContainText('Novidade');
  // The way was list, record, list, record, list. One step back must reach the page before the
  // first list, so saving and deleting may not leave extra entries in the history.
  await page.goBack();
  await expect(page).toHaveURL('/test/records');
});

test('a list that could not be read again after a save says so until it has been', async ({
  page,
  server,
}) => {
  await page.goto('/test/records/ProductTag');
  const list = page.locator('qov-records-page');
  const first = list.getByRole('listitem').first();
  await first.getByRole('link').click();
  await page.getByRole('textbox', { name: 'Value' }).fill('Novidade');
  // Set only after the list and the record have been loaded, and only for GET: the save itself
  // succeeds, and the re-read of the list is what fails.
  await server.fault({ method: 'GET', path: 'store/product-tag', status: 500 });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  const notice = list.getByRole('alert');
  await expect(notice).toContainText('Esta lista pode estar desatualizada');
  await notice.getByRole('button', { name: 'Recarregar' }).click();
  await expect(first).toContainText('Novidade');
  await expect(notice).toHaveCount(0);
});

test('a save that ends late leads nobody away from the record that they have opened since', async ({
  page,
  server,
}) => {
  await page.goto('/test/records/ProductTag');
  const tags = page.getByRole('listitem').getByRole('link');
  const value = page.getByRole('textbox', { name: 'Value' });
  await tags.first().click();
  await value.fill('Novidade');
  // Holds the save of tag 1 until release(), which leaves time to go back and open tag 2
  // meanwhile.
  await server.fault({ method: 'PATCH', path: 'store/product-tag/1', isHeld: true });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.goBack();
  await tags.nth(1).click();
  await value.fill('Promoção');
  await server.release();
  // The late save has now been reported. If its end also led back to the list, the next button
  // would be gone and the address below would differ.
  await expect(page.getByText('Changes have been saved')).toBeVisible();
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  // Exactly one record may have the second value: the edit of tag 2 must not end up in tag 1 as
  // well.
  await expect.poll(() => server.records('ProductTag', { value: 'Promoção' })).toHaveLength(1);
  await expect(page).toHaveURL('/test/records/ProductTag/2');
});

test('a list draws pictures, leads to files, and calls no record by markup', async ({ page, server }) => {
  await page.goto('/test/records/Channel');
  const channel = page.getByRole('listitem').first();
  await expect(channel.getByRole('img', { name: 'logo' })).toBeVisible();
  // Matches the whole text of the only link in the row, so the name has to appear without any
  // markup.
  await expect(channel.getByRole('link')).toHaveText('Goiaba Esportes');

  // The stored result is itself an HTML link; the list must turn it into one that can be followed.
  await server.create('Report', { type: 'lead_report', result: '<a href="/media/logo.svg">Baixar</a>' });
  await page.goto('/test/records/Report');
  await page.getByRole('link', { name: 'Baixar' }).click();
  await expect(page).toHaveURL('/media/logo.svg');
});

test('lists and forms name the records to which a record is linked', async ({ page, server }) => {
  await page.goto('/test/records/Channel');
  await expect(page.getByRole('listitem').first()).toContainText('Types Esportes');

  await page.goto('/test/records/Transaction');
  const transactions = page.getByRole('listitem');
  await expect(transactions.filter({ hasText: 'Pedido #48001' })).toBeVisible();
  await page.getByText('Filtros').click();
  await page.getByLabel('Pedido').fill('48001');
  await page.keyboard.press('Enter');
  await expect(transactions).toHaveCount(1);

  // Links are given as ids, but the form shows names: order 5001 appears as #48000, and user 2 as
  // a name followed by its id.
  const charge = await server.create('TransactionPix', { integration: '1', order: '5001', user: '2' });
  await page.goto(`/test/records/TransactionPix/${charge.id}`);
  await expect(page.getByLabel('Integração')).toHaveValue('Conta da loja - Offline [ID: 1]');
  await expect(page.getByLabel('Usuário')).toHaveValue('Ana Silva [ID: 2]');
  await expect(page.getByLabel('Pedido')).toHaveValue('#48000');
});

test('staff without the right to records are told so', async ({ page, server }) => {
  // Replaces the session from beforeEach with that of a user who has fewer rights.
  await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  for (const address of ['Integration', 'Integration/1']) {
    await page.goto(`/test/records/${address}`);
    await expect(page.getByRole('main').getByText('Você não tem permissão')).toBeVisible();
    // Loading again would only be refused again, so no button for it is offered, neither on the
    // list nor on the record.
    await expect(page.getByRole('button', { name: 'Recarregar' })).toHaveCount(0);
  }
  await page.goto('/test/records/Product/101');
  // The message may appear more than once, and a locator with several matches would fail here
  // without first().
  await expect(page.getByText('Seu usuário não tem permissão').first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Tentar de novo' })).toHaveCount(0);
});

test('settings can be changed, but neither added nor deleted', async ({ page }) => {
  await page.goto('/test/records/CoreConfig');
  const settings = page.getByRole('link', { name: 'store_manager_config' });
  // Seen first, so that the zero counts below describe a loaded list rather than an empty page.
  await expect(settings).toBeVisible();
  await expect(page.getByRole('link', { name: 'Novo' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: /^Excluir/ })).toHaveCount(0);
  await settings.click();
  await expect(page.getByRole('button', { name: 'Save', exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Excluir' })).toHaveCount(0);
});
