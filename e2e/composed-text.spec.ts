/*
 * Checks that fields which format numbers take a value once, although the keyboard sends it again
 * and again while it grows. The text goes in through a Chrome DevTools session, so these tests
 * need a Chromium browser. What arrived is then read from the field itself, or from the cart that
 * the server stored.
 */
import type { Locator } from '@playwright/test';
import { fillCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { tap } from './gestures.ts';

/** Types as phone keyboards do that compose a text: each key replaces all of it, until it is finished. */
async function compose(field: Locator, text: string): Promise<void> {
  await field.focus();
  const keyboard = await field.page().context().newCDPSession(field.page());
  // The caret stays at the end of the growing text: first "7", then "74", up to the whole number.
  for (let end = 1; end <= text.length; end++)
    await keyboard.send('Input.imeSetComposition', {
      text: text.slice(0, end),
      selectionStart: end,
      selectionEnd: end,
    });
  await keyboard.send('Input.insertText', { text });
}

test('numbers are entered once with a keyboard that composes them', async ({ page }) => {
  await knowTheShop(page);
  await page.goto('/auth/sign-up');
  await tap(page, 'Para mim');
  const cpf = page.getByLabel('CPF ou CNPJ', { exact: true });
  await compose(cpf, '74185296355');
  await expect(cpf).toHaveValue('741.852.963-55');

  await page.goto('/test/records/CatalogRules/new');
  const price = page.getByLabel('Discount Ammount');
  // The point groups thousands and the comma marks decimals, so 1.500,50 becomes 1500.50.
  await compose(price, '1.500,50');
  await expect(price).toHaveValue('1500.50');
});

test('a customer gets change for the note that was typed with such a keyboard', async ({ page, server }) => {
  const id = await fillCart(page, server);
  await page.goto('/checkout/select-payment');
  await page.locator('ion-segment-button', { hasText: 'Na Entrega' }).click();
  await page.locator('.choice', { hasText: 'Dinheiro' }).click();
  // The last two digits count as cents: 10000 is stored as 100.
  await compose(page.getByRole('textbox', { name: 'Troco para quanto?' }), '10000');
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/checkout/review-order');
  const [cart] = await server.records('Cart', { id });
  expect(cart).toMatchObject({ payment_method_extra_data: { change: 100 } });
});
