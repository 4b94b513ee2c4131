/*
 * Opens an item of a list while each answer of the server is slow, and checks that the parts
 * arriving late hardly push the others around. The layout shifts are summed up in the page before
 * and after, and the difference is what counts.
 */
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

/** Runs in the page: how much its parts have jumped so far, as browsers measure it. 1 is the whole screen. */
async function jumps(): Promise<number> {
  // The last change counts once it is drawn.
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  // The callback is not needed: `buffered` brings in earlier shifts, and `takeRecords` hands them
  // over at once.
  const observer = new PerformanceObserver(() => undefined);
  observer.observe({ type: 'layout-shift', buffered: true });
  const shifts = observer.takeRecords() as (PerformanceEntry & { value: number })[];
  return shifts.reduce((sum, { value }) => sum + value, 0);
}

for (const { screen, who, list, row, last } of [
  { screen: 'an order', who: 'ana', list: '/cdash/my-orders', row: '48021', last: 'Pagamento Realizado' },
  {
    screen: 'the hand-over at the counter',
    who: 'bia',
    list: '/staff/pickup/pickup-list',
    row: 'João Pereira',
    last: 'Cartão no balcão',
  },
]) {
  test(`${screen} stays in place while its last parts arrive`, async ({ page, server }) => {
    await knowTheShop(page);
    await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
    await page.goto(list);
    const opener = page.getByRole('listitem').filter({ hasText: row }).locator('a, button');
    await opener.scrollIntoViewIfNeeded();
    await server.fault({ path: '*', delay: 150, times: 99 });
    // The sum covers the whole life of the document, so the shifts of the list are subtracted.
    // From 0.02 to 0.05, for example, is 0.03 and passes.
    const before = await page.evaluate(jumps);
    await opener.click();
    await expect(page.getByText(last)).toBeVisible();
    expect((await page.evaluate(jumps)) - before).toBeLessThan(0.05);
  });
}
