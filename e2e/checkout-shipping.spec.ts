/*
 * Drives the steps in which a customer says where an order goes, how and when, and checks both the
 * page and the saved cart. The cart is prepared on the server, so a test can enter at the step it
 * is about; some come from the cart or through a link instead, because the way back depends on the
 * history. Other people and bad luck are played on the server, where records change and requests
 * fail between two taps. Two steps may be in the document at once, so several helpers are bound to
 * one step.
 */
import type { Locator, Page } from '@playwright/test';
import { shopDay } from '../server/slots.ts';
import { DELIVERY, fillCart, fillWholeCart, PICKUP } from './carts.ts';
import { expect, test } from './fixture.ts';
import { Phone } from './phone.ts';

const SHIPPING = '/checkout/select-shipping';
const BOOKING = '/checkout/booking';

/** The page of one step: during a transition both pages are in the document. */
const shipping = (page: Page) => page.locator('qov-select-shipping');
const booking = (page: Page) => page.locator('qov-select-datetime');
const goOn = (step: Locator) => step.getByRole('button', { name: 'Continuar' }).click();
const tab = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();
const option = (page: Page, name: string) => page.locator('.choice', { hasText: name });
/**
 * A locator is looked up anew at each use, so this is the first bookable slot of whichever day is
 * shown at the moment of the click.
 */
const freeSlot = (page: Page) => booking(page).locator('.choice:not(:has(.radio-disabled))').first();
/**
 * freeSlot would also find a slot of the day shown before, so the new day has to be pressed before
 * the caller goes on.
 */
const turnToTomorrow = async (page: Page) => {
  const tomorrow = page.getByRole('button', { name: 'Amanhã' });
  await tomorrow.click();
  await expect(tomorrow).toHaveAttribute('aria-pressed', 'true');
};
const alert = (page: Page) => page.getByRole('alertdialog');
const agree = (page: Page) => alert(page).getByRole('button', { name: 'OK' }).click();

test('a customer who signs in with a full cart says where, how and when', async ({ page, server }) => {
  // The cart starts without an owner, an address or a method. At the end it carries user 2, so the
  // checkout has to hand it over to the customer who is signed in.
  const id = await fillCart(page, server, { user: null, shipping_address: null, shipping_method: undefined });
  // The first request for the customer's user record fails.
  await server.fault({ method: 'GET', path: 'user/2', status: 500 });
  await page.goto(SHIPPING);
  const chooser = page.locator('market-select-shipping-address');
  await chooser.getByText('Minha casa').click();
  await chooser.getByRole('button', { name: 'Continuar' }).click();
  await expect(chooser).toHaveCount(0);
  await expect(page.getByText('Rua das Camélias, 215')).toBeVisible();
  await option(page, 'Entrega agendada').click();
  await goOn(shipping(page));

  await expect(page).toHaveURL(BOOKING);
  await turnToTomorrow(page);
  await freeSlot(page).click();
  await goOn(booking(page));
  await expect(page).toHaveURL('/checkout/select-payment');
  await expect(page.getByRole('heading', { name: 'Pagamento' })).toBeFocused();
  const [cart] = await server.records('Cart', { id });
  expect(cart).toMatchObject({ user: '2', shipping_address: '102', shipping_method: DELIVERY });
  expect(cart!.booking_slot).toBeTruthy();
});

test('a customer who gives no address is back in the cart, and not in the checkout once more', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  const id = await fillCart(page, server, { shipping_address: null, shipping_method: undefined });
  await page.goto('/home');
  await page
    .getByRole('link', { name: /carrinho/i })
    .first()
    .click();
  const chooser = page.locator('market-select-shipping-address');
  // The ways out are the button, Escape, the back of the browser and the back of the phone. Each
  // round begins with a button of the cart, so a way out that ends elsewhere would also break the
  // next round.
  for (const leave of [
    () => chooser.getByRole('button', { name: 'Fechar' }).click(),
    () => page.keyboard.press('Escape'),
    () => page.goBack(),
    () => phone.pressBack(),
  ]) {
    await page.getByRole('button', { name: 'Finalizar Compra' }).click();
    await expect(chooser.getByRole('radio', { name: /Minha casa/ })).toBeVisible();
    await leave();
    await expect(page).toHaveURL('/home/cart');
    await expect(chooser).toHaveCount(0);
  }
  expect((await server.records('Cart', { id }))[0]).toMatchObject({ shipping_address: null });
  // One step back from the cart is the start page: the rounds above have left no entry of the
  // checkout in between.
  await page.goBack();
  await expect(page).toHaveURL('/home');

  // Opened by a link, the step has no cart before it in the history.
  await phone.openLink(`https://loja.example${SHIPPING}`);
  await expect(chooser).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/home/cart');
  await page.goBack();
  await expect(page).toHaveURL('/home');
  // Forward leads to the cart, whose button is tapped next: the cart has taken the place of the
  // step in the history.
  await page.goForward();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(chooser).toBeVisible();

  // Another link closes the chooser as well, but the customer wants its page, not the cart.
  await phone.openLink('https://loja.example/shopping/category/1');
  await expect(page).toHaveURL('/shopping/category/1');
  await expect(chooser).toHaveCount(0);
  // A link differs from closing the chooser: the step stays in the history, and going back opens
  // the chooser again.
  await page.goBack();
  await expect(page).toHaveURL(SHIPPING);
  await expect(chooser).toBeVisible();
});

test('what is impossible says why; a pickup takes the order to the store', async ({ page, server }) => {
  const id = await fillCart(page, server, { shipping_method: '12' });
  await page.goto(SHIPPING);
  const express = option(page, 'Entrega expressa');
  await expect(express).toContainText(/não é possível porque:\s*não atingiu o mínimo do pedido: R\$\s80,00/);
  await expect(page.getByRole('button', { name: 'Continuar' })).toBeDisabled();

  await tab(page, 'Retirada');
  await option(page, 'Retirada na loja').click();
  await goOn(shipping(page));
  await expect(page).toHaveURL(BOOKING);
  const [cart] = await server.records('Cart', { id });
  const [store] = await server.records('Warehouse', { id: '1' });
  expect(cart).toMatchObject({ shipping_method: PICKUP, shipping_address: store!.address });

  await booking(page).getByRole('button', { name: 'Voltar' }).click();
  await expect(option(page, 'Retirada na loja').getByRole('radio')).toBeChecked();
  // The pickup has put the address of the store into the cart. That is no address to deliver to,
  // so the customer has to choose one before this tab lets them go on.
  await tab(page, 'Entrega');
  await expect(page.getByRole('button', { name: 'Selecionar endereço para a entrega' })).toBeVisible();
  await expect(shipping(page).getByRole('button', { name: 'Continuar' })).toBeDisabled();

  // Another store delivers to the address of the first one, too.
  await server.change('Cart', id, { warehouse: '2' });
  await page.reload();
  await tab(page, 'Entrega');
  await expect(shipping(page)).not.toContainText('não disponível');
  await page.getByRole('button', { name: 'Selecionar endereço para a entrega' }).click();
  await expect(page.locator('market-select-shipping-address')).toContainText('Minha casa');
});

test('a refused pickup leaves the delivery and its address as they were', async ({ page, server }) => {
  const id = await fillCart(page, server);
  await page.goto(SHIPPING);
  await tab(page, 'Retirada');
  await option(page, 'Retirada na loja').click();
  // Set up after the step has loaded and the pickup is chosen, so that saving is what fails.
  await server.fault({ method: 'PATCH', path: 'store/cart/*', status: 400 });
  await goOn(shipping(page));
  await agree(page);
  await tab(page, 'Entrega');
  await expect(page.getByText('Rua das Camélias, 215')).toBeVisible();
  expect((await server.records('Cart', { id }))[0]).toMatchObject({
    shipping_method: DELIVERY,
    shipping_address: '102',
  });
});

test('an address in another town takes the cart to the store there, to be looked at again', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server);
  await page.goto(SHIPPING);
  await page.getByRole('button', { name: 'Trocar endereço' }).click();
  const chooser = page.locator('market-select-shipping-address');
  await chooser.getByText('Casa da mãe').click();
  await chooser.getByRole('button', { name: 'Continuar' }).click();
  await alert(page).getByRole('button', { name: 'Continuar' }).click();
  await page.getByText('Loja Beira-Mar').click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await alert(page).getByRole('button', { name: 'Continuar' }).click();
  await expect(page).toHaveURL('/home/cart');
  expect((await server.records('Cart', { id }))[0]).toMatchObject({
    warehouse: '3',
    shipping_address: '122',
  });
});

test('a time that somebody else has just taken can no longer be chosen', async ({ page, server }) => {
  const id = await fillCart(page, server);
  await page.goto(BOOKING);
  // Keeps the slots of tomorrow that deliver and still have room. The field shipping_methods may
  // hold one value or a list, and flat() makes a list of both. The test needs two slots: one to
  // lose and one to fall back on.
  const tomorrow = (await server.records('BookingSlot', { day: shopDay(1) })).filter(
    (slot) => [slot.shipping_methods].flat().includes(DELIVERY) && slot.allocated !== slot.max_allowed,
  );
  // A start of 14:00:00 becomes '14h00 -'. The dash ties the text to the start of a slot, since
  // another slot may end at that time.
  const [taken, free] = tomorrow.map((slot) =>
    option(page, String(slot.time_start).slice(0, 5).replace(':', 'h') + ' -'),
  );
  await turnToTomorrow(page);
  await taken!.click();
  await server.change('BookingSlot', tomorrow[0]!.id, { allocated: 99 });
  await goOn(booking(page));
  await expect(alert(page)).toContainText('Esse horário acabou de ser preenchido.');
  await agree(page);
  await expect(taken!).toContainText('Indisponível');
  await expect(page.getByRole('button', { name: 'Continuar' })).toBeDisabled();

  const errors = [{ detail: 'Sem <b>vagas</b>.' }, { detail: 'Ligue para a loja.' }];
  await server.fault({ method: 'PATCH', path: 'store/cart/*', status: 400, body: { errors } });
  await free!.click();
  await goOn(booking(page));
  // What the server says is shown as text, so the tags in the first message stay readable as tags.
  // The comparison uses innerText because it holds the line breaks as they are rendered.
  await expect(alert(page)).toContainText(
    'Ops. Não foi possível continuar, por favor tente novamente\nSem <b>vagas</b>.\nLigue para a loja.',
    { useInnerText: true },
  );
  await agree(page);
  // The slot is still chosen after the refusal, so tapping again is enough once the server accepts
  // the change.
  await goOn(booking(page));
  await expect(page).toHaveURL('/checkout/select-payment');
  expect((await server.records('Cart', { id }))[0]).toMatchObject({ booking_slot: tomorrow[1]!.id });
});

for (const { who, pass } of [
  { who: 'takes too long for the payment', pass: (page: Page) => page.clock.fastForward('05:00') },
  {
    who: 'wakes their phone too late for the payment',
    // Twenty minutes are more than the five that a booking lasts here. setSystemTime fires no
    // timers, so the event has to make the page look at the time; fastForward in the other case
    // does fire them.
    pass: async (page: Page) => {
      // While a phone sleeps, its clock goes on but its timers stand still.
      await page.clock.setSystemTime(Date.now() + 20 * 60_000);
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    },
  },
])
  test(`a customer who ${who} is led back to book again`, async ({ page, server }) => {
    await fillCart(page, server);
    await server.configure({ booking_minutes: 5 });
    // Has to come before goto, so that the timers of the page run on the fake clock from the
    // start.
    await page.clock.install();
    await page.goto(BOOKING);
    await turnToTomorrow(page);
    await freeSlot(page).click();
    await goOn(booking(page));
    await expect(page).toHaveURL('/checkout/select-payment');
    await pass(page);
    await expect(alert(page)).toContainText('Você passou do prazo para concluir a compra');
    await agree(page);
    await expect(page).toHaveURL(BOOKING);
    // No slot is tapped this time: the earlier choice is still selected.
    await goOn(booking(page));
    await expect(page).toHaveURL('/checkout/select-payment');
    // Two steps back reach the blank page that the browser began with, so being led back to book
    // has added nothing to the history.
    for (const address of [BOOKING, 'about:blank']) {
      await page.goBack();
      await expect(page).toHaveURL(address);
    }
  });

test('an order under the minimum leads to the cart, from the last step and from a link', async ({
  page,
  server,
}) => {
  const id = await fillWholeCart(page, server);
  const minimum = page.getByText(/Pedido mínimo: R\$\s30,00/);
  await page.goto('/checkout/review-order');
  await expect(page.getByText('Minha casa')).toBeVisible();
  // The customer takes out coffee on another phone.
  const [coffee] = await server.records('CartItem', { cart: id });
  // One pack at 18.90 and the fee of 9.90 make 28.80, below the minimum of 30.00. The review was
  // loaded before this change, so the tap on the button has to find it out.
  await server.change('CartItem', coffee!.id, { quantity: 1 });
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();
  await expect(alert(page)).toContainText(/agora é R\$\s28,80/);
  await agree(page);
  await expect(page).toHaveURL('/home/cart');
  await expect(minimum).toBeVisible();

  await page.goto(SHIPPING);
  await expect(page).toHaveURL('/home/cart');
  await expect(minimum).toBeVisible();
});

test('a customer chooses delivery or pickup before booking a time', async ({ page, server }) => {
  await fillCart(page, server, { shipping_method: undefined });
  // Slots belong to shipping methods, so a cart without a method is sent to the step before.
  await page.goto(BOOKING);
  await expect(page).toHaveURL(SHIPPING);
});
