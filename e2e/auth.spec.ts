/*
 * Tests signing in and out, replacing a forgotten password, and what one customer of a phone
 * leaves to the next. The tests start signed out, with a store already chosen, and fill in the
 * real forms. Codes and links come from the last mail that the server recorded, so a mail has to
 * be requested before it is read. Faults and intercepted routes make requests fail, arrive late or
 * lose their answer. The outcome is then checked on the page, in the browser's storage and
 * history, and in the server's records.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillWholeCart } from './carts.ts';
import { expect, test, type StoreServer } from './fixture.ts';

const ANA = '52998224725';
const JOAO = '11144477735';
/**
 * Seven letters, just above the minimum of six that the form demands.
 */
const NEW_PASSWORD = 'novinha';

/**
 * Clicks the first match in document order, so a name that fits several buttons raises no error.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
/** The first match: while the keyboard opens, Ionic shows a copy of the field. */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true }).first();
const openTab = (page: Page, name: string) =>
  page.locator('ion-segment-button').filter({ hasText: name, visible: true }).click();

/**
 * Closes the message that contains the words and waits until it is gone. It is an assertion as
 * well: the click waits for the message and fails if it doesn't come.
 */
async function dismiss(page: Page, words: string): Promise<void> {
  // Found by its text, since the next message may open at once.
  const alert = page.getByRole('alertdialog').filter({ hasText: words });
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toBeHidden();
}

/** Repeats an action while the network or the server fails, and expects the message for each failure. */
async function tryInVain(page: Page, server: StoreServer, path: string, attempt: () => Promise<void>) {
  // `words` is split off, and the rest goes to the server as the fault. The text for status 429 is
  // the one in the answer's body, so the app has to show what the server says.
  for (const { words, ...fault } of [
    // The browser itself tries again once or twice.
    { drop: 'before', times: 9, words: 'Ops. Ocorreu um erro de conexão' },
    { status: 503, words: 'tente novamente' },
    { status: 429, body: { errors: [{ detail: 'Aguarde um minuto' }] }, words: 'Aguarde um minuto' },
  ] as const) {
    await server.fault({ path, ...fault });
    await attempt();
    await dismiss(page, words);
    // Drops that were not used up would otherwise hit the next round or the caller's next request.
    await server.healFaults();
  }
}

async function buy(page: Page, name: string): Promise<void> {
  const card = page.locator('qov-product-a2').filter({ hasText: name }).first();
  await card.getByRole('button', { name: /^Comprar/ }).click();
}

/**
 * Sends the form with Enter and returns without waiting for the result. Callers have to check the
 * URL or the message themselves, which lets them use it for a refused password too.
 */
async function signIn(page: Page, number: string, password = DEMO_PASSWORD): Promise<void> {
  // The page that is being left may have a password field, too.
  const box = (name: string) => page.locator('qov-market-signin').getByRole('textbox', { name }).first();
  await box('CPF ou CNPJ').fill(number);
  await box('Senha').fill(password);
  await box('Senha').press('Enter');
}

/** Signs out without a reload, so that running requests go on. */
const signOut = (page: Page) =>
  page.evaluate(() => {
    // `pushState` fires no event, so the router would not notice the new address. The `popstate`
    // event sent after it makes the app navigate.
    history.pushState(null, '', '/auth/sign-out');
    dispatchEvent(new PopStateEvent('popstate'));
  });

async function chooseStore(page: Page, name: string): Promise<void> {
  await page.getByRole('radio', { name }).click();
  await tap(page, 'Escolher');
}

/** The last mail that the server has sent for a forgotten password. */
const mail = async (server: StoreServer) => (await server.codes()).at(-1)!;

test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    // The script runs at each load of the page. Without this mark a reload would set the store
    // back to 1, even after the customer has chosen another one.
    if (sessionStorage.getItem('began')) return;
    sessionStorage.setItem('began', 'yes');
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  }),
);

test('all buttons of the sign-in are in sight on a small phone', async ({ page }) => {
  // The test doesn't scroll, and a ratio of 1 demands the whole button, so one that is cut off at
  // the lower edge fails.
  await page.setViewportSize({ width: 360, height: 560 });
  await page.goto('/auth/sign-in');
  for (const name of ['Entrar', 'Criar minha conta', 'Criar conta depois'])
    await expect(page.locator('ion-button').filter({ hasText: name })).toBeInViewport({ ratio: 1 });
});

test('a visitor signs in on the way to the checkout and takes the cart along', async ({ page, server }) => {
  await server.configure({ min_price_value: 0 });
  await page.goto('/home');
  for (const name of ['Café Torrado', 'Leite Integral']) await buy(page, name);
  // Both purchases have to reach the server before the visitor goes on, or the count after the
  // sign-in could fail for lack of an item.
  await expect.poll(() => server.records('CartItem')).toHaveLength(2);
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await tap(page, 'Finalizar Compra');

  // The customer's data come three seconds late, so the checkout must open and show the address in
  // spite of this delay.
  await server.fault({ method: 'GET', path: 'user/2', delay: 3000 });
  await signIn(page, ANA);
  await expect(page).toHaveURL('/checkout/select-shipping');
  await expect(page.getByRole('radio', { name: 'Minha casa' })).toBeVisible();
  await expect.poll(() => server.records('Cart', { user: '2' })).toHaveLength(1);
  const [cart] = await server.records('Cart', { user: '2' });
  // The items are counted by the id of the cart that now belongs to the customer, which shows that
  // they came along with it.
  expect(await server.records('CartItem', { cart: cart!.id })).toHaveLength(2);
});

test('a customer who has to sign in again while paying goes on from there', async ({ page, server }) => {
  const id = await fillWholeCart(page, server);
  const slot = async () => (await server.records('Cart', { id }))[0]!.booking_slot;
  // The slot is read before the session fails, to be compared at the end: signing in again must
  // not cost the customer the booked delivery time.
  const booked = await slot();
  await page.goto('/checkout/select-payment');
  await expect(page.getByText('Cartão reserva')).toBeVisible();
  // The server refuses the change of the cart as if the session had ended. The customer notices it
  // only on going on with the payment.
  await server.fault({ method: 'PATCH', path: 'store/cart/*', status: 401 });
  await page.getByRole('radio', { name: 'PIX' }).first().click();
  await tap(page, 'Continuar');
  await dismiss(page, 'acima do total');
  await tap(page, 'Entrar');
  await signIn(page, ANA);
  await expect(page).toHaveURL('/checkout/select-payment');
  await expect(page.getByText('Cartão reserva')).toBeVisible();
  expect(await slot()).toBe(booked);
});

test('password managers know what each field of the sign-in and of a new password is for', async ({
  page,
}) => {
  // Each enabled input becomes one string of autocomplete, type and input mode, such as "username
  // text numeric". `trim` cuts the blank that remains where no input mode is set.
  const fields = () =>
    page
      .locator('form input:not([disabled])')
      .evaluateAll((all: HTMLInputElement[]) =>
        all.map((one) => [one.autocomplete, one.type, one.inputMode].join(' ').trim()),
      );
  await page.goto('/auth/sign-in');
  await expect.poll(fields).toEqual(['username text numeric', 'current-password password']);
  await openTab(page, 'Email');
  await expect.poll(fields).toEqual(['username email email', 'current-password password']);
  // The form opens with any code in the URL. Its first field carries the user name, so that a
  // password manager can tell whose password is new.
  await page.goto('/auth/reset-password?code=any');
  await expect.poll(fields).toEqual(['username text', 'new-password password', 'new-password password']);
});

test('the sign-in says what is wrong, keeps what was typed, and then opens the shop', async ({
  page,
  server,
}) => {
  // Following this redirect would sign the customer out right after the sign-in. The test expects
  // the home page instead.
  await page.goto('/auth/sign-in?redirect=/auth/sign-out');
  // A password manager may put an e-mail address into the field for the CPF.
  await field(page, 'CPF ou CNPJ').fill('ana@example.org ');
  // The form has changed from the CPF to the e-mail field, and the blank at the end is gone.
  await expect(field(page, 'Email')).toHaveValue('ana@example.org');
  await field(page, 'Senha').fill('errada');
  // A wrong password can't be recognised in the browser, so the button stays enabled. An address
  // like "ana@" can, and disables it.
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeEnabled();
  await field(page, 'Email').fill('ana@');
  await field(page, 'Email').blur();
  await expect(page.getByRole('alert').filter({ hasText: 'Email inválido' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeDisabled();
  await field(page, 'Email').fill('ana@example.org');
  await tap(page, 'Entrar');
  // Not `dismiss`, since that waits until the message is gone, and the next tap is meant to follow
  // at once.
  await tap(page, 'OK');
  // A tap right after the message has closed is not dropped as a second tap.
  await tap(page, 'Entrar');
  await dismiss(page, 'Email e senha inválidos!');

  await field(page, 'Senha').fill(DEMO_PASSWORD);
  await tryInVain(page, server, 'token', () => tap(page, 'Entrar'));
  // Three failed attempts must not empty the form: the next tap sends it without typing anything
  // again.
  await expect(field(page, 'Email')).toHaveValue('ana@example.org');
  await tap(page, 'Entrar');
  await expect(page).toHaveURL('/home');
  await expect(page.getByText('PERFIL')).toBeVisible();

  // A customer who is signed in already is sent on to the home page and doesn't see the form.
  await page.goto('/auth/sign-in');
  await expect(page).toHaveURL('/home');
});

test('a forgotten password is replaced with the code from the mail', async ({ page, server }) => {
  await page.goto('/auth/sign-in');
  await page.getByRole('link', { name: 'Esqueci minha senha' }).click();
  // Limited to this page's element, since the sign-in page that was just left has a field of the
  // same name.
  const number = page.locator('qov-market-forget-password').getByRole('textbox', { name: 'CPF ou CNPJ' });
  await number.fill(ANA);
  // Typed as 52998224725, shown with the usual punctuation of a CPF.
  await expect(number).toHaveValue('529.982.247-25');
  await tryInVain(page, server, 'user/forget-password', () => number.press('Enter'));
  await number.press('Enter');
  await dismiss(page, 'Se uma conta existir');

  const code = field(page, 'Código');
  await expect(code).toBeFocused();
  await page.keyboard.type('errado');
  await expect(code).toHaveValue('ERRADO');
  await page.keyboard.press('Enter');
  await dismiss(page, 'Código Inválido');
  await expect(code).toHaveValue('');
  // With the one sent by Enter above, these make five wrong codes. The rounds 0 to 2 are still
  // told that the code is wrong, and round 3, the fifth code, that a new one is needed.
  for (let tries = 0; tries < 4; tries++) {
    await code.fill('ERRADO');
    await tap(page, 'Validar Código');
    await dismiss(page, tries < 3 ? 'Código Inválido' : 'Peça um novo código');
  }
  await tap(page, 'Enviar novamente');
  await dismiss(page, 'Código enviado novamente');
  // The phone may drop the page while the customer reads the mail.
  await page.reload();
  // Blanks around the code and small letters have to be accepted, as they may come from copying or
  // from the phone's keyboard.
  await code.fill(` ${(await mail(server)).code.toLowerCase()} `);
  await tryInVain(page, server, 'user/validate_code', () => tap(page, 'Validar Código'));
  // The second click must not send the code again or bring up a message: the next step has to open
  // with the focus in its first field.
  await page.getByRole('button', { name: 'Validar Código' }).dblclick();

  await expect(field(page, 'Nova senha')).toBeFocused();
  await page.keyboard.type('curta');
  // Both entries have five letters and differ. The length is reported first, and the difference
  // once the first password is long enough.
  await field(page, 'Confirme a senha').fill('curto');
  await expect(page.getByText('Senha deve ter pelo menos 6 caracteres')).toBeVisible();
  await field(page, 'Nova senha').fill(NEW_PASSWORD);
  await expect(page.getByText('Senhas não estão iguais.')).toBeVisible();
  await field(page, 'Confirme a senha').fill(NEW_PASSWORD);
  await tryInVain(page, server, 'user/reset-password', () => tap(page, 'Salvar nova senha'));
  // A refusal when saving leads back to the step for the code, and afterwards both passwords have
  // to be entered again.
  await server.fault({ method: 'POST', path: 'user/reset-password', status: 400 });
  await tap(page, 'Salvar nova senha');
  await dismiss(page, 'Código Inválido');
  await expect(code).toBeFocused();
  await page.keyboard.type((await mail(server)).code);
  await page.keyboard.press('Enter');
  for (const name of ['Nova senha', 'Confirme a senha']) await field(page, name).fill(NEW_PASSWORD);
  await tap(page, 'Salvar nova senha');
  await dismiss(page, 'Senha Alterada');

  await expect(page).toHaveURL('/auth/sign-in');
  await signIn(page, ANA);
  // `signIn` uses the demo password unless told otherwise, so this first attempt shows that the
  // old password no longer works.
  await dismiss(page, 'CPF/CNPJ e senha inválidos!');
  await signIn(page, ANA, NEW_PASSWORD);
  await expect(page).toHaveURL('/home');
});

test('a forgotten password is replaced by way of the link from the mail, which works once', async ({
  page,
  server,
}) => {
  await server.forgetPassword('ana@example.org');
  // Only path and query are taken from the link, so the page opens on the address that the tests
  // use, whatever host the mail names.
  const { pathname, search } = new URL((await mail(server)).link);
  const change = async (password = NEW_PASSWORD) => {
    await field(page, 'Senha').fill(password);
    await field(page, 'Confirmar Senha').fill(password);
    await field(page, 'Confirmar Senha').press('Enter');
  };
  await page.goto(pathname + search);
  // `change` is called without an argument here, so it fills in the default password anew for each
  // failure. After the last one, Enter alone is enough, since the fields have kept their text.
  await tryInVain(page, server, 'user/reset-password', change);
  await field(page, 'Confirmar Senha').press('Enter');
  await dismiss(page, 'Senha Alterada');
  await field(page, 'CPF ou CNPJ').fill(ANA);
  // The delayed redirect after the new password must not interrupt the typing.
  await page.waitForTimeout(2500);
  await signIn(page, ANA, NEW_PASSWORD);
  await expect(page).toHaveURL('/home');
  // The whole storage is searched as one string, so the password is found under whatever key it
  // might lie.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(NEW_PASSWORD);

  await page.goto('/auth/sign-out');
  await expect(page).toHaveURL('/welcome');
  // The link has been used for a new password before, so it is refused now and the customer is led
  // to ask for another mail.
  await page.goto(pathname + search);
  await change('outra-senha');
  await dismiss(page, 'O link não é mais válido');
  await expect(page).toHaveURL('/auth/forget-password');
  // A customer who comes back to this page may enter the number of another account.
  const forgotten = page.locator('qov-market-forget-password');
  const number = forgotten.getByRole('textbox', { name: 'CPF ou CNPJ' }).first();
  const toSignIn = page.getByRole('link', { name: 'Lembrei minha senha' });
  const toForgotten = page.getByRole('link', { name: 'Esqueci minha senha' });
  await number.fill(JOAO);
  await forgotten.getByRole('button', { name: 'Redefinir Senha' }).click();
  await dismiss(page, 'Se uma conta existir');
  await toSignIn.click();
  await toForgotten.click();
  // The number typed before must not come back with the page, or the next mail could be requested
  // for the wrong account.
  await expect(number).toHaveValue('');
  await page.goBack();
  await expect(toForgotten).toBeVisible();
  // The page for the new password needs the code of the link, which the history doesn't keep.
  await page.goBack();
  await expect(page).toHaveURL(/home|welcome/);
  await page.goto('/auth/reset-password');
  await expect(page).toHaveURL(/home|welcome/);
});

test('the next customer of a phone sees nothing of the former one, and is asked for a store', async ({
  page,
  server,
}) => {
  await page.goto('/auth/sign-in');
  await signIn(page, ANA);
  await buy(page, 'Café Torrado');
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
  // Traces in both kinds of storage, as a search and a half-filled form would leave them. The
  // sign-out has to remove them.
  await page.evaluate(() => {
    localStorage.setItem('historySearch', 'vinho');
    sessionStorage.setItem('form 1', 'vinho');
  });

  // Ana signs out while this request is still running.
  await server.fault({ method: 'POST', path: 'store/cart-item', delay: 3000 });
  await buy(page, 'Leite Integral');
  // The sign-out must fall between the arrival of the request and its answer, so the test waits
  // until the server has logged it.
  await expect.poll(() => server.requests('POST', 'store/cart-item')).toHaveLength(2);
  await signOut(page);
  await expect(page).toHaveURL('/welcome');
  await expect(page.locator('theme-corvana')).toHaveCount(0);
  // Signing out has to end the session on the server too, not just forget it on the phone.
  const ended = async () => (await server.records('User', { id: '2' }))[0]!.ended_sessions;
  await expect.poll(ended).toHaveLength(1);
  await chooseStore(page, 'Loja Beira-Mar');
  await page.getByRole('button', { name: 'Já tenho conta' }).click();
  // This gives the delayed answer time to arrive. If the app still handled it, Ana's cart would be
  // written back to the storage and found below.
  await page.waitForTimeout(3000);
  const stored = await page.evaluate(() => ({ ...localStorage }));
  // Store 3 was chosen after the sign-out, and the introduction need not be seen twice. These two
  // belong to the phone and not to Ana, so they stay.
  expect(stored).toMatchObject({ warehouse_id: '3', onboarding: 'done' });
  expect(Object.keys(stored)).not.toContain('historySearch');
  expect(Object.keys(stored)).not.toContain('_shoppingCart');
  expect(await page.evaluate(() => sessionStorage.length)).toBe(0);

  await server.change('User', '3', { default_shipping_address: '102' });
  await signIn(page, JOAO);
  await expect(page.getByRole('button', { name: 'Loja Beira-Mar' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'Ver carrinho' })).toHaveCount(0);
  // Going back shows nothing of Ana's, and passes her sign-out page, which must not sign out João.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
  await page.goForward();
  await expect(page).toHaveURL('/home');
  // The token is still there, so passing the old page has not ended João's session.
  expect(await page.evaluate(() => localStorage.getItem('auth_app_token'))).toBeTruthy();
});

test('an order whose answer was lost is shown to its customer at the next sign-in, and to nobody else', async ({
  page,
  server,
}) => {
  await fillWholeCart(page, server);
  await server.change('User', '3', { default_shipping_address: '102' });
  await page.goto('/checkout/review-order');
  // `fetch` lets the server complete the order, while `abort` hides the answer from the app. The
  // question by token has to be blocked in between, because the app may ask it as soon as it sees
  // the failure.
  await page.route(/complete_order/, async (route) => {
    await route.fetch();
    await page.route(/by_token/, (question) => question.abort());
    await route.abort();
  });
  await tap(page, 'Finalizar Compra');
  await expect(page.getByText('A loja ainda não confirmou seu pedido')).toBeVisible();
  await signOut(page);
  await expect(page).toHaveURL('/welcome');
  // From here on the app can learn what became of the order, so only its own care keeps the result
  // from João.
  await page.unrouteAll();

  await page.getByRole('button', { name: 'Já tenho conta' }).click();
  await signIn(page, JOAO);
  await chooseStore(page, 'Loja Beira-Mar');
  await buy(page, 'Café Torrado');
  await expect(page.getByRole('link', { name: 'Ver carrinho' })).toBeVisible();
  // João is signed in, has bought something and is still on the home page: Ana's order has not
  // been opened for him.
  await expect(page).toHaveURL('/home');

  await signOut(page);
  await chooseStore(page, 'Loja Beira-Mar');
  await page.getByRole('button', { name: 'Já tenho conta' }).click();
  await signIn(page, ANA);
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
});

test('who signs in or out in one tab does so in the others', async ({ page }) => {
  // The init script was added to `page` alone, but both tabs belong to one context and share
  // `localStorage`.
  const other = await page.context().newPage();
  await Promise.all([page.goto('/auth/sign-in?redirect=/cdash/account-info'), other.goto('/auth/sign-in')]);
  await expect(field(page, 'CPF ou CNPJ')).toBeVisible();
  await signIn(other, ANA);
  await expect(other).toHaveURL('/home');
  // The first tab notices the sign-in without any input and goes to its own redirect, not to the
  // page that the other tab has opened.
  await expect(page).toHaveURL('/cdash/account-info');
  await expect(page.getByText('Ana Clara Silva')).toBeVisible();

  await signOut(other);
  // After the sign-out in `other`, the app in `page` reloads, too.
  await page.waitForURL(/welcome|sign-in/);
  await expect(page.getByText('Ana Clara Silva')).toHaveCount(0);
});

test('who replaces a password on the phone of another customer signs in, and finds nothing of theirs', async ({
  page,
  server,
}) => {
  await page.goto('/auth/sign-in');
  await signIn(page, ANA);
  await buy(page, 'Café Torrado');
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
  await page.evaluate(() => localStorage.setItem('historySearch', 'vinho'));

  await server.change('User', '3', { default_shipping_address: '102' });
  // The mail is for João, while Ana is still signed in on this phone.
  await server.forgetPassword('joao@example.org');
  const { pathname, search } = new URL((await mail(server)).link);
  await page.goto(pathname + search);
  await field(page, 'Senha').fill(NEW_PASSWORD);
  await field(page, 'Confirmar Senha').fill(NEW_PASSWORD);
  await field(page, 'Confirmar Senha').press('Enter');
  await dismiss(page, 'Senha Alterada');
  // The form has to appear here: saving the password must have ended Ana's session, and it doesn't
  // sign João in by itself.
  await signIn(page, JOAO, NEW_PASSWORD);
  await expect(page).toHaveURL('/home');
  await expect(page.getByText('PERFIL')).toBeVisible();
  await expect(page.getByRole('link', { name: 'Ver carrinho' })).toHaveCount(0);
  expect(await page.evaluate(() => localStorage.getItem('historySearch'))).toBeNull();
});

// Declares two tests, one for each way. Both end with the same checks of the history and of the
// password that counts.
for (const way of ['code', 'link'] as const)
  test(`a new password by ${way} whose answer was lost opens the shop`, async ({ page, server }) => {
    if (way === 'link') {
      await server.forgetPassword('ana@example.org');
      const { pathname, search } = new URL((await mail(server)).link);
      await page.goto(pathname + search);
      for (const name of ['Senha', 'Confirmar Senha']) await field(page, name).fill(NEW_PASSWORD);
    } else {
      await page.goto('/auth/forget-password');
      await field(page, 'CPF ou CNPJ').fill(ANA);
      await tap(page, 'Redefinir Senha');
      await dismiss(page, 'Se uma conta existir');
      await field(page, 'Código').fill((await mail(server)).code);
      await tap(page, 'Validar Código');
      for (const name of ['Nova senha', 'Confirme a senha']) await field(page, name).fill(NEW_PASSWORD);
    }
    // The button has a different label on each of the two pages, and the pattern fits both.
    const send = () => tap(page, /Salvar nova senha|Redefinir senha/);
    if (way === 'link') {
      // With "after" the server stores the password and only the answer is lost. So many drops
      // leave the app's own repeated attempts without an answer as well.
      await server.fault({ path: 'user/reset-password', drop: 'after', times: 99 });
      await send();
      await dismiss(page, 'Ops. Ocorreu um erro de conexão');
      await server.healFaults();
      // The customer believes that the first password was not stored, and chooses another one.
      for (const name of ['Senha', 'Confirmar Senha']) await field(page, name).fill('outra-senha');
      await send();
      // The first attempt has used up the link, so the second password is refused, and the message
      // hints that the first may have been stored.
      await dismiss(page, 'Sua senha pode já ter sido alterada');
    } else {
      // Only one answer is lost here, and the customer is still told of the success, without
      // sending the form again.
      await server.fault({ path: 'user/reset-password', drop: 'after' });
      await send();
      await dismiss(page, 'Senha Alterada');
    }
    await expect(page).toHaveURL('/auth/sign-in');
    await page.goBack();
    // The blank page is where the tab began, so no form for the password or the code is met on the
    // way back.
    await expect(page).toHaveURL('about:blank');
    await page.goForward();
    // In both cases the password that was sent first counts, also after "outra-senha" was tried by
    // way of the link.
    await signIn(page, ANA, NEW_PASSWORD);
    await expect(page).toHaveURL('/home');
  });
