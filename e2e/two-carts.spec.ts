/*
 * Checks how the cart of a visitor is joined with the open cart of the account they sign in to.
 * Each test leaves an earlier cart on the server, fills a new one in the page, signs in, and then
 * expects a single open cart with the right amounts. In between, answers get lost, the app is
 * closed or something else replies, so the joining has to bear repetition without losing or
 * doubling anything.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { SLOWDOWN } from './machine.ts';

/**
 * Product ids, as strings. They also serve as keys of the objects that `openCarts` returns.
 */
const BREAD = '301';
const MILK = '401';
const COFFEE = '701';

/** Lets Ana have a cart from an earlier visit. */
async function leaveCart(server: StoreServer, lines: Record<string, unknown>[]): Promise<void> {
  const fields = { voucher_code: '', extra_data: {}, terms: [] };
  const cart = await server.create('Cart', {
    ...fields,
    user: '2',
    warehouse: '1',
    status: 'open',
    token: 'earlier',
  });
  for (const line of lines) await server.create('CartItem', { cart: cart.id, ...line });
}

/** The amounts by product in each of Ana's open carts. */
async function openCarts(server: StoreServer) {
  // One object per open cart, so the length of the result matters too: an earlier cart that was
  // not closed would show up as a second entry.
  const carts = await server.records('Cart', { user: '2', status: 'open' });
  const contents = await Promise.all(carts.map(({ id }) => server.records('CartItem', { cart: id })));
  return contents.map((lines) =>
    Object.fromEntries(lines.map(({ product, quantity }) => [product, quantity])),
  );
}

/** Puts one bread into a visitor's cart and goes on to the sign-in of the checkout. */
async function buyBread(page: Page): Promise<void> {
  await page.goto('/home');
  const bread = page.locator('qov-product-a2').filter({ hasText: 'Pão Francês' }).first();
  await bread.getByRole('button', { name: /^Comprar/ }).click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await tap(page, 'Finalizar Compra');
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
}

/**
 * Sends the form through the field that has the focus, so the password must be the field filled in
 * last.
 */
const signIn = (page: Page) => page.keyboard.press('Enter');

const news = (page: Page) => page.getByText('Juntamos aqui o seu carrinho anterior.');

test.beforeEach(async ({ page, server }) => {
  await knowTheShop(page);
  await server.configure({ min_price_value: 0 });
});

test('a visitor who signs in finds the earlier cart in the present one, whatever answers are lost', async ({
  page,
  server,
}) => {
  await leaveCart(server, [
    { product: COFFEE, quantity: 3 },
    { product: MILK, quantity: 5 },
  ]);
  await buyBread(page);
  // With 'after' the server carries out the request and just its answer is lost. The app must
  // therefore cope with items already added and carts already closed when it tries again.
  for (const [method, path] of [
    ['GET', 'store/cart'],
    ['GET', 'store/cart-item'],
    ['POST', 'store/cart-item'],
    ['PATCH', 'store/cart/*'],
    ['DELETE', 'store/cart/*'],
  ] as const)
    // The browser sends some of these requests again by itself.
    await server.fault({ method, path, drop: 'after', times: 4 });
  await signIn(page);
  // Repeated attempts take time, so the limit grows with the machine's slowness: 30 seconds
  // normally, 120 at a `SLOWDOWN` of 4.
  await expect(news(page)).toBeVisible({ timeout: 30_000 * SLOWDOWN });
  await expect(page).toHaveURL('/home/cart');
  await expect(page.getByText('Meu Carrinho (9 itens)')).toBeVisible();
  // One bread from the visit, three coffees and five milks from before make the nine items,
  // without any counted twice.
  await expect.poll(() => openCarts(server)).toEqual([{ [BREAD]: 1, [COFFEE]: 3, [MILK]: 5 }]);

  await tap(page, 'Finalizar Compra');
  await expect(page).toHaveURL('/checkout/select-shipping');
});

test('an app that is closed while it merges two carts goes on at its next start', async ({
  page,
  server,
}) => {
  await leaveCart(server, [
    { product: COFFEE, quantity: 3 },
    { product: MILK, quantity: 5 },
  ]);
  await buyBread(page);
  // The first round starts the joining by signing in. Later rounds open the cart page anew, which
  // is like starting the app again.
  let start: () => Promise<unknown> = () => signIn(page);
  for (const method of ['POST', 'PATCH', 'DELETE']) {
    const hasTakenEffect = new Promise<void>((resolve) => {
      void page.route(/store\/cart/, async (route) => {
        if (route.request().method() !== method) return route.fallback();
        // Sends the request to the server but never passes the answer on, so the app is cut off
        // right after the change has taken effect. Other methods go through untouched. If a method
        // were never used, the test would wait here until it times out.
        await route.fetch();
        resolve();
      });
    });
    await start();
    await hasTakenEffect;
    // The unanswered route is still pending, so errors from it are ignored. Without this removal
    // the next round would be caught by the old handler.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    start = () => page.goto('/home/cart');
  }
  await start();
  await expect(page.getByText('Meu Carrinho (9 itens)')).toBeVisible();
  await expect.poll(() => openCarts(server)).toEqual([{ [BREAD]: 1, [COFFEE]: 3, [MILK]: 5 }]);
});

test('a product in both carts keeps the higher amount and its note; what the store refuses is named', async ({
  page,
  server,
}) => {
  await leaveCart(server, [
    { product: BREAD, quantity: 4, customer_notes: 'Mais clarinho' },
    { product: COFFEE, quantity: 3 },
  ]);
  const [stock] = await server.records('Inventory', { product: COFFEE, warehouse: '1' });
  // The earlier cart holds three coffees but the store now has two, so this product is refused.
  // The bread is in both carts, and of 4 and 1 the higher amount remains; the sum of 5 would be
  // wrong.
  await server.change('Inventory', stock!.id, { quantity: 2 });
  await buyBread(page);
  await signIn(page);
  await expect(page.getByRole('status').filter({ has: news(page) })).toContainText(
    'Esta loja não pôde incluir: Café Torrado e Moído Tradicional Vô Nico 500 g.',
  );
  await expect.poll(() => openCarts(server)).toEqual([{ [BREAD]: 4 }]);
  // Matching against a list also fixes its length: one item is left in all carts together, and it
  // still has its note.
  expect(await server.records('CartItem')).toMatchObject([{ customer_notes: 'Mais clarinho' }]);
});

test('an earlier cart stays while something on the way answers in place of the server', async ({
  page,
  server,
}) => {
  await leaveCart(server, [{ product: COFFEE, quantity: 3 }]);
  await buyBread(page);
  const isAnswered = page.waitForResponse((answer) => answer.status() === 404);
  // This 404 does not come from the shop's server, so the app must not take it for a refusal of
  // the product. If it did, the three coffees would be lost.
  await page.route('**/store/cart-item/**', (route) => route.fulfill({ status: 404, body: 'Not found' }));
  await signIn(page);
  await isAnswered;
  // With the way clear again, a new start must finish the joining: one bread and three coffees
  // make four items.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await page.goto('/home/cart');
  await expect(page.getByText('Meu Carrinho (4 itens)')).toBeVisible();
  await expect.poll(() => openCarts(server)).toEqual([{ [BREAD]: 1, [COFFEE]: 3 }]);
});

test('the cart of a guest account goes along to the account that the guest already has', async ({
  page,
  server,
}) => {
  await leaveCart(server, [{ product: COFFEE, quantity: 3 }]);
  const cart = await server.create('Cart', {
    ...{ user: '4', warehouse: '1', status: 'open', token: 'guest' },
    ...{ voucher_code: '', extra_data: {}, terms: [] },
  });
  await server.create('CartItem', { cart: cart.id, product: MILK, quantity: 8 });
  await server.signIn(page, 'visita@example.org', DEMO_PASSWORD);
  await page.goto('/home');
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
  await page.getByRole('link', { name: /^CPF ou CNPJ já cadastrado/ }).click();
  const form = page.locator('qov-market-signin');
  await form.getByRole('textbox', { name: 'Senha' }).fill('errada');
  await signIn(page);
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  // After a wrong password the guest's cart must be untouched. It may change hands only once the
  // sign-in has worked.
  expect(await server.records('Cart', { id: cart.id })).toMatchObject([{ user: '4' }]);

  await form.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  // The server gives the cart up, but its answer is lost. The browser itself tries again several times.
  await server.fault({ method: 'PATCH', path: 'store/cart/*', drop: 'after', times: 4 });
  await signIn(page);
  await expect(page).toHaveURL('/home');
  // Both carts belong to the account now: eight milks from the guest and three coffees from
  // before, eleven items in one cart.
  await expect.poll(() => openCarts(server)).toEqual([{ [MILK]: 8, [COFFEE]: 3 }]);
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await expect(page.getByText('Meu Carrinho (11 itens)')).toBeVisible();
});
