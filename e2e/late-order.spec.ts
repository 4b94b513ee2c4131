/*
 * Covers orders whose answer never reached the app, and checks that the customer still gets to see
 * them. orderAndClose catches the order's request on its way, and its returned function later
 * carries it out, so a test decides whether that happens before the next start or in the middle of
 * it. expectOrder then compares the confirmation with the server's newest order. The notes that
 * the app keeps under askedOrders in the browser's storage tell it what is still to be shown.
 */
import type { Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillWholeCart, raisePrice } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

const CARD = { payment_method: '2', payment_method_extra_data: { creditCard_id: '1' } };

/** Orders with a saved card and closes the app before the answer. The returned function lets the order take effect. */
async function orderAndClose(page: Page, server: StoreServer): Promise<() => Promise<void>> {
  const cart = await fillWholeCart(page, server);
  await server.change('Cart', cart, CARD);
  await page.goto('/checkout/review-order');
  // The handler neither continues nor answers the request, so the app is left waiting. It has to
  // be in place before the tap, and void drops the promise of page.route, which nobody needs here.
  const sent = new Promise<Route>((resolve) => void page.route(/complete_order/, resolve));
  await tap(page, 'Finalizar Compra');
  const request = await sent;
  return async () => {
    // Sends the held request to the server without passing the answer to the page. This works
    // after the page has moved on, so the order is made and the app hears nothing of it.
    await request.fetch();
    expect(await server.records('Order', { cart })).toHaveLength(1);
  };
}

async function expectOrder(page: Page, server: StoreServer): Promise<void> {
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  // Takes the last record as the newest order, which is the one just placed.
  const order = (await server.records('Order')).at(-1)!;
  await expect(page).toHaveURL(`/checkout/order-success/${order.id}`);
  await expect(page.locator('qov-order-success')).toContainText(`#${order.order_num}`);
}

/**
 * Covers the product cards of the home page and those of the cart. The name is a pattern because
 * the label goes on after the first word.
 */
const tapOn = async (page: Page, product: string, name: RegExp) => {
  const card = page.locator('qov-product-a2, qov-cart-product-card').filter({ hasText: product });
  await card.first().getByRole('button', { name }).click();
};

// For each start page, act is something a customer does there with the old cart, and asks matches
// the request that it sets off. The first test needs only the start page.
for (const { start, act, asks } of [
  {
    start: '/',
    act: (page: Page) => tapOn(page, 'Leite Integral', /^Comprar/),
    asks: /cart-item\/\?include/,
  },
  {
    start: '/home/cart',
    act: (page: Page) => tapOn(page, 'Café Torrado', /^Aumentar/),
    asks: /cart-item\/\d+\/\?/,
  },
  {
    start: '/checkout/review-order',
    act: (page: Page) => tap(page, 'Finalizar Compra'),
    asks: /by_token/,
  },
]) {
  test(`an order that was under way when the app closed is shown at the next start, at ${start}`, async ({
    page,
    server,
  }) => {
    const takeEffect = await orderAndClose(page, server);
    // Raised between the tap and the moment when the order takes effect. The customer agreed to
    // another total, so the confirmation has to state the real one.
    await raisePrice(server);
    await takeEffect();
    await page.goto(start);
    await expectOrder(page, server);
    // \s also matches the no-break space that currency formatting puts after the R$.
    await expect(page.getByText(/O total do pedido foi R\$\s69,90/)).toBeVisible();
    // Once its customer has seen it, the order is not shown again.
    await tap(page, 'Acompanhar Pedido');
    await page.goto(start);
    await expect(page).toHaveURL(/home/);
    await expect(page.getByRole('tab', { name: 'INÍCIO' })).toBeVisible();
    // The single request is the one that takeEffect sent. The app must find the order without
    // ordering again.
    expect(await server.requests('GET', /complete_order/)).toHaveLength(1);
  });

  test(`an order that takes effect only after the next start is shown as soon as its cart is gone, at ${start}`, async ({
    page,
    server,
  }) => {
    const takeEffect = await orderAndClose(page, server);
    await page.goto(start);
    // The old cart has to be on screen and usable, which shows that the app did not yet take the
    // order for done.
    await expect(page.getByRole('button', { name: /^(Aumentar|Finalizar)/ }).first()).toBeEnabled();
    // Makes the order exactly between the customer's tap and the server's answer, so that the
    // request meets a cart that has just gone. It applies once, and later requests pass.
    await page.route(
      asks,
      async (route) => {
        await takeEffect();
        await route.continue();
      },
      { times: 1 },
    );
    await act(page);
    await expectOrder(page, server);
  });
}

test('an order whose confirmation was left unread is shown when the cart opens empty', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  const takeEffect = await orderAndClose(page, server);
  await takeEffect();
  // The delay keeps the confirmation from being filled before the link below leads away, so it
  // counts as unread.
  await server.fault({ path: 'store/order/*', delay: 3000 });
  await page.goto('/home');
  await page.waitForURL(/order-success/);
  await phone.openLink('https://loja.example/home');
  await expect(page).toHaveURL('/home');
  await phone.openLink('https://loja.example/home/cart');
  await expectOrder(page, server);
});

test.describe('with transitions', () => {
  // Turns the page transitions on, which matter here because two navigations can overlap.
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('an order that is shown at the next start stays when the next cart comes after it', async ({
    page,
    server,
  }) => {
    const takeEffect = await orderAndClose(page, server);
    await takeEffect();
    // Delays the next cart by holding back its store, which the app reads first.
    await page.route(/warehouse\/1\//, async (route) => {
      await page.waitForURL(/order-success/);
      await route.continue();
    });
    // Registered before goto, since the answer could otherwise come before anyone listens for it.
    const isNextCartMade = page.waitForResponse((answer) => answer.request().method() === 'POST');
    await page.goto('/checkout/review-order');
    await isNextCartMade;
    await expectOrder(page, server);
    await expect(page.locator('qov-review-order')).toHaveCount(0);
    // Repeated once the review page is gone: the confirmation must still be there after the
    // transition has ended.
    await expectOrder(page, server);
  });
});

test('several orders are shown one after the other', async ({ page, server }) => {
  await knowTheShop(page);
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  const orders = (await server.records('Order', { user: '2' })).slice(0, 2);
  // Writes the notes by hand as if these orders had been placed earlier on this device. They go in
  // after a first visit, because storage belongs to the page's origin, and the reload makes the
  // app read them.
  const notes = orders.map(({ id, created, total }) => ({
    token: id,
    user: '2',
    since: created,
    total,
    order: id,
  }));
  await page.goto('/home');
  await page.evaluate((stored) => localStorage.setItem('askedOrders', stored), JSON.stringify(notes));
  await page.reload();
  const unseen = new Set(orders.map(({ id }) => `/checkout/order-success/${id}`));
  while (unseen.size) {
    // delete returns true only for a path that is still in the set, so the test accepts the orders
    // in any sequence but none of them twice. With two orders the loop runs two rounds.
    await page.waitForURL(({ pathname }) => unseen.delete(pathname));
    await tap(page, 'Acompanhar Pedido');
  }
  await expect(page).toHaveURL(/order-details/);
});

test.describe('under the loading block', () => {
  test.use({ hasLoadingBlock: true });

  test('an order is shown at each start until its customer has had time to see it', async ({
    page,
    server,
  }) => {
    const takeEffect = await orderAndClose(page, server);
    await takeEffect();
    // Each start is left as soon as the order is visible. That is too short to count as seen, so
    // the next start shows it again.
    for (let start = 0; start < 3; start++) {
      await page.goto('/home');
      await expectOrder(page, server);
    }
    // The test stays on the page and taps nothing: the note goes away once the confirmation has
    // been on screen for long enough.
    await expect.poll(() => page.evaluate(() => localStorage.getItem('askedOrders'))).toBe('[]');
    await page.goto('/home');
    await expect(page.getByRole('tab', { name: 'INÍCIO' })).toBeVisible();
    await expect(page).toHaveURL('/home');
  });
});

test('nothing is ordered before the code of the confirmation is loaded, and then no file is missing', async ({
  page,
  server,
}) => {
  await fillWholeCart(page, server);
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    // Blocks the one chunk that holds the confirmation page, found by its content, and lets the
    // others through.
    if ((await response.text()).includes('`qov-order-success`')) await route.abort();
    else await route.fulfill({ response });
  });
  await page.goto('/checkout/review-order');
  await tap(page, 'Finalizar Compra');
  await tap(page, 'Agora não');
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('alertdialog')).toContainText('Seu pedido ainda não foi feito.');
  // Neither of the two attempts may have reached the server, or there would be an order that the
  // app cannot show.
  expect(await server.requests('GET', /complete_order/)).toEqual([]);

  // Some browsers ask again for a lost file only after a reload, and the app reloads in all of them.
  const reload = page.waitForRequest((request) => request.isNavigationRequest());
  await tap(page, 'Tentar de novo');
  await reload;
  // Lifts the block for the second attempt and waits for handlers that are still running.
  await page.unrouteAll({ behavior: 'wait' });
  await page.route(/complete_order/, async (route) => {
    // From the moment the order is sent no chunk can be loaded any more, so the confirmation must
    // come from code that is already there.
    await page.route(/\/chunk-/, (file) => file.abort());
    await route.continue();
  });
  await tap(page, 'Finalizar Compra');
  await expectOrder(page, server);
});
