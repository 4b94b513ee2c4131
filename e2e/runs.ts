import type { Page } from '@playwright/test';
import type { StoreServer } from './fixture.ts';

export const DIEGO = '7';
/** Orders that wait for a driver. */
export const ANA = '5025';
export const LUCIA = '5026';
/** This order waits, too, and is already assigned to Diego. */
export const MARINA = '5048';

/** Creates a run for Diego with the stops of Ana and Lúcia, in these states. */
export async function createRun(server: StoreServer, ...states: [ana: string, lucia: string]) {
  const isDraft = states[0] === 'draft';
  const status = isDraft ? 'draft' : 'in_progress';
  const run = await server.create('Delivery', { user: DIEGO, status, position_index: 0 });
  const lines = [];
  for (const [place, order] of [ANA, LUCIA].entries()) {
    const position = isDraft ? null : place;
    const values = { order, delivery_list: run.id, status: states[place], position, images: [] };
    lines.push(await server.create('DeliveryLine', values));
    if (!isDraft) await server.change('Order', order, { status: 'shipped', deliveryman_assigned: DIEGO });
  }
  return { run: run.id, ana: lines[0]!.id, lucia: lines[1]!.id };
}

/** From the journey to the page that ends a stop. */
export async function goToStop(page: Page, customer: string, end: 'Cheguei' | 'Problema'): Promise<void> {
  await page.locator('li button:enabled qov-stop').filter({ hasText: customer }).first().click();
  await page.getByRole('button', { name: end }).click();
}

/** Writes down who receives an order, on the page that hands it over. */
export async function writeReceiver(page: Page, name: string, taxvat = '52998224725'): Promise<void> {
  // Ionic shows a disabled copy of a field while it scrolls to it.
  await page.getByRole('textbox', { name: 'Nome', disabled: false }).fill(name);
  await page.getByRole('textbox', { name: 'CPF', disabled: false }).fill(taxvat);
}
