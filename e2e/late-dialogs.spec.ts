/*
 * Covers what happens when the code for dialogs arrives long after it was needed. holdDialogs
 * delays that one script while the rest of the app loads as usual, and the function it returns
 * lets the script through. It must be called before goto, or the script could get past it.
 */
import type { Page } from '@playwright/test';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, test } from './fixture.ts';
import { tap } from './gestures.ts';

/** Holds back the script that messages and modals need. The returned function lets it load. */
async function holdDialogs(page: Page): Promise<() => Promise<void>> {
  // Two signals: the first tells that the app has requested the script, the second that it may
  // have it.
  const isAsked = Promise.withResolvers<void>();
  const mayCome = Promise.withResolvers<void>();
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    // The script is recognised by its content, because the name of a chunk says nothing about what
    // is in it.
    if ((await response.text()).includes('as Overlays}')) {
      isAsked.resolve();
      await mayCome.promise;
    }
    await route.fulfill({ response });
  });
  return async () => {
    await isAsked.promise;
    // Starts listening before the script is let go, so that a quick answer is not missed.
    const isLoaded = page.waitForEvent('requestfinished', (request) => request.url().includes('/chunk-'));
    mayCome.resolve();
    await isLoaded;
  };
}

test('an order is placed and shown before the code of its message has come', async ({ page, server }) => {
  await fillWholeCart(page, server);
  // The returned function is ignored, so the script never arrives and the order has to manage
  // without it.
  await holdDialogs(page);
  await page.goto('/checkout/review-order');
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
});

test('a window whose code comes late stays away from the next page', async ({ page, server }) => {
  await fillCart(page, server);
  const letCome = await holdDialogs(page);
  await page.goto('/home/cart');
  await tap(page, 'Adicionar Cupom');
  await page.getByRole('tab', { name: 'INÍCIO' }).click();
  await expect(page).toHaveURL('/home');
  await letCome();
  // Opening another dialog proves that the late code now works. Only then does it mean something
  // that the coupon window is absent.
  await tap(page, 'Loja Jardim das Flores');
  await expect(page.getByRole('radio', { name: 'Loja Beira-Mar' })).toBeVisible();
  await expect(page.getByText('Por favor digite o cupom')).toHaveCount(0);
});

test('a choice that comes late leaves the way to pay that was taken since', async ({ page, server }) => {
  await fillCart(page, server);
  const letCome = await holdDialogs(page);
  await page.goto('/checkout/select-payment');
  await page.locator('ion-segment-button', { hasText: 'Na Entrega' }).click();
  await page.locator('.choice', { hasText: 'Cartão na entrega' }).click();
  await expect(page.getByRole('radio', { name: 'Cartão na entrega' })).toBeChecked();
  // Changes the way to pay while the code that the first choice asked for is still held back.
  await page.locator('.choice', { hasText: 'Dinheiro' }).click();
  await expect(page.getByRole('radio', { name: 'Dinheiro' })).toBeChecked();
  await letCome();
  // What arrives late must neither cover this button nor undo the newer choice.
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/checkout/review-order');
});
