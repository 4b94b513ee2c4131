import { writeFile } from 'node:fs/promises';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, test } from './fixture.ts';

const MIB = 1024 * 1024;

/** Starts like a picture, which the server checks, and differs in every chunk. */
const picture = (size: number, name = 'foto.png') => {
  const buffer = Buffer.alloc(size, 'Nenhum pedaço é igual ao outro: 1234567');
  buffer.write('\x89PNG', 'latin1');
  return { name, mimeType: 'image/png', buffer };
};

test.beforeEach(async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.goto('/test/uploads');
  await expect(page.getByRole('button', { name: 'Enviar documento' })).toBeVisible();
});

for (const { network, drops } of [
  { network: 'a good network', drops: 0 },
  { network: 'a network that breaks in the second chunk', drops: 2 },
]) {
  test(`a large file arrives whole in chunks over ${network}`, async ({ page, server }) => {
    if (drops) await server.fault({ method: 'PATCH', path: 'media/*', drop: 'before', times: drops });
    const file = picture(7 * MIB);
    await page.getByLabel('Escolher arquivos').setInputFiles(file);
    await expect(page.getByRole('listitem')).toContainText('foto.png: enviado');

    const sent = await server.requests(undefined, /^media/);
    expect(
      sent.map(({ method, headers }) => [method, Math.floor(Number(headers['content-length']) / MIB)]),
    ).toEqual([['POST', 3], ...Array(drops + 1).fill(['PATCH', 3]), ['PATCH', 1]]);
    const [stored] = await server.records('Media', { file: 'foto.png' });
    expect(stored).toMatchObject({ bytes: 7 * MIB, total_chunks: 3, current_chunk: 3 });
    const answer = await page.request.get(String(stored!.file_url));
    expect(file.buffer.equals(await answer.body())).toBe(true);
  });
}

test('a file that the server refuses fails at once, and the next one starts', async ({ page, server }) => {
  await server.fault({ method: 'POST', path: 'media', status: 413 });
  await page.getByLabel('Escolher arquivos').setInputFiles([picture(9, 'a.png'), picture(9, 'b.png')]);
  await expect(page.getByRole('listitem')).toContainText(['a.png: falhou', 'b.png: enviado']);
  expect(await server.requests('POST', 'media')).toHaveLength(2);
});

test('a file dropped from the desktop is sent and never replaces the page', async ({ page }, testInfo) => {
  const path = testInfo.outputPath('mesa.png');
  await writeFile(path, picture(9).buffer);
  const { x, y } = (await page.getByText('Solte os arquivos aqui').boundingBox())!;
  const browser = await page.context().newCDPSession(page);
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await browser.send('Input.dispatchDragEvent', {
      type,
      x: x + 5,
      y: y + 5,
      data: { items: [], files: [path], dragOperationsMask: 1 },
    });
  await expect(page.getByRole('listitem')).toContainText('mesa.png: enviado');
});

test('a small file can be removed again, on the server too', async ({ page, server }) => {
  await page.getByLabel('Escolher arquivos').setInputFiles(picture(9));
  await expect(page.getByRole('listitem')).toContainText('foto.png: enviado');
  expect(await server.records('Media', { file: 'foto.png' })).toHaveLength(1);
  await page.getByRole('button', { name: 'Remover' }).click();
  await expect(page.getByRole('listitem')).toHaveCount(0);
  expect(await server.records('Media', { file: 'foto.png' })).toEqual([]);
});

test('the uploader button sends what its picker gives, as a private file', async ({ page, server }) => {
  const picker = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Enviar documento' }).click();
  await (await picker).setFiles(picture(9, 'rg.png'));
  await expect.poll(() => server.records('Media', { file: 'rg.png' })).toMatchObject([{ is_secure: true }]);
});
