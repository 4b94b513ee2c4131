/*
 * Takes one order from the cart to the door, through the hands of a collector, a packer and a
 * driver, each on a separate phone. Only the order's number passes from one helper to the next;
 * everything else travels through the server, so the steps have to run in this sequence. After
 * each of them the customer's page, open from the start, is refreshed and must show the payment,
 * the latest step and the total.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { pull, tap } from './gestures.ts';
import { Phone } from './phone.ts';
import { BANANAS, confirm, line, settleFor } from './picking.ts';
import { goToStop, writeReceiver } from './runs.ts';

/** Returns the order's number. */
async function placeOrder(page: Page, server: StoreServer): Promise<string> {
  const cart = await fillWholeCart(page, server);
  // Bananas are sold in portions of 200 g.
  await server.create('CartItem', { cart, product: '101', quantity: 6 });
  await page.goto('/checkout/review-order');
  await tap(page, 'Finalizar Compra');
  await tap(page, 'Acompanhar Pedido');
  // Found by the cart it was made from; if there were no such order, the next line would throw.
  const [order] = await server.records('Order', { cart });
  return String(order!.order_num);
}

/** Signs in a staff member, who opens the order from this list. */
async function takeOrder(page: Page, server: StoreServer, who: string, list: string, number: string) {
  await knowTheShop(page);
  await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
  await page.goto(`/staff/${list}`);
  // The closing bracket ends the number, so that #12 does not match #123 as well.
  await tap(page, new RegExp(`#${number}\\)`));
}

/** Collects the order with more bananas than ordered, and less coffee. */
async function collect(page: Page, server: StoreServer, number: string): Promise<void> {
  const phone = await Phone.around(page);
  await takeOrder(page, server, 'carlos', 'collector/order-list', number);
  await tap(page, 'Separar');
  // The barcode is in front of the camera before the reading starts.
  await phone.holdBefore(BANANAS);
  await tap(page, 'Ler Código de Barras');
  // Six portions of 200 g make the 1.2 Kg that were ordered, and the barcode stands for 1.25 Kg.
  await confirm(page, '1.25Kg/1.2Kg');
  await line(page, 'Café').getByRole('button', { name: 'Encontrado' }).click();
  // Two of three coffees are found. With this the total falls from 73,80 to 55,19.
  await confirm(page, '2/3', 1);
  await settleFor(page, 'Café');
  await tap(page, 'Ok');
  await tap(page, 'Confirmar Separação');
  await expect(page).toHaveURL('/staff/collector/order-list');
}

async function pack(page: Page, server: StoreServer, number: string): Promise<void> {
  await takeOrder(page, server, 'paula', 'packing/packing-list', number);
  await tap(page, 'Ok');
  await tap(page, 'Adicionar');
  await tap(page, 'Confirmar Empacotamento');
  await expect(page).toHaveURL('/staff/packing/packing-list');
}

async function driveOff(page: Page, server: StoreServer, number: string): Promise<void> {
  await Phone.around(page);
  await takeOrder(page, server, 'wesley', 'delivery/delivery-list', number);
  await tap(page, 'Selecionar');
  await tap(page, 'Entregar Pedidos');
  // A locator that fits several boxes would throw here, so this also shows that the run holds just
  // this order.
  await page.getByRole('checkbox').click();
  await tap(page, 'Começar itinerário');
  await expect(page).toHaveURL('/staff/delivery/delivery-journey');
}

/**
 * The amount named at the door has to be the one left after collecting, not the one first ordered.
 */
async function handOver(page: Page, due: string): Promise<void> {
  await goToStop(page, 'Ana', 'Cheguei');
  await writeReceiver(page, 'Ana');
  await tap(page, 'Concluir Entrega');
  await expect(page.getByRole('alertdialog')).toContainText(due);
  await tap(page, 'OK');
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL('/staff/delivery/delivery-list');
}

test('an order goes through every hand, and its customer follows it to the door', async ({
  page,
  server,
  newPhone,
}) => {
  // The work of four people takes long.
  test.slow();
  const details = page.locator('market-order-details');
  // Pulls only once, so the work must be saved before the call. That is why `collect`, `pack`,
  // `driveOff` and `handOver` end by waiting for the page that follows.
  const expectOrder = async (payment: string, step: string, total: string) => {
    await pull(details);
    const steps = details.locator('qov-widget-order-status').getByRole('listitem');
    await expect(steps.last()).toHaveText(step);
    await expect(steps.first()).toHaveText(payment);
    await expect(details.locator('.total')).toContainText(total);
  };

  const number = await placeOrder(page, server);
  await expectOrder('Aguardando Pagamento', 'Aguardando Separação', '73,80');
  await collect(await newPhone(), server, number);
  // Collecting changes the total, but the step stays the same until the order is packed.
  await expectOrder('Aguardando Pagamento', 'Aguardando Separação', '55,19');
  await pack(await newPhone(), server, number);
  await expectOrder('Aguardando Pagamento', 'Aguardando Entrega', '55,19');
  const driver = await newPhone();
  await driveOff(driver, server, number);
  await expectOrder('Aguardando Pagamento', 'Entrega em progresso', '55,19');
  await handOver(driver, '55,19');
  await expectOrder('Pagamento Realizado', 'Pedido Completo', '55,19');
});
