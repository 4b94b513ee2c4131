import type { Page } from '@playwright/test';
import { test } from './fixture.ts';
import { tap } from './gestures.ts';
export const beans = (page: Page) => page.getByRole('listitem').filter({ hasText: 'Feijão Carioca' });
export const store = (page: Page) => page.evaluate(() => [localStorage.getItem('warehouse_id'), localStorage.getItem('_shoppingCart'), localStorage.getItem('guessed_store'), localStorage.getItem('auth_app_token')?.slice(-5)].join(' | '));
export async function choose(page: Page, name = 'Loja Beira-Mar', from = 'Loja Jardim das Flores'): Promise<void> {
  await tap(page, from);
  await page.getByRole('radio', { name }).click();
  await tap(page, 'Escolher');
  await tap(page, 'Continuar');
}
export const log = (...x: unknown[]) => console.log(test.info().title.slice(0, 30), '::', ...x);
export const soon = (page: Page, t = 1500) => page.waitForTimeout(t);
export const text = async (page: Page, sel = 'body', n = 500) => (await page.locator(sel).last().innerText()).replace(/\s+/g, ' ').slice(0, n);
