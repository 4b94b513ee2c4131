/*
 * Drives the record forms that hold files: the pictures of a product, the icon of a category and
 * the certificate files of a bank account. The tests upload, move, pick and remove files in the
 * browser, then compare the cards on the page with the records on the server. Some of them delete
 * or change records behind the page's back, so that the form works with an outdated list. Many
 * server checks poll, because a change on the screen may be stored a little later.
 */
import type { Locator } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { saved } from './saves.ts';

/**
 * The pictures made by `photo` share these bytes, so tests tell them apart by file name, and one
 * test counts its uploads by this length.
 */
const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: PIXEL });

/** Moves a picture by one place, and waits until it has the focus there: the next move finds it by its place. */
async function move(cards: Locator, from: number, to: number): Promise<void> {
  // The button moves a card by one place, so `from` and `to` have to be neighbours: from 2 to 1 is
  // to the left.
  const side = to < from ? 'esquerda' : 'direita';
  await cards.nth(from).getByLabel(`Mover para a ${side}`).click();
  await expect(cards.nth(to).locator(':focus')).toBeVisible();
}

test('a new product shows its pictures in the order that staff gave them before the first save', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/Product/new');
  await page.getByRole('combobox', { name: 'Type', exact: true }).click();
  await page.getByRole('option', { name: 'Mercadoria' }).click();
  await page.getByLabel('SKU').fill('pao-de-mel');
  await page.getByLabel('Name', { exact: true }).fill('Pão de mel');
  await page.getByLabel('Visibility').selectOption('all');
  await page.getByLabel('List', { exact: true }).fill('10');
  const pictures = page.locator('qov-form-media');
  const cards = pictures.locator('qov-form-file-card').getByRole('listitem');
  await pictures.locator('input').setInputFiles(['um.png', 'dois.png', 'tres.png'].map(photo));
  await expect(cards).toHaveCount(3);
  // Waits until all three uploads are finished, so that the moves below work on uploaded pictures.
  await expect(pictures.getByRole('img', { name: 'Uploaded' })).toHaveCount(3);
  // The order goes from um, dois, tres to um, tres, dois, and with the next move to tres, um,
  // dois.
  await move(cards, 2, 1);
  await move(cards, 1, 0);
  await page.getByRole('button', { name: 'Save', exact: true }).click();

  const product = async () => (await server.records('Product', { name: 'Pão de mel' }))[0];
  // The product does not exist until the save has arrived, and its id is needed to find its
  // pictures.
  await expect.poll(product).toBeTruthy();
  const { id } = (await product())!;
  const names = async () => {
    const images = await server.records('ProductMedia', { product: id });
    // Sorts by the stored position, since the order in which the records come says nothing about
    // it.
    return images.sort((one, other) => Number(one.position) - Number(other.position)).map(({ file }) => file);
  };
  await expect.poll(names).toEqual(['tres.png', 'um.png', 'dois.png']);
});

test('a picture that is sent later goes behind the last one, however far that is', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const [first] = await server.records('ProductMedia', { product: '101' });
  // Leaves a gap: the product has two pictures, but one stands at 9. A position taken from the
  // number of pictures would be too low and put the new one in front of it.
  await server.change('ProductMedia', first!.id, { position: 9 });
  await page.goto('/test/records/Product/101');
  const cards = page.locator('qov-form-media qov-form-file-card').getByRole('listitem');
  await expect(cards).toHaveCount(2);
  await page.locator('qov-form-media input').setInputFiles(photo('nova.png'));
  await expect(cards).toHaveCount(3);
  const [added] = await server.records('ProductMedia', { product: '101', file: 'nova.png' });
  expect(added!.position).toBeGreaterThan(9);
});

test('a picture that was deleted elsewhere leaves the list, and the others are put in order', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  // Stands behind the product's own two pictures, as the third card.
  const lost = await server.create('ProductMedia', { product: '101', position: 2, file_url: '/a.png' });
  await page.goto('/test/records/Product/101');
  const cards = page.locator('qov-form-media qov-form-file-card').getByRole('listitem');
  await expect(cards).toHaveCount(3);
  // Deletes the record without the form, which goes on showing its card.
  await page.request.delete(`/test/records/ProductMedia/${lost.id}`);
  // Read after the deletion, so it holds just the two pictures that remain.
  const before = await server.records('ProductMedia', { product: '101' });
  // With cards A, B and the deleted X, this gives B, A, X. The click below then swaps A and X.
  await move(cards, 0, 1);
  // The deleted picture changes its place, is refused, and takes the third place along.
  await cards.nth(1).getByLabel('Mover para a direita').click();
  await expect(cards).toHaveCount(2);
  const after = await server.records('ProductMedia', { product: '101' });
  // B has place 0 and A has place 2. Place 1 belonged to the deleted picture and stays empty. The
  // rows are compared in the order they had before, not by position.
  expect(after.map(({ id, position }) => [id, position])).toEqual([
    [before[0]!.id, 2],
    [before[1]!.id, 0],
  ]);
  // The refusal for the deleted picture is expected, so staff must not see an error message about
  // it.
  await expect(page.getByText('Não foi possível')).toHaveCount(0);
});

test('a card goes with the next save when its picture was deleted elsewhere', async ({ page, server }) => {
  await knowTheShop(page);
  const lost = await server.create('ProductMedia', { product: '101', position: 2, file_url: '/a.png' });
  await page.goto('/test/records/Product/101');
  const cards = page.locator('qov-form-media qov-form-file-card').getByRole('listitem');
  await expect(cards).toHaveCount(3);
  await page.request.delete(`/test/records/ProductMedia/${lost.id}`);
  // Nothing in the form was changed, so the save alone has to find out that the third picture is
  // gone.
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  await expect(cards).toHaveCount(2);
});

test('of two windows that move the same pictures, the last one puts them in order', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const third = await server.create('ProductMedia', { product: '101', position: 2, file_url: '/c.png' });
  // The second tab belongs to the same browser context and so shares its cookies and storage with
  // the first.
  const other = await page.context().newPage();
  await knowTheShop(other);
  // Locators look for their elements only when they are used, so they can be made before the pages
  // are open.
  const [cards, others] = [page, other].map((tab) =>
    tab.locator('qov-form-media qov-form-file-card').getByRole('listitem'),
  );
  const stored = async () => {
    const files = await server.records('ProductMedia', { product: '101' });
    return files.sort((one, next) => Number(one.position) - Number(next.position)).map(({ id }) => id);
  };
  const [first, second] = await stored();
  // Both windows load the pictures before either moves one, so the second keeps the old order on
  // its screen.
  for (const tab of [page, other]) await tab.goto('/test/records/Product/101');
  // Two buttons for three pictures, as the first one cannot go further left. Waiting for them
  // shows that the second window has its list.
  await expect(other.getByLabel('Mover para a esquerda')).toHaveCount(2);
  await move(cards!, 2, 1);
  await move(cards!, 1, 0);
  await expect.poll(stored).toEqual([third.id, first, second]);
  // This window still shows first, second, third, so its move means second, first, third. The
  // server has the third picture in front by then, so storing only the two swapped places would
  // not give that order.
  await move(others!, 1, 0);
  await expect.poll(stored).toEqual([second, first, third.id]);
});

// `save` is what the fault on the product's request does, and `left` is how many of the two
// pictures the server keeps. Without `save` the form is never sent. An empty object saves without
// a failure.
for (const { end, save, left } of [
  { end: 'stay with it once it is saved', save: {}, left: 2 },
  { end: 'go with it when it is left unsaved', left: 0 },
  { end: 'stay when nobody knows whether it was saved', save: { drop: 'after' as const }, left: 2 },
  { end: 'go with it when the server has refused it', save: { status: 400 }, left: 0 },
])
  test(`the pictures of a new product ${end}`, async ({ page, server }) => {
    await knowTheShop(page);
    // Starting at the list and following its link gives the browser an earlier page of the app to
    // go back to.
    await page.goto('/test/records/Product');
    await page.getByRole('link', { name: 'Novo' }).click();
    await page.getByRole('combobox', { name: 'Type', exact: true }).click();
    await page.getByRole('option', { name: 'Mercadoria' }).click();
    const form = page.locator('qov-form-builder');
    const pictures = form.locator('qov-form-media');
    await pictures.locator('input').setInputFiles(['um.png', 'dois.png'].map(photo));
    await expect(pictures.getByRole('img', { name: 'Uploaded' })).toHaveCount(2);
    // The empty object counts as true, so only the case without `save` skips this part.
    if (save) {
      await form.getByLabel('SKU').fill('pao-de-mel');
      await form.getByLabel('Name', { exact: true }).fill('Pão de mel');
      await form.getByLabel('Visibility').selectOption('all');
      await form.getByLabel('List', { exact: true }).fill('10');
      // `times: 9` covers repeated requests too, so that a second try cannot turn the failure into
      // a success.
      await server.fault({ method: 'POST', path: 'store/product', times: 9, ...save });
      await page.getByRole('button', { name: 'Save & Continue' }).click();
      // Both failures open a message that has to be closed before the form can be left. A
      // successful save shows in the address instead, which then ends with the new id.
      if ('drop' in save || 'status' in save) {
        await page.getByRole('alertdialog').getByRole('button').click();
        await expect(page.getByRole('alertdialog')).toHaveCount(0);
      } else await expect(page).toHaveURL(/\/\d+$/);
    }
    await page.goBack();
    await expect(pictures).toHaveCount(0);
    // Once this request is answered, the server has also received what the form had to delete.
    await page.evaluate(() => fetch('/api/core_init/'));
    // Looks for the pictures by their size, because a product that was not saved has no id to find
    // them by.
    const mine = async () => {
      const files = await server.records('ProductMedia', { bytes: String(PIXEL.length) });
      return files.length;
    };
    await expect.poll(mine).toBe(left);
  });

test('a picked picture that was deleted before the save can be taken away', async ({ page, server }) => {
  await knowTheShop(page);
  // Creates the library picture directly on the server, so its id is known and it can be deleted
  // once it was picked.
  const media = await server.create('Media', {
    alt: 'Nova',
    file_url: '/media/category-2.svg',
    is_secure: false,
    created: new Date().toISOString(),
  });
  await page.goto('/test/records/ProductCategory/1');
  const icon = page.getByRole('group', { name: 'Icone da Category' });
  await icon.getByRole('button', { name: /^Selecionar imagem/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Nova' }).click();
  await expect(icon.getByRole('img', { name: 'category-2.svg' })).toBeVisible();
  // The form still refers to the picture, so the first save below is answered with a message, and
  // the field then offers to remove it.
  await page.request.delete(`/test/records/Media/${media.id}`);
  const save = page.getByRole('button', { name: 'Save & Continue' });
  await save.click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await icon.getByRole('alert').getByRole('button', { name: 'Remover' }).click();
  await save.click();
  // The second save is sent without the picture, so the category has to end with no icon at all.
  await expect.poll(async () => (await server.records('ProductCategory', { id: '1' }))[0]!.icon).toBeNull();
});

test("a category's icon is picked from the library, and gone once it was taken away", async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/test/records/ProductCategory/1');
  const icon = page.getByRole('group', { name: 'Icone da Category' });
  const save = page.getByRole('button', { name: 'Save & Continue' });
  const stored = async () => (await server.records('ProductCategory', { id: '1' }))[0]!.icon;
  const before = await stored();

  await icon.getByRole('button', { name: /^Selecionar imagem/ }).click();
  const library = page.getByRole('dialog');
  const choice = library.locator('qov-form-file-card').getByRole('button').nth(1);
  // The label has to be read before the click, as the library closes with it.
  const name = await choice.getAttribute('aria-label');
  await choice.click();
  await expect(library).toHaveCount(0);
  await save.click();
  await saved(page);
  expect(await stored()).not.toBe(before);
  const [picked] = await server.records('Media', { id: String(await stored()) });
  // The label may be the picture's alternative text or its file name, so either one is accepted.
  expect([picked!.alt, picked!.file]).toContain(name);

  await icon.getByRole('button', { name: 'Remover imagem atual' }).click();
  await save.click();
  // The number rises with each save in this test, so that the notice of an earlier save is not
  // taken for this one.
  await saved(page, 2);
  expect(await stored()).toBeNull();
  // Another save must not bring the removed icon back.
  await page.getByLabel('Name', { exact: true }).first().fill('Frutas');
  await save.click();
  await saved(page, 3);
  // Checks the name as well, which proves that the third save was stored and that the icon stayed
  // empty through it.
  expect(await server.records('ProductCategory', { id: '1' })).toMatchObject([
    { name: 'Frutas', icon: null },
  ]);
});

test('the certificate and the key of a bank account are given in its form, as private files', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  // A private file of another type, which the dialog for .key files must not offer. Without it,
  // the empty list expected below would prove little.
  await server.create('Media', {
    file: 'rg.png',
    extension: 'png',
    file_url: '/media/rg.png',
    is_secure: true,
  });
  await knowTheShop(page);
  await page.goto('/test/records/SantanderPix/2');
  const field = (extension: string) => page.getByRole('group', { name: `arquivo .${extension}` });
  const files = page.getByRole('dialog', { name: 'Selecione um Arquivo' });
  // The MIME type is empty and the content is the same for both files, so the form can tell them
  // apart only by the extension in the name.
  const give = (name: string) =>
    files
      .locator('input[type=file]')
      .setInputFiles({ name, mimeType: '', buffer: Buffer.from('-----BEGIN') });

  await field('key').getByRole('button', { name: 'Selecionar arquivo' }).click();
  await expect(files).toContainText('Nenhum arquivo por aqui ainda');
  // The wrong extension is refused with a message and the dialog stays open, so the next file can
  // be given at once.
  await give('loja.crt');
  await expect(files.getByRole('alert')).toContainText('apenas arquivos do tipo: .key');
  // Fails one upload, so that giving the same file again has to succeed without opening the dialog
  // anew.
  await server.fault({ method: 'POST', path: 'media', status: 400 });
  await give('loja.key');
  await expect(files.getByRole('alert')).toContainText('Não foi possível enviar este arquivo');
  await give('loja.key');
  await expect(files).toHaveCount(0);
  await field('crt').getByRole('button', { name: 'Selecionar arquivo' }).click();
  await give('loja.crt');
  await expect(files).toHaveCount(0);
  await page.getByRole('button', { name: 'Save & Continue' }).click();
  await saved(page);

  // After the reload the fields can show only what the server has stored.
  await page.reload();
  for (const extension of ['crt', 'key']) {
    await expect(field(extension)).toContainText(`loja.${extension}`);
    // The form is opened as SantanderPix, while the stored account is looked up as IntegrationPix
    // with the same id. Its fields `crt_file` and `key_file` hold the ids of the media records.
    const [account] = await server.records('IntegrationPix', { id: '2' });
    expect(await server.records('Media', { id: String(account![`${extension}_file`]) })).toMatchObject([
      { file: `loja.${extension}`, is_secure: true },
    ]);
  }
});
