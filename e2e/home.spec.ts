/*
 * Checks the home page as a customer meets it: where its links lead, how many requests its product
 * strips make, and how it bears broken content and a failing network. The tests change the
 * server's records or set faults before they open /home, because the page reads its layout and
 * lists while it loads.
 */
import { expect, knowTheShop, test } from './fixture.ts';

// Has to run before the first goto, so that the page opens with a shop already chosen.
test.beforeEach(({ page }) => knowTheShop(page));

test('home leads from a banner, a department and a strip to what they show', async ({ page }) => {
  await page.goto('/home');
  await expect(page.getByRole('link', { name: 'Hortifrúti', exact: true })).toHaveAttribute(
    'href',
    '/home/category/1',
  );
  await expect(page.getByRole('link', { name: 'ver mais: Café da manhã' })).toHaveAttribute(
    'href',
    '/home/category/7',
  );
  await expect(page.locator('qov-widget-product-slides-a2').first()).toContainText('Pão Francês');

  await page.getByRole('button', { name: 'Churrasco completo em uma só entrega' }).click();
  await page.getByRole('button', { name: 'Carnes' }).click();
  await expect(page).toHaveURL('/home/category/2');
});

test('the cards of a strip ask for their stock together', async ({ page, server }) => {
  await page.goto('/home');
  const strips = page.locator('qov-widget-product-slides-a2');
  // nth counts from zero, so this is the first strip and the fourth. Scrolling brings the lower
  // one into view, and two visible buttons make sure that there is more than one card to ask for.
  for (const strip of [strips.first(), strips.nth(3)]) {
    await strip.scrollIntoViewIfNeeded();
    await expect(strip.getByRole('button', { name: /^Comprar/ }).nth(1)).toBeVisible();
  }
  const lists = await server.requests('GET', 'store/product');
  // One stock request per list is the limit. If two lists were read, two requests pass, whereas
  // one per card would exceed that.
  expect((await server.requests('GET', 'store/inventory')).length).toBeLessThanOrEqual(lists.length);
});

test('one broken banner definition leaves the rest of the home page standing', async ({ page, server }) => {
  const [home] = await server.records('Page', { slug: 'home' });
  // The bare word oops is not valid JSON, so this one definition cannot be parsed. replace changes
  // the first match and leaves the other widgets intact.
  const content = String(home!.content).replace(`{"slides":[`, `{"slides":[{"src": oops}`);
  await server.change('Page', home!.id, { content });
  await page.goto('/home');
  await expect(page.getByRole('link', { name: 'Hortifrúti', exact: true })).toBeVisible();
  await expect(
    page
      .locator('qov-product-a2')
      .getByRole('button', { name: /Comprar/ })
      .first(),
  ).toBeVisible();
  // Also guards the set-up: had the replacement found nothing, the banner would still be here.
  await expect(page.getByRole('button', { name: 'Churrasco completo em uma só entrega' })).toHaveCount(0);
});

test('nothing moves while the widgets load, also when the network fails them first', async ({
  page,
  server,
}) => {
  // An init script runs before the page's own scripts, so that shifts are recorded from the start.
  await page.addInitScript(() => {
    const shifts: number[] = [];
    const watch = new PerformanceObserver((list) =>
      list.getEntries().forEach((entry) => shifts.push((entry as unknown as { value: number }).value)),
    );
    watch.observe({ type: 'layout-shift', buffered: true });
    Object.assign(window, { shifts });
  });
  // Drops the first two requests of each kind, so the space has to be kept through the retries
  // too.
  await server.fault({ path: 'store/product', drop: 'before', times: 2 });
  await server.fault({ path: 'store/category', drop: 'before', times: 2 });
  await page.goto('/home');
  await expect(page.getByRole('link', { name: 'Hortifrúti', exact: true })).toBeVisible();
  await expect(
    page
      .locator('qov-product-a2')
      .getByRole('button', { name: /Comprar/ })
      .first(),
  ).toBeVisible();
  const moved = await page.evaluate(() => (window as unknown as { shifts: number[] }).shifts);
  // Adds up all shifts, so many small ones count like a big one.
  expect(moved.reduce((sum, shift) => sum + shift, 0)).toBeLessThan(0.01);
});

test('lists that go on failing say so, and come at once when the customer asks again', async ({
  page,
  server,
}) => {
  // Enough failures to outlast the app's own retries, so that the message has to appear.
  await server.fault({ path: 'store/product', status: 500, times: 100 });
  await page.goto('/home');
  const strip = page.locator('qov-widget-product-slides-a2').first();
  await expect(strip).toContainText('Não foi possível carregar');
  await expect(strip.getByRole('list')).toBeHidden();
  // The server must be well again before the tap, as the list is expected to come from that one
  // request.
  await server.healFaults();
  await strip.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(strip).toContainText('Pão Francês');
  await expect(strip).not.toContainText('Não foi possível carregar');
});
