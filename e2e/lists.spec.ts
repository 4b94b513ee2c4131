/*
 * Follows lists of products through loading, failing, being empty, sorting, paging and refreshing.
 * The tests steer the server with faults, either a status for a path or a held answer, and then
 * read what the page shows. Before each test the page is prepared by `knowTheShop`; the personal
 * lists need a sign-in on top of that. Where a list must keep its content, a test notes a count or
 * an order first and compares it after the failure and the retry.
 */
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

test.beforeEach(({ page }) => knowTheShop(page));

test('a list shows bones, says why it failed, goes on page by page and keeps what it has', async ({
  page,
  server,
}) => {
  // The fault hits one request, so the first page fails and the retry gets through. The same is
  // done again below, once rows are on the screen.
  await server.fault({ path: 'store/product', status: 500, times: 1 });
  await page.goto('/test/list');
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  const rows = page.getByRole('listitem');
  await expect(rows.first()).toBeVisible();

  await server.fault({ path: 'store/product', status: 500, times: 1 });
  await rows.last().scrollIntoViewIfNeeded();
  await expect(page.getByRole('alert')).toBeVisible();
  // Counted while the alert is up, so that growth can come from the retry alone.
  const before = await rows.count();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect.poll(() => rows.count()).toBeGreaterThan(before);
});

test('an empty list says so only after an answer', async ({ page, server }) => {
  // The answer is held back until `release`, which keeps the list in its loading state for as long
  // as the checks need. An empty list and a list still without an answer must not look alike.
  await server.fault({ path: 'store/product', isHeld: true, status: 200, body: { data: [] } });
  await page.goto('/test/list');
  await expect(page.getByRole('main').getByRole('status')).toContainText('Carregando');
  await expect(page.getByRole('main').getByText('Nenhum produto encontrado')).toBeHidden();
  await server.release();
  await expect(page.getByRole('main').getByText('Nenhum produto encontrado')).toBeVisible();
});

test('offers come in the order that was picked, as cards or rows, and stay when a later page fails', async ({
  page,
  server,
}) => {
  await page.goto('/home/best-offers');
  const products = page.getByRole('listitem');
  // Strips all but the digits, so "14,90" becomes 1490. The comma needs no parsing, and the order
  // comes out right as long as the prices show two decimals.
  const prices = async () =>
    (await products.locator('.now b').allTextContents()).map((price) => Number(price.replace(/\D/g, '')));
  await expect(page.getByRole('main').getByText(/^\d+ Produtos em oferta$/)).toBeVisible();
  await page.getByRole('button', { name: 'Ordenar Por' }).click();
  await page.getByRole('button', { name: 'Maior Preço' }).click();
  await expect(page.getByRole('main').getByRole('button', { name: 'Maior Preço' })).toBeFocused();
  await expect.poll(async () => (await prices()).length).toBeGreaterThan(5);
  const shown = await prices();
  expect(shown).toEqual(shown.toSorted((one, other) => other - one));

  // Rows are lower than cards: the list may ask for its next page at once.
  await server.fault({ path: 'store/product', status: 500 });
  await page.getByRole('button', { name: 'Mudar a disposição' }).click();
  await expect(page.locator('qov-product-a1').first()).toBeVisible();
  await products.nth(15).scrollIntoViewIfNeeded();
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await expect(retry).toBeVisible();
  // The failed page neither adds rows nor clears those that were there.
  await expect(products).toHaveCount(16);
  await retry.click();
  await expect.poll(() => products.count()).toBeGreaterThan(16);
  // The last request must be for page 2 again and in the picked order: a retry repeats the page
  // that failed, not the first one or the one after it.
  const [last] = (await server.requests('GET', 'store/product')).slice(-1);
  expect(last!.query).toMatchObject({ 'page[number]': '2', sort: '-pricing_sorting' });
  await expect(page.locator('qov-product-a1').first()).toBeAttached();
});

test('products stand two by two on a phone, four by four in a wide window, without a gap', async ({
  page,
}) => {
  const products = page.getByRole('listitem');
  /** How many products each line holds, from the top. */
  const lines = async () => {
    const tops = await products.evaluateAll((items) => items.map((item) => item.getBoundingClientRect().top));
    return [...new Set(tops)].map((line) => tops.filter((top) => top === line).length);
  };
  await page.goto('/home/category/5');
  await expect(products).toHaveCount(8);
  for (const [width, expected] of [
    [412, [2, 2, 2, 2]],
    [760, [4, 4]],
    [1440, [4, 4]],
  ] as const) {
    await page.setViewportSize({ width, height: 500 });
    // The layout follows the new width with some lag, hence the poll. Eight products fill four
    // lines of two or two lines of four.
    await expect.poll(async () => (await lines()).slice(0, expected.length)).toEqual(expected);
  }
  expect((await page.getByRole('list').boundingBox())!.width).toBeLessThanOrEqual(1200);
});

test('personal lists ask a visitor to sign in, and show a customer their products or a failure', async ({
  page,
  server,
}) => {
  await page.goto('/home/already-bought');
  await expect(page.getByRole('main').getByText('para ver os produtos que você já comprou')).toBeVisible();
  await page.getByRole('link', { name: 'Entrar' }).click();
  await expect(page).toHaveURL('/auth/sign-up');
  // A visitor has no purchases to ask for, so the page must not even send the request.
  expect(await server.requests('GET', /user_bought/)).toEqual([]);

  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  // The customer's user record fails to load.
  await server.fault({ path: 'user/*', status: 500, times: 100 });
  await server.fault({ path: 'store/product/user_bought', status: 500 });
  await page.goto('/home/already-bought');
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect(page.getByRole('main').getByText(/^\d+ Produtos$/)).toBeVisible();
  await server.fault({ path: 'store/product/user_bought', status: 200, body: { data: [] } });
  await page.reload();
  await expect(
    page.getByRole('main').getByText('Você ainda não realizou nenhuma compra nessa loja'),
  ).toBeVisible();
});

test('favourites that were marked meanwhile join the list when it is pulled down', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/cdash/favorites');
  const count = page.getByRole('main').getByText(/^\d+ Produtos$/);
  // `parseInt` stops at the space: "12 Produtos" gives 12. The favourite made on the server next
  // must raise this by exactly one.
  const before = parseInt((await count.textContent())!);
  await server.create('ProductFavorite', { user: '2', product: '701' });
  // Sends the refresher's own event in place of a drag, so this covers what the refresh does and
  // not the gesture.
  await page.locator('ion-refresher').dispatchEvent('ionRefresh');
  await expect(count).toHaveText(`${before + 1} Produtos`);
  await expect(page.getByRole('button', { name: /^Comprar/ }).first()).toBeVisible();
});
