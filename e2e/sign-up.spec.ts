/*
 * Drives the sign-up of a Brazilian shop app in a real browser, and checks the result both on the
 * page and in the records and requests of a test server. The helpers walk through the steps in a
 * fixed order: kind of account, personal or company data, login, address. A test prepares carts,
 * faults or a signed-in session before the app needs them, then types, and at the end reads users,
 * addresses and carts back by the number that serves as username. Accounts that lack data meet the
 * same form again under the heading "Preencha as informações", and several tests continue there.
 * CPF, CNPJ, EMAIL and PASSWORD tie the typed input to the later lookups.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

/**
 * The tests look accounts up by these bare digits, although the form shows them as 741.852.963-55.
 * No account may hold this number beforehand, since findCustomer expects exactly one. Tests that
 * need a taken number use 52998224725 instead.
 */
const CPF = '74185296355';
/**
 * Goes into the same "CPF ou CNPJ" field as a person's number. The 14 digits make the account that
 * of a company.
 */
const CNPJ = '40712598000166';
const EMAIL = 'lia@example.org';
/**
 * Seven characters, one more than the form demands. Two tests search the browser storage for this
 * text, so it must not occur in anything else that a test types.
 */
const PASSWORD = 'segredo';

test.beforeEach(({ page }) => knowTheShop(page));

/** Without the disabled copy that Ionic shows of a field while it scrolls to it. */
const field = (page: Page, name: string | RegExp) =>
  page.getByLabel(name, { exact: true }).and(page.locator('qov-market-sign-up input:not(.cloned-input)'));
/**
 * A click toggles the box, so this is called once for each form. The tick survives going back to
 * earlier steps, but the completion form that follows a sign-up without an address needs a new
 * one.
 */
const accept = (page: Page) =>
  page.getByRole('checkbox', { name: 'Li e aceito os Termos de Serviço' }).click();

/** Gives the visitor a cart with two products before the app opens. */
async function fillVisitorsCart(page: Page, server: StoreServer): Promise<string> {
  // The token has to equal the one put into localStorage below. It is the only link between this
  // cart and the visitor, as the record names no user.
  const { id } = await server.create('Cart', {
    warehouse: '1',
    status: 'open',
    token: 'two',
    extra_data: {},
  });
  // Makes two records of quantity 2, which is why expectCart counts two items and not four.
  for (const product of ['701', '401']) await server.create('CartItem', { cart: id, product, quantity: 2 });
  // An init script runs before the scripts of a page at each load. It therefore has to be
  // registered before the first goto, or the app would start without the token.
  await page.addInitScript(() => localStorage.setItem('_shoppingCart', '{"token":"two"}'));
  return id;
}

/** The steps between the kind of account and the address, for a person. */
async function fillSteps(page: Page, { cpf = CPF, email = EMAIL } = {}): Promise<void> {
  // Needs the page that asks for the kind of account. The helper ends on the address step, because
  // fillLogin taps "Próximo" once more.
  await tap(page, 'Para mim');
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await field(page, /celular/).fill('11987654321');
  // Day, month and year without separators: 21081990 is shown as 21/08/1990 and stored as
  // 1990-08-21.
  await field(page, 'Data de nascimento').fill('21081990');
  await field(page, 'CPF ou CNPJ').fill(cpf);
  await tap(page, 'Próximo');
  await fillLogin(page, email);
}

/**
 * Needs the login step to be open and leaves it for the address. Tests also call it on its own
 * after a reload, because the passwords are then gone while the other input is still there.
 */
async function fillLogin(page: Page, email = EMAIL): Promise<void> {
  await field(page, 'Senha').fill(PASSWORD);
  await field(page, 'Confirmação de senha').fill(PASSWORD);
  await field(page, 'Email').fill(email);
  await tap(page, 'Próximo');
}

/** Finds the one account of this number. */
async function findCustomer(server: StoreServer, username: string) {
  // Reads the records once, without polling, so call it only after the page has shown that the
  // account exists. The count also catches a second account made by a repeated request.
  const users = await server.records('User', { username });
  expect(users).toHaveLength(1);
  return users[0]!;
}

/** Expects that the visitor's cart now belongs to the new account. */
async function expectCart(server: StoreServer, username: string, id: string): Promise<void> {
  const { id: user } = await findCustomer(server, username);
  // Polls, since the cart may change hands after the page has already moved on. An array given to
  // toMatchObject must match in length too, so the customer ends up with this one cart and no
  // other.
  await expect.poll(() => server.records('Cart', { user })).toMatchObject([{ id }]);
  expect(await server.records('CartItem', { cart: id })).toHaveLength(2);
}

test('a visitor signs up with the keyboard alone, and goes on to the checkout with the cart', async ({
  page,
  server,
}) => {
  const cart = await fillVisitorsCart(page, server);
  await page.goto('/auth/sign-up?redirect=/checkout/select-shipping/');
  await tap(page, 'Para mim');
  // The order of the pairs is the order in which the focus must travel. Each Enter is checked by
  // the next round: after "Data de nascimento" it has to open the login step and focus "Email".
  for (const [name, text] of [
    ['Qual seu nome?', 'Lia Maria Prado'],
    ['CPF ou CNPJ', CPF],
    [/celular/, '11987654321'],
    ['Data de nascimento', '21081990'],
    ['Email', EMAIL],
    ['Senha', PASSWORD],
    ['Confirmação de senha', PASSWORD],
    ['CEP', '04048060'],
  ] as const) {
    await expect(field(page, name)).toBeFocused();
    await page.keyboard.type(text);
    // The postal code is looked up on the server. Enter has to wait for the answer, as the focus
    // is then expected to go directly to "Número".
    if (name === 'CEP') await expect(field(page, 'Cidade')).toHaveValue('São Paulo');
    await page.keyboard.press('Enter');
  }
  await expect(field(page, 'Número')).toBeFocused();
  await page.keyboard.type('12');
  await page.keyboard.press('Enter');
  // Typed into whatever field has the focus after "Número". That it was the right one shows only
  // in street_address_2 of the stored address.
  await page.keyboard.type('Apto 3');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('checkbox')).toBeFocused();
  await page.keyboard.press('Space');
  // The next page depends on the user record, which comes late here.
  await server.fault({ method: 'GET', path: 'user/*', delay: 3000 });
  await tap(page, 'Cadastrar');

  // The redirect was given with a slash at the end, and the address reached has none.
  await expect(page).toHaveURL('/checkout/select-shipping');
  await expect(page.getByText('Minha casa')).toBeVisible();
  await expectCart(server, CPF, cart);
  const user = await findCustomer(server, CPF);
  // The single name field is split up: "Lia Maria Prado" becomes first name Lia, middle name Maria
  // and last name Prado. The phone number is stored with its punctuation, unlike the username.
  expect(user).toMatchObject({
    ...{ first_name: 'Lia', middle_name: 'Maria', last_name: 'Prado', dob: '1990-08-21', gender: 'I' },
    ...{ email: EMAIL, phone: '(11) 98765-4321' },
  });
  const [address] = await server.records('Address', { user: user.id });
  expect(address).toMatchObject({ postal_code: '04048060', number: '12', street_address_2: 'Apto 3' });
  // The password must not be stored on the phone.
  const kept = await page.evaluate(() =>
    JSON.stringify([{ ...localStorage }, { ...sessionStorage }, document.cookie]),
  );
  expect(kept).not.toContain(PASSWORD);
});

test('a company signs up, without what it had typed as a person', async ({ page, server }) => {
  const cart = await fillVisitorsCart(page, server);
  await page.goto('/auth/sign-up');
  await tap(page, 'Para mim');
  // Leaves the beginning of an impossible date, 31/02, and a marital status below. Neither may
  // hold up the company or be sent with its data.
  await field(page, 'Data de nascimento').fill('3102');
  await page.getByRole('button', { name: 'Estado civil' }).press('Enter');
  await page.getByRole('radio', { name: 'Casado(a)' }).click();
  // A busy phone takes in both taps before it shows the step before.
  await page.getByRole('button', { name: 'Voltar' }).evaluate((button: HTMLElement) => {
    // Both clicks happen in one synchronous call, so the app has no chance to draw the earlier
    // step between them. Two separate Playwright clicks would leave it that time.
    button.click();
    button.click();
  });
  // One step back is right here. If the second click counted as well, the customer would have left
  // the sign-up.
  await expect(page.getByRole('heading', { name: 'Criar uma Conta' })).toBeFocused();
  await tap(page, 'Para minha empresa');
  // "Razão Social" is left out on purpose, and "Próximo" still lets the customer pass. The gap has
  // to be found at "Cadastrar".
  await field(page, /^Nome fantasia/).fill('Padaria Sol');
  await field(page, 'CPF ou CNPJ').fill(CNPJ);
  await field(page, /celular/).fill('1133334444');
  await tap(page, 'Próximo');
  await fillLogin(page);
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  await tap(page, 'Cadastrar');

  // A required name is missing two steps back.
  await expect(field(page, /^Razão Social/)).toBeFocused();
  await expect(page.getByText('Preencher a Razão Social da sua empresa')).toBeVisible();
  // Nothing may reach the server before the missing name is filled in, or the account would exist
  // without it.
  expect(await server.requests('POST', 'user/sign-up')).toEqual([]);
  await field(page, /^Razão Social/).fill('Sol Pães Ltda');
  // Passwords, address and accepted terms are not entered again, so this also shows that the jump
  // back has kept them.
  for (const name of ['Próximo', 'Próximo', 'Cadastrar']) await tap(page, name);

  await expect(page).toHaveURL('/home');
  // Looks at the request itself instead of the stored user, because the test is also about what
  // was left out of it.
  const [sent] = await server.requests('POST', 'user/sign-up');
  const { attributes } = (sent!.body as { data: { attributes: object } }).data;
  // For a company the two names share the fields of a person: the trade name is first_name and the
  // legal name last_name. Joined with a space they give full_name, "Padaria Sol" + "Sol Pães
  // Ltda".
  expect(attributes).toMatchObject({
    ...{ type: 'J', username: CNPJ, first_name: 'Padaria Sol', last_name: 'Sol Pães Ltda' },
    ...{
      full_name: 'Padaria Sol Sol Pães Ltda',
      address: { nickname: 'Empresa', company_name: 'Padaria Sol' },
    },
  });
  // toMatchObject ignores additional properties, so what must be absent needs a check of its own.
  for (const name of ['dob', 'marital_status']) expect(attributes).not.toHaveProperty(name);
  await expectCart(server, CNPJ, cart);
});

test('who signed up without an address is asked for it, and gets through though two tries fail halfway', async ({
  page,
  server,
}) => {
  await page.goto('/auth/sign-up');
  await fillSteps(page);
  // The address step is still empty. The sign-up accepts that, and the account is created before
  // the address is asked for.
  await accept(page);
  await tap(page, 'Cadastrar');

  await expect(page.getByRole('heading', { name: 'Preencha as informações' })).toBeVisible();
  // The account exists by now, so there is no earlier step to return to.
  await expect(page.getByRole('button', { name: 'Voltar' })).toBeHidden();
  for (const [name, known] of [
    ['Qual seu nome?', 'Lia Prado'],
    ['CPF ou CNPJ', '741.852.963-55'],
    [/celular/, '(11) 98765-4321'],
    ['Data de nascimento', '21/08/1990'],
  ] as const)
    await expect(field(page, name)).toHaveValue(known);
  await tap(page, 'Próximo');
  await accept(page);
  await tap(page, 'Cadastrar');
  await expect(field(page, 'CEP')).toBeFocused();
  // The same empty address that was allowed during the sign-up is now required.
  await expect(page.getByText('Campo Obrigatório')).toHaveCount(4);

  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  // First failure: the address request loses its connection. The fault covers up to nine requests,
  // so that a repeat made by the app would meet it too.
  await server.fault({ method: 'POST', path: 'address', drop: 'after', times: 9 });
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('alertdialog')).toContainText('Ops. Ocorreu um erro de conexão');
  await tap(page, 'OK');
  await server.healFaults();
  const user = await findCustomer(server, CPF);
  const addresses = () => server.records('Address', { user: user.id });
  // Counted between the failed tries. The comparison at the end needs the number of addresses that
  // the first try left behind, which is why it is not a fixed figure.
  const { length } = await addresses();
  // Second failure: the address gets through this time, but the update of the user is refused. The
  // customer sees a different message than for a broken connection.
  await server.fault({ method: 'PATCH', path: 'user/*', status: 500 });
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('alertdialog')).toContainText(
    'Um erro desconhecido aconteceu, por favor tente novamente',
  );
  await tap(page, 'OK');
  // A changed number shows that the last try sends the current input. It also lets the test find
  // the address by number 14 below.
  await field(page, 'Número').fill('14');
  await tap(page, 'Cadastrar');

  await expect(page).toHaveURL('/home');
  // The later tries have changed the address of the first one instead of adding another.
  expect(await addresses()).toHaveLength(length);
  const [home] = await server.records('Address', { number: '14' });
  expect(home).toMatchObject({
    user: user.id,
    nickname: 'Minha casa',
    first_name: 'Lia',
    last_name: 'Prado',
  });
  // The same address serves for shipping and billing, and the e-mail address from the sign-up is
  // unchanged.
  expect(await findCustomer(server, CPF)).toMatchObject({
    ...{ default_shipping_address: home!.id, default_billing_address: home!.id, email: EMAIL },
  });
});

test('an address that was begun is asked for as a whole, or can wait', async ({ page, server }) => {
  await page.goto('/auth/sign-up');
  await fillSteps(page);
  await accept(page);
  // Counts only messages that can be seen. An incomplete postal code has a message of its own, so
  // it does not add to this count.
  const problems = page.getByText('Campo Obrigatório').filter({ visible: true });
  await field(page, 'CEP').fill('1106');
  await tap(page, 'Cadastrar');
  await expect(field(page, 'CEP')).toBeFocused();
  await expect(page.getByText('Preencha os 8 números do CEP')).toBeVisible();
  await expect(problems).toHaveCount(4);
  // With the postal code empty again nothing of the address is left, and it becomes optional as a
  // whole.
  await field(page, 'CEP').fill('');
  await expect(problems).toHaveCount(0);
  await field(page, 'Número').fill('12');
  await tap(page, 'Cadastrar');
  await expect(field(page, 'CEP')).toBeFocused();
  // "Número" alone makes the rest required. It was one of the four complaints before, so three
  // remain.
  await expect(problems).toHaveCount(3);
  // A blank counts as empty, and the address can wait once more.
  await field(page, 'Número').fill(' ');
  await expect(problems).toHaveCount(0);

  // No place has this postal code.
  for (const [name, text] of [
    ['CEP', '99999999'],
    ['Endereço', 'Rua Nova'],
    ['Número', '12'],
    ['Cidade', 'Santos'],
  ] as const)
    await field(page, name).fill(text);
  await tap(page, 'Cadastrar');
  // The lookup found nothing, so the state has to be chosen by hand. It is a button and not an
  // input, which is why field() cannot find it.
  await expect(page.getByRole('button', { name: 'Estado' })).toBeFocused();
  await expect(problems).toHaveCount(1);
  await field(page, 'Número').fill('');
  // A known code fills in the rest of the place, and "Número" is the one complaint left.
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await tap(page, 'Cadastrar');
  await expect(field(page, 'Número')).toBeFocused();
  await expect(problems).toHaveCount(1);
  expect(await server.requests('POST', 'user/sign-up')).toEqual([]);
  await field(page, 'CEP').fill('');
  await expect(problems).toHaveCount(0);
  // Filled in before the postal code, so that "Cadastrar" can be tapped while the lookup is still
  // running.
  await field(page, 'Número').fill('12');
  // The place of another postal code is still being looked up.
  await server.fault({ path: 'address/*/postal_code', delay: 1000 });
  await field(page, 'CEP').fill('13025001');
  await tap(page, 'Cadastrar');
  await expect(page).toHaveURL('/home');
  const { id: user } = await findCustomer(server, CPF);
  // The city was never typed. Campinas in the record means that the form waited for the delayed
  // answer, and did not send the Santos of the earlier code.
  expect(await server.records('Address', { user })).toMatchObject([
    { postal_code: '13025001', city: 'Campinas' },
  ]);
});

test('a company that signed up without an address is asked for it as a company', async ({ page, server }) => {
  await page.goto('/auth/sign-up');
  await tap(page, 'Para minha empresa');
  await field(page, /^Nome fantasia/).fill('Padaria Sol');
  await field(page, /^Razão Social/).fill('Sol Pães Ltda');
  await field(page, 'CPF ou CNPJ').fill(CNPJ);
  await field(page, /celular/).fill('1133334444');
  await tap(page, 'Próximo');
  await fillLogin(page);
  await accept(page);
  await tap(page, 'Cadastrar');

  await expect(page.getByRole('heading', { name: 'Preencha as informações' })).toBeVisible();
  await expect(field(page, /^Razão Social/)).toHaveValue('Sol Pães Ltda');
  // The completion takes the kind of account from the stored user, so a company is not asked for a
  // date of birth.
  await expect(field(page, 'Data de nascimento')).toHaveCount(0);
  await tap(page, 'Próximo');
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  await tap(page, 'Cadastrar');

  await expect(page).toHaveURL('/home');
  // The names of a company are not split at their spaces as those of a person are: "Padaria Sol"
  // stays whole in first_name, and middle_name is empty.
  const { id, ...company } = await findCustomer(server, CNPJ);
  expect(company).toMatchObject({ first_name: 'Padaria Sol', middle_name: '', last_name: 'Sol Pães Ltda' });
  expect(company.dob).toBeFalsy();
  expect(await server.records('Address', { user: id })).toMatchObject([
    { nickname: 'Empresa', company_name: 'Padaria Sol' },
  ]);
});

/** Starts the app signed in to a guest account, which the shop has made for a visitor. */
async function startAsGuest(page: Page): Promise<void> {
  // Call server.signIn first. The app answers /home with the completion form as long as the
  // account lacks data.
  await page.goto('/home');
  await expect(page.getByRole('heading', { name: 'Preencha as informações' })).toBeVisible();
}

test('a guest whose number has an account goes there, or signs out at any step', async ({ page, server }) => {
  await server.signIn(page, 'visita@example.org', DEMO_PASSWORD);
  await startAsGuest(page);
  // The shop has named the account "Visitante", and requires a real name.
  await expect(page.getByText('Preencher o Nome e Sobrenome')).toBeVisible();
  // This number belongs to Ana, whose name is greeted after the sign-in below.
  await field(page, 'CPF ou CNPJ').fill('52998224725');
  const toAccount = page.getByRole('link', { name: /^CPF ou CNPJ já cadastrado/ });
  // The sign-up has a "CPF ou CNPJ" field as well, so the fields of the sign-in are searched only
  // inside its own element.
  const signIn = page.locator('qov-market-signin');
  await toAccount.click();
  await expect(signIn).toBeVisible();
  // The guest account stays signed in until the customer signs in to another one.
  await page.goBack();
  await toAccount.click();
  await expect(signIn).toBeVisible();
  // Phones drop the page while its customer looks up the password.
  await page.reload();
  // The number typed in the sign-up has come along to the sign-in and is still there after the
  // reload.
  await expect(signIn.getByRole('textbox', { name: 'CPF ou CNPJ' })).toHaveValue('529.982.247-25');
  await signIn.getByRole('link', { name: 'Esqueci minha senha' }).click();
  await page.getByRole('link', { name: 'Lembrei minha senha' }).click();
  // Only the password is filled in, so the number must also have survived the visit to the
  // forgotten password page.
  await signIn.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await tap(page, 'Entrar');
  await page.getByRole('tab', { name: 'PERFIL' }).click();
  await expect(page.getByRole('heading', { name: 'Olá, Ana' })).toBeVisible();

  await startAsGuest(page);
  await field(page, 'CPF ou CNPJ').fill(CPF);
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await tap(page, 'Próximo');
  // An account that already has its login goes from the personal data straight to the address.
  // "Sair" must be within reach here too.
  await expect(field(page, 'CEP')).toBeFocused();
  await page.getByRole('link', { name: 'Sair' }).click();
  await expect(page).toHaveURL('/welcome');
});

test('customers whose account is complete are led on from the sign-up', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/auth/sign-up?redirect=/cdash/address-book');
  await expect(page).toHaveURL('/cdash/address-book');
});

test('the account of a guest becomes that of a company by its number', async ({ page, server }) => {
  await server.signIn(page, 'visita@example.org', DEMO_PASSWORD);
  await startAsGuest(page);
  // Has to come first: the form of a guest starts as that of a person, and the 14 digits bring up
  // the two company names.
  await field(page, 'CPF ou CNPJ').fill(CNPJ);
  await field(page, /^Nome fantasia/).fill('Padaria Sol');
  await field(page, /^Razão Social/).fill('Sol Pães Ltda');
  await tap(page, 'Próximo');
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  await tap(page, 'Cadastrar');
  await expect(page).toHaveURL('/home');
  // The guest keeps the e-mail address, while the username changes to the new number. Looking the
  // account up by CNPJ proves the change.
  expect(await findCustomer(server, CNPJ)).toMatchObject({
    ...{ email: 'visita@example.org', first_name: 'Padaria Sol', last_name: 'Sol Pães Ltda' },
  });
});

test('what was typed outlives a reload at any step, but for the passwords, and ends with the sign-up', async ({
  page,
  server,
}) => {
  // Puts both storages into one text. Where they share a key the session's value wins.
  const kept = () => page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }));
  await page.goto('/auth/sign-up');
  await tap(page, 'Para minha empresa');
  await field(page, /^Nome fantasia/).fill('Padaria Sol');
  await page.reload();
  await expect(field(page, /^Nome fantasia/)).toHaveValue('Padaria Sol');
  await field(page, /^Razão Social/).fill('Sol Pães Ltda');
  await field(page, 'CPF ou CNPJ').fill(CNPJ);
  await field(page, /celular/).fill('1133334444');
  await tap(page, 'Próximo');
  await fillLogin(page);
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  // Holds the answer for the second postal code, so that the reload falls into an unfinished
  // lookup.
  await server.fault({ path: 'address/13025001/postal_code', isHeld: true });
  await field(page, 'CEP').fill('13025001');
  // Without this wait the page could reload before the request has left, and the case would not be
  // tested.
  await expect.poll(() => server.requests('GET', /13025001/)).toHaveLength(1);
  await page.reload();
  // The reload happened on the address step, yet the login step opens, because the passwords have
  // to be typed again.
  await expect(field(page, 'Email')).toHaveValue(EMAIL);
  expect(await kept()).not.toContain(PASSWORD);
  await expect(field(page, 'Senha')).toHaveValue('');
  await fillLogin(page);
  // The interrupted lookup is made up for after the reload. Santos here would mean that the city
  // of the former code had stayed.
  await expect(field(page, 'Cidade')).toHaveValue('Campinas');
  await accept(page);
  await tap(page, 'Cadastrar');
  await expect(page).toHaveURL('/home');
  // Polls because the typed data may be cleared shortly after the page has changed.
  await expect.poll(kept).not.toContain('Padaria Sol');
  expect(await findCustomer(server, CNPJ)).toMatchObject({ last_name: 'Sol Pães Ltda' });
});

for (const back of ['the browser', 'the phone'])
  test(`"back" of ${back} goes from step to step and loses nothing`, async ({ page, server }) => {
    // The phone is set up before the first page opens. Without it the same steps run on the
    // history of the browser.
    const phone = back === 'the phone' ? await Phone.around(page) : undefined;
    const goBack = () => (phone ? phone.pressBack() : page.goBack());
    // A phone has no "forward", so the customer taps the named button or link again. The browser
    // goes forward in its history and does not use the name.
    const goOn = (name: string) =>
      phone
        ? page.getByRole('button', { name }).or(page.getByRole('link', { name })).click()
        : page.goForward();
    // Puts /home into the history, where the last "back" of this test has to arrive.
    await page.goto('/home');
    await page.goto('/auth/sign-in?redirect=/cdash/address-book');
    await page.getByRole('link', { name: 'Criar minha conta' }).click();
    await fillSteps(page);
    await field(page, 'CEP').fill('11060002');
    await expect(field(page, 'Cidade')).toHaveValue('Santos');
    await field(page, 'Número').fill('12');

    await goBack();
    // Going back keeps the password, as the page was not loaded anew. After the reload further
    // down the field is empty.
    await expect(field(page, 'Senha')).toHaveValue(PASSWORD);
    await goBack();
    await expect(field(page, 'Qual seu nome?')).toHaveValue('Lia Prado');
    await goBack();
    await expect(page.getByRole('button', { name: 'Para mim' })).toBeVisible();
    await goBack();
    await expect(page.getByRole('heading', { name: 'Entre com sua conta' })).toBeVisible();
    await goOn('Criar minha conta');
    await goOn('Para mim');
    await expect(field(page, 'Data de nascimento')).toHaveValue('21/08/1990');
    await goOn('Próximo');
    await expect(field(page, 'Email')).toHaveValue(EMAIL);
    await page.reload();
    await fillLogin(page);
    // The address was typed before the reload on the login step, and it is still filled in on the
    // step after it.
    await expect(field(page, 'Cidade')).toHaveValue('Santos');
    await page.reload();
    await expect(field(page, 'Senha')).toHaveValue('');
    await fillLogin(page);
    await accept(page);
    await tap(page, 'Cadastrar');

    await expect(page).toHaveURL('/cdash/address-book');
    const { id, ...customer } = await findCustomer(server, CPF);
    expect(customer).toMatchObject({ first_name: 'Lia', phone: '(11) 98765-4321', dob: '1990-08-21' });
    expect(await server.records('Address', { user: id })).toMatchObject([{ postal_code: '11060002' }]);
    // Neither the finished sign-up nor the sign-in before it costs a step of its own.
    await page.goBack();
    await expect(page).toHaveURL('/home');
  });

test('"back" on the first step of the completion leaves the app, and keeps what was typed', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  await server.signIn(page, 'visita@example.org', DEMO_PASSWORD);
  await startAsGuest(page);
  await field(page, 'CPF ou CNPJ').fill(CPF);
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await tap(page, 'Próximo');
  // The customer leaves the step before the place of the code is known.
  await server.fault({ path: 'address/*/postal_code', isHeld: true });
  await field(page, 'CEP').fill('11060002');
  await phone.pressBack();
  await expect(field(page, 'Qual seu nome?')).toHaveValue('Lia Prado');
  await phone.pressBack();
  // The second "back" asks the phone to close the app. The call is only recorded here, so the page
  // stays open and its content can be checked.
  await expect.poll(() => phone.calls()).toContain('App.exitApp');
  await expect(field(page, 'Qual seu nome?')).toHaveValue('Lia Prado');
  // A browser shows what was open before the app, not the shop, which would only ask for the missing data again.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
  await page.goForward();
  await expect(field(page, 'Qual seu nome?')).toHaveValue('Lia Prado');
  await tap(page, 'Próximo');
  // The code typed just before leaving the step was kept, and its city is found although the first
  // lookup was held back.
  await expect(field(page, 'CEP')).toHaveValue('11060-002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
});

test('a taken CPF and a taken e-mail address bring the customer back to their steps, however late that is known', async ({
  page,
  server,
}) => {
  // With two seconds for each check, the customer can fill in all steps before the first answer
  // arrives.
  await server.fault({ path: 'user/username_email_check', delay: 2000, times: 99 });
  const isStoppedBy = async (message: string) => {
    await expect(page.getByRole('link', { name: `${message}, clique aqui e faça login` })).toBeVisible();
    await expect(page.getByRole('button', { name: 'Próximo' })).toBeDisabled();
  };
  await page.goto('/auth/sign-up');
  // Both values belong to existing accounts. The number is on the earlier step, so its complaint
  // has to come first, and the one about the e-mail address after it.
  await fillSteps(page, { cpf: '52998224725', email: 'ana@example.org' });
  await accept(page);
  await tap(page, 'Cadastrar');
  await isStoppedBy('CPF ou CNPJ já cadastrado');
  await field(page, 'CPF ou CNPJ').fill(CPF);
  await tap(page, 'Próximo');
  await isStoppedBy('Uma conta já existe com este email');
  await field(page, 'Email').fill(EMAIL);
  // The passwords and the accepted terms are not entered again, so being brought back must not
  // have cleared them.
  await tap(page, 'Próximo');
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('heading', { name: 'Preencha as informações' })).toBeVisible();

  // The first check of the number fails.
  await server.healFaults();
  // Replaces the slow check by a failing one, which does not stop the customer at "Próximo". The
  // number therefore has to be checked again at "Cadastrar".
  await server.fault({ path: 'user/username_email_check', status: 502 });
  await field(page, 'CPF ou CNPJ').fill('52998224725');
  await tap(page, 'Próximo');
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  await tap(page, 'Cadastrar');
  await isStoppedBy('CPF ou CNPJ já cadastrado');
  // The number is checked before anything is stored. Otherwise a refused completion would leave an
  // address behind.
  expect(await server.requests('POST', 'address')).toEqual([]);
});

test('a new sign-in brings the same customer back to what they had typed, and somebody else to an empty form', async ({
  page,
  server,
}) => {
  const [guest] = await server.records('User', { email: 'visita@example.org' });
  await page.goto('/auth/sign-in');
  // Waits until the form is gone, because the fields looked up next belong to the page that
  // follows.
  const signIn = async (email: string) => {
    const form = page.locator('qov-market-signin');
    await form.locator('ion-segment-button[value=email]').click();
    await form.getByRole('textbox', { name: 'Email' }).fill(email);
    await form.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
    await tap(page, 'Entrar');
    await expect(form).toHaveCount(0);
  };
  /** Sends the form with a token that the server refuses. */
  const sendTooLate = async () => {
    // Deactivating the account makes the server refuse its token. It is activated again below, or
    // the next sign-in would fail.
    await server.change('User', guest!.id, { is_active: false });
    await tap(page, 'Cadastrar');
    await page.getByRole('alertdialog').getByRole('button', { name: 'Entrar' }).click();
    await server.change('User', guest!.id, { is_active: true });
  };
  await signIn('visita@example.org');
  await field(page, 'CPF ou CNPJ').fill(CPF);
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await tap(page, 'Próximo');
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  await sendTooLate();
  await signIn('visita@example.org');
  await expect(field(page, 'Qual seu nome?')).toHaveValue('Lia Prado');
  await tap(page, 'Próximo');
  await expect(field(page, 'Número')).toHaveValue('12');
  await sendTooLate();
  // The form now starts from João's own account. Neither the name nor the address that the guest
  // typed may show up.
  await signIn('joao@example.org');
  await expect(field(page, 'Qual seu nome?')).toHaveValue('João Pereira');
  await tap(page, 'Próximo');
  await expect(field(page, 'Número')).toHaveValue('');
});

test('an abandoned sign-up shows nothing to the next person on the phone', async ({ page }) => {
  // The clock has to be replaced before the app loads, so that its timers and dates follow the
  // jump below.
  await page.clock.install();
  await page.goto('/auth/sign-up');
  await tap(page, 'Para mim');
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await page.goto('about:blank');
  // Minutes and seconds: 21 minutes pass while the app is closed. What was typed must have lapsed
  // by then.
  await page.clock.fastForward('21:00');
  await page.goto('/auth/sign-up');
  await tap(page, 'Para mim');
  await expect(field(page, 'Qual seu nome?')).toHaveValue('');
});

test('an account whose answer was lost is there at the next try, with its cart', async ({ page, server }) => {
  const cart = await fillVisitorsCart(page, server);
  await page.goto('/auth/sign-up');
  await fillSteps(page);
  await field(page, 'CEP').fill('11060002');
  await expect(field(page, 'Cidade')).toHaveValue('Santos');
  await field(page, 'Número').fill('12');
  await accept(page);
  // The connection breaks while the account is created, and stays broken for a while.
  await server.fault({ method: 'POST', path: 'user/sign-up', drop: 'after', times: 9 });
  // Keeps the app from signing in with the account just created, so that the first try ends in the
  // error message.
  await server.fault({ method: 'POST', path: 'token', drop: 'before', times: 9 });
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('alertdialog')).toContainText('Ops. Ocorreu um erro de conexão');
  await tap(page, 'OK');
  await server.healFaults();
  // The customer's own number does not count as taken.
  for (const name of ['Voltar', 'Voltar', 'Próximo', 'Próximo', 'Cadastrar']) await tap(page, name);

  await expect(page).toHaveURL('/home');
  // Also proves that the second try made no second account, since findCustomer accepts only one.
  await expectCart(server, CPF, cart);
});

test('a refusal is told in the words of the server, and all stays to be changed', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  // The request that checks whether the CPF and the e-mail address are free fails.
  await server.fault({ path: 'user/username_email_check', status: 500, times: 99 });
  await page.goto('/auth/sign-up');
  await fillSteps(page);
  await accept(page);
  // A technical error is not passed on: the customer reads a general message instead of "Deadlock
  // found".
  await server.fault({ path: 'user/sign-up', status: 500, body: { errors: ['Deadlock found'] } });
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('alertdialog')).toContainText('Um erro desconhecido aconteceu');
  await tap(page, 'OK');
  // Somebody else takes the number in the meantime. As the check in advance keeps failing, only
  // the sign-up request can reveal it, and here the message of the server is shown.
  await server.create('User', { username: CPF, email: 'other@example.org' });
  await tap(page, 'Cadastrar');
  await expect(page.getByRole('alertdialog')).toContainText('CPF já cadastrado.');
  await tap(page, 'OK');
  // The "back" below is meant for the step, so the dialog has to be gone first.
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await phone.pressBack();
  await expect(field(page, 'Email')).toHaveValue(EMAIL);
  await expect(field(page, 'Senha')).toHaveValue(PASSWORD);
});

test('every field that stops the customer says why once they have left it', async ({ page }) => {
  await page.goto('/auth/sign-up?redirect=/home/cart');
  await tap(page, 'Para mim');
  const next = page.getByRole('button', { name: 'Próximo' });
  // Fills in the field and takes the focus away, as the message is due once the customer leaves
  // it. "Próximo" must be disabled at the same time.
  const leave = async (name: string | RegExp, text: string, problem: string) => {
    await field(page, name).fill(text);
    await field(page, name).blur();
    await expect(page.getByRole('alert').filter({ hasText: problem })).toBeVisible();
    await expect(next).toBeDisabled();
  };
  await leave('Qual seu nome?', 'Lia', 'Preencher o Nome e Sobrenome');
  await leave(/celular/, '', 'Preencher o número de celular');
  await leave(/celular/, '119876543', 'Preencher o número de celular');
  // Has the right length, but eleven equal digits are no valid CPF. The next number is valid and
  // fails only because it is taken.
  await leave('CPF ou CNPJ', '11111111111', 'CPF inválido');
  await leave('CPF ou CNPJ', '52998224725', 'CPF ou CNPJ já cadastrado');
  // As long as the accepted 11987654321, so counting digits is not enough to pass.
  await leave(/celular/, '14155552671', 'Preencher o número de celular');
  // 31 February does not exist, and the date after it, 1 January 2090, lies in the future.
  await leave('Data de nascimento', '31021990', 'Data de Nascimento inválida');
  await leave('Data de nascimento', '01012090', 'Data de Nascimento inválida');
  await field(page, 'Qual seu nome?').fill('Lia Prado');
  await field(page, /celular/).fill('11987654321');
  await field(page, 'CPF ou CNPJ').fill(CPF);
  await next.click();
  await leave('Senha', '12345', 'Senha deve ter pelo menos 6 caracteres');
  // Long enough by itself, but different from the 12345 typed above.
  await leave('Confirmação de senha', '123456', 'Senhas não estão iguais.');
  await leave('Email', 'lia@', 'Email inválido');
  await leave('Email', 'ana@example.org', 'Uma conta já existe com este email');
  await page.getByRole('link', { name: 'clique aqui e faça login' }).click();
  // The target given to the sign-up travels on to the sign-in, encoded as a query value.
  await expect(page).toHaveURL('/auth/sign-in?redirect=%2Fhome%2Fcart');
});

test('phones and password managers know what to fill in', async ({ page }) => {
  await page.goto('/auth/sign-up');
  await tap(page, 'Para mim');
  // The input mode is compared only where one is given, and the type is expected to be "text"
  // unless stated otherwise.
  const knows = async (name: string | RegExp, autocomplete: string, inputmode?: string, type = 'text') => {
    const input = field(page, name);
    await expect(input).toHaveAttribute('autocomplete', autocomplete);
    await expect(input).toHaveAttribute('type', type);
    if (inputmode) await expect(input).toHaveAttribute('inputmode', inputmode);
  };
  await knows('Qual seu nome?', 'name');
  await knows('CPF ou CNPJ', 'username', 'numeric');
  await knows(/celular/, 'off', 'numeric');
  await knows('Data de nascimento', 'bday', 'numeric');
  // Returns to the choice of account, where fillSteps has to begin.
  await tap(page, 'Voltar');
  await fillSteps(page);
  await knows('CEP', 'postal-code', 'numeric');
  await tap(page, 'Voltar');
  await knows('Email', 'email', 'email', 'email');
  await knows('Senha', 'new-password', undefined, 'password');
  await knows('Confirmação de senha', 'new-password', undefined, 'password');
  // The customer signs in with the number, so the login step offers it to password managers as the
  // username that goes with the new password.
  await expect(page.locator('form input[autocomplete="username"]')).toHaveValue('741.852.963-55');
});
