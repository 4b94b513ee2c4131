/*
 * Plays the hand-over of orders in a real browser: a driver who completes a stop or reports a
 * problem, and staff who give out a pickup at the counter. The tests put a run on the server with
 * createRun, open a screen through open, act by the Portuguese labels, and then check the address,
 * the dialog or the server's records. Faults and settings that the first load must meet are set
 * before open. Changes that stand for something happening meanwhile come after the form is on
 * screen, because the tests are about a form that holds outdated data.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, preventPreloading, test, type StoreServer } from './fixture.ts';
import { Phone } from './phone.ts';
import { ANA, createRun, goToStop, MARINA, writeReceiver } from './runs.ts';

/**
 * Where a driver lands after a stop while the run still has another one open. Once the last stop
 * is done, the app goes to the delivery list instead.
 */
const JOURNEY = '/staff/delivery/delivery-journey';
/** An order that its customer picks up at the store. */
const JOAO = '5027';

/**
 * Without exact, a string matches any button whose name contains it, in any case, and first()
 * takes the earliest in the document. A short name can therefore hit a button of the page before
 * one in a dialog.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const alert = (page: Page) => page.getByRole('alertdialog');
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).first();

async function open(page: Page, server: StoreServer, path = JOURNEY, who = 'diego'): Promise<void> {
  await knowTheShop(page);
  await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
  await page.goto(path);
}

// Follows one order through two runs: the first ends in a problem, the second delivers it.
test('a problem is reported with the photo that the store wants, and the next run mends it', async ({
  page,
  server,
}) => {
  // Must be in force before the form is used, because the refusal below depends on it.
  await server.configure({ picture_mandatory: true });
  await Phone.around(page);
  await server.change('Order', MARINA, { deliveryman_assigned: null });
  const { ana } = await createRun(server, 'in_progress', 'complete');
  await open(page, server);
  await goToStop(page, 'Ana', 'Problema');
  // The button waits for a text. A missing photo does not disable it but is refused with a message
  // after the tap.
  await expect(page.getByRole('button', { name: 'Reportar Problema' })).toBeDisabled();
  await field(page, 'Problema').fill('Ninguém em casa.');
  await tap(page, 'Reportar Problema');
  await expect(alert(page)).toContainText('Fotos são obrigatórias para concluir a entrega');
  await tap(page, 'OK');
  await tap(page, 'Tirar Foto');
  await expect(page.getByRole('button', { name: 'Remover foto 1' })).toBeVisible();

  const report = { method: 'PATCH', path: `store/delivery-line/${ana}/problem` };
  // Two errors check that their details are joined with a comma. The tags check that server text
  // is shown as text: if it were rendered as markup, the dialog's text would read "Sem sinal" and
  // the match would fail.
  const errors = [{ detail: 'Sem <b>sinal</b>' }, { detail: 'Ligue para a torre' }];
  // Without times the fault is used up by one request, so the second tap below reaches the server
  // with the same text and photo.
  await server.fault({ ...report, status: 400, body: { errors } });
  await tap(page, 'Reportar Problema');
  await expect(alert(page)).toContainText('Sem <b>sinal</b>, Ligue para a torre');
  await tap(page, 'OK');
  await tap(page, 'Reportar Problema');
  // After the last stop the server has closed the run.
  await expect(page).toHaveURL('/staff/delivery/delivery-list');
  // An array in toMatchObject must also agree in length, so this proves one line with exactly one
  // picture. The refused attempt left nothing behind.
  expect(await server.records('DeliveryLine', { id: ana })).toMatchObject([
    { status: 'problem', notes: 'Ninguém em casa.', images: [expect.any(String)] },
  ]);

  const order = page.getByRole('button', { name: /Ana Silva/ });
  await expect(order.getByRole('img', { name: 'Fora do itinerário' })).toBeVisible();
  // The pattern also matches "Entregar Pedidos", so there is nothing to start until an order has
  // been selected.
  await expect(page.getByRole('button', { name: /Entrega/ })).toHaveCount(0);
  await order.click();
  await tap(page, 'Selecionar');
  await tap(page, 'Entregar Pedidos');
  await page.getByRole('checkbox').click();
  await tap(page, 'Começar itinerário');
  await goToStop(page, 'Ana', 'Cheguei');
  await writeReceiver(page, 'Ana');
  await tap(page, 'Tirar Foto');
  await expect(page.getByRole('button', { name: 'Remover foto 1' })).toBeVisible();
  await tap(page, 'Concluir Entrega');
  await tap(page, 'OK');
  await expect(page.getByText('Todas as Entregas Concluídas')).toBeVisible();
  // The second run gets a line of its own, and the line with the problem stays as it was.
  expect(await server.records('DeliveryLine', { order: ANA })).toMatchObject([
    { status: 'problem' },
    { status: 'complete' },
  ]);
});

test('a driver who denies the app the camera is told why there is no photo', async ({ page, server }) => {
  const phone = await Phone.around(page);
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, `/staff/delivery/delivery-problem/${ana}`);
  await expect(page.getByRole('button', { name: 'Tirar Foto' })).toBeVisible();
  // Closing the camera is the driver's own choice and gives no message, while a refused permission
  // must be explained.
  await phone.failPhoto('closed');
  await tap(page, 'Tirar Foto');
  // Waits until the camera was really asked. Without this, the check for no dialog would pass at
  // once, before anything could have gone wrong.
  await expect.poll(() => phone.calls()).toContain('Camera.takePhoto');
  await expect(alert(page)).toHaveCount(0);
  await phone.failPhoto('refused');
  await tap(page, 'Tirar Foto');
  await expect(alert(page)).toContainText('Para tirar fotos o aplicativo precisa de acesso à câmera.');
  await tap(page, 'OK');
  // A failure set with failPhoto does not last: this tap gets its photo without any further
  // set-up.
  await tap(page, 'Tirar Foto');
  await expect(page.getByRole('button', { name: 'Remover foto 1' })).toBeVisible();
});

test('a stop that does not load leads back to the journey, and a browser takes no photos', async ({
  page,
  server,
}) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  // Fails a single read of the order, so that opening the same stop again further down succeeds.
  await server.fault({ method: 'GET', path: `store/order/${ANA}`, status: 500 });
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await expect(alert(page)).toContainText('Ocorreu um erro, por favor tente novamente');
  // Checked before the message is confirmed: the app leaves the broken stop by itself and does not
  // wait for the tap.
  await expect(page).toHaveURL(JOURNEY);
  await tap(page, 'OK');

  await goToStop(page, 'Ana', 'Cheguei');
  await expect(page.getByRole('button', { name: 'Tirar Foto' })).toBeDisabled();
  // This test never calls Phone.around, so the page runs as in a plain browser and the tap ends in
  // a message instead of a photo.
  await page.goto(`/staff/delivery/delivery-problem/${ana}?skip=true`);
  await tap(page, 'Tirar Foto');
  await expect(alert(page)).toContainText('Opção disponível somente para celular');
  await tap(page, 'OK');
  await field(page, 'Problema').fill('Caminhão quebrado');
  await tap(page, 'Reportar Problema');
  await expect(page).toHaveURL(JOURNEY);
  // Looks at the request itself, because the flag for skipping and the empty list of files are
  // part of what the page sends. The problem goes through without a photo here, as the test does
  // not make pictures mandatory.
  const [request] = await server.requests('PATCH', `store/delivery-line/${ana}/problem`);
  expect(request!.body).toMatchObject({
    data: { attributes: { files: [], skip_delivery_save: true, notes: 'Caminhão quebrado' } },
  });
});

test('a driver without a network is told once that a page does not open', async ({ page, server }) => {
  await createRun(server, 'in_progress', 'in_progress');
  // If the next page's code were loaded ahead of time, blocking the chunks below would have no
  // effect and the stop would simply open.
  await preventPreloading(page);
  await open(page, server);
  // The journey has to be on screen before the network goes, or its own chunks would be blocked
  // too.
  await expect(page.getByText('Clique na entrega para escolher')).toBeVisible();
  await page.route(/\/chunk-/, (route) => route.abort());
  await goToStop(page, 'Ana', 'Cheguei');
  await expect(alert(page)).toContainText('Não foi possível abrir esta página.');
  await tap(page, 'Agora não');
  // After the one dialog is declined no second one may follow, although the failed load could be
  // noticed in more than one place.
  await expect(alert(page)).toHaveCount(0);
});

test('a stop that others have ended is not taken for handed over here', async ({ page, server }) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await writeReceiver(page, 'Ana');
  // Changed behind the back of the open form, which still takes the stop for unfinished.
  await server.change('DeliveryLine', ana, { status: 'complete', notes: 'Recebedor: Rui' });
  await tap(page, 'Concluir Entrega');
  // Answers the question about payment, since the order is unpaid. Only then does the app find
  // that the stop has ended.
  await tap(page, 'OK');
  await expect(alert(page)).toContainText('Essa entrega já foi tratada.');
  // A fresh load of an ended stop does not show the form again but leads to the journey.
  await page.reload();
  await expect(page).toHaveURL(JOURNEY);
});

// Runs the same two tests for both places. The path is a function because the driver's address
// needs the id of the line that createRun makes, while the counter uses a fixed order. The faults
// differ on purpose: an error at the door and an answer that never comes at the counter must both
// count as unpaid.
for (const { where, who, path, button, yes, next, fault } of [
  {
    where: 'at the door',
    who: 'diego',
    path: ({ ana }: { ana: string }) => `/staff/delivery/delivery-confirmation/${ana}`,
    button: 'Concluir Entrega',
    yes: 'OK',
    next: JOURNEY,
    fault: { status: 500 },
  },
  {
    where: 'at the counter',
    who: 'bia',
    path: () => `/staff/pickup/pickup-confirmation/${JOAO}`,
    button: 'Confirmar Retirada',
    yes: 'Sim',
    next: '/staff/pickup/pickup-list',
    fault: { isHeld: true },
  },
]) {
  test(`a PIX that comes in ${where} is not asked for again`, async ({ page, server }) => {
    const run = await createRun(server, 'in_progress', 'in_progress');
    await open(page, server, path(run), who);
    await writeReceiver(page, 'Ana');
    await expect(page.locator('qov-order-due')).toContainText('Não Pago');
    // Both orders are paid, so one body serves both places. The form has already shown "Não Pago",
    // so the tap must read the payment again to learn of the money.
    for (const order of [ANA, JOAO]) await server.create('Transaction', { order, status: 'success' });
    await tap(page, button);
    // Nobody answers a question on the way: if one had opened, the page would have stayed where it
    // was.
    await expect(page).toHaveURL(next);
  });

  test(`an order whose payment cannot be read counts as unpaid ${where}`, async ({ page, server }) => {
    const run = await createRun(server, 'in_progress', 'in_progress');
    // The high count covers the read on opening, any retries and the read on the tap. With a
    // single fault, a later read could succeed and the case would not be tested.
    await server.fault({ method: 'GET', path: 'store/transaction', times: 1000, ...fault });
    await open(page, server, path(run), who);
    await expect(page.locator('qov-order-due')).toContainText('Não Pago');
    await writeReceiver(page, 'Ana');
    await tap(page, button);
    await expect(alert(page)).toContainText('Confirmação de pagamento');
    await tap(page, yes);
    await expect(page).toHaveURL(next);
  });
}

test('the question for money closes when the answer that it has arrived comes late', async ({
  page,
  server,
}) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await writeReceiver(page, 'Ana');
  await expect(page.locator('qov-order-due')).toContainText('Não Pago');
  // The order of these steps matters. The form first reads "unpaid", then the money arrives, and
  // only the read that the tap sets off is held back.
  await server.create('Transaction', { order: ANA, status: 'success' });
  await server.fault({ method: 'GET', path: 'store/transaction', isHeld: true });
  await tap(page, 'Concluir Entrega');
  // The question opens while the answer is still held, so a slow server does not keep the driver
  // waiting.
  await expect(alert(page)).toContainText('Confirmação de pagamento');
  await server.release();
  await expect(alert(page)).toHaveCount(0);
  // Anchored at the start, because "Não Pago" contains "Pago" as well and would match a loose
  // pattern.
  await expect(page.locator('qov-order-due')).toHaveText(/^Pago/);
  // The closed question did not complete the stop by itself. A second tap does, and now no
  // question comes up.
  await tap(page, 'Concluir Entrega');
  await expect(page).toHaveURL(JOURNEY);
});

test('a late answer about the payment neither moves the form nor empties it', async ({ page, server }) => {
  // Here the heading takes two lines, and "Pago" one.
  await page.setViewportSize({ width: 320, height: 800 });
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await server.create('Transaction', { order: ANA, status: 'success' });
  // Held before the page opens, so that the form starts as unpaid although the money is already
  // there.
  await server.fault({ method: 'GET', path: 'store/transaction', isHeld: true });
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  const due = page.locator('qov-order-due');
  await expect(due).toContainText('Não Pago');
  await writeReceiver(page, 'Ana');
  // The place on the page: on the screen, Chromium makes up for a jump by scrolling, and iPhones don't.
  const place = () => page.locator('qov-receiver-form').evaluate((form: HTMLElement) => form.offsetTop);
  // Measured after the receiver is written, so that the late answer is the one thing that can
  // change between the two measurements.
  const before = await place();
  await server.release();
  await expect(due).toHaveText(/^Pago/);
  expect(await place()).toBe(before);
  // Nothing is written again before this tap, so the hand-over has to go through with what the
  // form has kept.
  await tap(page, 'Concluir Entrega');
  await expect(page).toHaveURL(JOURNEY);
});

test('nobody takes money for an order that was cancelled meanwhile, and its driver can end the run', async ({
  page,
  server,
  newPhone,
}) => {
  const { run, ana } = await createRun(server, 'in_progress', 'complete');
  // A second phone lets the counter and the driver be signed in at the same time, each with a
  // session of its own.
  const counter = await newPhone();
  await open(counter, server, `/staff/pickup/pickup-confirmation/${JOAO}`, 'bia');
  await open(page, server);
  await goToStop(page, 'Ana', 'Cheguei');
  // The two places go on differently. The counter is done with a cancelled order and returns to
  // its list, but the driver's stop is still open and has to be ended as a problem.
  for (const [phone, order, button, list] of [
    [counter, JOAO, 'Confirmar Retirada', '/staff/pickup/pickup-list'],
    [page, ANA, 'Concluir Entrega', `/staff/delivery/delivery-problem/${ana}`],
  ] as const) {
    await writeReceiver(phone, 'Ana');
    await expect(phone.locator('qov-order-due')).toContainText('Não Pago');
    // Cancelled after the form has read the order as unpaid. The tap must notice this before it
    // asks for money.
    await server.change('Order', order, { status: 'cancelled' });
    await tap(phone, button);
    await expect(alert(phone)).toContainText('Esse pedido foi cancelado.');
    await tap(phone, 'OK');
    await expect(phone).toHaveURL(list);
  }
  // The other customer's order proves that the list has loaded. Without it, the check that João is
  // gone could pass on a list that is still empty.
  await expect(counter.getByRole('button', { name: /Lúcia/ })).toBeVisible();
  await expect(counter.getByRole('button', { name: /João/ })).toHaveCount(0);

  // One step back reaches the journey, so the confirmation form of the cancelled order is not left
  // in the history.
  await page.goBack();
  await expect(page).toHaveURL(JOURNEY);
  await goToStop(page, 'Ana', 'Cheguei');
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
  await tap(page, 'OK');
  await field(page, 'Problema').fill('Pedido cancelado.');
  await tap(page, 'Reportar Problema');
  await expect(page).toHaveURL('/staff/delivery/delivery-list');
  // The other stop was complete from the start, so reporting this one closes the run. The order
  // itself stays cancelled and is not put back among those to deliver.
  expect(await server.records('Delivery', { id: run })).toMatchObject([{ status: 'complete' }]);
  expect(await server.records('DeliveryLine', { id: ana })).toMatchObject([{ status: 'problem' }]);
  expect(await server.records('Order', { id: ANA })).toMatchObject([{ status: 'cancelled', step: null }]);
});

test('an order that is cancelled while staff ask for its money ends as well', async ({
  page,
  server,
  newPhone,
}) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  const counter = await newPhone();
  await open(counter, server, `/staff/pickup/pickup-confirmation/${JOAO}`, 'bia');
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  for (const [phone, order, button, yes, list] of [
    [counter, JOAO, 'Confirmar Retirada', 'Sim', '/staff/pickup/pickup-list'],
    [page, ANA, 'Concluir Entrega', 'OK', `/staff/delivery/delivery-problem/${ana}`],
  ] as const) {
    await writeReceiver(phone, 'Ana');
    await tap(phone, button);
    await expect(alert(phone)).toContainText('Confirmação de pagamento');
    // Here the question is already open, so the check made on the first tap is outdated. The order
    // has to be read again after the answer.
    await server.change('Order', order, { status: 'cancelled' });
    await tap(phone, yes);
    await expect(alert(phone)).toContainText('Esse pedido foi cancelado.');
    await tap(phone, 'OK');
    await expect(phone).toHaveURL(list);
  }
});

test('nobody takes photos for an order that was cancelled', async ({ page, server }) => {
  await server.configure({ picture_mandatory: true });
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await writeReceiver(page, 'Ana');
  await tap(page, 'Concluir Entrega');
  // Shows first that the rule about photos is in force. Otherwise the later message would not
  // prove that a cancellation goes before it.
  await expect(alert(page)).toContainText('Fotos são obrigatórias');
  await tap(page, 'OK');
  await server.change('Order', ANA, { status: 'cancelled' });
  await tap(page, 'Concluir Entrega');
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
});

test('nobody is asked to pay for an order of which nothing was found', async ({ page, server }) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  // Every line is set to zero, because a single one left over would still cost something and bring
  // up the question.
  for (const { id } of await server.records('OrderLine', { order: ANA }))
    await server.change('OrderLine', id, { quantity_fulfilled: 0 });
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await writeReceiver(page, 'Ana');
  await tap(page, 'Concluir Entrega');
  // Reached without answering a question, although no payment was recorded for this order.
  await expect(page).toHaveURL(JOURNEY);
});

// A draft belongs to the user who wrote it. The same driver finds it again after signing in, and
// another driver on the same phone must not see it.
for (const [driver, isSame] of [
  ['diego', true],
  ['wesley', false],
] as const)
  test(`what was written when a session ended is ${isSame ? 'kept for' : 'kept from'} ${driver}`, async ({
    page,
    server,
  }) => {
    const { ana } = await createRun(server, 'in_progress', 'in_progress');
    await open(page, server, `/staff/delivery/delivery-problem/${ana}`);
    await field(page, 'Problema').fill('Ninguém em casa.');
    // The 401 stands for a session that ended while the driver was writing. The wildcard spares
    // the test the id of the line.
    await server.fault({ method: 'PATCH', path: 'store/delivery-line/*', status: 401 });
    await tap(page, 'Reportar Problema');
    await tap(page, 'Entrar');
    await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill(`${driver}@example.org`);
    await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
    await page.keyboard.press('Enter');
    if (isSame) await expect(field(page, 'Problema')).toHaveValue('Ninguém em casa.');
    else await expect(page).toHaveURL('/staff/delivery/delivery-list');
    // Counts the heading of the stop: one for its author, none for the other driver, who starts at
    // the list.
    await expect(page.getByText('Pedido: #')).toHaveCount(isSame ? 1 : 0);
  });
