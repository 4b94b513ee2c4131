/*
 * Buys from the product cards, from the window with a product's details and from the cart, and
 * checks both what the page shows and what reaches the server. Most tests tap through the small
 * locator helpers and then poll server.records, because the page shows a change before the server
 * has it. Faults and routes stand before the request they are meant for, and some hold an answer
 * back so that the state in between can be seen.
 */
import type { Locator, Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { Phone } from './phone.ts';
import { Shopper } from './shopper.ts';

const card = (page: Page, name: string) => page.locator('qov-product-a2').filter({ hasText: name }).first();
const details = (page: Page) => page.locator('qov-product-details');
/**
 * Searching inside a given element keeps equal labels elsewhere on the page out. A plain string
 * matches any part of a label, so a pattern with ^ is used where the beginning counts.
 */
const button = (within: Locator, name: string | RegExp) => within.getByRole('button', { name });

test.beforeEach(({ page }) => knowTheShop(page));

// Milk is counted in units, bananas in steps of 200g: three taps show 3 un or 600g, while the
// record holds quantity 3 in both cases.
for (const { name, shown } of [
  { name: 'Leite Integral', shown: /3\s*un\s*no carrinho/ },
  { name: 'Banana Nanica', shown: /600g\s*no carrinho/ },
]) {
  test(`three quick taps on ${name} show at once and go out as one change`, async ({ page, server }) => {
    await page.goto('/home');
    const product = card(page, name);
    await expect(button(product, /^Comprar/)).toBeEnabled();
    // Taps by a script in the page: on a busy machine the taps of Playwright can lie seconds apart.
    const text = await button(product, /^Comprar/).evaluate(async (add: HTMLElement) => {
      // All taps go to the same element, even when its label no longer begins with Comprar, so the
      // button must stay in place while the card changes. A frame between taps lets the page react
      // to each.
      for (let tap = 0; tap < 3; tap++) {
        add.click();
        await new Promise(requestAnimationFrame);
      }
      // One more frame lets the last count be drawn before the text is read.
      await new Promise(requestAnimationFrame);
      return add.parentElement!.textContent;
    });
    expect(text).toMatch(shown);
    await expect.poll(() => server.records('CartItem')).toMatchObject([{ quantity: 3 }]);
    // These two lists are read once, so the poll above must first have seen the item. One POST and
    // no PATCH mean that the taps were gathered before anything was sent.
    expect(await server.requests('POST', 'store/cart-item')).toHaveLength(1);
    expect(await server.requests('PATCH', /^store\/cart-item/)).toHaveLength(0);
  });
}

test('a purchase from a card reports the code of the product', async ({ page, server }) => {
  await server.configure({ facebook_pixel: '111' }, 'analytics_core');
  // Facebook's script would take the events out of the queue.
  await page.route(/facebook/, (route) => route.abort());
  await page.goto('/home/category/7');
  await button(card(page, 'Pão de Forma'), /^Comprar/).click();
  // Gives undefined as long as the page has not set up fbq; the poll then simply tries again.
  const events = () => page.evaluate(() => (window as { fbq?: { queue: unknown[] } }).fbq?.queue);
  await expect
    .poll(events)
    .toContainEqual(['track', 'AddToCart', expect.objectContaining({ content_ids: '7890000003025' })]);
});

test('a server without the filter for many products sells each of them', async ({ page, server }) => {
  // Refuses only requests that ask for several products by their ids, so the purchase has to
  // succeed by another way.
  await page.route(/product__id__in/, (route) =>
    route.fulfill({ status: 400, json: { detail: 'No filter' } }),
  );
  await page.goto('/home');
  await button(card(page, 'Leite Integral'), /^Comprar/).click();
  await expect.poll(() => server.records('CartItem')).toMatchObject([{ product: '401' }]);
});

test('a refused change says why and brings the old count back, and the stepper works on', async ({
  page,
  server,
}) => {
  await page.goto('/home');
  const bananas = card(page, 'Banana Nanica');
  await button(bananas, /^Comprar/).click();
  await expect(page.getByRole('link', { name: 'Ver carrinho' })).toBeVisible();

  // The words in detail must reach the customer, as the message is checked for them below.
  const body = { errors: [{ detail: 'Restam só 200g.' }] };
  await server.fault({ method: 'PATCH', path: 'store/cart-item/*', status: 400, body });
  // The new count shows while the change is on its way.
  const change = async (route: Route) => {
    await expect(bananas).toContainText('400g');
    await route.continue();
  };
  // Limited to one request: the handler waits for 400g, and a later change, sent while the card
  // shows 1Kg, would wait for it in vain.
  await page.route(/cart-item\/\d/, change, { times: 1 });
  await button(bananas, /^Aumentar/).click();
  await expect(page.getByRole('alertdialog')).toContainText('Restam só 200g.');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(bananas).toContainText('200g');

  // One step is in the cart, and four more make five: 5 × 200g = 1Kg. The record reaches 5 only
  // because the fault was used up by the first refusal.
  for (let tap = 0; tap < 4; tap++) await button(bananas, /^Aumentar/).click();
  await expect(bananas).toContainText('1Kg');
  await expect.poll(() => server.records('CartItem')).toMatchObject([{ quantity: 5 }]);
});

test('a product tells that its limit is reached only once it lies in the cart', async ({ page, server }) => {
  // 0.2 equals one step of 200g, so the first purchase already reaches the limit.
  await server.change('Inventory', '1011', { max_quantity_per_sale: 0.2 });
  await page.goto('/home');
  const bananas = card(page, 'Banana Nanica');
  const notice = bananas.getByText('Máxima quantidade atingida');
  await expect(button(bananas, /^Comprar/)).toBeVisible();
  // A count of zero would pass on an empty page too, so the card has to be visible first.
  await expect(notice).toHaveCount(0);
  await button(bananas, /^Comprar/).click();
  await expect(notice).toBeVisible();
});

test('a cut of meat is not left without saying how it is wanted', async ({ page, server }) => {
  // Reads the records anew at each call and gives undefined while the cart is empty, which lets a
  // poll wait for the note.
  const note = async () => (await server.records('CartItem'))[0]?.customer_notes;
  await page.goto('/home');
  await button(card(page, 'Picanha'), /^Comprar/).click();
  await expect(details(page).getByRole('heading', { name: 'Picanha Bovina Peça' })).toBeVisible();
  await expect(details(page).locator('ion-select')).toBeVisible();

  // The purchase is made, but no cut is chosen yet, so closing brings a question and the window
  // stays.
  await button(details(page), 'Fechar').click();
  await expect(page.getByRole('alertdialog')).toContainText('Você precisa escolher uma opção');
  await button(page.getByRole('alertdialog'), 'OK').click();
  // The options are already open after OK; no tap on the select is needed here, unlike further
  // down.
  await page.getByRole('radio', { name: 'Observação' }).click();
  await page.getByPlaceholder('Como você gostaria deste item?').fill('em bifes finos');
  await button(details(page), 'Fechar').click();
  await expect(details(page)).toHaveCount(0);
  await expect.poll(note).toBe('em bifes finos');

  await button(card(page, 'Picanha'), 'Picanha Bovina Peça').first().click();
  // Opening the product again must bring back the note from the cart, not an empty field.
  await expect(page.getByPlaceholder('Como você gostaria deste item?')).toHaveValue('em bifes finos');
  await details(page).locator('ion-select').click();
  await page.getByRole('radio', { name: 'Em cubos' }).click();
  // A ready-made cut takes the place of the free text: the field goes, and the record holds only
  // the new choice.
  await expect(page.getByPlaceholder('Como você gostaria deste item?')).toHaveCount(0);
  await button(details(page), 'Fechar').click();
  await expect(details(page)).toHaveCount(0);
  await expect.poll(note).toBe('Em cubos');
});

test('a cut of meat that the server refuses does not look chosen', async ({ page, server }) => {
  await page.goto('/home');
  await button(card(page, 'Picanha'), /^Comprar/).click();
  await details(page).locator('ion-select').click();
  // Placed between opening the list and choosing, so that the choice is the change that gets
  // refused.
  await server.fault({ method: 'PATCH', path: 'store/cart-item/*', status: 400 });
  const isRefused = page.waitForResponse((response) => response.status() === 400);
  await page.getByRole('radio', { name: 'Em cubos' }).click();
  await isRefused;
  // ion-select keeps its value as a property of the element, so an attribute would not tell
  // whether the choice was taken back.
  await expect(details(page).locator('ion-select')).toHaveJSProperty('value', null);
  await button(details(page), 'Fechar').click();
  await expect(page.getByRole('alertdialog')).toContainText('Você precisa escolher uma opção');
});

test('the cart leads on only when the cut of each meat is chosen', async ({ page, server }) => {
  await page.goto('/home');
  // Holds the purchase back until release. Escape can then close the window before the item
  // exists, which is how a cut of meat gets into the cart with no choice made.
  await server.fault({ method: 'POST', path: 'store/cart-item', isHeld: true });
  await button(card(page, 'Picanha'), /^Comprar/).click();
  await expect(details(page).getByRole('heading', { name: 'Picanha Bovina Peça' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(details(page)).toHaveCount(0);
  await server.release();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();

  const proceed = page.getByRole('button', { name: 'Finalizar Compra' });
  // The window opened from the cart cannot load its product this time. It may then be closed
  // without a choice, but the customer stays in the cart.
  await server.fault({ method: 'GET', path: 'store/product/*', status: 503 });
  await proceed.click();
  await expect(details(page).getByRole('alert')).toContainText('erro de conexão');
  await button(details(page), 'Fechar').click();
  await expect(details(page)).toHaveCount(0);
  await expect(page).toHaveURL(/cart$/);

  await proceed.click();
  await details(page).locator('ion-select').click();
  await page.getByRole('radio', { name: 'Em cubos' }).click();
  await button(details(page), 'Fechar').click();
  // Only now does the same button lead on, and a visitor comes to the sign-in next.
  await proceed.click();
  await expect(page).toHaveURL(/sign-in/);
  await expect.poll(() => server.records('CartItem')).toMatchObject([{ customer_notes: 'Em cubos' }]);
});

test('a product that does not load can be asked for again; back closes its large pictures first', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  // Only the first load fails, so Recarregar gets the product.
  await server.fault({ path: 'store/product/701', status: 500 });
  await page.goto('/home');
  await button(card(page, 'Café Torrado'), /^Café Torrado/).click();
  await button(details(page), 'Recarregar').click();
  await expect(details(page).getByText('Código: 7890000007016')).toBeVisible();

  await details(page).locator('qov-product-slide-image').click();
  const viewer = page.locator('qov-product-slide-image-fullscreen');
  await expect(viewer.getByText('(1/2)')).toBeVisible();
  // Back closes just the topmost layer. The details must still be there after the first press and
  // go with the second.
  await phone.pressBack();
  await expect(viewer).toHaveCount(0);
  await expect(details(page)).toBeVisible();
  await phone.pressBack();
  await expect(details(page)).toHaveCount(0);
});

test('the heart of a product knows a favourite far down the list', async ({ page, request, server }) => {
  const token = await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  const bread = card(page, 'Pão Francês');
  const marked = '301';
  // Sixty other products are marked before the bread, one after another, so the favourites fill
  // more than one page of the list.
  const others = (await server.records('Product')).map(({ id }) => id).filter((id) => id !== marked);
  for (const id of [...others.slice(0, 60), marked])
    await request.post('/api/store/product-favorite/', {
      headers: { Authorization: `Bearer ${token}` },
      data: {
        data: { type: 'ProductFavorite', relationships: { product: { data: { type: 'Product', id } } } },
      },
    });
  // The executor of a Promise runs at once, so open is assigned before its first use; the compiler
  // cannot see that, hence the exclamation mark.
  let open!: () => void;
  const isOpen = new Promise<void>((resolve) => (open = resolve));
  // Holds back the second page of favourites. The bracket in the address may be encoded as %5D or
  // plain, so both forms match.
  await page.route(/favorites.*number(%5D|\])=2/, async (route) => {
    await isOpen;
    await route.continue();
  });
  await page.goto('/home');
  await bread.getByRole('button', { name: /^Pão Francês/ }).click();
  const heart = button(details(page), 'Favorito: Pão Francês');
  // The heart stays empty while the second page is held. This shows that its later change comes
  // from there and not from the first page.
  await expect(heart).toHaveAttribute('aria-pressed', 'false');
  open();
  await expect(heart).toHaveAttribute('aria-pressed', 'true');
});

test('a customer whose browser has no room left to store anything can buy', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.addInitScript(() => {
    // localStorage and sessionStorage share this prototype, so setItem throws on both, just as it
    // does when the space is used up. Reading still works.
    Storage.prototype.setItem = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  // Asks the server, not the page, whether three units of the product have arrived.
  const hasTaken = async () =>
    (await server.records('CartItem')).some(({ product, quantity }) => product === '701' && quantity === 3);
  // Earlier orders may exist, so the result is compared with this count: exactly one more.
  const before = (await server.records('Order')).length;
  await page.goto('/home');
  const shopper = new Shopper(page, hasTaken, async () => undefined);
  await shopper.buy({ goods: { 'Café Torrado': 3 }, isFetched: false, payment: 'PIX' });
  expect(await server.records('Order')).toHaveLength(before + 1);
});
