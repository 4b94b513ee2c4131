/*
 * Drives the cart page in a browser and compares what the customer sees with the records that the
 * test server holds. The cart gets its contents from taps in the shop, from API requests whose
 * token is left in local storage, from records created for a signed-in customer, or from purchases
 * that an earlier visit left unsent. The tests then work the cart's buttons while stock records
 * are changed or answers of the server are held, delayed or failed. Faults and init scripts take
 * effect only on what comes after them, so they stand before the navigation or tap that they are
 * meant for.
 */
import type { APIRequestContext, Page } from '@playwright/test';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { Phone } from './phone.ts';

/**
 * A role's name is matched as a part of the whole, without regard to case, so 'Café' finds the
 * line of 'Café Torrado'. Choose a part that fits one line of the cart only, since a click on
 * several matches is an error.
 */
const line = (page: Page, name: string) => page.locator('market-cart').getByRole('article', { name });
/**
 * Finds a footer at any depth in the cart. The test of the low window needs a direct child instead
 * and has its own locator for that.
 */
const footer = (page: Page) => page.locator('market-cart ion-footer');

/** Opens the cart of a visitor who has put these products in before. `products` holds the quantities by id. */
async function openCart(
  page: Page,
  request: APIRequestContext,
  products: Record<string, number>,
): Promise<void> {
  // Posts one record and returns the `data` of the answer, from which the callers take the new id
  // and the attributes that the server has set, such as the token.
  const create = async (path: string, type: string, attributes: object, links: Record<string, string[]>) => {
    // Turns { cart: ['Cart', '7'] } into { cart: { data: { type: 'Cart', id: '7' } } }.
    const relationships = Object.fromEntries(
      Object.entries(links).map(([name, [type, id]]) => [name, { data: { type, id } }]),
    );
    const answer = await request.post(`/api/store/${path}/`, {
      data: { data: { type, attributes, relationships } },
    });
    return (await answer.json()).data;
  };
  // The cart comes first because its items refer to its id. Warehouse 1 is also the one whose
  // stock the tests below change to set a limit.
  const cart = await create('cart', 'Cart', {}, { warehouse: ['Warehouse', '1'] });
  // Keys that look like whole numbers are listed in ascending order, however the literal is
  // written, so product 501 is put in before 701. One request waits for the other, which keeps
  // that order on the server, too.
  for (const [id, quantity] of Object.entries(products))
    await create(
      'cart-item',
      'CartItem',
      { quantity },
      { cart: ['Cart', cart.id], product: ['Product', id] },
    );
  // Runs in the page ahead of the app's own scripts, and again at a reload, so the app finds the
  // token whenever it starts. The function is sent to the browser as text and can't see variables
  // of the test; the token has to be handed over as an argument.
  await page.addInitScript((token) => {
    localStorage.setItem('_shoppingCart', JSON.stringify({ token }));
  }, cart.attributes.token);
  await page.goto('/home/cart');
}

/**
 * Returns as soon as Enter is pressed. The caller has to wait for the dialog or the discount that
 * follows.
 */
async function enterVoucher(page: Page, code: string): Promise<void> {
  await page.getByRole('button', { name: 'Adicionar Cupom' }).click();
  // The keyboard types into whatever has the focus. Without this wait the first letters could be
  // lost while the box is still opening.
  await expect(page.getByRole('textbox', { name: 'Cupom' })).toBeFocused();
  await page.keyboard.type(code);
  await page.keyboard.press('Enter');
}

test.beforeEach(({ page }) => knowTheShop(page));

test('the cart loads, and does not look empty, while its first product is on the way', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  const phone = await Phone.around(page);
  await page.goto('/home');
  // Set once the start page is there and before the tap, so that the request that creates the cart
  // hangs until `release`.
  await server.fault({ path: 'store/cart', method: 'POST', isHeld: true });
  await page
    .getByRole('button', { name: /^Comprar: Leite Integral/ })
    .first()
    .click();
  await phone.openLink('https://loja.example/home/cart');
  // The text that must be there is checked before the one that must not: on a page that shows
  // nothing yet, the second check would pass for no reason.
  await expect(page.locator('market-cart')).toContainText('Carregando');
  await expect(page.locator('market-cart')).not.toContainText('vazio');
  await server.release();
  await expect(line(page, 'Leite Integral')).toBeVisible();
});

test('what was bought lies in the cart after a restart, at the prices of the server', async ({
  page,
  server,
}) => {
  await page.goto('/home');
  await page.getByRole('button', { name: 'Comprar: Leite Integral' }).first().click();
  // A full page load can cut off a request that is still under way, so the purchase has to reach
  // the server first.
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);

  await page.goto('/home/cart');
  const milk = line(page, 'Leite Integral');
  // The higher price stands before the one that is really charged. `\s` also matches a no-break
  // space between the currency sign and the amount.
  await expect(milk.locator('.total')).toHaveText(/R\$\s5,49\s*R\$\s4,89/);
  await milk.getByRole('button', { name: /^Aumentar/ }).click();
  // Two packs: 2 × 5,49 = 10,98 and 2 × 4,89 = 9,78. The subtotal below counts the lower price.
  await expect(milk.locator('.total')).toHaveText(/R\$\s10,98\s*R\$\s9,78/);
  await expect(footer(page)).toContainText(/Subtotal: R\$\s9,78\s*Pedido mínimo: R\$\s30,00/);
  await expect(page.getByText('Meu Carrinho (2 itens)')).toBeVisible();

  // Takes out the whole line at once, although two packs are in it.
  await milk.getByRole('button', { name: /^Remover/ }).click();
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
});

test('a tap just before the cart opens counts in its sums', async ({ page, server }) => {
  await page.goto('/home');
  await page.getByRole('button', { name: 'Comprar: Café Torrado' }).first().click();
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
  // Nothing waits for this second pack to be stored. The link below changes the page inside the
  // running app, so the cart opens while the change may still be on its way.
  await page
    .getByRole('button', { name: /^Aumentar.*Café/ })
    .first()
    .click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  // 2 × 18,90 = 37,80. With the first pack alone it would be 18,90, which is below the minimum
  // order of 30,00.
  await expect(footer(page)).toContainText(/Subtotal: R\$\s37,80/);
  await expect(page.getByRole('button', { name: 'Finalizar Compra' })).toBeEnabled();
});

test('a product that is removed right after a tap on its "+" stays out', async ({
  page,
  request,
  server,
}) => {
  await openCart(page, request, { 501: 1, 701: 2 });
  const add = (name: string) =>
    line(page, name)
      .getByRole('button', { name: /^Aumentar/ })
      .click();
  // Coffee goes from 2 to 3 and is removed at once, so a late change of the amount must not bring
  // the line back.
  await add('Café');
  await line(page, 'Café')
    .getByRole('button', { name: /^Remover/ })
    .click();
  // Sent after the tap on the coffee would have been.
  await add('Arroz');
  // Lists must agree in length as well, so this one entry also shows that the coffee is gone from
  // the server. The rice has gone from 1 to 2.
  await expect.poll(() => server.records('CartItem')).toMatchObject([{ product: '501', quantity: 2 }]);
  await expect(line(page, 'Café')).toHaveCount(0);
});

test('a refused voucher says why and leaves the cart alone, a good one shows what it takes off', async ({
  page,
  request,
}) => {
  await openCart(page, request, { 701: 2 });
  await enterVoucher(page, 'nada');
  await expect(page.getByRole('alertdialog')).toContainText('Cupom inválido');
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  // The saving of two packs without a voucher, 6,00 each. It must be the same as before the
  // refused code.
  await expect(footer(page)).toContainText(/Economia: R\$\s12,00/);
  await expect(line(page, 'Café')).toBeVisible();

  await enterVoucher(page, 'cafe20');
  const discount = page.getByRole('listitem').filter({ hasText: 'DESCONTO' });
  // 20% of 37,80, the price of two packs, is 7,56.
  await expect(discount).toContainText(/20% nos cafés Vô Nico\s*R\$\s7,56/);
  // The voucher adds to the saving that was there: 12,00 + 7,56 = 19,56, and 37,80 − 7,56 = 30,24
  // is left to pay. The code was typed in small letters and is shown in capitals.
  await expect(footer(page)).toContainText(
    /Economia: R\$\s19,56.*Total com desconto: R\$\s30,24.*Cupom: CAFE20/,
  );
  await page.getByRole('button', { name: 'Remover cupom' }).click();
  await expect(discount).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Adicionar Cupom' })).toBeEnabled();
});

test('a line over its limit is marked and keeps the customer from going on', async ({
  page,
  request,
  server,
}) => {
  await openCart(page, request, { 501: 1, 701: 3 });
  // Makes sure that the cart was read once under the old limit; the new one shows only after the
  // reload.
  await expect(line(page, 'Café')).toBeVisible();
  const [stock] = await server.records('Inventory', { product: '701', warehouse: '1' });
  // Three packs are in the cart, one more than is now allowed.
  await server.change('Inventory', stock!.id, { max_quantity_per_sale: 2 });
  await page.reload();

  await expect(line(page, 'Café')).toContainText('Limite de compra: 2 un');
  await expect(line(page, 'Café')).toHaveClass(/warning/);
  await expect(line(page, 'Arroz')).not.toHaveClass(/warning/);
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  // Written as an attribute because `#701` is not a valid CSS selector: an id there can't begin
  // with a digit. The button can be tapped, but leads to the line at fault and not to the next
  // page.
  await expect(page.locator('market-cart [id="701"]')).toBeFocused();
  await expect(page).toHaveURL('/home/cart');

  // Goes from 3 to 2. An amount equal to the limit is allowed, so the mark has to go.
  await line(page, 'Café')
    .getByRole('button', { name: /^Diminuir/ })
    .click();
  await expect(line(page, 'Café')).not.toHaveClass(/warning/);
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  // This visitor is not signed in. The way on leads through the sign-in, which carries the encoded
  // path of the checkout along.
  await expect(page).toHaveURL('/auth/sign-in?redirect=%2Fcheckout%2Fselect-shipping%2F');
});

test('a customer is led to a line at fault at the end of a full cart', async ({ page, request, server }) => {
  // Takes up to 30 products with ids below 701. As `openCart` goes through the ids in ascending
  // order, the coffee is put in last and lies far below the first screen.
  const others = (await server.records('Product')).filter(({ id }) => Number(id) < 701).slice(0, 30);
  await openCart(page, request, { ...Object.fromEntries(others.map(({ id }) => [id, 1])), 701: 3 });
  await expect(line(page, 'Café Torrado')).toBeAttached();
  const [stock] = await server.records('Inventory', { product: '701', warehouse: '1' });
  await server.change('Inventory', stock!.id, { max_quantity_per_sale: 2 });
  await page.reload();
  await expect(line(page, 'Café Torrado')).toHaveClass(/warning/);
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  const row = page.locator('market-cart [id="701"]');
  await expect(row).toBeFocused();
  // An element can have the focus while it is out of sight, so the place is checked as well: at
  // least nine tenths of the row must be in the window.
  await expect(row).toBeInViewport({ ratio: 0.9 });
});

test('who flings a full cart to its end sees the lines there first', async ({ page, request, server }) => {
  // A phone whose browser is never idle.
  await page.addInitScript(() => {
    const deadline = { didTimeout: false, timeRemaining: () => 0 };
    // Work put off until the browser is idle gets its turn only after 50 ms, and is then told that
    // no time is left. Rows that are filled in that way come slowly enough for the test to catch
    // them half done.
    window.requestIdleCallback = (act) => window.setTimeout(() => act(deadline), 50);
  });
  const products = (await server.records('Product')).slice(0, 40);
  await openCart(page, request, Object.fromEntries(products.map(({ id }) => [id, 1])));
  const rows = page.locator('market-cart li');
  // Jumps to the end in one step, without passing the rows between.
  await rows.last().evaluate((row) => row.scrollIntoView());
  // Looks again and again until the last row has content, and in the same moment counts the rows
  // that are still empty. Two separate calls would let more rows fill in between.
  const emptyRows = await page.waitForFunction(() => {
    const isEmpty = [...document.querySelectorAll('market-cart li')].map((row) => !row.firstElementChild);
    // A number 0 would count as "not yet" and keep the wait going, whereas the string "0" ends it.
    // With 25 rows still empty the result is "25".
    return !isEmpty.at(-1) && String(isEmpty.filter(Boolean).length);
  });
  // If the rows were filled from top to bottom, none would be empty by the time the last one has
  // content.
  expect(Number(await emptyRows.jsonValue())).toBeGreaterThan(10);
});

test('the keyboard keeps its place when a voucher comes or goes and when the cart is emptied', async ({
  page,
  request,
}) => {
  await openCart(page, request, { 701: 2 });
  const sums = page.locator('market-cart .totals');
  await enterVoucher(page, 'nada');
  // Pressed by key, as are the buttons below, because the test is about where the focus goes for a
  // customer without a pointer.
  await page.getByRole('button', { name: 'Ok', exact: true }).press('Enter');
  await expect(sums).toBeFocused();
  await enterVoucher(page, 'cafe20');
  // The focus is on the sums already from the refused code, so only this button tells that the
  // voucher has been accepted.
  await expect(page.getByRole('button', { name: 'Remover cupom' })).toBeEnabled();
  await expect(sums).toBeFocused();
  // The next stop after the sums is the button that removes the voucher, and Enter presses it.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Adicionar Cupom' })).toBeEnabled();
  await expect(sums).toBeFocused();
  await page.getByRole('button', { name: 'Limpar Carrinho' }).first().press('Enter');
  await page.getByRole('button', { name: 'Sim' }).press('Enter');
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  // The sums are no place to return to in an empty cart, so the focus goes to the page itself.
  await expect(page.locator('market-cart .page')).toBeFocused();
});

test('the keyboard goes on at the next line when one is removed', async ({ page, request }) => {
  // The lines stand in the order 101, 501, 701: banana, rice, coffee. Each step below removes
  // another kind of neighbour.
  await openCart(page, request, { 101: 2, 501: 1, 701: 1 });
  const remove = async (name: string) =>
    line(page, name)
      .getByRole('button', { name: /^Remover/ })
      .press('Enter');
  await remove('Arroz');
  await expect(line(page, 'Arroz')).toHaveCount(0);
  // Rice was in the middle, so the focus moves to the line after it.
  await expect(page.locator('market-cart [id="701"]')).toBeFocused();
  // Another button that takes out a line, here with one pack in it. It has to treat the focus like
  // the one in `remove`.
  await line(page, 'Café')
    .getByRole('button', { name: /^Tirar do carrinho/ })
    .press('Enter');
  await expect(line(page, 'Café')).toHaveCount(0);
  // No line came after the coffee. The focus goes back to the one that is left.
  await expect(page.locator('market-cart [id="101"]')).toBeFocused();
  await remove('Banana');
  // With the last line gone, the focus goes to what is shown in place of the lines.
  await expect(page.locator('market-cart .instead')).toBeFocused();
});

test('the sums scroll with the lines in a low window, unless only the keyboard makes it low', async ({
  page,
  request,
}) => {
  await openCart(page, request, { 101: 2, 501: 1, 701: 1 });
  // Only a footer directly under the cart stands still below the lines, hence the child selector.
  const standing = page.locator('market-cart > ion-footer');
  await page.getByRole('button', { name: 'Adicionar Cupom' }).click();
  await expect(page.getByRole('textbox', { name: 'Cupom' })).toBeFocused();
  const { width, height } = page.viewportSize()!;
  // Same width, less height, while a text box has the focus: this is how a window shrinks when the
  // keyboard of a phone comes up.
  await page.setViewportSize({ width, height: 320 });
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-popover')).toHaveCount(0);
  // The window is still 320 high here, but it became so during typing, so the footer stays.
  await expect(standing).toBeVisible();

  // Back to full size first, so that the next shrinking happens with no text box open and counts
  // as a low window.
  await page.setViewportSize({ width, height });
  await page.setViewportSize({ width: 320, height: 256 });
  // The standing footer is gone, yet the button to go on is found below: the sums are now
  // elsewhere on the page.
  await expect(standing).toHaveCount(0);
  await expect(line(page, 'Banana')).toBeInViewport();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(page).toHaveURL(/auth.sign-in/);
});

test('a product that another store does not keep is marked there, and free again without it', async ({
  page,
  request,
}) => {
  await openCart(page, request, { 701: 3, 705: 1 });
  await expect(line(page, 'Cápsulas')).toBeVisible();
  await page.getByRole('button', { name: /^Loja Jardim/ }).click();
  await page.getByRole('radio', { name: 'Loja Beira-Mar' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  // The change of store has to be confirmed in a dialog before it takes effect.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Continuar' }).click();

  await expect(line(page, 'Cápsulas')).toHaveClass(/warning/);
  // Three packs of coffee remain allowed in the other store, so only the line of the missing
  // product is marked.
  await expect(line(page, 'Café Torrado')).not.toHaveClass(/warning/);
  await expect(page.getByText('Alguns itens não estão disponíveis')).toBeVisible();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(page.locator('market-cart [id="705"]')).toBeFocused();
  await line(page, 'Cápsulas')
    .getByRole('button', { name: /^Remover/ })
    .click();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(page).toHaveURL(/auth.sign-in/);
});

test('goods that the shop no longer sells are named at the order; deleted ones leave no line in the cart', async ({
  page,
  request,
  server,
}) => {
  const cart = await fillWholeCart(page, server);
  await server.create('CartItem', { cart, product: '401', quantity: 2 });
  await page.goto('/checkout/review-order');
  // 3 × 18,90 + 2 × 4,89 = 66,48 for the goods; the total shown is 9,90 higher. Waiting for it
  // makes sure that the page has read the order before the goods disappear.
  await expect(page.getByText(/R\$\s76,38/)).toBeVisible();
  await request.delete('/test/records/Product/401');
  const [stock] = await server.records('Inventory', { product: '701', warehouse: '1' });
  // The coffee still exists but has no price left, while the milk is deleted altogether. The
  // dialog must name both with an amount of 0.
  const prices = { pricing_list: null, pricing_sale: null, exclusive_pricing_sale: null };
  await server.change('Inventory', stock!.id, prices);
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('0 × Leite Integral');
  await expect(page.getByRole('alertdialog')).toContainText('0 × Café Torrado');
  await page.getByRole('button', { name: 'Ver carrinho' }).click();
  await expect(line(page, 'Café')).toBeVisible();
  // The coffee without a price keeps its line, so that the customer can see it; the deleted milk
  // has none.
  await expect(page.locator('market-cart li')).toHaveCount(1);
});

test('a change whose answer is lost is not reported as failed: the cart shows that it was made', async ({
  page,
  request,
}) => {
  await openCart(page, request, { 501: 1, 701: 2 });
  await expect(line(page, 'Arroz')).toBeVisible();
  // Aborted here: if the server cut the connection, the browser would repeat the request by itself.
  await page.route('**/api/store/cart*/**', async (route) => {
    if (route.request().method() === 'GET') return route.fallback();
    await route.fetch();
    await route.abort();
  });
  await enterVoucher(page, 'cafe20');
  // The answer to the voucher never came, so the page can know of the discount only by reading the
  // cart again.
  await expect(page.getByRole('listitem').filter({ hasText: 'DESCONTO' })).toBeVisible();
  await line(page, 'Arroz')
    .getByRole('button', { name: /^Remover/ })
    .click();
  await expect(line(page, 'Arroz')).toHaveCount(0);
  await page.getByRole('button', { name: 'Limpar Carrinho' }).first().click();
  await expect(page.getByRole('alertdialog')).toContainText('Continuar com a limpeza');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('the cart is emptied once the customer says so', async ({ page, request, server }) => {
  await openCart(page, request, { 501: 1 });
  const clear = page.getByRole('button', { name: 'Limpar Carrinho' }).first();
  await clear.click();
  await page.getByRole('button', { name: 'Não' }).click();
  // Waits until the dialog is gone, so that the second tap on the button does not meet it.
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await expect(line(page, 'Arroz')).toBeVisible();

  await clear.click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  // Read once, without polling: when the page says that the cart is empty, the server must have
  // emptied it already.
  expect(await server.records('CartItem')).toEqual([]);
});

test('a cart whose lines fail to load never passes for an empty one', async ({ page, request, server }) => {
  // Both faults apply to reads only, so the requests with which `openCart` fills the cart go
  // through.
  await server.fault({ method: 'GET', path: 'store/cart/*/by_token', delay: 1500 });
  await server.fault({ method: 'GET', path: 'store/cart-item', status: 500 });
  await openCart(page, request, { 501: 1 });
  const empty = page.getByText('Seu carrinho está vazio');
  // Ends with whichever comes first. Waiting for the rice alone would also pass if the cart had
  // looked empty for a moment before.
  await expect(line(page, 'Arroz').or(empty)).toBeVisible();
  await expect(empty).toBeHidden();
});

test('what lies in the cart stays in sight while it is read again', async ({ page, request, server }) => {
  await openCart(page, request, { 501: 1 });
  await expect(line(page, 'Arroz')).toBeVisible();
  await page.getByText('BUSCA').click();
  await expect(page).toHaveURL('/shopping/catalog');
  await expect(page.locator('market-cart')).toBeHidden();
  // Counts reads of a cart by its number. The pattern ends after the digits, so the read by token
  // at the start is not among them.
  const readings = async () => (await server.requests('GET', /^store\/cart\/\d+$/)).length;
  // The app has read the cart at its start, once.
  expect(await readings()).toBe(0);
  // Fails often enough to outlast the app's repeated attempts.
  await server.fault({ method: 'GET', path: 'store/cart*', status: 500, times: 99 });
  await page.goBack();
  await expect(line(page, 'Arroz')).toBeVisible();
  await expect.poll(readings).toBeGreaterThan(0);
  // The first look may come before the failed read, this one comes after it. The line must survive
  // both.
  await expect(line(page, 'Arroz')).toBeVisible();
});

test('each visit to the cart shows what another phone has changed', async ({ page, server }) => {
  const cart = await fillCart(page, server);
  await page.goto('/home');
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(page.locator('market-cart')).toBeHidden();
  // Written straight to the server, so the running app can learn of it only by reading the cart
  // again.
  await server.create('CartItem', { cart, product: '501', quantity: 1 });
  await page.goBack();
  await expect(line(page, 'Arroz')).toBeVisible();
});

test('a cart that cannot be had yet says so, and comes when the customer asks again', async ({
  page,
  server,
}) => {
  await server.fault({ path: 'store/warehouse/1', status: 503, times: 99 });
  await page.goto('/home/cart');
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await expect(page.getByRole('alert')).toContainText('Ops. Ocorreu um erro de conexão');
  await server.healFaults();
  await retry.click();
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  await expect(retry).toBeHidden();
});

test('a cart says so when the purchases of the last visit fail, and has them when the customer asks again', async ({
  page,
  server,
}) => {
  // What an earlier visit leaves in local storage: for each product the amount before, the amount
  // added, and that it was being sent when the app closed.
  const bought = ['401', '701'].map((id) => [id, { from: 0, by: 2, isSending: true }]);
  await page.addInitScript((sent) => localStorage.setItem('sentPurchases', sent), JSON.stringify(bought));
  await server.fault({ method: 'POST', path: 'store/cart', status: 500, times: 99 });
  await page.goto('/home/cart');
  await expect(page.getByRole('alert')).toContainText('Ops. Ocorreu um erro de conexão');
  await server.healFaults();
  // After the recovery, one read of the items and one purchase still fail. The app has to find out
  // what was stored before it sends anything again.
  await page.route(/cart-item\/\?include/, (route) => route.abort(), { times: 1 });
  await server.fault({ method: 'POST', path: 'store/cart-item', status: 500 });
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect(page.getByText('Meu Carrinho (4 itens)')).toBeVisible();
  const lines = await server.records('CartItem');
  // Each product has exactly the 2 that were bought, neither lost nor doubled. Sorted, because the
  // order in which they arrive does not matter.
  expect(lines.map(({ product, quantity }) => [product, quantity]).sort()).toEqual([
    ['401', 2],
    ['701', 2],
  ]);
});

test('the cart leads on with the amounts that it shows, and not after a change has failed', async ({
  page,
  request,
  server,
}) => {
  await openCart(page, request, { 701: 2 });
  const addAndGoOn = async () => {
    await line(page, 'Café')
      .getByRole('button', { name: /^Aumentar/ })
      .click();
    await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  };
  // Refuses a change of an amount, so the first round goes from 2 to 3 and back to 2, and the
  // customer stays on the page.
  await server.fault({ method: 'PATCH', path: 'store/cart-item/*', status: 400 });
  await addAndGoOn();
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(page.getByText('Meu Carrinho (2 itens)')).toBeVisible();
  await expect(page).toHaveURL('/home/cart');

  await addAndGoOn();
  await expect(page).toHaveURL(/auth.sign-in/);
  // Read without polling: the third pack must be stored before the app leaves the cart.
  expect(await server.records('CartItem')).toMatchObject([{ quantity: 3 }]);
});

// `ordered` lists the products left on the server: 701 comes from `fillCart`, and 401 is the
// purchase that was still unsent.
for (const { does, failures, ordered } of [
  { does: 'waits for what was bought just before the restart', failures: 0, ordered: ['401', '701'] },
  { does: 'leaves out for good what it could not buy after the restart', failures: 1, ordered: ['701'] },
]) {
  test(`the way to the checkout ${does}`, async ({ page, server }) => {
    await fillCart(page, server);
    const bought = JSON.stringify([['401', { from: 0, by: 2, isSending: true }]]);
    await page.addInitScript((sent) => localStorage.setItem('sentPurchases', sent), bought);
    if (failures) await server.fault({ method: 'POST', path: 'store/cart-item', status: 500 });
    await page.goto('/home/cart');
    await page.getByRole('button', { name: 'Finalizar Compra' }).click();
    // Ana is signed in, so the way leads straight to the checkout and not to the sign-in.
    await expect(page).toHaveURL('/checkout/select-shipping');
    const lines = await server.records('CartItem');
    expect(lines.map(({ product }) => product).sort()).toEqual(ordered);
    // What could not be bought must not be tried again at the next start. The init script would
    // write the entry anew at a page load, so this also relies on the app getting here without
    // one.
    expect(await page.evaluate(() => localStorage.getItem('sentPurchases'))).toBeNull();
  });
}
