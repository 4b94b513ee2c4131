/*
 * Drives the account pages under `/cdash` in a browser: personal data, password, addresses, cards
 * and the about page. A test usually signs in through the `server` fixture, works the Portuguese
 * interface by role and label, and then compares what the page shows with what `server.records`
 * returns. Lost answers, refusals and edits from another phone are staged with `server.fault` and
 * `server.change`, which have to come before the request they are meant to affect. A fault set for
 * many requests stays in force until `healFaults`, so tests that try again call that first. The
 * small helpers at the top keep the steps short and deal with labels that match more than one
 * element.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';

/**
 * Record ids as the store returns them, so they are strings. They must belong to the accounts that
 * `signInAs` reaches with 'ana' and 'padaria', because tests sign in by name but query records and
 * set faults by id.
 */
const ANA = '2';
const BAKERY = '11';

// This prepares only the `page` fixture. A page opened by a test itself, such as a second phone,
// needs its own `knowTheShop` call.
test.beforeEach(({ page }) => knowTheShop(page));

const signInAs = (server: StoreServer, page: Page, name: string) =>
  server.signIn(page, `${name}@example.org`, DEMO_PASSWORD);
/** The first match: while the keyboard opens, Ionic shows a copy of the field. */
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).first();
/**
 * A string name matches any part of the label, regardless of case, and the first match wins:
 * 'Salvar' would also hit 'Salvar endereço'. Pass an anchored pattern where that is too loose. The
 * click waits until the button is enabled.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();

/**
 * Checks that the alert contains all the given words, in any order, before confirming it. Waiting
 * until it is hidden keeps the next step from meeting this alert again, for instance when a second
 * one is expected right after.
 */
async function dismiss(page: Page, ...words: string[]): Promise<void> {
  const alert = page.getByRole('alertdialog');
  for (const text of words) await expect(alert).toContainText(text);
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toBeHidden();
}

test('a customer changes name and birth date, and what is refused stays in the form alone', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/account-info');
  await page.getByRole('link', { name: 'Alterar' }).click();
  await field(page, 'Nome').fill('Ana');
  // Typed as bare digits, this is 31 February 2000: complete, but not a day that exists. The
  // single word 'Ana' lacks a surname, so both problems must show together.
  await field(page, 'Aniversário').fill('31022000');
  await field(page, 'Email').fill('joao@example.org');
  for (const problem of ['Preencher o nome e o sobrenome', 'Data de Nascimento inválida'])
    await expect(page.getByText(problem)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Salvar' })).toBeDisabled();
  // Only the name and the date are corrected. The email stays as typed, so the form can now be
  // sent and it is the server that refuses it.
  await field(page, 'Nome').fill('Ana Souza');
  await field(page, 'Aniversário').fill('21081990');
  await tap(page, 'Salvar');
  await dismiss(page, 'Não foi possível salvar as alterações', 'Email já cadastrado.');
  await expect(field(page, 'Nome')).toHaveValue('Ana Souza');
  // The refusal concerned the email, yet the valid new surname must not have been stored either.
  expect(await server.records('User', { last_name: 'Souza' })).toEqual([]);
  await tap(page, 'Voltar');
  await expect(page.getByText('Ana Clara Silva')).toBeVisible();

  await page.getByRole('link', { name: 'Alterar' }).click();
  // The email is not typed again. This save can only succeed if the reopened form has dropped the
  // refused address.
  await field(page, 'Nome').fill('Ana Souza');
  await field(page, 'Aniversário').fill('21081990');
  await tap(page, 'Salvar');
  await tap(page, 'Ok');
  await expect(page).toHaveURL('/cdash/account-info');
  // The first pass checks the page as the save left it; the second checks it after a reload, when
  // nothing held in the page's memory can help.
  for (const reload of [false, true]) {
    if (reload) await page.reload();
    for (const text of ['Ana Souza', '21/08/1990', '529.982.247-25', 'Solteira'])
      await expect(page.getByText(text)).toBeVisible();
  }
  // The one name field is split on saving: 'Ana Souza' becomes first name 'Ana', an empty middle
  // name and last name 'Souza'. The digits 21081990 become 1990-08-21.
  expect(await server.records('User', { id: ANA })).toMatchObject([
    { first_name: 'Ana', middle_name: '', last_name: 'Souza', dob: '1990-08-21' },
  ]);
});

test('another customer who signs in over a form gets a new one, and the same customer keeps what was typed', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/account-info/edit');
  await field(page, 'Nome').fill('Ana Souza');
  // The order matters. Ana signs in again first and must find her typed name; then the company
  // signs in over that same form and must find its own data in it.
  for (const [customer, name] of [
    ['52998224725', 'Ana Souza'],
    ['11222333000181', /Padaria/],
  ] as const) {
    // Both passes use Ana's path, since the form is still hers when the second save is sent. The
    // 401 is what brings up the sign-in.
    await server.fault({ method: 'PATCH', path: `user/${ANA}`, status: 401 });
    await tap(page, 'Salvar');
    await tap(page, 'Entrar');
    await field(page, 'CPF ou CNPJ').fill(customer);
    await field(page, 'Senha').fill(DEMO_PASSWORD);
    await field(page, 'Senha').press('Enter');
    // The sign-in has to be gone before the form is read. The label 'CPF ou CNPJ' also contains
    // 'CNPJ', so the lookup after the loop could otherwise find the sign-in field.
    await expect(field(page, 'CPF ou CNPJ')).toBeHidden();
    await expect(field(page, 'Nome')).toHaveValue(name);
  }
  await expect(field(page, 'CNPJ')).toHaveValue('11.222.333/0001-81');
});

test('whoever signs in over the passwords or an order of another customer finds neither', async ({
  page,
  server,
}) => {
  // Signs in as the company over whatever page is open, which in this test belongs to Ana.
  const signInAnew = async () => {
    await tap(page, 'Entrar');
    await field(page, 'CPF ou CNPJ').fill('11222333000181');
    // The page that is being left has password fields, too.
    const password = page.locator('qov-market-signin').getByRole('textbox', { name: 'Senha' });
    await password.fill(DEMO_PASSWORD);
    // Sent to the field with the focus: while the keyboard opens, Ionic shows a copy of the field.
    await page.keyboard.press('Enter');
  };
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/change-password');
  // The asterisk in 'Nova senha *' is part of the label and tells this field from 'Nova senha
  // novamente'; plain 'Nova senha' would match both.
  for (const name of ['Senha atual', 'Nova senha *', 'Nova senha novamente'])
    await field(page, name).fill('segredo');
  await server.fault({ method: 'PATCH', path: 'user/change_pass', status: 401, times: 2 });
  await tap(page, 'Mudar senha');
  await signInAnew();
  await expect(page).toHaveURL('/cdash/change-password');
  // The page is the same, but the password Ana typed must not be left for the company.
  await expect(field(page, 'Senha atual')).toHaveValue('');

  const [order] = await server.records('Order', { user: ANA });
  await page.goto(`/cdash/order-details/${order!.id}`);
  await expect(page.getByText('Pedido Realizado')).toBeVisible();
  // Both the order and the user record answer 401, so the refresh below ends at the sign-in
  // whichever is asked for first.
  for (const path of ['store/order/*', `user/${ANA}`]) await server.fault({ path, status: 401 });
  // The event is sent straight to the refresher in place of a pull gesture.
  await page.locator('ion-refresher').dispatchEvent('ionRefresh');
  // From here on the order cannot be loaded, so the page has nothing new to put over the old
  // content. If it kept Ana's order after the change of customer, the last check would see it.
  await server.fault({ path: 'store/order/*', status: 500, times: 9 });
  await signInAnew();
  await expect(page.getByRole('button', { name: 'Recarregar' })).toBeVisible();
  await expect(page.getByText('Pedido Realizado')).toBeHidden();
});

test('what another phone has changed shows here at the next visit', async ({ page, server }) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/account-info');
  await page.getByRole('link', { name: 'Alterar' }).click();
  // Waits until the form has shown the old name. Only then does the change on the server make that
  // data stale, and going back has to fetch it anew without a page reload.
  await expect(field(page, 'Nome')).toHaveValue('Ana Clara Silva');
  await server.change('User', ANA, { last_name: 'Souza' });
  await page.goBack();
  await expect(page.getByText('Ana Clara Souza')).toBeVisible();
  await page.getByRole('link', { name: 'Alterar' }).click();
  await expect(field(page, 'Nome')).toHaveValue('Ana Clara Souza');
});

test('the forms of an older account and address tell at once what these lack', async ({ page, server }) => {
  // Both records are changed before the sign-in, so the forms open on data that already lacks a
  // value.
  await server.change('User', ANA, { phone: '' });
  await server.change('Address', '121', { number: '' });
  await signInAs(server, page, 'ana');
  for (const [path, problem] of [
    ['/cdash/account-info/edit', 'Preencher o Celular'],
    ['/cdash/address-book/121', 'Campo Obrigatório'],
  ] as const) {
    await page.goto(path);
    // No field is touched before this check. Hidden copies of the message are left out, and
    // exactly one visible one is expected.
    await expect(page.getByText(problem).filter({ visible: true })).toHaveCount(1);
  }
});

test('an address whose deletion got no answer is gone when the customer tries again', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/address-book');
  await page.getByRole('link', { name: /^Trabalho/ }).click();
  // With 'after', the server carries out the deletion and only the answer is lost. The high count
  // covers the requests the browser repeats by itself; if one of them were answered, the error
  // would not appear.
  await server.fault({ method: 'DELETE', path: 'address/121', drop: 'after', times: 99 });
  const remove = async () => {
    await tap(page, 'Excluir Endereço');
    await tap(page, 'Confirmar');
  };
  await remove();
  await dismiss(page, 'erro de conexão');
  await server.healFaults();
  // The address is already deleted by now, so this request concerns a record that no longer
  // exists, and the page must still treat it as a success.
  await remove();
  await expect(page).toHaveURL('/cdash/address-book');
  // Seeing the other address first proves that the list has loaded. A count of zero would also
  // hold for a list that is still empty.
  await expect(page.getByRole('link', { name: /^Minha casa/ })).toBeVisible();
  await expect(page.getByRole('link', { name: /^Trabalho/ })).toHaveCount(0);
});

test('a company changes its phone and keeps both its names, also when the answer gets lost', async ({
  page,
  server,
}) => {
  // Both names consist of several words. Splitting them as a person's name is split, into first,
  // middle and last, would change them, and the final check on the record would fail.
  const names = { first_name: 'Estrela Dourada', middle_name: '', last_name: 'Padaria Dois Irmãos Ltda' };
  await server.change('User', BAKERY, names);
  await signInAs(server, page, 'padaria');
  await page.goto('/cdash/account-info');
  await page.getByRole('link', { name: 'Alterar' }).click();
  await expect(field(page, 'CNPJ')).toHaveValue('11.222.333/0001-81');
  await field(page, 'Telefone').fill('1133334444');
  await server.fault({ method: 'PATCH', path: `user/${BAKERY}`, drop: 'after', times: 99 });
  await tap(page, 'Salvar');
  await dismiss(page, 'Não foi possível salvar as alterações', 'erro de conexão');
  // The save was reported as failed although the server had stored it. The page behind the form
  // must show the stored phone, with 1133334444 formatted as (11) 3333-4444.
  await tap(page, 'Voltar');
  await expect(page.getByText('(11) 3333-4444')).toBeVisible();
  expect(await server.records('User', { id: BAKERY })).toMatchObject([{ ...names, phone: '(11) 3333-4444' }]);
});

test('the addresses of a company stand and stay in its whole name', async ({ page, server }) => {
  const [home] = await server.records('Address', { user: BAKERY });
  const name = 'Padaria Estrela Dourada';
  // The whole name is in `company_name` alone, so the link in the list can only be found if the
  // page uses that field.
  await server.change('Address', home!.id, { first_name: '', last_name: '', company_name: name });
  await signInAs(server, page, 'padaria');
  await page.goto('/cdash/address-book');
  await page.getByRole('link', { name }).click();
  await field(page, 'Número').fill('303');
  await tap(page, 'Salvar endereço');
  await tap(page, 'Ok');
  // Finding the link by the full name after saving shows that the edit did not shorten it; 303
  // shows that the edit arrived.
  await expect(page.getByRole('link', { name })).toContainText('303');
});

test('a new address whose answer got lost is not added again by another try, nor taken for one next door', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  // These values equal what is typed into the form below. Only the complement or the owner tells
  // the two prepared addresses from the new one.
  const place = {
    nickname: 'Sítio',
    is_default: false,
    postal_code: '11060002',
    street_address_1: 'Avenida Ana Costa',
    number: '12',
  };
  // One neighbour is Ana's own with another complement, the other has no complement but belongs to
  // the company. Neither may be mistaken for the address whose answer was lost.
  const others = [
    await server.create('Address', { ...place, user: ANA, street_address_2: 'Casa 1' }),
    await server.create('Address', { ...place, user: BAKERY, street_address_2: '' }),
  ];
  await page.goto('/cdash/address-book/add');
  await field(page, 'Identificar como').fill('Sítio');
  await field(page, 'CEP').fill('11060002');
  // The test never types the city. It is filled in from the postal code, and the form is not ready
  // to send before that.
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await server.fault({ method: 'POST', path: 'address', drop: 'after', times: 99 });
  await tap(page, 'Cadastrar novo endereço');
  await dismiss(page, 'Atenção', 'erro de conexão');
  await server.healFaults();
  // The browser has repeated the request by itself, so the server may have added several.
  const { length } = await server.records('Address', { nickname: 'Sítio' });
  // The complement changes between the two tries, so the second one must update what the first
  // left behind. The count taken above includes the two neighbours: had the browser sent the
  // request three times, it would be five, and it must still be five afterwards.
  await field(page, 'Complemento').fill('Casa 3');
  await tap(page, 'Cadastrar novo endereço');
  await tap(page, 'Ok');
  await expect(page.getByRole('link', { name: /^Sítio.*Casa 3/ })).toHaveCount(1);
  const stored = await server.records('Address', { nickname: 'Sítio' });
  expect(stored).toHaveLength(length);
  // Compares the neighbours with the records returned when they were created, so an overwritten
  // one is noticed even though the count is right.
  expect(stored).toEqual(expect.arrayContaining(others));
});

test('a new card whose answer got lost is not added again by another try', async ({ page, server }) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/payment-book/add');
  for (const [name, value] of Object.entries({
    'Apelido do cartão': 'Feira',
    'Número do cartão': '4111111111111111',
    'Vencimento do cartão': '0339',
    'Nome impresso no cartão': 'ANA C SILVA',
    'Código CCV': '123',
  }))
    await field(page, name).fill(value);
  await field(page, 'Código CCV').press('Enter');
  // Enter in the last card field moves the focus on to the billing addresses instead of sending
  // the form. Space then selects the focused one.
  const home = page.getByRole('radio', { name: /Minha casa/ });
  await expect(home).toBeFocused();
  await home.press('Space');
  await server.fault({ method: 'POST', path: 'store/credit-card', drop: 'after', times: 99 });
  await tap(page, 'Adicionar Cartão');
  await dismiss(page, 'Não foi possível salvar seu cartão', 'erro de conexão');
  await server.healFaults();
  // Both the alias and the printed name differ from the first try, so the card already stored
  // cannot be recognised by either of them.
  await field(page, 'Apelido do cartão').fill('Mercado');
  await field(page, 'Nome impresso no cartão').fill('ANA SILVA');
  await tap(page, 'Adicionar Cartão');
  await tap(page, 'Ok');
  await expect(page.getByRole('link', { name: /Mercado/ })).toHaveCount(1);
  const stored = await server.records('CreditCard', { cc_last_digits: '1111' });
  // An array must match in length too, so this proves that there is one card with these digits and
  // that it carries the values of the second try.
  expect(stored).toMatchObject([{ alias: 'Mercado', cc_name: 'ANA SILVA' }]);
});

test('a customer who goes back while an address is being saved stays there, and sees it changed', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  // Starting here gives the browser history a page before the list, which the last step needs.
  await page.goto('/cdash');
  await page.getByRole('link', { name: 'Meus endereços' }).click();
  await page.getByRole('link', { name: /^Trabalho/ }).click();
  await field(page, 'Complemento').fill('Sala 90');
  // The request is held back until `release`, which leaves time to go back while the save is still
  // running.
  await server.fault({ method: 'PATCH', path: 'address/121', isHeld: true });
  await tap(page, 'Salvar endereço');
  await expect(page.getByText('Salvando endereço')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/cdash/address-book');
  await server.release();
  // The success alert appears although the form has been left. Confirming it must not navigate
  // again: the list stays, and one step back from it leads to `/cdash`.
  await tap(page, 'Ok');
  await expect(page.getByRole('link', { name: /^Trabalho.*Sala 90/ })).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/cdash');
});

test('a changed address stands in the list, also when that is slow to come', async ({ page, server }) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/address-book');
  await page.getByRole('link', { name: /^Trabalho/ }).click();
  await field(page, 'Complemento').fill('Sala 90');
  await server.fault({ method: 'PATCH', path: 'address/121', status: 400 });
  await tap(page, 'Salvar endereço');
  await dismiss(page, 'Atenção', 'Falha pedida por um teste.');
  await expect(field(page, 'Complemento')).toHaveValue('Sala 90');
  // The 400 was used up by the first try, so this one goes through without `healFaults`.
  await tap(page, 'Salvar endereço');
  // Set between saving and confirming, so that it meets the request for the list. The changed
  // address must show even though that request fails at first.
  await server.fault({ method: 'GET', path: 'address', status: 500 });
  await tap(page, 'Ok');
  await expect(page.getByRole('link', { name: /^Trabalho.*Sala 90/ })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('link', { name: /^Trabalho.*Sala 90/ })).toBeVisible();
  // The address is changed on another phone.
  await server.change('Address', '121', { nickname: 'Loja' });
  await page.locator('ion-refresher').dispatchEvent('ionRefresh');
  // The link must combine the nickname from the other phone with the complement saved here, so the
  // refresh has replaced the entry.
  await expect(page.getByRole('link', { name: /^Loja.*Sala 90/ })).toBeVisible();
});

test('every card has a picture, also if its brand has none', async ({ page, server }) => {
  const brands = ['amex', 'aura', 'dinersclub', 'discover', 'elo', 'hipercard', 'jcb', 'maestro'];
  for (const cc_brand of brands)
    await server.create('CreditCard', { user: '2', alias: cc_brand, cc_brand, one_time_use: 0 });
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/payment-book');
  // `decode` rejects when an image is missing or broken, whereas an `img` element with the right
  // name would be found either way. The cards for mastercard and visa are not created here; the
  // customer must already have them.
  for (const brand of [...brands, 'mastercard', 'visa'])
    await page.getByRole('img', { name: brand }).evaluate((picture: HTMLImageElement) => picture.decode());
});

test('a changed card stands in the list, and a new address takes nothing from its form', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  await page.goto('/cdash/payment-book');
  await page.getByRole('link', { name: /Cartão reserva/ }).click();
  await field(page, 'Apelido do cartão').fill('Cartão da viagem');
  // Opens the address form from within the card form, while the new alias is typed but not yet
  // saved.
  await tap(page, 'Cadastrar novo endereço');
  await field(page, 'Identificar como').fill('Sítio');
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await field(page, 'Número').press('Enter');
  // Back in the card form, the new address is already selected. The alias is not typed again, so
  // the checks on the list also prove that it survived the detour.
  await expect(page.getByRole('radio', { name: /Sítio/ })).toBeChecked();
  await tap(page, 'Editar Cartão');
  await tap(page, 'Ok');
  await expect(page.getByRole('link', { name: /Cartão da viagem/ })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('link', { name: /Cartão da viagem/ })).toBeVisible();
});

test('a link to somebody else’s address or card leads to the customer’s own', async ({ page, server }) => {
  await signInAs(server, page, 'ana');
  for (const [path, list, words] of [
    ['/cdash/address-book/105', 'Ver meus endereços', 'Minha casa'],
    ['/cdash/payment-book/9999', 'Ver meus cartões', 'Cartão reserva'],
  ] as const) {
    await page.goto(path);
    await expect(page.getByRole('main').getByText('não está mais entre os seus')).toBeVisible();
    // Loading again could not bring the record back, so only the way to the list is offered.
    await expect(page.getByRole('button', { name: 'Recarregar' })).toBeHidden();
    await tap(page, list);
    await expect(page.getByRole('link', { name: words })).toBeVisible();
    await page.goBack();
    // The list must take the place of the dead link in the history; otherwise going back would
    // return to the same message.
    await expect(page).not.toHaveURL(path);
  }
});

test('an address or card that another phone has deleted is not saved, and its form leads to the others', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  const [card] = await server.records('CreditCard', { alias: 'Cartão reserva' });
  for (const [type, id, path, save, list] of [
    ['Address', '121', 'address-book', 'Salvar endereço', 'Ver meus endereços'],
    ['CreditCard', card!.id, 'payment-book', 'Editar Cartão', 'Ver meus cartões'],
  ] as const) {
    await page.goto(`/cdash/${path}/${id}`);
    // An enabled button shows that the form has loaded its record. Taking the record away earlier
    // would test the opening of the page, not the saving.
    await expect(page.getByRole('button', { name: save })).toBeEnabled();
    // The record is handed to another user rather than deleted. For Ana it is gone all the same.
    await server.change(type, id, { user: '3' });
    await tap(page, save);
    await expect(page.getByRole('main').getByText('não está mais entre os seus')).toBeVisible();
    await tap(page, list);
    await expect(page).toHaveURL(`/cdash/${path}`);
  }
});

test('after a new password this phone goes on buying, and the other one must sign in again', async ({
  page,
  server,
  newPhone,
}) => {
  const other = await newPhone();
  await knowTheShop(other);
  for (const phone of [page, other]) {
    await signInAs(server, phone, 'ana');
    await phone.goto('/cdash/change-password');
  }
  const change = async (current: string) => {
    await field(page, 'Senha atual').fill(current);
    await field(page, 'Nova senha *').fill('novinha');
    await field(page, 'Nova senha novamente').fill('novinha');
    await tap(page, 'Mudar senha');
  };
  // From here to the success, one form goes through a wrong password, a refusal with a reason, an
  // outage and a lost answer. What was typed must outlast the failures, so that the customer can
  // simply try again.
  await change('errada');
  await dismiss(page, 'Senha atual inválida', 'A senha digitada não é a da sua conta.');
  await expect(field(page, 'Nova senha novamente')).toHaveValue('novinha');
  const reason = { errors: [{ detail: 'Essa senha é muito comum.' }] };
  await server.fault({ method: 'PATCH', path: 'user/change_pass', status: 400, body: reason });
  await change(DEMO_PASSWORD);
  await dismiss(page, 'Essa senha é muito comum.');
  await server.fault({ method: 'PATCH', path: 'user/change_pass', status: 503 });
  await change(DEMO_PASSWORD);
  await dismiss(page, 'tente novamente mais tarde');
  await expect(field(page, 'Senha atual')).toHaveValue(DEMO_PASSWORD);
  // The server saves the password, but no answer arrives. The browser itself repeats the request many times; with the
  // old password, too many of them would make the server refuse all further attempts for a minute.
  await server.fault({ method: 'PATCH', path: 'user/change_pass', drop: 'after' });
  // The two faults take effect in the order they were set: the first request is carried out but
  // not answered, and its repetitions never reach the server.
  await server.fault({ method: 'PATCH', path: 'user/change_pass', drop: 'before', times: 99 });
  await change(DEMO_PASSWORD);
  await dismiss(page, 'Falha de conexão');
  await server.healFaults();
  // The form still sends the old password as the current one, although the server already has
  // 'novinha'. The page must find out that the change was made and report success.
  await tap(page, 'Mudar senha');
  await dismiss(page, 'Senha alterada com sucesso');
  await expect(field(page, 'Senha atual')).toHaveValue('');

  await page.goto('/home');
  await tap(page, /^Comprar/);
  // Polled because the item is stored some time after the click. It also proves that this phone is
  // still signed in, as nobody signs in again here.
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
  await other.goto('/cdash/address-book');
  await expect(other.getByRole('alertdialog')).toContainText('Sua sessão terminou');
  await other.close();
});

test('the lists of a customer come without the user record, and pages that show it ask for it again', async ({
  page,
  server,
}) => {
  await signInAs(server, page, 'ana');
  // The list of addresses has to appear although the user record is refused. The refusals end
  // after two requests, so the one sent by 'Recarregar' can succeed.
  await server.fault({ method: 'GET', path: `user/${ANA}`, status: 403, times: 2 });
  await page.goto('/cdash/address-book');
  await expect(page.getByRole('link', { name: /^Minha casa/ })).toBeVisible();
  await page.goto('/cdash/account-info');
  await tap(page, 'Recarregar');
  await expect(page.getByText('ana@example.org')).toBeVisible();
});

test('a visitor signs in before any cards are shown, and a shop without a gateway takes no new one', async ({
  page,
  server,
}) => {
  await server.configure({ default_gateway: '' });
  await page.goto('/cdash/payment-book');
  await field(page, 'CPF ou CNPJ').fill('52998224725');
  await field(page, 'Senha').fill(DEMO_PASSWORD);
  await field(page, 'Senha').press('Enter');
  await expect(page).toHaveURL('/cdash/payment-book');
  // Cards already stored remain listed; only adding a new one is blocked.
  await expect(page.getByRole('link', { name: /Cartão reserva/ })).toBeVisible();
  await expect(page.getByText('ainda não aceita cartões')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Adicionar novo Cartão' })).toBeDisabled();
});

test('everybody can ask whether there is a newer version', async ({ page, server }) => {
  // The published version is set before the page is opened and asked. No one signs in, as the
  // answer is meant for visitors too.
  const ask = async (published: string, ...words: string[]) => {
    await server.configure({ app_version: published });
    await page.goto('/cdash/about');
    await tap(page, /^Versão: [\d.]+$/);
    await dismiss(page, 'Sobre o Aplicativo', ...words);
  };
  await ask('', 'Versão');
  // A published version lower than the installed one must not be offered as newer.
  await ask('0.0.1', 'essa é a versão mais recente do aplicativo');
  await expect(page.getByRole('link', { name: 'Regulamentos' })).toHaveAttribute('href', /\/regras$/);
});

test('a number that was copied elsewhere is pasted whole', async ({ page, context, server }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await signInAs(server, page, 'ana');
  // The four phone variants below all have to end as this: with the country code 55, with or
  // without a plus, after a leading blank, or with a zero before the area code.
  const PHONE = '(11) 98765-4321';
  for (const [path, name, pasted] of [
    [
      '/cdash/account-info/edit',
      'Telefone',
      {
        '+55 11 98765-4321': PHONE,
        ' +55 11 98765-4321': PHONE,
        '55 11 98765-4321': PHONE,
        '(011) 98765-4321': PHONE,
      },
    ],
    ['/cdash/account-info/edit', 'CPF', { 'CPF: 529.982.247-25': '529.982.247-25' }],
    ['/cdash/address-book/add', 'CEP', { ' 04048-060': '04048-060' }],
    ['/cdash/payment-book/add', 'Número do cartão', { ' 4111 1111 1111 1111': '4111 1111 1111 1111' }],
  ] as const) {
    await page.goto(path);
    // Each key is the text as copied and its value is what the field must hold after pasting.
    for (const [copied, whole] of Object.entries(pasted)) {
      // Cleared each time, since several variants give the same result and a paste that did
      // nothing would otherwise pass.
      await field(page, name).fill('');
      await page.evaluate((text) => navigator.clipboard.writeText(text), copied);
      // A real key press makes the browser paste, so the field handles the text as it would for a
      // customer. `fill` would set the value directly.
      await field(page, name).press('Control+v');
      await expect(field(page, name)).toHaveValue(whole);
    }
  }
});
