/*
 * Checks that controls stay visible under forced colours, where the browser puts a small palette
 * in place of the page's own colours. The tests read a style, or compare pictures of one control
 * before and after a change.
 */
import type { Locator } from '@playwright/test';
import { fillWholeCart } from './carts.ts';
import { expect, test } from './fixture.ts';

test.use({ contextOptions: { reducedMotion: 'reduce', forcedColors: 'active' } });

/**
 * Compares the bytes of two screenshots, so a single different pixel is enough. `change` must wait
 * for its own effect, since the second picture is taken as soon as it returns.
 */
async function expectNewLook(control: Locator, change: () => Promise<void>): Promise<void> {
  const look = () => control.screenshot({ animations: 'disabled' });
  const before = await look();
  await change();
  expect(before.equals(await look())).toBe(false);
}

test('a contrast theme draws an edge around an alert', async ({ page, server }) => {
  await fillWholeCart(page, server);
  await page.goto('/home/cart');
  await page.getByRole('button', { name: 'Limpar Carrinho' }).first().click();
  await expect(page.getByRole('alertdialog')).toHaveCSS('border-style', 'solid');
});

test('a contrast theme shows what is chosen, and minus and plus', async ({ page, server }) => {
  await fillWholeCart(page, server);
  await page.goto('/checkout/booking');
  const time = page.getByRole('radio', { disabled: false }).last();
  await expectNewLook(time, async () => {
    await time.click();
    await expect(time).toBeChecked();
  });

  await page.goto('/checkout/select-payment');
  const tab = page.locator('ion-segment-button').filter({ hasText: 'Na Entrega' });
  await expectNewLook(tab, async () => {
    await tab.click();
    await expect(page.getByRole('radio', { name: 'Dinheiro' })).toBeVisible();
  });

  await page.goto('/home/cart');
  for (const sign of ['Diminuir', 'Aumentar']) {
    const button = page.getByRole('button', { name: `${sign}: Café` });
    // Without its drawing the button must look different; a sign that nobody can see would leave
    // both pictures equal.
    await expectNewLook(button, () => button.locator('i').evaluate((drawing) => drawing.remove()));
  }
});
