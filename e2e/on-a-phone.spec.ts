/*
 * Plays a customer's order and a driver's delivery with `Phone` around the page, which reports the
 * network's state, presses the back button and records the calls made to it. `Phone.around` comes
 * before the first navigation in each test. The first test holds the customer back while the phone
 * says it is offline, the last one lets the driver carry on in the same state.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';
import { goToStop, writeReceiver } from './runs.ts';

/**
 * Earlier pages can stay in the document with a notice of their own, so hidden ones are left out.
 */
const offline = (page: Page) => page.getByText('Ops. Sem conexão').filter({ visible: true });

/** Taps the button of this step: during a transition the pages of two steps are in the document. */
const goOn = (page: Page, step: string) =>
  page.locator(`qov-select-${step}`).getByRole('button', { name: 'Continuar' }).click();

test('a customer orders on a phone, which answers to each step; without its network none is taken', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  const id = await fillCart(page, server);
  await page.goto('/home/category/5');
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await expect(page.getByRole('button', { name: 'Finalizar Compra' })).toBeEnabled();
  await phone.sayConnected(false);
  await expect(offline(page)).toBeVisible();
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('alertdialog')).toContainText('Falha de conexão');
  await tap(page, 'OK');
  await expect(page).toHaveURL('/home/cart');

  await phone.sayConnected(true);
  await expect(offline(page)).toHaveCount(0);
  await tap(page, 'Finalizar Compra');
  await expect(page).toHaveURL('/checkout/select-shipping');
  await goOn(page, 'shipping');
  await expect(page).toHaveURL('/checkout/booking');
  await phone.pressBack();
  await expect(page).toHaveURL('/checkout/select-shipping');
  await goOn(page, 'shipping');
  // Matches times such as "8h30" and skips those that are disabled. The test thus does not depend
  // on which slots are still free.
  await page
    .getByRole('radio', { name: /\dh\d\d/, disabled: false })
    .first()
    .click();
  await goOn(page, 'datetime');
  await page.getByRole('radio', { name: 'PIX' }).click();
  await goOn(page, 'payment');
  await tap(page, 'OK');
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  expect(await server.records('Order', { cart: id })).toHaveLength(1);
  // The two on the cart page include the tap that was refused for want of a connection. The four
  // in the steps are shipping twice, because of the step back, then date and payment. Taps on "OK"
  // give no impact.
  const felt = (await phone.calls()).filter((call) => call.startsWith('Haptics'));
  // Taps on the buttons that lead on: two on the cart page, four in the steps, one that places the order.
  expect(felt).toEqual([...Array(7).fill('Haptics.impact'), 'Haptics.notification']);
  // Going back from the finished order skips the cart and the checkout steps, so a customer cannot
  // land in a checkout that is already done.
  for (const address of [/order-details/, '/home/category/5', '/home']) {
    await phone.pressBack();
    await expect(page).toHaveURL(address);
  }
});

test('a phone that cannot tell of its network is taken for connected', async ({ page, server }) => {
  // Without an answer about the network the checkout must go on, since a phone taken for offline
  // would be refused at this button.
  await Phone.around(page, { lacks: 'Network' });
  await fillCart(page, server);
  await page.goto('/home/cart');
  await tap(page, 'Finalizar Compra');
  await expect(page).toHaveURL('/checkout/select-shipping');
});

test('a driver starts a run on a phone and hands an order over, whatever its network says', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  await knowTheShop(page);
  await server.signIn(page, 'diego@example.org', DEMO_PASSWORD);
  await page.goto('/staff/delivery/delivery-list');
  await tap(page, 'Entregar Pedidos');
  await page.getByRole('checkbox').click();
  await tap(page, 'Começar itinerário');
  // Unlike the customer, the driver goes on with the notice on the screen: arriving and naming the
  // receiver both happen offline.
  await phone.sayConnected(false);
  await expect(offline(page)).toBeVisible();
  await goToStop(page, 'Marina', 'Cheguei');
  await writeReceiver(page, 'Marcos');
  await phone.sayConnected(true);
  await tap(page, 'Concluir Entrega');
  await expect(page.getByRole('img', { name: 'Entregue' })).toBeVisible();
});
