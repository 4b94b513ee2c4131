import type { Locator, Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

// With reduced motion every page is in sight before a window opens over it.
test.use({ contextOptions: { reducedMotion: 'no-preference' } });

/** More tab stops than a fully loaded home page has before the cart. */
const MOST_STOPS = 300;

/** Presses Tab until the target has the focus. In Ionic's controls an element inside them gets it. */
async function tabTo(page: Page, target: Locator): Promise<void> {
  await expect(target).toBeVisible();
  const isFocused = () => target.evaluate((element) => element.matches(':focus, :focus-within'));
  for (let stop = 0; stop < MOST_STOPS && !(await isFocused()); stop++) await page.keyboard.press('Tab');
  expect(await isFocused()).toBe(true);
}

test('a customer buys with the keyboard alone, and hears where each step has led', async ({
  page,
  server,
}) => {
  // Ten pages and two hundred tab stops.
  test.slow();
  const press = async (role: 'button' | 'link' | 'radio', name: string | RegExp, key = 'Enter') => {
    await tabTo(page, page.getByRole(role, { name, disabled: false }).first());
    await page.keyboard.press(key);
  };
  /** A screen reader reads out what gets the focus. */
  const hear = (heading: string | RegExp) =>
    expect(page.getByRole('heading', { name: heading, level: 1 })).toBeFocused();

  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
  await page.goto('/home');
  await press('button', /^Comprar: Café/);
  await press('button', /^Aumentar: Café/);
  await expect(page.locator('[aria-live]', { hasText: '2 un no carrinho' }).first()).toBeVisible();
  await press('link', 'Ver carrinho');
  await hear(/Meu Carrinho/);
  await press('button', 'Finalizar Compra');
  await expect(page.getByRole('dialog', { name: 'Seleção de endereço' })).toBeFocused();
  await press('radio', 'Minha casa', 'Space');
  await press('button', 'Continuar');
  await hear('Método de entrega');
  await press('radio', 'Entrega agendada', 'Space');
  await press('button', 'Continuar');
  await hear('Escolha sua melhor disponibilidade');
  await press('button', 'Amanhã');
  await press('radio', /h00/, 'Space');
  await press('button', 'Continuar');
  await hear('Pagamento');
  await press('radio', 'Cartão do dia a dia', 'ArrowDown');
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('radio', { name: 'PIX' })).toBeChecked();
  await press('button', 'Continuar');
  await expect(page.getByRole('alertdialog', { name: 'Atenção' }).getByRole('button')).toBeFocused();
  await page.keyboard.press('Enter');
  await hear('Revisão do pedido');
  await press('button', 'Finalizar Compra');
  await expect(page.getByRole('status').filter({ hasText: 'Compra realizada' })).toBeVisible();
  await press('button', 'Acompanhar Pedido');
  await expect(page).toHaveURL(/order-details/);
});
