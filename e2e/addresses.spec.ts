/*
 * Tests the address book, the address form and the choice of a delivery address in the browser,
 * with the demo customer signed in beforehand. The tests act on what is shown, then read the
 * server's records and its log of requests, so that both the screen and the stored data are
 * checked. Many first change records behind the app's back, or set a fault that drops, delays,
 * holds or fails a request. A fault has to be set before the load or the input that sends its
 * request, and a held request stays open until `release`.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { tap } from './gestures.ts';

/**
 * Ids of seeded records: `id` is the customer's own, the others are addresses. They serve in URLs
 * as well as in filters for the server's records.
 */
const ANA = { id: '2', home: '102', work: '121', mother: '122', beach: '123' };

test.beforeEach(async ({ page, server }) => {
  await knowTheShop(page);
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
});

/**
 * A plain string matches any part of the accessible name, whatever its case. An action on a
 * locator that fits two elements fails, so names have to be unique on the page unless `first()` is
 * added.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const place = (page: Page, name: string) => page.getByRole('radio', { name });
const openTab = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();

test('a new address is written with the keyboard alone, and becomes the default', async ({
  page,
  server,
}) => {
  await page.goto('/shopping/select-shipping-address');
  await expect(place(page, 'Minha casa')).toBeChecked();
  await tap(page, 'Cadastrar novo endereço');
  const dialog = page.getByRole('dialog', { name: 'Cadastrar novo endereço' });
  await field(page, 'Identificar como').fill('Sítio');
  await page.keyboard.press('Enter');
  await expect(field(page, 'CEP')).toBeFocused();
  await page.keyboard.type('11060002');
  // The street has to arrive before Enter is pressed. Only then is the next stop the number, since
  // the street is already filled.
  await expect(field(page, 'Logradouro')).toHaveValue('Avenida Ana Costa');
  await page.keyboard.press('Enter');
  await expect(field(page, 'Número')).toBeFocused();
  await page.keyboard.type('12');

  // Nine drops also use up the repeated attempts of the browser, so the failure reaches the
  // customer. `healFaults` removes what is left of them before the form is sent again.
  await server.fault({ method: 'POST', path: 'address', drop: 'before', times: 9 });
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alertdialog')).toContainText('erro de conexão');
  await tap(page, 'OK');
  await server.healFaults();
  // `press` focuses the field first, so it doesn't matter where the closed message has left the
  // focus.
  await field(page, 'Número').press('Enter');
  await expect(dialog).toBeHidden();
  await expect(page.getByRole('radio').first()).toHaveAccessibleName(/Sítio/);
  // The new address heads the list and is the default from now on, yet the choice already made for
  // this delivery stays as it was.
  await expect(place(page, 'Minha casa')).toBeChecked();

  const [address] = await server.records('Address', { nickname: 'Sítio' });
  expect(address).toMatchObject({
    ...{ user: ANA.id, first_name: 'Ana', last_name: 'Silva', postal_code: '11060002', number: '12' },
    ...{ city: 'Santos', state: 'SP', country: 'BR', phone: '(11) 98765-4322', is_default: true },
  });
  const [change] = await server.requests('PATCH', `user/${ANA.id}`);
  const link = { data: { type: 'Address', id: address!.id } };
  expect(change!.body).toMatchObject({ data: { id: ANA.id } });
  // `toEqual` allows no further relationship in the request, whereas `toMatchObject` would let one
  // pass. Both defaults have to point to the new address.
  expect((change!.body as { data: { relationships: object } }).data.relationships).toEqual({
    default_shipping_address: link,
    default_billing_address: link,
  });
});

test('the place follows the postal code in the field, but leaves alone what was typed meanwhile', async ({
  page,
  server,
}) => {
  await page.goto('/cdash/address-book/add');
  const code = field(page, 'CEP');
  // The answer for this first code is held while a second code replaces it, so it arrives when the
  // field no longer shows its code.
  await server.fault({ path: 'address/11060002/postal_code', isHeld: true });
  await code.fill('11060002');
  // No place has this postal code.
  await code.fill('99999999');
  await server.release();
  // An array in `toMatchObject` must have the same length. The poll therefore ends once there is
  // exactly one request for the old code and it has got a status.
  await expect
    .poll(() => server.requests('GET', /11060002/))
    .toMatchObject([{ status: expect.any(Number) as unknown }]);

  // The route handler waits for this promise, so the request for 13025001 goes on only after the
  // street has been typed.
  const { promise: isTyped, resolve: endTyping } = Promise.withResolvers<void>();
  await page.route('**/address/13025001/**', async (route) => {
    await isTyped;
    await route.continue();
  });
  await code.fill('13025001');
  await field(page, 'Logradouro').fill('Rua Nova');
  // An empty city shows that the late answer for 11060002 was not taken, and that the place of
  // 13025001 is still on its way.
  await expect(field(page, 'Cidade')).toHaveValue('');
  endTyping();
  await expect(field(page, 'Cidade')).toHaveValue('Campinas');
  await expect(field(page, 'Logradouro')).toHaveValue('Rua Nova');

  // The code of a whole town.
  await code.fill('13200000');
  // The city came from a lookup, so Jundiaí replaces Campinas. The street was typed by hand, and
  // this code brings none, so it stays.
  await expect(field(page, 'Cidade')).toHaveValue('Jundiaí');
  await expect(field(page, 'Logradouro')).toHaveValue('Rua Nova');
});

test('a changed postal code takes the former street along, and is waited for only for a while', async ({
  page,
  server,
}) => {
  // The stored street says more than the place of its postal code, which is just "Rua das
  // Camélias". It must still be cleared as a whole when the code changes.
  await server.change('Address', ANA.home, { street_address_1: 'Rua das Camélias, Bloco B' });
  // The clock has to be installed before the page loads, or the app's timers would be real ones
  // that `fastForward` can't move.
  await page.clock.install();
  await page.goto(`/cdash/address-book/${ANA.home}`);
  const save = page.getByRole('button', { name: 'Salvar endereço' });
  await expect(save).toBeEnabled();
  await field(page, 'CEP').press('End');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('0');
  // The code of a whole town.
  await field(page, 'CEP').fill('13200000');
  await expect(field(page, 'Cidade')).toHaveValue('Jundiaí');
  // Street and district belonged to the former code. Left in place, they would be saved as part of
  // an address in Jundiaí.
  await expect(field(page, 'Logradouro')).toHaveValue('');
  await expect(field(page, 'Bairro')).toHaveValue('');
  await field(page, 'CEP').fill('04048060');
  await expect(field(page, 'Logradouro')).toHaveValue('Rua das Camélias');
  // The log covers the whole test so far, so this code may be looked up just once, however often
  // it stood complete in the field.
  expect(await server.requests('GET', /04048060/)).toHaveLength(1);

  await server.fault({ path: 'address/11060002/postal_code', isHeld: true });
  await field(page, 'CEP').fill('11060002');
  await page.keyboard.press('Enter');
  await expect(save).toBeDisabled();
  await server.release();
  await expect(save).toBeEnabled();
  // This request is not released. The form has to give up waiting within the ten seconds by which
  // the clock is moved, and then allow saving.
  await server.fault({ path: 'address/13025001/postal_code', isHeld: true });
  await field(page, 'CEP').fill('13025001');
  await expect(save).toBeDisabled();
  await page.clock.fastForward(10_000);
  await save.click();
  await tap(page, 'Ok');
  // The lookup of 13025001 brought nothing, so the new code is saved with the place of the code
  // before it, 11060002: Avenida Ana Costa in Santos.
  expect(await server.records('Address', { id: ANA.home })).toMatchObject([
    { postal_code: '13025001', street_address_1: 'Avenida Ana Costa', city: 'Santos' },
  ]);
});

test('a postal code brings its place to an address that lacks it, and again once another was typed over it', async ({
  page,
  server,
}) => {
  await server.change('Address', ANA.home, { city: '' });
  await server.fault({ path: 'address/*/postal_code', delay: 500 });
  await page.goto(`/cdash/address-book/${ANA.home}`);
  await expect(page.getByRole('button', { name: 'Salvar endereço' })).toBeEnabled();
  await expect(field(page, 'Cidade')).toHaveValue('São Paulo');
  await field(page, 'CEP').fill('');
  // The city is typed while the code is empty, so the code entered afterwards wins and Campinas
  // gives way to São Paulo. Only what is typed after the code, during its lookup, is kept.
  await field(page, 'Cidade').fill('Campinas');
  await field(page, 'CEP').fill('04048060');
  // Ionic shows a copy of a field while it scrolls to it.
  await expect(field(page, 'Cidade').first()).toHaveValue('São Paulo');
});

test('a changed address is saved whole, and goes with the cart when it is deleted', async ({
  page,
  server,
}) => {
  await page.goto('/shopping/select-shipping-address');
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/home');
  // A function, because the records are read twice: one cart has this address now, and none may
  // have it after the deletion.
  const carts = () => server.records('Cart', { user: ANA.id, shipping_address: ANA.home });
  expect(await carts()).toHaveLength(1);

  // Neither would be taken if it was typed.
  const older = { phone: '+34 912 345 678', number: 'Km 12, lote 4' };
  await server.change('Address', ANA.home, { ...older, postal_code: '04.048-060' });
  // The button "Excluir Endereço" stands above the fields. If it came only with the late list of addresses, it would
  // push them down.
  await server.fault({ method: 'GET', path: 'address', delay: 1000 });
  await page.goto(`/cdash/address-book/${ANA.home}`);
  await expect(field(page, 'Nome')).toHaveValue('Ana Clara Silva');
  // `isVisible()` answers at once. An assertion that waits would also pass if the button came a
  // second later with the list, and would miss the jump of the fields.
  expect(await page.getByRole('button', { name: 'Excluir Endereço' }).isVisible()).toBe(true);
  await expect(page.getByRole('button', { name: 'Salvar endereço' })).toBeEnabled();
  await field(page, 'Complemento').fill('');
  await tap(page, 'Salvar endereço');
  await tap(page, 'Ok');
  await expect(page).toHaveURL('/cdash/address-book');
  // Phone and number were not touched and come back as they were. The code loses its punctuation,
  // from 04.048-060 to 04048060, and the emptied field is stored as an empty string.
  expect(await server.records('Address', { id: ANA.home })).toMatchObject([
    { ...older, street_address_2: '', postal_code: '04048060', street_address_1: 'Rua das Camélias' },
  ]);

  await page.goto(`/cdash/address-book/${ANA.home}`);
  await expect(page.getByRole('button', { name: 'Excluir Endereço' })).toBeVisible();
  // As if this address had been deleted on another phone.
  await server.change('Address', ANA.mother, { user: '3' });
  await tap(page, 'Excluir Endereço');
  // The app still offers this entry from the list it loaded before the change, so the refusal can
  // come only after the confirmation.
  await page.getByRole('radio', { name: /^Casa da mãe/ }).click();
  await tap(page, 'Confirmar');
  await expect(page.getByRole('alertdialog')).toContainText(
    'O endereço escolhido não está mais entre os seus',
  );
  await tap(page, 'OK');
  await tap(page, 'Excluir Endereço');
  // Of four addresses one is being deleted and one now belongs to somebody else, which leaves two
  // to choose from.
  await expect(page.getByRole('radio')).toHaveCount(2);
  await page.getByRole('radio', { name: /^Trabalho/ }).click();
  await tap(page, 'Confirmar');
  await expect(page).toHaveURL('/cdash/address-book');
  expect(await server.records('Address', { id: ANA.home })).toEqual([]);
  expect(await server.records('User', { default_shipping_address: ANA.work })).toHaveLength(1);
  expect(await carts()).toEqual([]);
});

test('going back in a browser leads into no form whose work is done', async ({ page }) => {
  await page.goto('/cdash');
  await page.getByRole('link', { name: 'Meus endereços' }).click();
  for (const end of ['Salvar endereço', 'Excluir Endereço']) {
    await page.getByRole('link', { name: /^Trabalho/ }).click();
    await tap(page, end);
    await tap(page, end === 'Salvar endereço' ? 'Ok' : 'Confirmar');
    await expect(page).toHaveURL('/cdash/address-book');
    // Ionic can keep a page in the document after leaving it, so the URL alone doesn't show that
    // the form is gone.
    await expect(page.locator('market-address-form')).toHaveCount(0);
  }
  // The form was opened twice, yet one step back from the address book reaches the page before it.
  await page.goBack();
  await expect(page).toHaveURL('/cdash');

  // A link leads straight to the form: the page before it is not the address book.
  await page.goto('/home');
  await page.goto(`/cdash/address-book/${ANA.home}`);
  await tap(page, 'Salvar endereço');
  await tap(page, 'Ok');
  await expect(page).toHaveURL('/cdash/address-book');
  // The address book has taken the place of the form in the history, so the step back skips the
  // form and leads to the home page.
  await page.goBack();
  await expect(page).toHaveURL('/home');
});

test('the default moves only once the customer has confirmed that the address goes', async ({
  page,
  server,
}) => {
  // Without these two, only home and work are left, so work becomes the default without a question
  // which one to take.
  for (const other of [ANA.mother, ANA.beach]) await server.change('Address', other, { user: null });
  await page.goto('/cdash/address-book');
  await page.getByRole('link', { name: /^Minha casa/ }).click();
  await tap(page, 'Excluir Endereço');
  await tap(page, 'Cancelar');
  await expect(page.getByRole('alertdialog')).toBeHidden();
  // Cancelling must leave the customer's record alone. A default moved on the first tap would show
  // up here as a request.
  expect(await server.requests('PATCH', `user/${ANA.id}`)).toEqual([]);

  await tap(page, 'Excluir Endereço');
  await tap(page, 'Confirmar');
  await expect(page).toHaveURL('/cdash/address-book');
  // The entry that had the focus is deleted, so the heading gets it.
  await expect(page.getByRole('heading', { name: 'Meus endereços' })).toBeFocused();
  expect(await server.records('User', { default_billing_address: ANA.work })).toHaveLength(1);
  await page.goto(`/cdash/address-book/${ANA.work}`);
  // `toBeHidden` also passes while nothing has loaded, so the filled name has to be awaited first.
  // The button is missing because this is the last address.
  await expect(field(page, 'Nome')).toHaveValue('Ana Clara Silva');
  await expect(page.getByRole('button', { name: 'Excluir Endereço' })).toBeHidden();
});

test('an address stops being the default when another phone has chosen one', async ({ page, server }) => {
  await page.goto('/cdash/address-book');
  const home = page.getByRole('link', { name: /^Minha casa/ });
  await expect(home).toBeVisible();
  await server.change('User', ANA.id, { default_shipping_address: ANA.work });
  // The link is followed without a reload, while the app still has the list from the time when
  // this address was the default.
  await home.click();
  await expect(page.getByRole('checkbox', { name: 'Usar como padrão' })).not.toBeChecked();
});

test('an order to another town is served by a store there', async ({ page, server }) => {
  await page.goto('/shopping/select-shipping-address?redirect=/home/cart');
  await expect(place(page, 'Apartamento da praia')).toBeDisabled();
  await expect(place(page, 'Apartamento da praia')).toHaveAccessibleName(/^Nenhum método de entrega/);
  await place(page, 'Casa da mãe').click();
  await tap(page, 'Continuar');
  // A locator is resolved anew at each use, so this one serves for both questions: after the
  // address and after the store.
  const alert = page.getByRole('alertdialog');
  await alert.getByRole('button', { name: 'Continuar' }).click();
  await place(page, 'Loja Beira-Mar').click();
  await tap(page, 'Escolher');
  await alert.getByRole('button', { name: 'Continuar' }).click();
  await expect(page).toHaveURL('/home/cart');
  expect(await server.records('Cart', { user: ANA.id })).toMatchObject([
    { shipping_address: ANA.mother, warehouse: '3' },
  ]);
});

test('an order whose address has moved out of reach goes back to the question how it travels', async ({
  page,
  server,
}) => {
  await fillWholeCart(page, server);
  await server.change('Address', ANA.home, { postal_code: '69005040', city: 'Manaus', state: 'AM' });
  await page.goto('/checkout/review-order');
  await expect(page.getByText('Não entregamos nesse endereço')).toBeVisible();
  // The tap must not send the order. It opens the choice of the delivery method instead, and no
  // `complete_order` request appears in the log.
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('dialog', { name: 'Método de entrega' })).toBeVisible();
  await expect(page.getByText('Ainda não entregamos nesse endereço')).toBeVisible();
  expect(await server.requests('GET', /complete_order/)).toEqual([]);
});

test('pickup is offered also while the addresses do not load, and they come when asked again', async ({
  page,
  server,
}) => {
  await server.fault({ method: 'GET', path: 'address', status: 500 });
  await server.fault({ method: 'GET', path: 'store/order', status: 500 });
  // After a start with a purchase that was sent but not answered, the app repeats it.
  const sent = JSON.stringify([['101', { from: 0, by: 1, isSending: true }]]);
  // The script runs before the app's own code, so the app finds the unanswered purchase when it
  // starts.
  await page.addInitScript((changes) => localStorage.setItem('sentPurchases', changes), sent);
  await page.goto('/shopping/select-shipping-address');
  await expect(page.getByRole('alert')).toContainText('erro de conexão');
  await openTab(page, 'Retirada');
  await expect(place(page, 'Loja Jardim das Flores')).toBeChecked();
  await place(page, 'Loja Estação').click();
  // The purchase changes the cart, but not what the customer has picked.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('sentPurchases'))).toBeNull();
  await tap(page, 'Continuar');
  await tap(page, 'Cancelar');
  // The search is limited to the footer, since a question in an alert can have a button of the
  // same name.
  await expect(page.locator('ion-footer').getByRole('button', { name: 'Continuar' })).toBeDisabled();
  await openTab(page, 'Entrega');
  await tap(page, 'Recarregar');
  await expect(place(page, 'Minha casa')).toBeChecked();
});
