import type { Page } from '@playwright/test';
import { expect } from './fixture.ts';
import { tap } from './gestures.ts';

/** The scale's label for 1.25 kg of bananas: "2", the product code 00101, a spacer and six digits of grams. */
export const BANANAS = '2001010001250';

/** The lines that a collector has to pick. */
export const items = (page: Page) => page.locator('market-collector-order-items');
export const line = (page: Page, name: string) => items(page).getByRole('group', { name });
export const quantity = (page: Page) => page.locator('market-collector-item-pick ion-footer');

/** Saves the picked quantity on a line's page, after raising it by `more`. */
export async function confirm(page: Page, text: string, more = 0): Promise<void> {
  for (; more; more--) await tap(page, 'Aumentar');
  await expect(quantity(page)).toContainText(text);
  await tap(page, 'Pronto');
  await tap(page, 'Sim');
  await expect(items(page)).toBeVisible();
}

/** Confirms a line of which less was picked than ordered. */
export async function settleFor(page: Page, name: string): Promise<void> {
  await line(page, name).getByRole('button', { name: 'Mais' }).click();
  await tap(page, 'Confirmar Coleta');
  await tap(page, 'Sim');
}
