/*
 * Checks what stays and what changes on a page that is left open while time passes, the phone
 * sleeps or its time zone changes. `travel` changes the zone in the running browser, and
 * `sleepUntil` hides the page, moves its clock and shows it again. Tests that need a faked clock
 * install it before they open the page under test, and then change records or make the server fail
 * before the page wakes. The booking tests compare the stored slot's day with `shopDay`, the
 * wake-up tests the text or the elements with what was there before.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { shopDay } from '../server/slots.ts';
import { fillCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { pull } from './gestures.ts';

// A phone has one zone setting only, and `travel` has to change it.
test.use({ timezoneId: async ({}, use) => use(undefined) });

/**
 * Opens a session of the DevTools protocol, which Chromium browsers offer, and returns a function
 * that can be called again for each new zone while the page stays open.
 */
async function travel(page: Page): Promise<(timezoneId: string) => Promise<unknown>> {
  const phone = await page.context().newCDPSession(page);
  return (timezoneId) => phone.send('Emulation.setTimezoneOverride', { timezoneId });
}

const HOUR_MS = 60 * 60_000;

/** Lets the phone sleep, and wake up at this moment. */
async function sleepUntil(page: Page, moment: number): Promise<void> {
  const look = (isHidden: boolean) =>
    page.evaluate((hidden) => {
      // The property is put on the document itself, where it covers the browser's own one. It has
      // to be configurable, or the second call, which turns it back, would throw.
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
      Object.defineProperty(document, 'visibilityState', {
        configurable: true,
        value: hidden ? 'hidden' : 'visible',
      });
      // Replacing the properties tells nobody, so the event that listeners wait for is sent by
      // hand.
      document.dispatchEvent(new Event('visibilitychange'));
    }, isHidden);
  await look(true);
  // A phone's clock goes on while it sleeps, but its timers stand still.
  await page.clock.setSystemTime(moment);
  await look(false);
}

test('"Amanhã" books tomorrow after a night and after a flight, and the review says the same day', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server, {
    payment_method: '3',
    payment_method_extra_data: { change: 100 },
  });
  // Nine in the evening in the shop, written with its offset so that the zone of the machine that
  // runs the test has no say.
  const evening = Date.parse(`${shopDay()}T21:00:00-03:00`);
  await page.clock.install({ time: evening });
  const flyTo = await travel(page);
  await flyTo('America/Sao_Paulo');
  await page.goto('/checkout/booking?redirect=/checkout/review-order');
  const booking = page.locator('qov-select-datetime');
  const tomorrow = booking.getByRole('button', { name: 'Amanhã' });
  const review = page.locator('qov-review-order');
  // Books the first free time under "Amanhã" and returns the day that the server stored, found by
  // way of the cart's slot. It starts on the booking page and ends on the review, so a caller has
  // to go back before booking again.
  const book = async () => {
    await tomorrow.click();
    await booking.locator('.choice:not(:has(.radio-disabled))').first().click();
    await booking.getByRole('button', { name: 'Continuar' }).click();
    await expect(review.locator('qov-booked-time')).toContainText(/Amanh[aã]/);
    const [cart] = await server.records('Cart', { id });
    const [slot] = await server.records('BookingSlot', { id: String(cart!.booking_slot) });
    return slot!.day;
  };
  await expect(tomorrow).toBeVisible();
  // 21:00 plus 11 hours is 08:00 on the next day. "Amanhã" then means two days after the day the
  // test began, which is why `shopDay(2)` is expected and not `shopDay(1)`.
  await sleepUntil(page, evening + 11 * HOUR_MS);
  expect(await book()).toBe(shopDay(2));

  await page.goBack();
  await expect(tomorrow).toHaveAttribute('aria-pressed', 'true');
  const days = await booking.getByRole('list').innerText();
  // Manaus is an hour behind São Paulo. The days on offer belong to the shop, so the list must
  // read the same after the flight, and the same day must be booked.
  await flyTo('America/Manaus');
  await booking.getByRole('button', { name: 'Hoje' }).click();
  expect(await booking.getByRole('list').innerText()).toBe(days);
  expect(await book()).toBe(shopDay(2));
  // One minute in Playwright's mm:ss notation, enough for timers on the review to run in the new
  // zone.
  await page.clock.runFor('01:00');
  await expect(review.locator('qov-booked-time')).toContainText(/Amanh[aã]/);
});

test('at midnight the days to book change their names, and the chosen time stays what it was', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server);
  // Two minutes before midnight; the three minutes that run further down lead to 00:01 with the
  // page open all the time.
  await page.clock.install({ time: Date.parse(`${shopDay()}T23:58:00-03:00`) });
  await (
    await travel(page)
  )('America/Sao_Paulo');
  await page.goto('/checkout/booking');
  const days = page.locator('qov-select-datetime li button');
  await page.getByRole('button', { name: 'Amanhã' }).click();
  await page.locator('.choice:not(:has(.radio-disabled))').last().click();
  await page.clock.runFor('03:00');
  await expect(days.first()).toHaveText('Hoje');
  // The day picked as "Amanhã" is now called "Hoje" and must still be the pressed one. The choice
  // sticks to the date and not to the name or the place in the list.
  await expect(days.first()).toHaveAttribute('aria-pressed', 'true');
  await expect(days.nth(1)).toHaveText('Amanhã');
  await page.getByRole('button', { name: 'Continuar' }).click();
  await expect(page).toHaveURL('/checkout/select-payment');
  const [cart] = await server.records('Cart', { id });
  const [slot] = await server.records('BookingSlot', { id: String(cart!.booking_slot) });
  expect(slot!.day).toBe(shopDay(1));
});

for (const { when, isAsleep } of [
  { when: 'after six minutes of sleep', isAsleep: true },
  { when: 'when it is pulled down', isAsleep: false },
])
  test(`the start page shows today's products and prices ${when}, and nothing moves`, async ({
    page,
    server,
  }) => {
    await knowTheShop(page);
    if (isAsleep) await page.clock.install();
    await page.goto('/home');
    const bread = page.locator('qov-product-a2', { hasText: 'Pão Francês' }).first();
    await expect(bread.getByRole('button', { name: /Comprar/ })).toBeVisible();
    await expect(bread).toContainText('14,90');
    // Keeps the element itself along with its place. The checks at the end can thus tell a card
    // that was updated where it stood from a new one that looks the same.
    const [card, place] = [await bread.elementHandle(), await bread.boundingBox()];
    const [product] = await server.records('Product', { name: 'Pão Francês Fresquinho' });
    const [stock] = await server.records('Inventory', { product: product!.id, warehouse: '1' });
    await server.change('Product', product!.id, { name: 'Pão Francês da Manhã' });
    await server.change('Inventory', stock!.id, { pricing_sale: '13.50' });

    // 0.1 of an hour is 360,000 ms, the six minutes of the title. The pull needs no faked clock,
    // as no time has to pass.
    if (isAsleep) await sleepUntil(page, Date.now() + 0.1 * HOUR_MS);
    else await pull(page.locator('theme-corvana'));
    await expect(bread).toContainText('da Manhã');
    await expect(bread).toContainText('13,50');
    expect(await bread.boundingBox()).toEqual(place);
    expect(await card.evaluate((element) => element.isConnected)).toBe(true);
  });

test('a collector keeps the list and their own order while a phone that wakes finds no server', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const [order] = await server.records('Order', { step: '1' });
  await server.change('Order', order!.id, { collector_assigned: '5' });
  await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  await page.clock.install();
  await page.goto('/staff/collector/order-list');
  const list = page.locator('market-collector-order-list');
  const own = list.locator('qov-own-orders li');
  await expect(own).toHaveCount(1);
  await expect(list.locator('.order').first()).toBeVisible();
  const shown = await list.innerText();
  await server.fault({ path: 'store/order', status: 502, times: 99 });
  await sleepUntil(page, Date.now() + 0.1 * HOUR_MS);
  // Counts the refused requests alone; those answered while the page first loaded have another
  // status.
  const failed = async () =>
    (await server.requests('GET', 'store/order')).filter(({ status }) => status === 502).length;
  // Each of the two requests is sent four times.
  await expect.poll(failed).toBe(8);
  // Gives the page another second to react to the last failure before the list is compared with
  // what it showed before the sleep.
  await page.clock.runFor(1000);
  expect(await list.innerText()).toBe(shown);
  await expect(own).toHaveCount(1);
});

test('an order stays as it is on a phone that wakes without a server', async ({ page, server }) => {
  await knowTheShop(page);
  const [order] = await server.records('Order', { user: '2' });
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.clock.install();
  await page.goto(`/cdash/order-details/${order!.id}`);
  const details = page.locator('market-order-details');
  await expect(details).toContainText(`#${String(order!.order_num)}`);
  const path = `store/order/${order!.id}`;
  await server.fault({ path, status: 502, times: 99 });
  await sleepUntil(page, Date.now() + 0.1 * HOUR_MS);
  const failed = async () =>
    (await server.requests('GET', path)).filter(({ status }) => status === 502).length;
  // One refused request proves that the page did ask again on waking. Without it, the missing
  // retry button would say nothing.
  await expect.poll(failed).toBe(1);
  await page.clock.runFor(1000);
  await expect(details.getByRole('button', { name: 'Recarregar' })).toHaveCount(0);
});
