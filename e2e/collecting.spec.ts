/*
 * Drives the picking screens of a shop's staff in a browser and checks what the page, the server's
 * records and sometimes the customer's order page then show. Most tests call startWork, which
 * signs a collector in and opens an order's list, and then use settle to finish the lines they
 * don't care about directly on the server. Such changes bypass the open page, so a test reloads or
 * navigates where the page has to show them. Barcodes are put before the phone's camera ahead of
 * the tap that opens the scanner. Faults, held requests and changed records stand in for lost
 * connections, second phones and cancelled orders.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';
import { BANANAS, confirm, items, line, quantity, settleFor } from './picking.ts';

/**
 * User id as a string: startWork uses it to find an order of this customer that is at step '1'.
 */
const MARINA = '16';
/**
 * Serves both as the barcode held before the phone and as the product_sku looked up in the
 * records.
 */
const RICE = '7890000005012';

/**
 * Reports goods as run out through the line's menu, and returns only once the row is marked
 * aria-disabled, so the next step can't start before the report has taken effect.
 */
async function report(page: Page, name: string): Promise<void> {
  await line(page, name).getByRole('button', { name: 'Mais' }).click();
  await tap(page, 'Problema');
  await page.getByRole('textbox', { name: 'Problemas' }).fill('Acabou');
  await tap(page, 'OK');
  // The message that the list is finished may cover the row.
  await expect(page.locator('qov-item-row', { hasText: name }).locator('div[aria-disabled]')).toBeVisible();
}

/** Lets a collector whose phone has a scanner begin an order with goods of every kind. */
async function startWork(page: Page, server: StoreServer): Promise<{ order: string; phone: Phone }> {
  const phone = await Phone.around(page);
  await knowTheShop(page);
  // The order's id is needed for the address below. Without a matching order, `order!.id` throws,
  // so the seed must hold one.
  const [order] = await server.records('Order', { user: MARINA, step: '1' });
  await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  await page.goto(`/staff/collector/order-info/${order!.id}`);
  await tap(page, 'Separar');
  await expect(items(page)).toBeVisible();
  return { order: order!.id, phone };
}

/** Marks all lines as fully picked, except those with these names. */
async function settle(server: StoreServer, order: string, ...names: string[]): Promise<void> {
  // Lines without a product are left alone. Names are compared by prefix, so 'Leite' spares each
  // line whose product name begins with it; without names, all product lines are settled.
  for (const { id, product, product_name, quantity } of await server.records('OrderLine', { order }))
    if (product && !names.some((name) => String(product_name).startsWith(name)))
      await server.change('OrderLine', id, { collected: 1, quantity_fulfilled: quantity });
}

/** Bananas by the piece, milk by the kilogram. */
async function soldOtherwise(server: StoreServer, id: string): Promise<void> {
  const [product] = await server.records('Product', { id });
  // Flips the way of selling: 'regular' becomes 'by_weight', and anything else becomes 'regular'.
  // The weight of 9.000 would visibly distort amounts worked out from the product as it is now.
  const unit_type = product!.unit_type === 'regular' ? 'by_weight' : 'regular';
  await server.change('Product', id, { unit_type, weight: '9.000' });
}

// Runs one test body three times with the same expected amounts. An order must therefore keep the
// terms it was placed on, even when its products have changed or are gone.
for (const [since, change] of [
  ['are sold as before', async () => undefined],
  ['are sold otherwise by now', soldOtherwise],
  ['are deleted', (server: StoreServer, id: string) => server.remove('Product', id)],
] as const)
  test(`goods of every kind are collected, and their customer pays what they get, if they ${since}`, async ({
    page,
    server,
  }) => {
    // The test has many taps.
    test.slow();
    const { order, phone } = await startWork(page, server);
    // The products change only after the picking has begun; the reload below makes the page work
    // with what is left of them.
    for (const { product } of await server.records('OrderLine', { order }))
      if (product) await change(server, String(product));
    await page.reload();
    await phone.holdBefore(BANANAS);
    await tap(page, 'Ler Código de Barras');
    // The label holds slightly more than was ordered, 1.25 kg for 1.2 kg, which is enough to
    // complete the line.
    await confirm(page, '1.25Kg/1.2Kg');
    await expect(line(page, 'Banana')).toBeDisabled();

    // Papayas are ordered by the piece but weighed when picked, so a weight of 2.7 kg answers an
    // order for 2. The weight is typed with a decimal comma.
    await line(page, 'Mamão').getByRole('button', { name: 'Encontrado' }).click();
    await tap(page, 'Separar');
    await page.getByRole('textbox', { name: 'Peso' }).fill('2,7');
    await tap(page, 'Separar');
    await confirm(page, '2.7Kg/2');

    // The count begins at 1, so one increase gives 2 of 3. A line picked in part stays open until
    // the collector settles for less.
    await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
    await confirm(page, '2/3', 1);
    await expect(line(page, 'Leite')).toContainText('2/3');
    await settleFor(page, 'Leite');
    await expect(line(page, 'Leite')).toBeDisabled();

    await phone.holdBefore('7890000007016');
    await tap(page, 'Ler Código de Barras');
    await confirm(page, '2/2', 1);
    // These are the last two open lines. Reporting both brings up the message that the list is
    // finished, and leaves them to be solved below: one is replaced, the other removed.
    await report(page, 'Costela');
    await report(page, 'Morango');
    await expect(page.getByRole('alertdialog')).toContainText('Você terminou essa lista');
    await tap(page, 'Ok');

    await tap(page, 'Solucionar');
    await phone.holdBefore(RICE);
    await line(page, 'Morango').getByRole('button', { name: 'Trocar' }).click();
    await confirm(page, '1');
    await expect(line(page, 'Morango')).toBeDisabled();
    await line(page, 'Costela').getByRole('button', { name: 'Mais' }).click();
    await tap(page, 'Remover');
    await tap(page, 'Sim');
    await tap(page, 'Ok');
    await tap(page, 'Confirmar Separação');
    await expect(page).toHaveURL('/staff/collector/order-list');

    // The same page now belongs to the customer, who must see the outcome of the collector's work.
    await server.signIn(page, 'marina@example.org', DEMO_PASSWORD);
    await page.goto(`/cdash/order-details/${order}`);
    const bought = page.locator('market-order-details qov-order-line');
    // Amounts follow the picked quantity, not the ordered one: 1.25 kg at 5,99 is 7,49, 2.7 kg at
    // 7,99 is 21,57, and 2 at 4,89 is 9,78. In the patterns, \s also matches a no-break space
    // after R$.
    for (const [name, text] of [
      ['Banana', /1,250 Kg.*R\$\s7,49/],
      ['Mamão', /2,700 Kg.*R\$\s21,57/],
      ['Leite', /Quantidade\s*2.*R\$\s9,78/],
      ['Costela', /Cancelado/],
      ['Morango', /substituído/],
      ['Arroz', /Quantidade\s*1.*R\$/],
      // A tenth of R$ 104,54.
      ['boas-vindas', /-R\$\s10,45/],
    ] as const)
      await expect(bought.filter({ hasText: name })).toContainText(text);
    await expect(page.locator('market-order-details .total')).toContainText('103,99');
  });

test('grams typed as kilograms are questioned, with what they would cost', async ({ page, server }) => {
  const { phone } = await startWork(page, server);
  const question = page.getByRole('alertdialog');
  // Stops at the question, without answering it, so that each caller can check its text first.
  const weigh = async (name: string, kilograms: string) => {
    await line(page, name).getByRole('button', { name: 'Encontrado' }).click();
    await page.getByRole('textbox', { name: 'Peso' }).fill(kilograms);
    await tap(page, 'Separar');
    await tap(page, 'Pronto');
  };
  // 200 kg at R$ 5,99 cost R$ 1.198,00, against an order of 1.2 kg.
  await weigh('Banana', '200');
  await expect(question).toContainText(
    /O cliente pediu 1\.2Kg\. 200Kg custam R\$\s1\.198,00\. Confirmar a separação de 200Kg desse item\?/,
  );
  // Refusing the weight and then cancelling leads back to the list with the line still open, where
  // the next weighing starts.
  await tap(page, 'Não');
  await tap(page, 'Cancelar');
  await weigh('Mamão', '270');
  // For goods ordered by the piece, the question also gives the expected weight, 2.8 kg for 2.
  // Here 270 kg at R$ 7,99 cost R$ 2.157,30.
  await expect(question).toContainText(/O cliente pediu 2 unid\. \(2\.8Kg\)\. 270Kg custam R\$\s2\.157,30\./);
  await tap(page, 'Não');
  await tap(page, 'Cancelar');
  // A scanned weight is questioned just like a typed one: this label yields 9.25 kg where 1.2 kg
  // were ordered.
  await phone.holdBefore('2001010009250');
  await tap(page, 'Ler Código de Barras');
  await tap(page, 'Pronto');
  await expect(question).toContainText('O cliente pediu 1.2Kg. 9.25Kg custam');
});

test('where nothing may be changed, an order ends with what there was', async ({ page, server }) => {
  // Set before the order is opened, so that the app starts with this setting.
  await server.configure({ allow_order_changes: false });
  const { order } = await startWork(page, server);
  await settle(server, order, 'Leite', 'Morango');
  await page.reload();
  await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
  await confirm(page, '2/3', 1);
  // Two of three were picked already. Reporting the rest as missing must keep those two, which the
  // customer pays below: 2 at 4,89 is 9,78.
  await report(page, 'Leite');
  await report(page, 'Morango');
  await tap(page, 'Ok');
  // Looks into the finished list and leaves a picked line's menu unchanged. The order can then be
  // confirmed without replacing or removing the missing goods first.
  await tap(page, 'Visualizar');
  await line(page, 'Banana').getByRole('button', { name: 'Mais' }).click();
  await tap(page, 'Cancelar');
  await page.goBack();
  await tap(page, 'Confirmar Separação');
  await expect(page).toHaveURL('/staff/collector/order-list');

  await server.signIn(page, 'marina@example.org', DEMO_PASSWORD);
  await page.goto(`/cdash/order-details/${order}`);
  const bought = page.locator('market-order-details qov-order-line');
  await expect(bought.filter({ hasText: 'Leite' })).toContainText(/R\$\s9,78/);
  await expect(bought.filter({ hasText: 'Morango' })).toContainText(/R\$\s0,00/);
});

test('a dead spot neither loses what was picked nor adds a product twice', async ({ page, server }) => {
  const { order, phone } = await startWork(page, server);
  const [milk] = await server.records('OrderLine', { order, product_sku: '7890000004015' });
  const alert = page.getByRole('alertdialog');
  await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
  await tap(page, 'Aumentar');
  // With 'after', the answer is lost although the server may have saved the change. The high count
  // makes the fault outlast repeated requests until it is healed.
  await server.fault({ method: 'PATCH', path: `store/order-line/${milk!.id}`, drop: 'after', times: 99 });
  await tap(page, 'Pronto');
  await tap(page, 'Sim');
  await expect(alert).toContainText('Ocorreu um erro na separação, tente novamente.');
  await server.healFaults();
  await tap(page, 'OK');
  await confirm(page, '2/3');
  const [saved] = await server.records('OrderLine', { id: milk!.id });
  // The quantity is saved, but the line isn't collected yet, because 2 of 3 still leaves one to
  // find.
  expect(saved).toMatchObject({ quantity_fulfilled: 2, collected: 0 });

  // This time the request is lost before it takes effect, so the line must stay open. The fault
  // names only the milk's path, and thus doesn't disturb the report on the strawberries below.
  await server.fault({ method: 'PATCH', path: `store/order-line/${milk!.id}`, drop: 'before', times: 99 });
  await settleFor(page, 'Leite');
  await expect(alert).toContainText('Erro');
  await tap(page, 'OK');
  await expect(line(page, 'Leite')).toBeEnabled();

  await report(page, 'Morango');
  await page.goto(`/staff/collector/order-items/${order}/missing`);
  // Runs the whole replacement, scan included, because the collector has to start it anew after
  // the error.
  const replace = async () => {
    await phone.holdBefore(RICE);
    await line(page, 'Morango').getByRole('button', { name: 'Trocar' }).click();
  };
  // The server may add the rice although the page sees an error. The second attempt must then end
  // with that same line instead of another one.
  await server.fault({ method: 'POST', path: 'store/order-line', drop: 'after', times: 99 });
  await replace();
  await expect(alert).toContainText('Erro');
  await server.healFaults();
  await tap(page, 'OK');
  await replace();
  await confirm(page, '1');
  // The browser has repeated the request by itself: the server must have added the product only once.
  expect(await server.records('OrderLine', { order, product_sku: RICE })).toHaveLength(1);
});

test('goods that have been replaced already do not ask for another product after a restart', async ({
  page,
  server,
}) => {
  const { order } = await startWork(page, server);
  await settle(server, order, 'Morango');
  const [strawberries] = await server.records('OrderLine', { order, product_sku: '7890000001069' });
  // Takes the id out of the copy and keeps it under the name of the field that links a replacement
  // to its original. The created line thus gets its own id and points at the strawberries.
  const { id: replaces, ...copy } = strawberries!;
  await server.change('OrderLine', replaces, { not_found: 1 });
  // The app was closed before it could mark the strawberries as replaced.
  await server.create('OrderLine', { ...copy, replaces, collected: 1, quantity_fulfilled: 1 });
  await page.goto(`/staff/collector/order-items/${order}/missing`);
  await expect(page.getByRole('alertdialog')).toContainText('Você terminou essa lista');
  // Opening the page must have completed the interrupted step: the original is marked as replaced
  // without another scan.
  expect(await server.records('OrderLine', { id: replaces })).toMatchObject([{ replaced: 1 }]);
});

test('the button of a phone leads from a found product to the list of products', async ({ page, server }) => {
  const { order, phone } = await startWork(page, server);
  await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
  await expect(quantity(page)).toBeVisible();
  // Goes back without confirming, so the milk must still be there to be picked.
  await phone.pressBack();
  await expect(page).toHaveURL(`/staff/collector/order-items/${order}/collect`);
  await expect(line(page, 'Leite')).toBeVisible();
});

test('a page that has lost what was found leads on', async ({ page, server }) => {
  const { order, phone } = await startWork(page, server);
  await phone.holdBefore(BANANAS);
  await tap(page, 'Ler Código de Barras');
  await expect(quantity(page)).toContainText('1.25Kg');
  // The quantity found by the scan doesn't survive a reload, so the page can't go on and leads to
  // the order instead.
  await page.reload();
  await expect(page).toHaveURL(`/staff/collector/order-info/${order}`);
  await tap(page, 'Separar');
  await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
  // From 1, two increases make 3 of 3.
  await confirm(page, '3/3', 2);
  // "Back" opens the line's page again. It has no found quantity any more, and so leads on to the order.
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(`/staff/collector/order-info/${order}`);
  // After one more reload, going back must reach the list of orders and not the line's page again,
  // which would trap the collector between the two.
  await page.reload();
  await expect(page.getByRole('button', { name: 'Separar' })).toBeVisible();
  await phone.pressBack();
  await expect(page).toHaveURL('/staff/collector/order-list');
});

test("price labels are read with the prices of the order's own store", async ({ page, server }) => {
  await server.configure({ variable_tag_type: 'p' });
  const { order, phone } = await startWork(page, server);
  // The other store's price decides the weight: a label of R$ 7,79 at R$ 7,79 per kilogram is 1
  // kg, whereas the R$ 5,99 seen in an earlier test would make it about 1.3 kg.
  await server.change('Order', order, { warehouse: '2' });
  await settle(server, order, 'Banana', 'Leite');
  await page.reload();
  // A kilogram each, at R$ 7,79 and R$ 12,39.
  const [bananas, apples] = ['2001010000779', '2001020001239'];
  await phone.holdBefore(bananas);
  await tap(page, 'Ler Código de Barras');
  await confirm(page, '1Kg');
  await report(page, 'Leite');
  await page.goto(`/staff/collector/order-items/${order}/missing`);
  await phone.holdBefore(apples);
  // A replacement's label needs the same store's price, though the line being replaced is for
  // another product.
  await line(page, 'Leite').getByRole('button', { name: 'Trocar' }).click();
  await confirm(page, '1Kg');
});

test('what its customer has paid for stays as it was picked', async ({ page, server }) => {
  const { order } = await startWork(page, server);
  await settle(server, order, 'Leite');
  await line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click();
  // Waits until the line's page is open, so that the page still takes the order for unfinished
  // when it changes on the server.
  await expect(quantity(page)).toContainText('1/3');
  // The order was finished on another phone.
  await server.change('Order', order, { step: null, status: 'completed' });
  const expectRefusal = async () => {
    await tap(page, 'Sim');
    await expect(page.getByRole('alertdialog')).toContainText('A separação desse pedido já terminou.');
    await tap(page, 'OK');
    await expect(page).toHaveURL('/staff/collector/order-list');
  };
  await tap(page, 'Pronto');
  await expectRefusal();
  // The list of picked goods still opens, but removing a line must be refused just as saving a
  // quantity was.
  await page.goto(`/staff/collector/order-items/${order}/ok`);
  await line(page, 'Banana').getByRole('button', { name: 'Mais' }).click();
  await tap(page, 'Remover');
  await expectRefusal();
});

test('the keyboard stays at a line when what was asked about it is closed', async ({ page, server }) => {
  await startWork(page, server);
  // Pressing a key on the button also focuses it, which gives Escape a place to return to.
  const more = line(page, 'Leite').getByRole('button', { name: 'Mais' });
  await more.press('Enter');
  await expect(page.getByRole('button', { name: 'Problema' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(more).toBeFocused();
  await report(page, 'Leite');
  // A reported line is disabled, so the focus goes to the line itself and not to its menu button.
  await expect(line(page, 'Leite')).toBeFocused();
});

test('a long order is picked from its first lines on, and ends only with its last', async ({
  page,
  server,
}) => {
  const { order, phone } = await startWork(page, server);
  await settle(server, order, 'Leite');
  const [milk] = await server.records('OrderLine', { order, product_sku: '7890000004015' });
  // Drops the id, so that each created copy becomes a line of its own. The milk was spared by
  // settle, hence the copy is still unpicked.
  const { id: _, ...copy } = milk!;
  const picked = { ...copy, collected: 1, quantity_fulfilled: 3 };
  for (let more = 0; more < 110; more++) await server.create('OrderLine', picked);
  const [rice] = await server.records('Product', { sku: RICE });
  // Created after the 110 picked lines, this open line lies in a part of the list that is loaded
  // later. It takes over the milk's quantity of 3.
  await server.create('OrderLine', {
    ...copy,
    product: rice!.id,
    product_name: rice!.name,
    product_sku: RICE,
  });

  // Matches requests for the second and third page of order lines. decodeURI turns an encoded
  // bracket back into "]", so the pattern fits either spelling.
  const later = (url: URL) =>
    url.pathname.endsWith('/order-line/') && /number\]=[23]/.test(decodeURI(url.search));
  await page.route(later, (route) => route.abort());
  await page.reload();
  // The only open line loaded so far is now dealt with, yet the list must show the failed loading
  // at its end, since the rice is still to come.
  await report(page, 'Leite');
  const end = items(page).locator('qov-more');
  await expect(end).toContainText('Ops. Ocorreu um erro de conexão');

  // Holds the later pages back until the test lets them go, which keeps the waiting state on
  // screen long enough to be checked.
  const held = Promise.withResolvers<void>();
  await page.unroute(later);
  await page.route(later, async (route) => {
    await held.promise;
    await route.continue();
  });
  await phone.holdBefore(RICE);
  // The rice isn't loaded yet, so the scan has to wait for its line instead of being turned away.
  await tap(page, 'Ler Código de Barras');
  await expect(page.getByText('Processando')).toBeVisible();
  held.resolve();
  await confirm(page, '1/3');
  await settleFor(page, 'Arroz');
  await expect(page.getByRole('alertdialog')).toContainText('Você terminou essa lista');
});

test('a collector has a cancelled order until they read of it, and may take the next one', async ({
  page,
  server,
}) => {
  const { order } = await startWork(page, server);
  const rows = page.locator('market-collector-order-list .order');
  const readMessage = async () => {
    await expect(page.getByRole('alertdialog')).toContainText('Esse pedido foi cancelado.');
    await tap(page, 'OK');
    await expect(page).toHaveURL('/staff/collector/order-list');
  };
  await settle(server, order);
  await page.goto(`/staff/collector/order-info/${order}`);
  await expect(page.getByRole('button', { name: 'Confirmar Separação' })).toBeEnabled();
  await server.change('Order', order, { status: 'cancelled' });
  // Makes the first attempt to give up the cancelled order fail. The order therefore stays in the
  // collector's list, and opening it there shows the message again and releases it.
  await server.fault({ method: 'PATCH', path: `store/order/${order}`, status: 500 });
  await tap(page, 'Confirmar Separação');
  await readMessage();
  const cancelled = rows.filter({ hasText: 'Cancelado' });
  await cancelled.click();
  await readMessage();
  // Waiting for the row to vanish comes first, since the records are read just once and without
  // retrying.
  await expect(cancelled).toHaveCount(0);
  expect(await server.records('Order', { id: order })).toMatchObject([
    { collector_assigned: null, step: null },
  ]);

  await rows.first().click();
  await expect(page.getByRole('button', { name: 'Separar', exact: true })).toBeEnabled();
  // Whichever order comes first is taken, so its id is read from the address. The enabled button
  // above shows that the order's page has opened by then.
  const id = page.url().split('/').at(-1)!;
  // Cancelled while its page is open but before it is taken: the tap must bring the message and
  // leave the order without a collector.
  await server.change('Order', id, { status: 'cancelled' });
  await tap(page, 'Separar');
  await readMessage();
  const [next] = await server.records('Order', { id });
  expect(next).toMatchObject({ collector_assigned: null });
  await expect(rows.filter({ hasText: `#${next!.order_num}` })).toHaveCount(0);

  // Neither cancelled order may keep the collector from starting another one.
  await rows.first().click();
  await tap(page, 'Separar');
  await expect(items(page)).toBeVisible();
});
