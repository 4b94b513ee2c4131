import { connect, createServer, type AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

const LIST = '/staff/packing/packing-list';
const [TO_PACK, TO_DRIVE] = ['4', '6'];
const [PAULA, JONAS] = ['6', '13'];

const openList = async (page: Page, server: StoreServer, who = 'paula', path = LIST) => {
  await knowTheShop(page);
  await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
  await page.goto(path);
};
const row = (page: Page, order: Record<string, unknown>) =>
  page.getByRole('button', { name: new RegExp(`#${order.order_num}\\)`) });
const boxes = (page: Page) => page.locator('qov-box-order .rows').getByRole('listitem');

async function dismiss(page: Page, words: string): Promise<void> {
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText(words);
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toBeHidden();
}

/** An order that nobody packs yet. */
const waitingOrder = async (server: StoreServer) =>
  (await server.records('Order', { step: TO_PACK, packer_assigned: 'null' }))[0]!;

test('an order is packed into two boxes, gets its labels and goes to the drivers', async ({
  page,
  server,
}) => {
  const order = await waitingOrder(server);
  await openList(page, server);
  await row(page, order).click();
  const question = page.getByRole('alertdialog', { name: 'Criando empacotamento' });
  await expect(question.getByRole('textbox')).toHaveValue(String(order.order_num));
  await tap(page, 'Ok');

  const code = page.getByRole('textbox', { name: 'Código' });
  await expect(code).toHaveValue('001');
  await expect(page.getByRole('button', { name: 'Confirmar Empacotamento' })).toBeDisabled();
  await tap(page, 'Adicionar');
  await tap(page, 'Adicionar Caixa');
  await expect(code).toHaveValue('002');
  await code.fill('');
  await page.getByRole('button', { name: /^Tipo/ }).press('Enter');
  await page.getByRole('radio', { name: 'Refrigerado' }).click();
  await tap(page, 'Adicionar');
  await expect(boxes(page)).toHaveText(['001', 'Caixa sem identificação']);
  await expect(page.locator('qov-box-counts')).toHaveText(/1\s*1\s*0/);

  // Some browsers show a PDF, those without a window download it.
  const labels = new Promise<string>((resolve) =>
    page.once('popup', (reader) => {
      reader.once('download', (download) => resolve(download.url()));
      reader.on('framenavigated', (frame) => frame.url().startsWith('blob:') && resolve(frame.url()));
    }),
  );
  await tap(page, 'Imprimir Etiquetas');
  const file = await page.evaluate(async (address) => (await fetch(address)).text(), await labels);
  expect(file).toMatch(/^%PDF.*Caixa 2 de 2 \\\(Refrigerado/s);

  await tap(page, 'Confirmar Empacotamento');
  await expect(page).toHaveURL(LIST);
  await expect(page.getByRole('button', { name: /#\d+\)/ }).first()).toBeVisible();
  await expect(row(page, order)).toHaveCount(0);
  expect(await server.records('Order', { id: order.id })).toMatchObject([
    { step: TO_DRIVE, status: 'awaiting_shipment', packer_assigned: PAULA },
  ]);
  // The packed order lies no longer between the list and what was open before.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('the phone opens the labels, keeps one file of them, and none when the packer leaves', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  await openList(page, server, 'jonas');
  await tap(page, /^Continuar/);
  const files = async () => (await phone.calls()).filter((call) => call.startsWith('File'));
  const shown = ['Filesystem.writeFile', 'FileViewer.openDocumentFromLocalPath'];
  await tap(page, 'Imprimir Etiquetas');
  await expect.poll(files).toEqual(shown);
  await tap(page, 'Imprimir Etiquetas');
  await expect.poll(files).toEqual([...shown, ...shown]);
  // Labels that load after the packer has left would open over another page, so their request is cancelled.
  await server.fault({ path: 'store/order/*/print_box_label', isHeld: true });
  const isAsked = page.waitForRequest(/print_box_label/);
  const isDropped = page.waitForEvent('requestfailed');
  await tap(page, 'Imprimir Etiquetas');
  await isAsked;
  await tap(page, 'Voltar');
  await isDropped;
  await expect.poll(files).toEqual([...shown, ...shown, 'Filesystem.deleteFile']);
});

test('a packer who goes back while an order is being assigned stays on that page', async ({
  page,
  server,
}) => {
  await openList(page, server, 'paula', '/staff/dashboard');
  await tap(page, 'Empacotador');
  const order = await waitingOrder(server);
  await server.fault({ method: 'PATCH', path: `store/order/${order.id}`, isHeld: true });
  await row(page, order).click();
  await expect(page.getByText('Salvando Empacotador')).toBeVisible();
  await page.goBack();
  await server.release();
  await expect(page.getByText('Salvando Empacotador')).toBeHidden();
  await tap(page, 'Empacotador');
  await expect(page.getByRole('button', { name: `Continuar pedido #${order.order_num}` })).toBeVisible();
});

test('only free orders are taken, and only where packers may choose', async ({ page, server }) => {
  const order = await waitingOrder(server);
  await openList(page, server);
  await expect(row(page, order)).toBeVisible();
  await server.change('Order', order.id, { packer_assigned: JONAS });
  await row(page, order).click();
  await dismiss(page, 'Esse pedido já possui um empacotador.');
  await expect(row(page, order)).toHaveCount(0);

  // A packer who opens the order by a link is told at the first save.
  await page.goto(`/staff/packing/box-order/${order.id}`);
  await tap(page, 'Ok');
  await dismiss(page, 'Esse pedido já possui um empacotador.');
  await expect(page).toHaveURL(LIST);

  await server.configure({ allow_pick_packing: false });
  await page.reload();
  const next = await waitingOrder(server);
  await row(page, next).click();
  await dismiss(page, 'Ação não autorizada, aguarde seu supervisor designar um pedido para você.');
  await server.change('Order', next.id, { packer_assigned: PAULA });
  await page.reload();
  await tap(page, /^Continuar/);
  await expect(page).toHaveURL(`/staff/packing/box-order/${next.id}`);
});

test('a packer reads that an order was cancelled, and until then it stays among their own', async ({
  page,
  server,
}) => {
  const order = await waitingOrder(server);
  await openList(page, server, 'jonas');
  await expect(row(page, order)).toBeVisible();
  await server.change('Order', order.id, { status: 'cancelled' });
  await row(page, order).click();
  await dismiss(page, 'Esse pedido foi cancelado.');
  await expect(row(page, order)).toHaveCount(0);

  const own = page.getByRole('button', { name: /^Continuar/ });
  await own.click();
  await expect(boxes(page)).toHaveCount(4);
  const [begun] = await server.records('Order', { step: TO_PACK, packer_assigned: JONAS });
  await server.change('Order', begun!.id, { status: 'cancelled' });
  await tap(page, 'Voltar');
  await own.click();
  await dismiss(page, 'Esse pedido foi cancelado.');
  await expect(page).toHaveURL(LIST);
  await expect(own).toHaveCount(0);
});

for (const step of ['Adicionar', 'Confirmar Empacotamento'])
  test(`an order that is cancelled while it is packed ends at "${step}"`, async ({ page, server }) => {
    await openList(page, server, 'jonas');
    await tap(page, /^Continuar/);
    await tap(page, 'Adicionar Caixa');
    const [begun] = await server.records('Order', { step: TO_PACK, packer_assigned: JONAS });
    await server.change('Order', begun!.id, { status: 'cancelled' });
    await tap(page, step);
    await dismiss(page, 'Esse pedido foi cancelado.');
    await expect(page).toHaveURL(LIST);
    await expect(page.getByRole('button', { name: /^Continuar/ })).toHaveCount(0);
  });

test('lost answers make no second packing and no second box', async ({ page, server }) => {
  const order = await waitingOrder(server);
  await openList(page, server);
  await row(page, order).click();
  // The browser itself tries again several times.
  await server.fault({ method: 'POST', path: 'store/box*', drop: 'after', times: 99 });
  await tap(page, 'Ok');
  await dismiss(page, 'Erro');
  await tap(page, 'Adicionar Caixa');
  await tap(page, 'Ok');
  await tap(page, 'Adicionar');
  await dismiss(page, 'Erro');
  await server.healFaults();
  const stored = await server.records('BoxLine', { code: '001', type: 'regular' });
  await tap(page, 'Adicionar');
  await expect(boxes(page).first()).toHaveText('001');
  expect(await server.records('BoxLine', { code: '001', type: 'regular' })).toEqual(stored);
  expect(await server.records('Box', { order: order.id })).toHaveLength(1);
});

/** Opens a proxy that answers the first POST to each of these paths by cutting the connection once it took effect. */
async function breakingLine(paths: RegExp): Promise<string> {
  const broken = new Set<string>();
  const line = createServer((phone) => {
    const server = connect(Number(process.env.TEST_PORT));
    let breaks = false;
    phone.on('data', (sent) => {
      const [, path] = /^POST (\S+)/.exec(sent.toString('latin1')) ?? [];
      if (path && paths.test(path) && !broken.has(path)) {
        broken.add(path);
        breaks = true;
      }
      server.write(sent);
    });
    server.on('data', (answer) => (breaks ? phone.destroy() : phone.write(answer)));
    for (const [one, other] of [
      [phone, server],
      [server, phone],
    ] as const)
      one.on('error', () => one.destroy()).on('close', () => other.destroy());
  });
  await new Promise<void>((resolve) => line.listen(0, resolve).unref());
  return `http://localhost:${(line.address() as AddressInfo).port}`;
}

test('a browser that sends again what the server has done makes no second packing and no second box', async ({
  page,
  server,
}) => {
  const order = await waitingOrder(server);
  await openList(page, server, 'paula', (await breakingLine(/store\/box/)) + LIST);
  await row(page, order).click();
  await tap(page, 'Ok');
  await tap(page, 'Adicionar');
  await expect(boxes(page)).toHaveText(['001']);
  expect(await server.requests('POST', /^store\/box/)).toHaveLength(4);
  const packings = await server.records('Box', { order: order.id });
  expect(packings).toHaveLength(1);
  expect(await server.records('BoxLine', { box_list: packings[0]!.id })).toHaveLength(1);
});

test('what does not load can be asked for again, and an order that was not confirmed stays', async ({
  page,
  server,
}) => {
  await server.fault({ method: 'GET', path: 'store/order', status: 500, times: 99 });
  await openList(page, server, 'jonas');
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await expect(retry).toHaveCount(1);
  await server.healFaults();
  await retry.click();
  await server.fault({ method: 'GET', path: 'store/box', status: 500 });
  await tap(page, /^Continuar/);
  await retry.click();
  await expect(boxes(page)).toHaveCount(4);

  await server.fault({ method: 'PATCH', path: 'store/order/*', status: 500 });
  await tap(page, 'Confirmar Empacotamento');
  await dismiss(page, 'Ocorreu um erro, por favor tente novamente.');
  await server.fault({ method: 'GET', path: 'store/order-step', body: { data: [] }, status: 200 });
  await tap(page, 'Confirmar Empacotamento');
  await dismiss(page, 'Ocorreu um erro, por favor tente novamente.');
  expect(await server.requests('PATCH', /^store\/order\//)).toHaveLength(1);
  await tap(page, 'Confirmar Empacotamento');
  await expect(page).toHaveURL(LIST);
});

test('the packer sees a box that the browser has added twice', async ({ page, server }) => {
  await openList(page, server, 'jonas');
  await tap(page, /^Continuar/);
  await expect(boxes(page)).toHaveCount(4);
  await tap(page, 'Adicionar Caixa');
  // Without a code: the server takes two boxes with the same code for one.
  await page.getByRole('textbox', { name: 'Código' }).fill('');
  await server.fault({ method: 'POST', path: 'store/box-line', drop: 'after' });
  await tap(page, 'Adicionar');
  await expect(boxes(page).filter({ hasText: 'Caixa sem identificação' })).toHaveCount(2);
});

test('the keyboard keeps its place when the form for a box comes and goes', async ({ page, server }) => {
  await openList(page, server, 'jonas');
  await tap(page, /^Continuar/);
  for (const [pressed, next] of [
    ['Adicionar Caixa', page.getByRole('textbox', { name: 'Código' })],
    ['Cancelar', page.getByRole('button', { name: 'Adicionar Caixa' })],
  ] as const) {
    await page.getByRole('button', { name: pressed }).press('Enter');
    await expect(page.locator('qov-box-order .page')).toBeFocused();
    await page.keyboard.press('Tab');
    await expect(next).toBeFocused();
  }
});
