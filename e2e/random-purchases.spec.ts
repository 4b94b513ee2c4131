/*
 * Buys random baskets while requests to the shop's API are disturbed and the app is reloaded at
 * random moments, then checks that each purchase became exactly one correct order. Every choice is
 * drawn by hashing the seed with words that describe the choice, so a failed run can be repeated
 * from the seed in the test's title. The Shopper does the buying and calls back into the test to
 * ask whether the cart has arrived and to let the app be closed. Expected and stored lines are
 * both turned into sorted text before they are compared.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop } from './fixture.ts';
import { test } from './own-server.ts';
import { Shopper, type Purchase } from './shopper.ts';

/** `SEED=anything npx playwright test random-purchases` makes other purchases under other faults. */
const SEED = process.env.SEED ?? 'goiaba';
/**
 * Each customer is a test of its own and makes all purchases in one page, so cart and session
 * carry over from one to the next.
 */
const CUSTOMERS = 10;
const PURCHASES = 3;

/** A pseudo-random number from 0 to 1, always the same for the same words. */
function random(...words: unknown[]): number {
  // Math.imul keeps the product within 32 bits, where a plain multiplication would lose the low
  // digits. The words are joined with spaces, so ('a', 'b') and ('a b') give the same number.
  let hash = 2166136261;
  for (const letter of words.join(' ')) hash = Math.imul(hash ^ letter.charCodeAt(0), 16777619);
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507);
  // `>>> 0` makes the hash unsigned, so the quotient is never negative and stays below 1.
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32;
}

/**
 * As the number stays below 1, the index stays in range: 0.99 of three options gives 2.97 and so
 * index 2. The list must not be empty.
 */
const pick = <T>(options: T[], ...words: unknown[]) =>
  options[Math.floor(random(...words) * options.length)]!;

/**
 * The names go into the log. Their number and order decide what `pick` finds, so a new entry
 * changes the faults of the existing seeds.
 */
const FAULTS: Record<string, (route: Route) => Promise<unknown>> = {
  lost: (route) => route.abort(),
  'lost answer': async (route) => {
    // The server handles the request, but the app sees a failed connection and cannot know that it
    // counted.
    await route.fetch();
    await route.abort();
  },
  doubled: async (route) => {
    // The server gets the same request twice, and the app sees only the second answer.
    await route.fetch();
    await route.continue();
  },
  late: async (route) => {
    await wait(700);
    await route.continue();
  },
  refused: (route) => route.fulfill({ status: 503, json: { errors: [{ status: '503' }] } }),
  "a proxy's page": (route) =>
    route.fulfill({ status: 404, contentType: 'text/html', body: '<h1>Not found</h1>' }),
  "a proxy's page in place of the answer": async (route) => {
    await route.fetch();
    await route.fulfill({ contentType: 'text/html', body: '<h1>Welcome</h1>' });
  },
  "a proxy's refusal": (route) =>
    route.fulfill({ status: 403, contentType: 'text/html', body: '<h1>Forbidden</h1>' }),
  'signed out': (route) => route.fulfill({ status: 401, json: { errors: [{ status: '401' }] } }),
};

/** Applies one of `FAULTS` to one request in twelve. The seed decides which, if the app sends the same requests. */
async function disturb(page: Page, seed: string, log: string[]): Promise<void> {
  // Counts equal requests, so that a repeated one gets a draw of its own instead of meeting the
  // same fault each time.
  const sent: Record<string, number> = {};
  await page.route('**/api/store/**', async (route) => {
    // Long ids differ between runs and would change the draw, so the first one in the path becomes
    // '*'.
    const path = new URL(route.request().url()).pathname.replace(/[\da-f-]{8,}/, '*');
    const request = `${route.request().method()} ${path}`;
    const words = [seed, request, (sent[request] = (sent[request] ?? 0) + 1)];
    if (random(...words) > 1 / 12) return route.continue();
    // The word 'fault' makes this a new draw. The number above is at most 1/12 here, and 1/12 of
    // nine faults is 0.75, which would always pick the first.
    const fault = pick(Object.keys(FAULTS), 'fault', ...words);
    log.push(`${request} ${fault}`);
    // The page may have been closed meanwhile.
    await FAULTS[fault]!(route).catch(() => undefined);
  });
}

/** Products of the start page: the id, and the amount that the app shows for one piece or portion (in grams). */
const GOODS = {
  'Banana Nanica': { id: '101', one: 200 },
  'Leite Integral': { id: '401', one: 1 },
  'Café Torrado': { id: '701', one: 1 },
};

/**
 * Each trait is drawn with its own word, so they vary independently. Bananas come as 400 or 600
 * grams, the other goods as 2 or 3 pieces.
 */
function purchaseFrom(seed: string): Purchase {
  const isFetched = random(seed, 'fetched') < 0.5;
  const atTheDoor = isFetched ? 'Cartão no balcão' : 'Cartão na entrega';
  const goods = Object.entries(GOODS)
    // The coffee alone reaches the shop's minimum.
    .filter(([name]) => name === 'Café Torrado' || random(seed, name) < 0.5)
    .map(([name, { one }]) => [name, one * pick([2, 3], seed, name, 'amount')]);
  return {
    goods: Object.fromEntries(goods),
    isFetched,
    payment: pick(['Cartão do dia a dia', 'PIX', 'Dinheiro', atTheDoor], seed, 'payment'),
  };
}

/**
 * Sorting makes the order of the lines irrelevant.
 */
const amounts = (lines: Record<string, unknown>[]) =>
  lines.map(({ product, quantity }) => `${quantity} × ${product}`).sort();

/**
 * The server counts portions, not grams: 600 of bananas at 200 each becomes '3 × 101'.
 */
const wantedAmounts = (goods: Purchase['goods']) =>
  amounts(
    Object.entries(GOODS)
      .filter(([name]) => name in goods)
      .map(([name, { id, one }]) => ({ product: id, quantity: goods[name]! / one })),
  );

const money = (amount: number) => amount.toLocaleString('pt-BR', { style: 'currency', currency: 'BRL' });

for (let customer = 1; customer <= CUSTOMERS; customer++) {
  const seed = `${SEED} ${customer}`;
  test(`purchases under random faults end in the orders that were meant (${seed})`, async ({
    page,
    server,
    request,
  }) => {
    test.slow();
    await knowTheShop(page);
    // The others sign in on their way.
    if (customer % 2) await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    const log: string[] = [];
    await disturb(page, seed, log);

    // Tells whether the server's cart holds the wanted goods; a different cart is only a "not
    // yet". Once it matches, the footer has to show the server's subtotal, or the test fails. The
    // `request` fixture does not pass through the page's routes, so no fault hits this question.
    const hasTaken = async (goods: Purchase['goods']) => {
      const token = await page.evaluate(() => JSON.parse(localStorage.getItem('_shoppingCart')!).token);
      const [cart] = await server.records('Cart', { token });
      const lines = await server.records('CartItem', { cart: cart!.id });
      if (String(amounts(lines)) !== String(wantedAmounts(goods))) return false;
      const answer = await request.get(`/api/store/cart/${token}/by_token/?fields=subtotal`);
      const { subtotal } = (await answer.json()).data.attributes;
      await expect(page.locator('market-cart ion-footer')).toContainText(`Subtotal: ${money(subtotal)}`);
      return true;
    };
    // `log.push` returns the new length, which gives each moment its own draw even if its name
    // comes back.
    const mayCloseApp = async (moment: string) => {
      const chance = { 'qov-review-order': 1 / 5, 'tap on a product': 1 / 5 }[moment] ?? 1 / 25;
      if (random(seed, 'closed', log.push(moment)) > chance) return;
      // Taps on products wait for a second before they are sent.
      if (moment === 'tap on a product') await wait(1000 * random(seed, 'before', log.length));
      log.push('closed');
      await page.reload();
      if (random(seed, 'closed again', log.length) < 1 / 2) return;
      // The loading block, which this test leaves out, covers whatever the app shows by then.
      await wait(1200 * random(seed, 'after', log.length));
      log.push('closed again');
      await page.reload();
    };
    const shopper = new Shopper(page, hasTaken, mayCloseApp);
    // Orders that exist already are counted first, so each purchase has to add exactly one.
    const before = (await server.records('Order')).length;
    try {
      for (let nth = 1; nth <= PURCHASES; nth++) {
        const purchase = purchaseFrom(`${seed} ${nth}`);
        log.push(JSON.stringify(purchase));
        await page.goto('/home');
        await shopper.buy(purchase);

        const orders = await server.records('Order');
        expect(orders.length).toBe(before + nth);
        const { id, shipping_price } = orders.at(-1)!;
        const lines = await server.records('OrderLine', { order: id });
        expect(amounts(lines)).toEqual(wantedAmounts(purchase.goods));
        // The sum starts with the shipping price, and Number() keeps amounts that come as text
        // from being joined instead of added.
        const total = lines.reduce((sum, line) => sum + Number(line.total), Number(shipping_price));
        expect(shopper.total).toBe(money(total));
      }
    } finally {
      // Attached in `finally`, because the log is needed most when a purchase failed.
      await test.info().attach('what happened', { body: log.join('\n'), contentType: 'text/plain' });
    }
  });
}
