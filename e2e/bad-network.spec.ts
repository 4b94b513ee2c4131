/*
 * Runs the shop in a browser while requests are slowed, refused, cut off or overtaken by another
 * phone, and checks that the page and the server end up in agreement. Trouble is arranged either
 * at the server with server.fault or in the browser with page.route, and it has to stand before
 * the step it disturbs. The tests then act as the customer, wait for what the page shows, and many
 * compare it with server.records. Waits for visible text often mark the moment when the next fault
 * or outside change may happen, so their order matters.
 */
import type { Locator, Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, knowTheShop, preventPreloading, test } from './fixture.ts';

test.beforeEach(({ page }) => knowTheShop(page));

/**
 * Several cards can contain the same name, and Playwright refuses to click a locator that matches
 * more than one element, hence first().
 */
const card = (page: Page, name: string) => page.locator('qov-product-a2', { hasText: name }).first();
const loadingBlock = (page: Page) => page.locator('#main-loading');
const cartBar = (page: Page) => page.getByRole('link', { name: /Ver carrinho/ });

test('two products bought while the server is slow to make the cart share it', async ({ page, server }) => {
  // Keeps the creation of the cart unanswered while both products are tapped. Without the delay
  // the first answer could arrive before the second tap, and nothing would be shared.
  await server.fault({ method: 'POST', path: 'store/cart', delay: 3000 });
  await page.goto('/home');
  await card(page, 'Leite Integral')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await card(page, 'Pão Francês')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await expect(cartBar(page)).toContainText('2');
  // Reads the list of requests once, without retrying, so it relies on the bar having reached 2. A
  // second POST here would mean that the second product had asked for a cart of its own.
  expect(await server.requests('POST', 'store/cart')).toHaveLength(1);
});

test('a refused increase returns to what the cart holds, and the next one counts from there', async ({
  page,
  server,
}) => {
  await page.goto('/home');
  const milk = card(page, 'Leite Integral');
  await milk.getByRole('button', { name: /Comprar/ }).click();
  await milk.getByRole('button', { name: /aumentar|mais/i }).click();
  await expect(cartBar(page)).toContainText('2');

  // Set only after the count has reached 2, so that the refusal meets the third unit and not the
  // change before it.
  await server.fault({ method: 'PATCH', path: 'store/cart-item/*', status: 400 });
  // The new count shows while the change is on its way.
  const change = async (route: Route) => {
    // The request is held until the card shows 3, so the refusal cannot arrive before the early
    // count has been seen.
    await expect(milk).toContainText('3');
    await route.continue();
  };
  // The digit after the slash limits this to changes of an existing item. With times: 1 the
  // handler is gone before the second try.
  await page.route(/cart-item\/\d/, change, { times: 1 });
  await milk.getByRole('button', { name: /aumentar|mais/i }).click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(milk).toContainText('2');
  // Counts from the 2 that the server kept: 2 + 1 = 3. If the refused 3 had stayed as the base,
  // the bar would go on to 4.
  await milk.getByRole('button', { name: /aumentar|mais/i }).click();
  await expect(cartBar(page)).toContainText('3');
});

test('a product whose answer is lost on the way is shown as it lies in the cart', async ({
  page,
  server,
}) => {
  await page.goto('/home');
  const milk = card(page, 'Leite Integral');
  // Aborted here: if the server cut the connection, the browser would repeat the request by itself.
  const losing = async (route: Route) => {
    // fetch carries the request to the server and waits for its answer; abort then gives the page
    // a network error instead. The item therefore exists although the page was told of a failure.
    await route.fetch();
    await route.abort();
  };
  // Compares the whole path, so only the creation of an item matches and not a change to one,
  // whose path goes on with an id. The later increase passes untouched.
  await page.route((url) => url.pathname === '/api/store/cart-item/', losing, { times: 1 });
  await milk.getByRole('button', { name: /Comprar/ }).click();
  await expect(cartBar(page)).toContainText('1');
  await milk.getByRole('button', { name: /aumentar|mais/i }).click();
  await expect(cartBar(page)).toContainText('2');
  // toMatchObject also compares the length of an array. If the app had answered the lost reply by
  // buying again as a new item, two records would fail here.
  expect(await server.records('CartItem')).toMatchObject([{ quantity: 2 }]);
});

test('the sums of the cart follow a change whose answer is lost', async ({ page, server }) => {
  await fillCart(page, server);
  await page.goto('/home/cart');
  const cart = page.locator('market-cart');
  // \s also accepts the non-breaking space that currency formatting puts after R$.
  await expect(cart).toContainText(/Subtotal: R\$\s56,70/);
  // There is no times limit here: as long as the test runs, each matching change reaches the
  // server and loses its answer, repeats included.
  await page.route(/cart-item\/\d+\/\?/, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await cart.getByRole('button', { name: /^Aumentar/ }).click();
  // One more unit costs 18,90, so 56,70 becomes 75,60. The page has to arrive at this sum without
  // ever getting the answer to its change.
  await expect(cart).toContainText(/Subtotal: R\$\s75,60/);
});

test('the sums of the cart follow a change also when they fail to load at first', async ({
  page,
  server,
}) => {
  await page.goto('/home');
  await card(page, 'Leite Integral')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await cartBar(page).click();
  const cart = page.locator('market-cart');
  await expect(cart).toContainText(/Subtotal: R\$\s4,89/);

  // The high number of times makes repeated reads of the cart fail too, until healFaults ends it.
  await server.fault({ method: 'GET', path: 'store/cart/*', drop: 'before', times: 99 });
  // The wait starts before the click, since a quick answer could otherwise pass before anyone
  // listens for it.
  const isChanged = page.waitForResponse((response) => response.request().method() === 'PATCH');
  await cart.getByRole('button', { name: /^Aumentar/ }).click();
  await isChanged;
  // Healing waits until a read of the cart has been seen to fail, so the new sum has to come from
  // a later attempt.
  await page.waitForEvent('requestfailed', (request) => request.url().includes('/api/store/cart/'));
  await server.healFaults();
  // Two units at 4,89 make 9,78.
  await expect(cart).toContainText(/Subtotal: R\$\s9,78/);
});

test('the delivery address of the cart outlives a restart of the app', async ({ page, server, request }) => {
  const token = await server.signIn(page, '52998224725', 'mercado');
  const [address] = await server.records('Address', { user: '2' });
  const links = {
    warehouse: { data: { type: 'Warehouse', id: '2' } },
    shipping_address: { data: { type: 'Address', id: address!.id } },
  };
  await request.post('/api/store/cart/', {
    headers: { Authorization: `Bearer ${token}` },
    data: { data: { type: 'Cart', relationships: { ...links, user: { data: { type: 'User', id: '2' } } } } },
  });
  // Each goto loads the app anew. The second start also meets whatever the first one has stored in
  // the browser or written to the server.
  for (let start = 0; start < 2; start++) {
    await page.goto('/home');
    await expect(page.getByRole('button', { name: /Loja Estação/ })).toBeVisible();
    // A fixed pause, because there is no event for a request that should not come. It gives a late
    // write the time to overwrite the address before the cart is read.
    await page.waitForTimeout(500);
  }
  const [cart] = await server.records('Cart', { user: '2' });
  expect([cart!.shipping_address, cart!.warehouse]).toEqual([address!.id, '2']);
});

test('what is bought after the cart was ordered on another phone lies in a new one', async ({
  page,
  server,
  request,
}) => {
  await page.goto('/home');
  await card(page, 'Leite Integral')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await expect(cartBar(page)).toContainText('1');
  const [old] = await server.records('Cart');
  // Sent past the page, which goes on showing 1 and working with a cart that no longer exists. The
  // customer has not signed in, so no token goes along.
  await request.delete(`/api/store/cart/${old!.id}/`);

  await card(page, 'Pão Francês')
    .getByRole('button', { name: /Comprar/ })
    .click();
  const news = page.getByRole('alertdialog');
  await expect(news).toContainText('Seu carrinho foi atualizado em outro aparelho');
  await news.getByRole('button', { name: 'OK' }).click();
  // Waits until the new cart exists; next would otherwise be undefined when its id is used below.
  await expect.poll(() => server.records('Cart')).toHaveLength(1);
  const [next] = await server.records('Cart');
  await expect.poll(() => server.records('CartItem', { cart: next!.id })).toHaveLength(1);
  // Only the bread counts. If the milk had been carried over from the old cart, the bar would show
  // 2.
  await expect(cartBar(page)).toContainText('1');
  await expect(card(page, 'Leite Integral').getByRole('button', { name: /Comprar/ })).toBeVisible();
});

// Each entry names a starting page and the first step taken there after the order. All of them
// must lead to the same message, whichever request of the page discovers the change.
for (const { act, at, next } of [
  {
    act: 'buys something else',
    at: '/home',
    next: (page: Page) =>
      card(page, 'Leite Integral')
        .getByRole('button', { name: /Comprar/ })
        .click(),
  },
  { act: 'opens the cart', at: '/home', next: (page: Page) => cartBar(page).click() },
  {
    act: 'goes on from the cart',
    at: '/home/cart',
    next: (page: Page) => page.getByRole('button', { name: 'Finalizar Compra' }).click(),
  },
]) {
  test(`whoever ${act} after another phone has ordered hears what became of the cart`, async ({
    page,
    server,
    request,
  }) => {
    const cart = await fillWholeCart(page, server);
    const token = await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    // Waits for the page's own requests: a late answer would reveal the order before the next step.
    await page.goto(at, { waitUntil: 'networkidle' });
    // The page must already show the old cart. If the order came earlier, the page would load
    // without it and have nothing to be surprised by.
    await expect(page.getByText(at === '/home' ? '3 itens no carrinho' : 'Subtotal: R$')).toBeVisible();
    const headers = { Authorization: `Bearer ${token}` };
    await request.get(`/api/store/cart/${cart}/complete_order/`, { headers });
    // The number is given by the server, so it is read from the record and compared with the
    // message.
    const [order] = await server.records('Order', { cart });

    await next(page);
    await expect(page.getByRole('alertdialog')).toContainText(
      `Seu carrinho anterior virou o pedido #${order!.order_num}`,
    );
  });
}

test('a customer whose sign-in the server no longer takes shops on as a visitor', async ({
  page,
  server,
}) => {
  // The page can decode the middle part of this token. Its exp counts seconds and falls in the
  // year 2096, so the token does not look expired and the refusal has to come from the server.
  const token = `h.${btoa(JSON.stringify({ user_id: 2, exp: 4e9 }))}.s`;
  await page.addInitScript((stored) => {
    // Init scripts run on every load, the reload below included. The mark in sessionStorage
    // survives a reload, so the token is put in place only once; otherwise it would come back and
    // bring the message with it.
    if (!sessionStorage.getItem('started')) localStorage.setItem('auth_app_token', stored);
    sessionStorage.setItem('started', 'yes');
  }, token);
  await page.goto('/home');
  await expect(page.getByRole('alertdialog')).toContainText('Sua sessão terminou');
  await page.getByRole('button', { name: 'Agora não' }).click();
  await card(page, 'Leite Integral')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
  await expect(page.getByText('ENTRAR', { exact: true })).toBeVisible();

  await page.reload();
  await expect(cartBar(page)).toContainText('1');
  // Checked after the bar is visible, because a count of zero would also pass on a page that has
  // not started yet.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('a customer who is signed out in the middle hears it once, and shops on in the same store', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/home');
  await expect(page.getByText('PERFIL')).toBeVisible();
  // Waits until the shop is ready while the account still works, so that the purchase, and not the
  // start of the page, meets the refusal.
  await expect(card(page, 'Leite Integral').getByRole('button', { name: /Comprar/ })).toBeEnabled();
  await server.change('User', '2', { is_active: false });
  await card(page, 'Leite Integral')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await expect(page.getByRole('alertdialog')).toContainText('Sua sessão terminou');
  await page.getByRole('button', { name: 'Agora não' }).click();
  await expect(page.getByText('ENTRAR', { exact: true })).toBeVisible();
  await card(page, 'Pão Francês')
    .getByRole('button', { name: /Comprar/ })
    .click();
  await expect(cartBar(page)).toContainText('1');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // Signing out must not take the chosen store with it.
  expect(await page.evaluate(() => localStorage.getItem('warehouse_id'))).toBe('1');
});

/**
 * Leaves the home page finished but the code of the department screen not yet fetched, so that a
 * route added afterwards can still catch it. Preloading has to be prevented before goto, as it
 * would fetch that code in the background.
 */
async function openHomeWithoutPreloading(page: Page): Promise<Locator> {
  await preventPreloading(page);
  await page.goto('/home');
  const department = page.getByRole('link', { name: 'Hortifrúti', exact: true });
  await expect(department).toBeVisible();
  await expect(loadingBlock(page)).toHaveCount(0);
  return department;
}

test('a screen that is lost on its way says so, and opens when the customer tries again', async ({
  page,
}) => {
  const department = await openHomeWithoutPreloading(page);
  // Added after the home page has loaded, so its own chunks got through and the loss hits the next
  // screen.
  await page.route(/\/chunk-/, (route) => route.abort());
  await department.click();
  await expect(page.getByRole('alertdialog')).toContainText('Não foi possível abrir esta página.');
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(page).toHaveURL('/home/category/1');
});

test('after an update of the shop, the first new try opens the screen in the new version', async ({
  page,
}) => {
  const department = await openHomeWithoutPreloading(page);
  // Shared by the two routes below. Code files answer 404 until the document of the category
  // itself is requested. Navigation inside the app asks for no document, so only a full page load
  // turns the flag.
  let isUpdated = true;
  await page.route(/\/(chunk|main)-/, (route) =>
    isUpdated ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await page.route('/home/category/1', (route) => {
    isUpdated = false;
    return route.continue();
  });
  await department.click();
  await page.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(page.getByRole('heading', { name: 'Hortifrúti' })).toBeVisible();
  await expect(page).toHaveURL('/home/category/1');
  // Proves that the new try loaded the whole page again instead of asking for the old chunk once
  // more.
  expect(isUpdated).toBe(false);
});

test('a purchase without a network is refused in words', async ({ page, context }) => {
  await page.goto('/home');
  const buy = card(page, 'Leite Integral').getByRole('button', { name: /Comprar/ });
  await expect(buy).toBeEnabled();
  // The code of messages comes after the first screen.
  await page.waitForLoadState('networkidle');
  await context.setOffline(true);
  await buy.click();
  await expect(page.getByRole('alertdialog')).toContainText('conexão');
});
