import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { tap } from './gestures.ts';

const beans = (page: Page) => page.getByRole('listitem').filter({ hasText: 'Feijão Carioca' });

/** Changes to the store where beans cost R$ 8,19. In the store chosen before they cost R$ 8,49. */
async function chooseOther(page: Page): Promise<void> {
  await page.goto('/home');
  await tap(page, 'Loja Jardim das Flores');
  await page.getByRole('radio', { name: 'Loja Beira-Mar' }).click();
  await tap(page, 'Escolher');
  await tap(page, 'Continuar');
  await expect(page.getByRole('button', { name: 'Loja Beira-Mar' })).toBeVisible();
}

for (const { who, prepare, start } of [
  { who: 'a customer with a cart', prepare: fillCart, start: /by_token/ },
  { who: 'a visitor without one', prepare: (page: Page) => knowTheShop(page), start: /warehouse\/1\// },
]) {
  test(`the store that ${who} chooses in one tab is that of the others`, async ({
    page,
    context,
    server,
  }) => {
    await prepare(page, server);
    await page.goto('/shopping/category/5');
    await expect(beans(page)).toContainText('R$ 8,49');
    await chooseOther(await context.newPage());
    await expect(beans(page)).toContainText('R$ 8,19');
  });

  test(`the store that ${who} chooses in one tab is that of another which still starts`, async ({
    page,
    context,
    server,
  }) => {
    await prepare(page, server);
    await page.goto('/home');
    await expect(page.getByRole('button', { name: 'Loja Jardim das Flores' })).toBeVisible();
    const other = await context.newPage();
    const answered = Promise.withResolvers<void>();
    const chosen = Promise.withResolvers<void>();
    await other.route(
      start,
      async (route) => {
        const response = await route.fetch();
        answered.resolve();
        await chosen.promise;
        // If the app has cancelled the request, it can't be answered any more.
        await route.fulfill({ response }).catch(() => undefined);
      },
      { times: 1 },
    );
    await other.goto('/shopping/category/5');
    await answered.promise;
    await chooseOther(page);
    chosen.resolve();
    await expect(beans(other)).toContainText('R$ 8,19');
  });
}

test('what a visitor buys in two tabs lies in one cart', async ({ page, context, server }) => {
  await knowTheShop(page);
  await page.goto('/shopping/category/5');
  const other = await context.newPage();
  await other.goto('/shopping/category/5');
  const buy = (tab: Page, name: string) =>
    tab
      .getByRole('listitem')
      .filter({ hasText: name })
      .getByRole('button', { name: /^Comprar/ })
      .click();
  await buy(page, 'Feijão Carioca');
  await expect(other.getByRole('link', { name: 'Ver carrinho' })).toContainText('1');
  await buy(other, 'Lentilha');
  await expect.poll(() => server.records('CartItem')).toHaveLength(2);
  expect(await server.records('Cart')).toHaveLength(1);
});

test('who buys learns that another phone has taken the cart to another store', async ({
  page,
  newPhone,
  server,
}) => {
  await fillCart(page, server);
  await page.goto('/shopping/category/5');
  await expect(beans(page)).toContainText('R$ 8,49');
  const other = await newPhone();
  await knowTheShop(other);
  await server.signIn(other, 'ana@example.org', DEMO_PASSWORD);
  await chooseOther(other);
  await beans(page)
    .getByRole('button', { name: /^Comprar/ })
    .click();
  await expect(beans(page)).toContainText('R$ 8,19');
});

test('the shop stays in its store while the screens of the staff open in another tab', async ({
  page,
  context,
  server,
}) => {
  await fillCart(page, server);
  await server.change('User', '2', { is_superuser: true });
  await page.goto('/shopping/category/5');
  await expect(beans(page)).toContainText('R$ 8,49');
  const staff = await context.newPage();
  await staff.goto('/staff/dashboard');
  await expect(staff.getByRole('heading').first()).toBeVisible();
  await beans(page)
    .getByRole('button', { name: /^Comprar/ })
    .click();
  await expect.poll(() => server.requests('POST', 'store/cart-item')).toHaveLength(1);
  const [bought] = await server.requests('POST', 'store/cart-item');
  expect(bought!.headers['x-warehouse']).toBe('1');
  expect(await page.evaluate(() => localStorage.getItem('warehouse_id'))).toBeNull();
});

test('a cart that was ordered in one tab is no longer offered for ordering in another', async ({
  page,
  context,
  server,
}) => {
  await fillWholeCart(page, server);
  await page.goto('/checkout/review-order');
  const order = page.getByRole('button', { name: 'Finalizar Compra' });
  await expect(order).toBeEnabled();
  const other = await context.newPage();
  await server.signIn(other, 'ana@example.org', DEMO_PASSWORD);
  await other.goto('/checkout/review-order');
  await tap(other, 'Finalizar Compra');
  await tap(other, 'Acompanhar Pedido');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(page.getByRole('alertdialog')).toContainText('Seu carrinho anterior virou o pedido');
  await expect(order).toHaveCount(0);
  expect(await server.records('Cart', { user: '2' })).toHaveLength(1);
});
