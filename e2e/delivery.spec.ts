/*
 * Drives the driver's pages from the list of waiting orders over the route and the journey to the
 * closing of the run. A test prepares the server's records where it needs a run, opens a page as a
 * signed-in driver, and then mixes taps with changes and faults on the server. The page is not
 * told of such changes, so it has to find them out at its next request. What was saved in the end
 * is read back from the server's records.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { pull } from './gestures.ts';
import { Phone } from './phone.ts';
import { ANA, createRun, DIEGO, goToStop, LUCIA, MARINA, writeReceiver } from './runs.ts';

/** Two orders to the same address. */
const BAKERY = ['5023', '5024'];
/**
 * The request that ends a stop, whichever line it belongs to. Faults spread it and add how it
 * shall go wrong.
 */
const END = { method: 'PATCH', path: 'store/delivery-line/*' };
const LIST = '/staff/delivery/delivery-list';
const ROUTE = '/staff/delivery/delivery-route';
const JOURNEY = '/staff/delivery/delivery-journey';

/**
 * Names match as parts of a label, so several buttons may fit; `first` then avoids Playwright's
 * error about an ambiguous locator. A test has to be sure that the first match is the one it
 * means.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const alert = (page: Page) => page.getByRole('alertdialog');
/**
 * Ionic keeps earlier pages in the document and marks them as hidden. Without the filter their
 * stops would be counted too.
 */
const stops = (page: Page) => page.locator('.ion-page:not(.ion-page-hidden) li qov-stop');
const journey = (page: Page) => page.locator('market-collector-delivery-journey');
const waiting = (page: Page) => page.locator('market-delivery-list .rows > li');

async function open(page: Page, server: StoreServer, path = LIST): Promise<void> {
  await knowTheShop(page);
  await server.signIn(page, 'diego@example.org', DEMO_PASSWORD);
  await page.goto(path);
}

/** Opens a page of the running app without a reload. */
const go = (page: Page, path: string) =>
  page.evaluate((address) => {
    // `pushState` fires no event of its own, so the router hears of the new address only through
    // the `popstate` sent by hand. Loading the address instead would throw away what the app holds
    // in memory.
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);

/** Ticks off the boxes of this many orders, and starts the run. */
async function startRun(page: Page, orders: number): Promise<void> {
  const boxes = page.getByRole('checkbox');
  // `all()` takes the boxes that exist at that moment and does not wait, so their number has to be
  // right before the loop. With 0 orders nothing is ticked and the run starts at once.
  await expect(boxes).toHaveCount(orders);
  for (const box of await boxes.all()) await box.click();
  await tap(page, 'Começar itinerário');
}

test.describe('with the transitions that most people see', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('a run of five orders goes from the van to every door, and the customers follow it', async ({
    page,
    server,
    newPhone,
  }) => {
    // Five deliveries take long.
    test.slow();
    await Phone.around(page);
    // The rest of the page works without the map.
    await server.configure({ google_maps_api_key: 'any' }, 'cms_core');
    await page.route('https://maps.googleapis.com/**', (route) => route.abort());
    await open(page, server);
    // Marina's order is in the run before the driver has chosen anything, which is why the counts
    // below start from one.
    const isIn = waiting(page).filter({ has: page.getByRole('img', { name: 'No itinerário' }) });
    await expect(isIn).toHaveText(/Marina.*4\.05 Km/);
    await tap(page, /Ana Silva/);
    await tap(page, 'Selecionar');
    // An array asks for exactly these items in this order. The list shows Ana before Marina, while
    // the route further down begins with Marina, who was in the run first.
    await expect(isIn).toHaveText([/Ana/, /Marina/]);
    await tap(page, 'Escolher pedidos');
    // Ana and Marina are in already, so there are 3 orders after the first turn (`at` is 0) and 5
    // after the last.
    for (const [at, order] of ['48022', '48023', '48025'].entries()) {
      await tap(page, new RegExp(order));
      // The stops of a run stand in the sequence in which they were added, so wait for each.
      await expect(isIn).toHaveCount(at + 3);
    }
    await tap(page, 'Cancelar');
    await tap(page, 'Entregar Pedidos');

    const route = page.locator('market-collector-delivery-route qov-stop');
    // A distance is measured from the stop before, hence the 0 m between the two orders for the
    // bakery.
    await expect(route).toHaveText([/Marina.*4\.05 Km/, /Ana.*1\.47 Km/, /Padaria/, /Padaria.*0 m/, /Lúcia/]);
    await expect(page.locator('market-delivery-list')).toBeHidden();
    const handles = page.locator('ion-reorder');
    // Both places are read before the mouse goes down, because the stops move during the drag.
    const [from, to] = [(await handles.nth(2).boundingBox())!, (await handles.nth(0).boundingBox())!];
    await page.mouse.move(from.x + 20, from.y + 20);
    await page.mouse.down();
    // Without the 20 pixels the pointer ends on the upper edge of the first handle, so the
    // bakery's stop lands before Marina's and not after it.
    await page.mouse.move(to.x + 20, to.y);
    // The other stops make room for the dragged one.
    await expect(page.locator('ion-reorder-group > div').first()).toHaveAttribute('style', /translateY/);
    await page.mouse.up();
    await expect(route).toHaveText([/Padaria/, /Marina/, /Ana/, /Padaria/, /Lúcia/]);
    // Ana's stop is now the third. Each press moves it up by one place, and the focus has to
    // travel with it, or the second press would move another stop.
    await handles.nth(2).focus();
    await page.keyboard.press('ArrowUp');
    await expect(route).toHaveText([/Padaria/, /Ana/, /Marina/, /Padaria/, /Lúcia/]);
    await expect(handles.nth(1)).toBeFocused();
    await page.keyboard.press('ArrowUp');
    // As the first stop Ana is 4.86 Km away, no longer the 1.47 Km that she was after Marina: a
    // new sequence needs new distances.
    await expect(route).toHaveText([/Ana.*4\.86 Km/, /Padaria/, /Marina/, /Padaria/, /Lúcia/]);

    await expect(page.getByRole('button', { name: 'Começar itinerário' })).toBeDisabled();
    await startRun(page, 5);
    await expect(page).toHaveURL(JOURNEY);
    await expect(stops(page)).toHaveText([/Ana/, /Padaria/, /Marina/, /Padaria/, /Lúcia/]);
    const lines = await server.records('DeliveryLine');
    // Sorted first, because the comparison goes by index. Positions count from 0 in the sequence
    // made above by mouse and keyboard: Ana has 0, the bakery 1 and 3, Lúcia 4.
    expect(lines.sort((one, other) => Number(one.position) - Number(other.position))).toMatchObject(
      [ANA, BAKERY[0], MARINA, BAKERY[1], LUCIA].map((order, position) => ({ order, position })),
    );

    // This customer's page stays open during the whole run, and is looked at again after its end.
    const bakery = await newPhone();
    await knowTheShop(bakery);
    await server.signIn(bakery, 'padaria@example.org', DEMO_PASSWORD);
    await bakery.goto('/cdash/my-orders');
    const onTheirWay = bakery.getByRole('listitem').filter({ hasText: 'Saiu para entrega' });
    await expect(onTheirWay).toHaveCount(2);

    await goToStop(page, 'Lúcia', 'Cheguei');
    await expect(page.locator('qov-order-due')).toHaveText(
      /Não Pago total ou parcialmente\s*R\$\s265,54\s*Dinheiro \(Troco para: R\$\s400,00\)/,
    );
    await writeReceiver(page, 'Marcos', '11222333000181');
    for (let photo = 1; photo <= 3; photo++) {
      await tap(page, 'Tirar Foto');
      await expect(page.getByRole('button', { name: /^Remover foto/ })).toHaveCount(photo);
    }
    // Keeps what follows the comma in each data URL, which is the encoded picture, to compare it
    // with what the app sends.
    const taken = await page
      .locator('qov-proof-photos img')
      .evaluateAll((photos: HTMLImageElement[]) => photos.map(({ src }) => src.split(',')[1]));
    await tap(page, 'Remover foto 2');
    await tap(page, 'Sim');
    await expect(page.getByRole('button', { name: /^Remover foto/ })).toHaveCount(2);
    await expect(alert(page)).toHaveCount(0);
    await tap(page, 'Concluir Entrega');
    await expect(alert(page)).toContainText(/pelo recebimento de: R\$\s265,54 referente a esse pedido/);
    // The browser repeats the request by itself, and the server refuses the repeated one.
    await server.fault({ ...END, drop: 'after' });
    await tap(page, 'OK');
    // The locator is resolved anew at each use, so it counts the stops delivered so far. Lúcia's
    // is the first, which makes 2 after the first turn of the loop below.
    const delivered = stops(page).filter({ has: page.getByRole('img', { name: 'Entregue' }) });
    await expect(delivered).toHaveText(/Lúcia/);
    const [request] = await server.requests('PATCH', /complete$/);
    // The second photo was removed, so the request must carry the first and the third, in the
    // order in which they were taken.
    expect(request!.body).toMatchObject({ data: { attributes: { files: [taken[0], taken[2]] } } });

    for (const [at, [stop, isPaid]] of (
      [
        ['48022', true],
        ['48023', false],
        ['Ana', false],
      ] as const
    ).entries()) {
      // For a paid order nobody asks for money, even if the first request for its payment fails.
      if (isPaid) await server.fault({ path: 'store/transaction', status: 500 });
      await goToStop(page, stop, 'Cheguei');
      await writeReceiver(page, 'Rui');
      await tap(page, 'Concluir Entrega');
      // Only an order that still has to be paid asks the driver to confirm the money. For the paid
      // one this button must not appear, and the stop has to end without it.
      if (!isPaid) await tap(page, 'OK');
      await expect(delivered).toHaveCount(at + 2);
    }

    await goToStop(page, 'Marina', 'Cheguei');
    await writeReceiver(page, 'Marina');
    await page.getByRole('textbox', { name: 'Observações' }).fill('Portão azul');
    await expect(page.locator('qov-order-due')).toBeHidden();
    // From here on the server carries out the end of a stop, but its answer gets lost, up to 99
    // times. The run must still close, and Marina's record must still be complete.
    await server.fault({ ...END, drop: 'after', times: 99 });
    await tap(page, 'Concluir Entrega');
    await tap(page, 'Encerrar itinerário');
    await expect(page).toHaveURL(LIST);
    // An empty list would pass the next check as well, so a first row has to be there before the
    // names are looked for.
    await expect(waiting(page).first()).toBeVisible();
    await expect(waiting(page).filter({ hasText: /Ana|Lúcia|Marina|Padaria/ })).toHaveCount(0);
    // The notes begin with the receiver, and the remarks follow on a second line if there are any.
    // The number typed as 11222333000181 is stored with its punctuation.
    for (const [order, proof] of [
      [LUCIA, { notes: 'Recebedor: Marcos', recipient_taxvat: '11.222.333/0001-81' }],
      [MARINA, { notes: 'Recebedor: Marina\nObservações: Portão azul', recipient_taxvat: '529.982.247-25' }],
    ] as const)
      expect(await server.records('DeliveryLine', { order })).toMatchObject([
        { status: 'complete', ...proof },
      ]);
    // The page shows the news after a pull: both orders leave the ones on their way and turn up as
    // complete in the history.
    await pull(bakery.locator('market-my-orders'));
    await expect(onTheirWay).toHaveCount(0);
    await bakery.locator('ion-segment-button').filter({ hasText: 'Histórico' }).click();
    await expect(bakery.getByRole('listitem').filter({ hasText: 'Completo' })).toHaveCount(2);
  });
});

test('a start whose answer is lost leads on, and a refused one says why', async ({ page, server }) => {
  const { run } = await createRun(server, 'draft', 'draft');
  const start = { method: 'POST', path: `store/delivery/${run}/start_deliveries` };
  await open(page, server, ROUTE);
  // A refusal may hold several reasons. The message has to show all of them, joined by a comma.
  const errors = [{ detail: 'Caminhão cheio' }, { detail: 'Chame a torre' }];
  await server.fault({ ...start, status: 400, body: { errors } });
  await startRun(page, 2);
  await expect(alert(page)).toContainText('Caminhão cheio, Chame a torre');
  await tap(page, 'OK');
  await expect(page).toHaveURL('/staff/dashboard');

  // The server starts the run, but nine answers in a row are lost, so the page cannot learn from
  // them that it has begun. It must reach the journey all the same.
  await server.fault({ ...start, drop: 'after', times: 9 });
  await page.goto(ROUTE);
  await startRun(page, 2);
  await expect(page).toHaveURL(JOURNEY);
  await page.goto(LIST);
  await tap(page, 'Continuar Entregas');
  await expect(stops(page)).toHaveText([/Ana/, /Lúcia/]);
});

test("the next driver on the same phone sees nothing of the first one's run", async ({ page, server }) => {
  await createRun(server, 'in_progress', 'in_progress');
  await open(page, server);
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toBeVisible();
  // The app keeps running from here to the end of the test. Whatever it holds in memory of the
  // first driver's run has to go with the sign-out, as no reload clears it.
  await go(page, '/auth/sign-out');
  await tap(page, 'Já tenho conta');
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).first().fill('16180339805');
  await page.getByRole('textbox', { name: 'Senha' }).first().fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
  await expect(page).not.toHaveURL(/auth/);
  await expect(page.locator('qov-market-signin')).toBeHidden();
  await go(page, LIST);
  // Rows have to be there first; the two counts of 0 below would also hold for a page that is
  // still loading.
  await expect(waiting(page).first()).toBeVisible();
  await expect(page.getByRole('img', { name: 'No itinerário' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toHaveCount(0);
});

test('the keyboard keeps its place when a driver chooses orders', async ({ page, server }) => {
  await open(page, server);
  await page.getByRole('button', { name: 'Escolher pedidos' }).press('Enter');
  // A button that disappears takes the focus with it, and the next Tab might begin far away. So
  // the focus has to move on purpose: to the button that leaves the choice, and at its end to the
  // list itself.
  await expect(page.getByRole('button', { name: 'Cancelar' })).toBeFocused();
  await page.getByRole('button', { name: 'Remover Todos' }).press('Enter');
  await expect(page.locator('market-delivery-list')).toBeFocused();
});

test("after a restart on an order's page, a driver can open the next one", async ({ page, server }) => {
  // The address names no order, so there is none to show after a fresh load. The tap on Lúcia then
  // leads to the same page on which the visit began.
  await open(page, server, '/staff/delivery/delivery-info');
  await waiting(page).filter({ hasText: 'Lúcia' }).click();
  await expect(page.getByRole('button', { name: 'Selecionar' })).toBeVisible();
});

test('a driver reads that chosen orders were cancelled, and leaves without them', async ({
  page,
  server,
}) => {
  const { run } = await createRun(server, 'draft', 'draft');
  const cancel = (order: string) => server.change('Order', order, { status: 'cancelled' });
  await open(page, server);
  // The created run holds Ana and Lúcia; the third is Marina's order, which is assigned to this
  // driver.
  await expect(page.getByRole('img', { name: 'No itinerário' })).toHaveCount(3);
  await cancel(MARINA);
  // The way to Ana's page and back makes the list look at its orders again, and so it finds that
  // Marina's was cancelled.
  await tap(page, /Ana Silva/);
  await tap(page, 'Voltar');
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
  await tap(page, 'OK');
  await expect(waiting(page).filter({ hasText: 'Marina' })).toHaveCount(0);

  await tap(page, 'Entregar Pedidos');
  await expect(page.getByRole('checkbox')).toHaveCount(2);
  // Cancelled after the boxes were drawn, so only the start can notice it. The start stops with a
  // message and takes Ana's box away; the next one succeeds without another tick for Lúcia.
  await cancel(ANA);
  await startRun(page, 2);
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
  await tap(page, 'OK');
  await expect(page.getByRole('checkbox')).toHaveCount(1);
  await tap(page, 'Começar itinerário');
  await expect(page).toHaveURL(JOURNEY);
  expect(await server.records('DeliveryLine', { delivery_list: run })).toMatchObject([{ order: LUCIA }]);
});

test('a driver who leaves with a cancelled order is told', async ({ page, server }) => {
  const { run } = await createRun(server, 'draft', 'draft');
  // Without an assigned driver Marina's order stays out of the run, which leaves the two boxes of
  // Ana and Lúcia.
  await server.change('Order', MARINA, { deliveryman_assigned: null });
  await open(page, server, ROUTE);
  await expect(page.getByRole('checkbox')).toHaveCount(2);
  await server.change('Order', ANA, { status: 'cancelled' });
  // The check before the start.
  await server.fault({ method: 'GET', path: `store/delivery/${run}`, status: 500 });
  // A check that fails does not hold the driver up: the run begins with both stops, and the
  // message about Ana's order comes on top of the journey.
  await startRun(page, 2);
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
  await expect(page).toHaveURL(JOURNEY);
  await tap(page, 'OK');
  await expect(stops(page)).toHaveCount(2);
});

test('orders that turn out to be cancelled leave the list in which drivers choose, each with a message', async ({
  page,
  server,
}) => {
  await open(page, server);
  await expect(waiting(page).filter({ hasText: 'Ana Silva' })).toBeVisible();
  await tap(page, 'Escolher pedidos');
  for (const [choice, orders] of [
    [/Ana Silva/, [ANA]],
    ['Adicionar Todos', BAKERY],
  ] as const) {
    // Changed right before the tap, while the page still offers the orders as if they could be
    // chosen.
    for (const id of orders) await server.change('Order', id, { status: 'cancelled' });
    await tap(page, choice);
    for (const id of orders) {
      const [order] = await server.records('Order', { id });
      // A string has to match the whole text of the alert: title, message and button. The alerts
      // come one after the other, so each is confirmed before the next order is looked for.
      await expect(alert(page)).toHaveText(`Pedido #${order!.order_num}Esse pedido foi cancelado.OK`);
      await tap(page, 'OK');
    }
    await expect(alert(page)).toHaveCount(0);
  }
  await expect(waiting(page).filter({ hasText: /Ana|Padaria/ })).toHaveCount(0);
});

test('where a supervisor hands the orders out, a driver finds the assigned ones in the run', async ({
  page,
  server,
}) => {
  // Without this permission the driver sees only the order that was assigned, Marina's, and can
  // neither open nor choose it: no button bears those names.
  await server.configure({ allow_pick_deliver: false });
  // Opened without an order, the page of an order leads to the list.
  await open(page, server, '/staff/delivery/delivery-info');
  await expect(waiting(page)).toHaveText([/Marina/]);
  await expect(page.getByRole('button', { name: /Marina|Escolher/ })).toHaveCount(0);
  await tap(page, 'Entregar Pedidos');
  await expect(page).toHaveURL(ROUTE);
});

test('a driver is led to the stop that was picked, and ends it unless others have', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  const { ana, lucia } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, JOURNEY);
  await stops(page).filter({ hasText: 'Ana' }).click();
  await expect(page.locator('ion-footer')).toContainText(/Ana Silva.*4\.86 Km.*Rua das Camélias/);
  await tap(page, 'Começar');
  // Polled, because the phone may get the call a little after the tap. The comma between the
  // coordinates is encoded as %2C.
  await expect.poll(() => phone.calls()).toContain('geo:0,0?q=-23.6027%2C-46.6398');
  // Ends Ana's stop while the driver's page still shows it as open. The tap on arrival has to find
  // that out and must not lead to the form for the delivery.
  await server.change('DeliveryLine', ana, { status: 'complete' });
  await tap(page, 'Cheguei');
  await expect(alert(page)).toContainText('já foi tratado pela Torre de Controle');
  await tap(page, 'OK');
  await expect(stops(page).getByRole('img', { name: 'Entregue' })).toHaveCount(1);
  await goToStop(page, 'Lúcia', 'Problema');
  await expect(page).toHaveURL(`/staff/delivery/delivery-problem/${lucia}`);
  await expect(journey(page)).toBeHidden();
  await page.goBack();
  // The stop has to be picked again.
  await expect(journey(page)).toContainText('Clique na entrega para escolher');
  await stops(page).filter({ hasText: 'Lúcia' }).click();
  // This was the last open stop, so once the message is confirmed the page offers to close the
  // run.
  await server.change('DeliveryLine', lucia, { status: 'complete' });
  await tap(page, 'Cheguei');
  await tap(page, 'OK');
  await expect(page.getByRole('button', { name: 'Encerrar itinerário' })).toBeVisible();
});

test('a driver is not sent to the door of a cancelled order', async ({ page, server }) => {
  const phone = await Phone.around(page);
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, JOURNEY);
  await expect(stops(page)).toHaveCount(2);
  await server.change('Order', ANA, { status: 'cancelled' });
  // The wait begins before the tap, since a quick answer would otherwise be missed. It is awaited
  // before `Começar`, so that the page has the cancelled order by then.
  const isRead = page.waitForResponse((answer) => answer.url().includes(`/order/${ANA}`));
  await stops(page).filter({ hasText: 'Ana' }).click();
  await isRead;
  await tap(page, 'Começar');
  await expect(alert(page)).toContainText('Esse pedido foi cancelado.');
  await tap(page, 'OK');
  await expect(page).toHaveURL(`/staff/delivery/delivery-problem/${ana}`);
  // No address was handed to the phone's map: the driver went straight to the page for problems.
  expect((await phone.calls()).filter((call) => call.startsWith('geo:'))).toEqual([]);
});

test('a run that cannot be closed leads to the stop that holds it up', async ({ page, server }) => {
  const { run, lucia } = await createRun(server, 'complete', 'complete');
  await open(page, server, JOURNEY);
  await expect(page.getByText('Todas as Entregas Concluídas')).toBeVisible();
  // Opens Lúcia's stop again while the page still shows that everything is done. The closing is
  // then refused, and the page has to name the order and lead to its stop.
  await server.change('DeliveryLine', lucia, { status: 'in_progress' });
  await tap(page, 'Encerrar itinerário');
  await expect(alert(page)).toContainText('Ainda há entregas em aberto.');
  await tap(page, 'Ok');
  await expect(alert(page)).toContainText('Problema no pedido: #48025');
  await tap(page, 'Concluir');
  await expect(page).toHaveURL(`/staff/delivery/delivery-confirmation/${lucia}?skip=true`);

  await server.change('DeliveryLine', lucia, { status: 'complete' });
  await page.goto(JOURNEY);
  await server.fault({ method: 'PATCH', path: `store/delivery/${run}`, drop: 'after', times: 9 });
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL(LIST);
  await expect(page.getByRole('img', { name: 'Fora do itinerário' }).first()).toBeVisible();
  // The run is closed although the answers were lost, and the driver has exactly one new draft;
  // repeated attempts must not leave a second one.
  expect(await server.records('Delivery', { user: DIEGO, status: 'draft' })).toHaveLength(1);
});

test('a run that was started without stops can be found again and closed', async ({ page, server }) => {
  await open(page, server, ROUTE);
  // After the start there is no connection for a while.
  await server.fault({ method: 'GET', path: 'store/delivery/*', drop: 'before', times: 99 });
  await tap(page, 'Começar itinerário');
  await expect(page).toHaveURL(JOURNEY);
  // Every read of the run fails at this point, so the button can only come from what the app knows
  // by itself.
  await go(page, LIST);
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toBeVisible();
  await server.healFaults();

  await page.reload();
  // Adding all orders, removing all and tapping a single one are separate ways to change a run.
  // Each has to be refused while the started one is open.
  for (const change of ['Adicionar Todos', 'Remover Todos', /Ana Silva/]) {
    await tap(page, 'Escolher pedidos');
    await tap(page, change);
    await expect(alert(page)).toContainText('Você possui uma lista de entregas não finalizada');
    await tap(page, 'OK');
    await expect(alert(page)).toHaveCount(0);
  }
  await tap(page, 'Cancelar');
  await tap(page, 'Atualizar');
  // A message about the refresh would cover this button.
  await tap(page, 'Continuar Entregas');
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL(LIST);
  await expect(page.getByRole('button', { name: 'Entregar Pedidos' })).toBeVisible();
});

// The first stop of a started run has position 0 as well, so a position does not tell whether a
// run has begun. Both values must lead to the start.
for (const position of [null, 0]) {
  test(`a run that was assigned with position ${position} for its stop is begun first`, async ({
    page,
    server,
  }) => {
    const { run, ana, lucia } = await createRun(server, 'draft', 'draft');
    await server.change('Delivery', run, { status: 'assigned' });
    await server.change('DeliveryLine', ana, { position });
    // One stop remains, hence the single box in `startRun`.
    await server.remove('DeliveryLine', lucia);
    // Asks for the journey directly. An assigned run has not begun, so the page leads back to the
    // list.
    await open(page, server, JOURNEY);
    await expect(page).toHaveURL(LIST);
    await tap(page, 'Entregar Pedidos');
    await startRun(page, 1);
    await expect(page).toHaveURL(JOURNEY);
    await goToStop(page, 'Ana', 'Cheguei');
    await expect(page).toHaveURL(`/staff/delivery/delivery-confirmation/${ana}`);
  });
}

test('a run that was assigned without stops can be closed', async ({ page, server }) => {
  await server.create('Delivery', { user: DIEGO, status: 'assigned', position_index: 0 });
  await open(page, server);
  await tap(page, 'Entregar Pedidos');
  // Where there are no stops there is nothing to tick, and the button must work at once, unlike in
  // a run whose boxes are still empty.
  await startRun(page, 0);
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL(LIST);
  // The closed run must not hold up the next one: Ana's order can be put into a new run right
  // away.
  await tap(page, 'Escolher pedidos');
  await tap(page, /Ana Silva/);
  await expect(page.getByRole('button', { name: /^No itinerário Ana/ })).toBeVisible();
});

test('a run that the server has closed makes room for the next one', async ({ page, server }) => {
  const { run, lucia } = await createRun(server, 'complete', 'in_progress');
  await open(page, server, JOURNEY);
  await goToStop(page, 'Lúcia', 'Problema');
  await expect(page).toHaveURL(`/staff/delivery/delivery-problem/${lucia}`);
  await expect(journey(page)).toBeHidden();
  await server.change('DeliveryLine', lucia, { status: 'problem' });
  await server.change('Delivery', run, { status: 'complete' });
  // With no open stop left the page offers nothing to do: once there is a connection, it leads on by itself.
  const reading = { method: 'GET', path: `store/delivery/${run}` };
  // The reads of the run fail before they reach the server, so the page can show the problem at
  // Lúcia's stop but cannot learn yet that the run is closed.
  await server.fault({ ...reading, drop: 'before', times: 99 });
  await page.goBack();
  await expect(stops(page).getByRole('img', { name: 'Com problema' })).toBeVisible();
  await server.healFaults();
  await expect(page).toHaveURL(LIST);
  // Lúcia's order ended with a problem and was not delivered, so it waits in the list again.
  await expect(waiting(page).filter({ hasText: 'Lúcia' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toHaveCount(0);
});
