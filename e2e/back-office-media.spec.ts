/*
 * Tests the media page: uploading by drop and by file chooser, the table of uploads, the cards of
 * stored files, their removal and the paging. Each test starts on a loaded first page of ten
 * cards, so a fault set afterwards hits a later request. The table rows follow the uploads of this
 * visit while the cards show what the server lists, and several tests compare both with the
 * server's records and requests. Uploads share one small buffer, whose length also serves to find
 * them among the records.
 */
import { writeFile } from 'node:fs/promises';
import type { Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, test } from './fixture.ts';

/**
 * Encoded as latin1 so that \x89 becomes one byte; UTF-8 would make two of it and spoil the PNG
 * signature.
 */
const PNG = Buffer.from('\x89PNG, said its first bytes', 'latin1');

const cards = (page: Page) => page.locator('qov-form-file-card').getByRole('listitem');
/**
 * The header counts as a row, so a table without uploads still has one.
 */
const files = (page: Page) => page.getByRole('table', { name: 'Files' }).getByRole('row');
const overlay = (page: Page) => page.getByRole('heading', { name: 'Drag & Drop to upload' });

/**
 * Sends drag events through the DevTools protocol, which works in Chromium only. The files are
 * given by path, so they must exist on disk before the drop.
 */
async function drag(page: Page, paths: string[], ...steps: ('dragEnter' | 'dragOver' | 'drop')[]) {
  const browser = await page.context().newCDPSession(page);
  const data = { items: [], files: paths, dragOperationsMask: 1 };
  for (const type of steps) await browser.send('Input.dispatchDragEvent', { type, x: 50, y: 300, data });
}

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.goto('/test/back-office/media');
  await expect(cards(page)).toHaveCount(10);
});

for (const { status, way } of [
  { status: 401, way: 'Sua sessão terminou. Entrar novamente' },
  { status: 403, way: 'Não foi possível carregar os arquivos. Seu usuário não tem permissão para isso.' },
  { status: 500, way: 'Não foi possível carregar os arquivos. Tentar de novo' },
])
  test(`staff learn what helps when the list answers ${status}`, async ({ page, server }) => {
    await server.fault({ method: 'GET', path: 'media', status });
    await page.reload();
    // The whole text is compared, so the answer to 403 may not offer another try, while 500 must.
    await expect(page.getByRole('alert')).toHaveText(way);
  });

test('of nine dropped files seven become cards, one is not sent, and the refused one can be sent again', async ({
  page,
  server,
}, testInfo) => {
  // Eight names, and the film makes nine. The film is never sent and c.svg is refused by the
  // server, which leaves seven.
  const names = ['a.png', 'b.png', 'c.svg', 'd.png', 'e.png', 'f.png', 'g.png', 'h.png'];
  const paths = [...names, 'filme.mp4'].map((name) => testInfo.outputPath(name));
  for (const path of paths) await writeFile(path, PNG);

  await drag(page, paths, 'dragEnter');
  await expect(overlay(page)).toBeVisible();
  await drag(page, paths, 'dragEnter', 'dragOver', 'drop');
  await expect(overlay(page)).toBeHidden();

  const ends = (name: string) => files(page).getByRole('img', { name });
  await expect(ends('Uploaded')).toHaveCount(7);
  // The newest comes first: h.png down to a.png without c.svg, seven cards ahead of three others
  // on a page of ten.
  const arrived = names.filter((name) => name !== 'c.svg').reverse();
  await expect(cards(page)).toContainText([...arrived, '', '', '']);
  // Exactly two reads of the list, not one for each of the seven arrivals.
  expect(await server.requests('GET', 'media')).toMatchObject(
    Array(2).fill({ query: { is_secure: 'false', 'page[size]': '10', 'page[number]': '1' } }),
  );

  await expect(page.getByRole('alert')).toContainText('Não enviamos: filme.mp4.');
  const refused = files(page).filter({ hasText: 'c.svg' });
  await expect(ends('Failed').and(refused.getByRole('img'))).toBeVisible();
  await expect(refused).toContainText('Esse tipo de arquivo não é aceito.');
  await refused.getByRole('button', { name: 'Try again' }).click();
  // Eight first uploads and one repeat make nine; the film adds none.
  await expect.poll(async () => (await server.requests('POST', 'media')).length).toBe(names.length + 1);
});

test('a click or Esc frees the page from a drag that has left the window', async ({ page }) => {
  for (const leave of [() => page.mouse.click(5, 5), () => page.keyboard.press('Escape')]) {
    // A lone dragenter, with no dragleave or drop after it, as when a drag ends outside the
    // window.
    await page.evaluate(() => window.dispatchEvent(new Event('dragenter')));
    await expect(overlay(page)).toBeVisible();
    await leave();
    await expect(overlay(page)).toBeHidden();
  }
});

test('a removed file goes from the server, and its row also when it was gone already', async ({
  page,
  server,
}) => {
  // Listening starts before the click and is awaited after it; otherwise the event could pass
  // unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Click, or Drag & Drop Files' }).click();
  await (
    await chooser
  ).setFiles(['a.png', 'b.png'].map((name) => ({ name, mimeType: 'image/png', buffer: PNG })));
  await expect(cards(page)).toContainText(['b.png', 'a.png']);

  await files(page).filter({ hasText: 'a.png' }).getByRole('button', { name: 'Remove' }).click();
  await expect(cards(page).filter({ hasText: 'a.png' })).toHaveCount(0);
  expect(await server.records('Media', { file: 'a.png' })).toEqual([]);

  const card = cards(page).filter({ hasText: 'b.png' });
  const [{ id } = {}] = await server.records('Media', { file: 'b.png' });
  await server.fault({ method: 'DELETE', path: `media/${id}`, status: 500 });
  await card.getByRole('button', { name: 'Remover Arquivo' }).click();
  await expect(page.getByRole('alert')).toContainText('Não foi possível remover o arquivo.');
  await page.getByRole('button', { name: 'Tentar de novo' }).press('Enter');
  await expect(card).toHaveCount(0);
  // The pressed button has vanished with its card, so the focus needs a new place.
  await expect(page.getByRole('region', { name: 'Arquivos' })).toBeFocused();
  // The row has outlived its card. Removing it concerns a file that the server no longer has, and
  // the row must go all the same.
  await files(page).filter({ hasText: 'b.png' }).getByRole('button', { name: 'Remove' }).click();
  await expect(files(page)).toHaveCount(1);
});

test('the page before follows when the last card of a page is deleted', async ({ page, server }) => {
  const open = (await server.records('Media')).filter((file) => !file.is_secure);
  // Fills up until the last page holds a single card. With 12 open files it adds nine, and the
  // 21st stands alone on page 3; deleting it must lead to page 2.
  for (let count = open.length; count % 10 !== 1; count++)
    await server.create('Media', { file: `${count}.png`, file_url: `/media/${count}.png`, is_secure: false });
  await page.reload();
  await page.getByRole('button', { name: 'Última página' }).click();
  await expect(cards(page)).toHaveCount(1);
  const last = await page.locator('button[aria-current=page]').textContent();
  await page.getByRole('button', { name: 'Remover Arquivo' }).click();
  await expect(cards(page)).toHaveCount(10);
  await expect(page.locator('button[aria-current=page]')).toHaveText(String(Number(last) - 1));
});

test('a file whose answer is lost on the way is stored once, and twice only when it is sent twice', async ({
  page,
  server,
}) => {
  // Aborted here: if the server cut the connection, the browser would repeat the request by itself.
  const losing = async (route: Route) => {
    // Lets the server store the file, then drops the answer.
    await route.fetch();
    await route.abort();
  };
  // An upload has no query, unlike a read of the list. Only the first one loses its answer.
  await page.route((url) => url.pathname === '/api/media/' && !url.search, losing, { times: 1 });
  const file = { name: 'Pão (1).png', mimeType: 'image/png', buffer: PNG };
  await page.locator('qov-drop-zone input').setInputFiles([file, file]);
  await expect(files(page).getByRole('img', { name: 'Uploaded' })).toHaveCount(2);
  // Three would mean that the repeat was stored again, one that two equal files were taken for the
  // same.
  expect(await server.records('Media', { bytes: String(PNG.length) })).toHaveLength(2);
});

test('nothing stays of files that are cancelled or removed while the server stores them', async ({
  page,
  server,
}) => {
  await server.fault({ method: 'POST', path: 'media', isHeld: true, times: 2 });
  const chosen = ['a.png', 'b.png'].map((name) => ({ name, mimeType: 'image/png', buffer: PNG }));
  await page.locator('qov-drop-zone input').setInputFiles(chosen);
  for (const [name, button] of [
    ['a.png', 'Cancel'],
    ['b.png', 'Remove'],
  ] as const) {
    const row = files(page).filter({ hasText: name });
    // At 100 the whole file has been sent, so cancelling can no longer keep it from the server.
    await expect(row.getByRole('progressbar')).toHaveAttribute('value', '100');
    await row.getByRole('button', { name: button }).click();
  }
  // Released only after both buttons were pressed, so the uploads finish for files that nobody
  // wants any more. Each then has to be deleted by a request of its own.
  await server.release();
  const deleted = async () => (await server.requests('DELETE', /^media/)).map(({ status }) => status);
  await expect.poll(deleted).toEqual([204, 204]);
  expect(await server.records('Media', { bytes: String(PNG.length) })).toEqual([]);
  await expect(cards(page).filter({ hasText: /^[ab].png/ })).toHaveCount(0);
});
