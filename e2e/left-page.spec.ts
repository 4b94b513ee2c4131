/*
 * Checks that products tapped right before a page is reloaded or closed still end up in the cart,
 * and once each. One test closes two pages in a row while the requests for a new cart are slow;
 * the others come from a table that pairs a way of leaving with a delay. Both ways of leaving hand
 * back the page to go on with, because the old one may be gone by then. The server's records
 * decide how much was bought.
 */
import type { Page } from '@playwright/test';
import { fillCart } from './carts.ts';
import { expect, knowTheShop } from './fixture.ts';
import { test } from './own-server.ts';

const reload = async (page: Page) => {
  await page.reload();
  return page;
};

/**
 * The new page opens in the same browser context, so cookies and storage outlive the closed one,
 * as an app's data does.
 */
const close = async (page: Page) => {
  const context = page.context();
  await page.close();
  const next = await context.newPage();
  await next.goto('/home');
  return next;
};

const button = (on: Page, act: string, name: string) =>
  on.getByRole('button', { name: `${act}: ${name}`, disabled: false }).first();

test('the first products of a new visitor survive the closing of the app, however often', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto('/home');
  await server.fault({ path: 'store/cart', method: 'POST', delay: 4000, times: 2 });
  const goods = ['Leite Integral', 'Banana Nanica'];
  for (const name of goods) await button(page, 'Comprar', name).click();
  let next = page;
  for (const carts of [1, 2]) {
    // The count runs over both pages: the first must have sent one request before it is closed,
    // and its successor the second.
    await expect.poll(() => server.requests('POST', 'store/cart')).toHaveLength(carts);
    next = await close(next);
  }
  for (const name of goods) await expect(button(next, 'Aumentar', name)).toBeVisible();
  await next.goto('/home/cart');
  for (const name of goods) await expect(next.getByRole('article', { name })).toBeVisible();
  expect(await server.records('CartItem')).toMatchObject([{ quantity: 1 }, { quantity: 1 }]);
});

for (const { act, leave, delay } of [
  { act: 'reloads the page', leave: reload, delay: 0 },
  { act: 'closes the app', leave: close, delay: 0 },
  { act: 'reloads the page on a slow line', leave: reload, delay: 4000 },
  { act: 'closes the app on a slow line', leave: close, delay: 4000 },
]) {
  test(`whoever taps three products and ${act} has bought each once`, async ({ page, server }) => {
    await fillCart(page, server);
    await page.goto('/home');
    const goods = ['Leite Integral', 'Pão Francês', 'Banana Nanica'];
    for (const name of goods) await expect(button(page, 'Comprar', name)).toBeVisible();
    if (delay) await server.fault({ path: 'store/cart-item', method: 'POST', delay, times: 3 });
    for (const name of goods) await button(page, 'Comprar', name).dispatchEvent('click');
    // On a slow line, the others wait for the first one's answer.
    if (delay) await expect.poll(() => server.requests('POST', 'store/cart-item')).toHaveLength(1);

    const next = await leave(page);
    for (const name of goods) await expect(button(next, 'Aumentar', name)).toBeVisible();
    const lines = await server.records('CartItem');
    // Three taps add three lines of 1; the 3 stands for the line that was in the cart before. A
    // tap sent twice would show up as a 2 or as a fifth line.
    expect(lines.map(({ quantity }) => quantity)).toEqual([3, 1, 1, 1]);
  });
}
