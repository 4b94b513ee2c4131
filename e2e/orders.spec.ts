/*
 * Follows orders as a customer sees them: the list of open ones, the history, the page of a single
 * order and the account menu. Several tests change a record on the server while the page is open,
 * pull the page down and check that the new state appears, since that gesture is what makes it ask
 * again. Others make requests fail to see that what was shown stays. The small helpers at the top
 * scope each locator to the list or to the details, because both pages can be in the document at
 * once.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { pull } from './gestures.ts';

const ANA = '2';
const list = (page: Page) => page.locator('market-my-orders');
const details = (page: Page) => page.locator('market-order-details');
const cards = (page: Page) => list(page).getByRole('listitem');
const openList = (page: Page, name: string) =>
  page.locator('ion-segment-button').filter({ hasText: name }).click();
/**
 * The shop is made known before the sign-in. The password is the one that the seed gives its demo
 * users.
 */
const signInAna = async (page: Page, server: StoreServer) => {
  await knowTheShop(page);
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
};

test('an order is followed from the checkout to the door', async ({ page, server }) => {
  await fillWholeCart(page, server);
  await page.goto('/checkout/review-order');
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  // Read here because the next click leaves the page. Further down the text is compared from
  // "entre" on, so the words before it may differ between the two pages.
  const booked = await page.locator('qov-order-success qov-booked-time').innerText();
  await page.getByRole('button', { name: 'Acompanhar Pedido' }).click();
  // Ana has older orders from the seed; the one just placed is the last of her records.
  const [order] = (await server.records('Order', { user: ANA })).slice(-1);
  // The sums belong together: 3 times 18,90 is 56,70, and with 9,90 for the delivery 66,60. The
  // cash order carries change for 100,00. `\s` also matches the non-breaking space that currency
  // formats put after "R$".
  for (const text of [
    `#${order!.order_num}`,
    /Pedido Realizado\s*há menos de um minuto, \d/,
    /Entrega agendada\s*Minha casa\s*Rua das Camélias, 215/,
    booked.slice(booked.indexOf('entre')),
    /Dinheiro\s*\(Troco para: R\$\s100,00\)/,
    /Subtotal\s*R\$\s56,70\s*Taxa de Entrega\s*R\$\s9,90\s*Total\s*R\$\s66,60/,
    /Produtos \(1\)\s*Café Torrado.*Quantidade\s*3\s*R\$\s18,90/,
  ])
    await expect(details(page)).toContainText(text);

  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(cards(page).first()).toContainText(
    new RegExp(`${order!.order_num}.*hoje às.*Aguardando Separação`),
  );
  await cards(page).first().getByRole('link').click();
  const steps = details(page).locator('qov-widget-order-status').getByRole('listitem');
  // An array asks for exactly these steps in this order, so a step shown too early would fail here
  // as well.
  await expect(steps).toHaveText(['Aguardando Pagamento', 'Aguardando Separação']);
  await server.create('Transaction', { order: order!.id, user: ANA, status: 'success' });
  // Each round sets the next status on the server and pulls the page; the step that belongs to it
  // must then be the last in the list.
  for (const [status, step] of [
    ['awaiting_shipment', 'Aguardando Entrega'],
    ['shipped', 'Entrega em progresso'],
    ['completed', 'Pedido Completo'],
  ]) {
    await server.change('Order', order!.id, { status });
    await pull(details(page));
    await expect(steps.last()).toHaveText(step!);
  }
  await expect(steps.first()).toHaveText('Pagamento Realizado');
  await page.goBack();
  // A completed order no longer counts as open. It has to be gone from this list and stand first
  // in the history.
  await expect(cards(page).filter({ hasText: `${order!.order_num}` })).toHaveCount(0);
  await openList(page, 'Histórico');
  await expect(cards(page).first()).toContainText(`${order!.order_num}`);
});

test('an order that ends moves to the history, and the list keeps its place', async ({ page, server }) => {
  await signInAna(page, server);
  const [sample] = await server.records('Order', { user: ANA, status: 'shipped' });
  // Twenty copies of a shipped order, N1 to N20. The copied id is blanked so that no two orders
  // share it. The newest comes first, so N20 is at the top and the copies alone fill the first
  // page.
  for (let number = 1; number <= 20; number++)
    await server.create('Order', { ...sample, id: undefined, order_num: `N${number}` });
  await page.goto('/cdash/my-orders');
  await expect(cards(page).first()).toContainText('N20');
  await expect(cards(page)).toHaveCount(20);
  // Waits for all requests, the one for the history included: none of them may get the fault below.
  const answers = async () =>
    (await server.requests('GET', 'store/order')).filter(({ status }) => status !== undefined);
  await expect.poll(answers).toHaveLength(3);
  await server.fault({ path: 'store/order', status: 500 });
  await cards(page).last().scrollIntoViewIfNeeded();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  // The retried second page brings Ana's other seven open orders: 20 and 7 make 27.
  await expect(cards(page)).toHaveCount(27);

  // The lookahead keeps N5 from matching a longer number that starts the same way.
  const neighbour = cards(page).filter({ hasText: /N5(?!\d)/ });
  await neighbour.scrollIntoViewIfNeeded();
  // N4 stands right below N5, because newer orders come first. When N4 leaves the list, N5 must
  // not move, however far the list was scrolled.
  const place = (await neighbour.boundingBox())!.y;
  const [ended] = await server.records('Order', { order_num: 'N4' });
  await server.change('Order', ended!.id, { status: 'completed' });
  const moved = cards(page).filter({ hasText: /N4(?!\d)/ });

  // The first pull runs into this error, and N4 must keep its place and its old text. The second
  // pull gets an answer and takes N4 away, which leaves 26.
  await server.fault({ path: 'store/order', status: 500 });
  await pull(list(page));
  await expect(moved).toContainText('Saiu para entrega');
  await pull(list(page));
  await expect(moved).toHaveCount(0);
  await expect(cards(page)).toHaveCount(26);
  // With 0 digits the two heights may differ by less than half a pixel, which allows for rounding
  // in the layout.
  expect((await neighbour.boundingBox())!.y).toBeCloseTo(place, 0);
  await openList(page, 'Histórico');
  await expect(moved).toHaveCount(1);
  await expect(moved).toContainText('Completo');
});

test('weighed goods show what was ordered, then what was picked and charged', async ({ page, server }) => {
  await signInAna(page, server);
  const [order] = await server.records('Order', { user: ANA, step: '2' });
  await page.goto(`/cdash/order-details/${order!.id}`);
  const bananas = details(page).locator('qov-order-line').filter({ hasText: 'Banana Nanica' });
  await expect(bananas).toContainText(/1,200 Kg\s*R\$\s5,99\/kg\s*Subtotal\s*R\$\s7,20/);
  const [line] = await server.records('OrderLine', { order: order!.id, product_name: 'Banana Nanica' });
  // The picked weight replaces the ordered one: 1.25 kg at 5,99 is 7.4875, shown as 7,49.
  await server.change('OrderLine', line!.id, { quantity_fulfilled: 1.25, collected: 1 });
  await pull(details(page));
  await expect(bananas).toContainText(/1,250 Kg\s*R\$\s5,99\/kg\s*Subtotal\s*R\$\s7,49/);
});

test('an order says how it came also once the shop has deleted that way', async ({ page, server }) => {
  await signInAna(page, server);
  // Delivery and pickup have words of their own, both for the finished step and for the fee. Once
  // the method's record is removed, the order itself has to tell the page which of the two it was.
  for (const [shipping_method, way] of [
    ['11', 'Entrega'],
    ['13', 'Retirada'],
  ] as const) {
    const [order] = await server.records('Order', {
      user: ANA,
      status: 'awaiting_fulfillment',
      shipping_method,
    });
    // Completed first, because the text looked for below is that of a delivery or pickup that has
    // taken place.
    await server.change('Order', order!.id, { status: 'completed' });
    await server.remove('ShippingMethod', shipping_method);
    await page.goto(`/cdash/order-details/${order!.id}`);
    await expect(details(page)).toContainText(new RegExp(`${way} Realizada.*Taxa de ${way}`));
  }
});

test('a customer who got money back sees how much', async ({ page, server }) => {
  await signInAna(page, server);
  const [order] = await server.records('Order', { user: ANA, status: 'partially_refunded' });
  const [{ id }] = (await server.records('Transaction', { order: order!.id })) as [{ id: string }];
  await server.change('Transaction', id, { refund_amount: 12.5 });
  await page.goto(`/cdash/order-details/${order!.id}`);
  await expect(details(page)).toContainText(/Pedido Parcialmente Estornado.*Total.*Estornado\s*R\$\s12,50/);

  // A refresh that fails offers the retry button next to the order and must not wipe the amount
  // that is already on the screen.
  await server.fault({ path: `store/order/${order!.id}`, status: 500 });
  await pull(details(page));
  await expect(details(page).getByRole('button', { name: 'Recarregar' })).toBeVisible();
  await expect(details(page)).toContainText('Estornado');
});

test('a customer sees what the card has not paid', async ({ page, server }) => {
  await server.signIn(page, 'lucia@example.org', DEMO_PASSWORD);
  await page.goto('/cdash/order-details/5029');
  await expect(details(page)).toContainText('Aguardando Pagamento');
  await expect(details(page)).toContainText(/Total\s*R\$\s149,65\s*Falta pagar\s*R\$\s25,00/);
  // The order's last payment is the open one. Capturing 25 covers exactly the 25,00 that was
  // missing, so the line about the rest has to vanish.
  const rest = (await server.records('Transaction', { order: '5029' })).at(-1)!;
  await server.change('Transaction', rest.id, { status: 'success', captured_amount: 25 });
  await pull(details(page));
  await expect(details(page)).toContainText('Pagamento Realizado');
  await expect(details(page)).not.toContainText('Falta pagar');
});

test('an order that is not there, or not the customer’s, leads to their own', async ({ page, server }) => {
  await signInAna(page, server);
  const [strangers] = await server.records('Order', { user: '3' });
  // One id belongs to another customer, the other to no order at all. Both get the same message,
  // and no retry button, since asking again would change nothing.
  for (const id of [strangers!.id, 'deleted']) {
    await page.goto(`/cdash/order-details/${id}`);
    await expect(details(page)).toContainText('Esse pedido não foi encontrado');
    await expect(page.getByRole('button', { name: 'Recarregar' })).toHaveCount(0);
  }
  await page.getByRole('link', { name: 'Meus pedidos' }).click();
  await cards(page).first().getByRole('link').click();
  await expect(details(page)).toContainText('Pedido Realizado');
  const [last] = (await server.records('Order', { user: ANA })).slice(-1);
  // The order changes hands while it is open. After the pull the page must drop what it showed,
  // unlike after a failed request, where it stays.
  await server.change('Order', last!.id, { user: '3' });
  await pull(details(page));
  await expect(details(page)).toContainText('Esse pedido não foi encontrado');
});

test('an order that does not load is asked for again, and one that is shown stays', async ({
  page,
  server,
}) => {
  await signInAna(page, server);
  const [order] = await server.records('Order', { user: ANA, status: 'shipped' });
  const retry = page.getByRole('button', { name: 'Recarregar' });
  // The order and its payment fail separately. After one retry the order is there while the
  // payment part still reports its error, so a failing payment must not hide the rest.
  await server.fault({ path: `store/order/${order!.id}`, status: 500 });
  await server.fault({ path: 'store/transaction', status: 500 });
  await server.fault({ path: 'store/payment/*', status: 500 });
  await page.goto(`/cdash/order-details/${order!.id}`);
  await retry.click();
  await expect(details(page)).toContainText(
    /Erro ao carregar pag\..*Entrega em progresso.*Cartão do dia a dia/,
  );

  // Now the order is already on the screen: the same failure puts a message above it and leaves it
  // in place. The next retry clears both errors, and the payment step appears.
  await server.fault({ path: `store/order/${order!.id}`, status: 500 });
  await pull(details(page));
  await expect(details(page)).toContainText(/erro de conexão.*Entrega em progresso/);
  await retry.click();
  await expect(retry).toHaveCount(0);
  await expect(details(page)).toContainText(/Pagamento Realizado.*Entrega em progresso/);
});

test('the menu knows whom it is for', async ({ page, server }) => {
  const rows = page.locator('qov-cdash-root').getByRole('listitem');
  await knowTheShop(page);
  await page.goto('/cdash');
  await expect(page.getByRole('heading', { name: 'Participe do nosso clube' })).toBeVisible();
  await expect(rows).toHaveText(['Ajuda', 'Meu Churrasco', 'Sobre']);
  await page.goto('/cdash/my-orders');
  // The address asked for travels along in encoded form, %2F being a slash, so that the sign-in
  // knows where to lead back to.
  await expect(page).toHaveURL('/auth/sign-in?redirect=%2Fcdash%2Fmy-orders');
  await page.goto('/cdash');
  await rows.first().click();
  await expect(page.getByRole('heading', { name: 'Onde está meu pedido?' })).toBeVisible();

  // Each field shows up in a check below: "ANA" has to be greeted as "Ana", the superuser gets the
  // row for staff, and `empty_pass` takes the row for changing the password away.
  await server.change('User', ANA, { first_name: 'ANA', is_superuser: true, empty_pass: true });
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  // The user's own record is refused at first. The rows for a signed-in customer must appear all
  // the same, and the greeting by name after the retry.
  await server.fault({ path: `user/${ANA}`, status: 403 });
  await page.goto('/cdash');
  await expect(rows).toContainText(['Minha conta', 'Meus pedidos']);
  await page.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(page.getByRole('heading', { name: 'Olá, Ana' })).toBeVisible();
  await expect(rows.filter({ hasText: 'Área de Funcionários' })).toBeVisible();
  await expect(rows.filter({ hasText: 'Mudar senha' })).toHaveCount(0);
});
