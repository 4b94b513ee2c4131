/*
 * Ends a customer's sign-in at different moments of shopping and checks that they can sign in
 * again and go on where they were, with nothing lost, and nothing shown to another customer. The
 * session ends in one of three ways: `endSession` switches the account off, a fault answers chosen
 * requests with 401, or the token or the clock makes the sign-in expire. The usual order is to
 * load the page, end the session, act, answer the question and sign in. Ending it before the page
 * has settled would let a background request raise the question too early.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';

const goOn = (page: Page) => tap(page, 'Continuar');
/**
 * Found by its title, because the app shows other alert dialogs as well.
 */
const question = (page: Page) => page.getByRole('alertdialog', { name: 'Sua sessão terminou' });

/** Makes the server refuse Ana's token, until `signInAgain` allows a new one. */
async function endSession(server: StoreServer): Promise<void> {
  await server.change('User', '2', { is_active: false });
}

/**
 * The account has to be active again before the form is sent. The page must already show the
 * sign-in form.
 */
async function signInAgain(page: Page, server: StoreServer): Promise<void> {
  await server.change('User', '2', { is_active: true });
  await signIn(page, '52998224725');
}

async function signIn(page: Page, username: string): Promise<void> {
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill(username);
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
}

// `decide` runs twice in each test: first it meets the ended session, then, after the new sign-in,
// it has to lead to `next`.
for (const { step, decide, next } of [
  { step: 'select-shipping', decide: goOn, next: '/checkout/booking' },
  { step: 'booking', decide: goOn, next: '/checkout/select-payment' },
  {
    step: 'select-payment',
    decide: async (page: Page) => {
      await page.getByRole('radio', { name: 'PIX' }).click();
      await goOn(page);
      await tap(page, 'OK');
    },
    next: '/checkout/review-order',
  },
  { step: 'review-order', decide: (page: Page) => tap(page, 'Finalizar Compra'), next: /order-success/ },
]) {
  test(`whoever has to sign in again at /checkout/${step} goes on there`, async ({ page, server }) => {
    const id = await fillWholeCart(page, server);
    // Remembers the booked time and the payment, to compare them after the sign-in.
    const [before] = await server.records('Cart', { id });
    await page.goto(`/checkout/${step}`);
    await expect(page.getByRole('button', { name: /Continuar|Finalizar/ })).toBeVisible();
    // The page may still load data for the next step. Refused, that request would end the session too early.
    await page.waitForLoadState('networkidle');
    await endSession(server);
    await decide(page);
    await question(page).getByRole('button', { name: 'Entrar' }).click();
    // The question has to be gone before the form is filled in.
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await signInAgain(page, server);
    await expect(page).toHaveURL(`/checkout/${step}`);
    const { booking_slot, payment_method } = before!;
    // Compared before `decide` runs again, since that may itself change the cart. Neither the
    // refused step nor the sign-in may have altered these two values.
    expect(await server.records('Cart', { id })).toMatchObject([{ booking_slot, payment_method }]);
    await decide(page);
    await expect(page).toHaveURL(next);
  });
}

// `goOn` is renamed to `proceed` because a variable named `goOn` could not take the outer `goOn`
// as its default. `own` lists the choices that the second customer should find selected; an empty
// list means none.
for (const { path, pick, goOn: proceed = goOn, own } of [
  {
    path: '/checkout/select-shipping',
    pick: async (page: Page) => {
      await page.getByRole('tab', { name: 'Retirada' }).press('Enter');
      await page.getByRole('radio', { name: /^Retirada/ }).click();
    },
    own: [/^Entrega agendada/],
  },
  {
    path: '/checkout/booking',
    pick: (page: Page) => page.getByRole('radio', { disabled: false }).last().click(),
    own: [],
  },
  {
    path: '/checkout/select-payment',
    pick: async (page: Page) => {
      await tap(page, 'Adicionar Novo Cartão');
      await page.getByRole('textbox', { name: 'Número do cartão', disabled: false }).click();
      // Only the first field is clicked. Enter ends each entry and moves on, so the order of the
      // texts has to be that of the fields.
      for (const text of ['4929101112131418', '0849', 'ANA C SILVA', '739']) {
        await page.keyboard.type(text);
        await page.keyboard.press('Enter');
      }
      await page.getByRole('radio', { name: /Trabalho/ }).click();
      await tap(page, 'Adicionar Cartão');
      // The new card is now the selected one, and its holder's name is what the next customer must
      // not see.
      await expect(page.getByRole('radio', { name: 'ANA C SILVA' })).toBeChecked();
    },
    goOn: async (page: Page) => {
      await goOn(page);
      await tap(page, 'OK');
    },
    own: [],
  },
  {
    path: '/shopping/select-shipping-address',
    pick: (page: Page) => page.getByRole('radio', { name: /^Trabalho/ }).click(),
    own: [/Apto 102/],
  },
]) {
  test(`another customer who signs in at ${path} finds only their own choices`, async ({ page, server }) => {
    // Marina's cart, then Ana's.
    await fillCart(page, server, { user: '16', shipping_address: '116', token: 'hers' });
    await fillCart(page, server);
    await page.goto(path);
    await pick(page);
    // Her session ends with the save, and not before: the page still loads data for the next step.
    await server.fault({ method: 'PATCH', path: 'store/cart/*', status: 401 });
    await server.fault({ path: 'user/2', status: 401 });
    await proceed(page);
    await question(page).getByRole('button', { name: 'Entrar' }).click();
    await signIn(page, '57721566401');
    await expect(page).toHaveURL(path);
    // Waits for the choices to load. Without this, an empty `own` would pass at once on a page
    // that shows no options yet.
    await expect(page.getByRole('radio', { disabled: false }).first()).toBeVisible();
    // The list has to match in number and order, so one choice left over from the customer before
    // fails the test.
    await expect(page.getByRole('radio', { checked: true })).toHaveText(own);
    await expect(page.getByText('ANA C SILVA')).toHaveCount(0);
  });
}

for (const path of ['/home/cart', '/checkout/select-payment', '/staff/dashboard']) {
  test(`whoever opens ${path} after their sign-in has expired is told so, and goes on there`, async ({
    page,
    context,
    server,
  }) => {
    const id = await fillWholeCart(page, server);
    const [before] = await server.records('Cart', { id });
    // One of the paths is a staff page, which the same customer has to be able to open.
    await server.change('User', '2', { is_superuser: true });
    // Not a page of the app, which would find the expired sign-in first.
    await page.goto('/api/core_init/');
    // A token has three parts joined by dots, and the middle one holds its data in Base64. `exp`
    // counts seconds from the start of 1970, so 1 is long past.
    const expired = `.${btoa('{ "user_id": 2, "exp": 1 }')}.`;
    await page.evaluate((token) => localStorage.setItem('auth_app_token', token), expired);
    // The new tab shares the stored token, as local storage belongs to the whole browser context.
    // Its history holds nothing but the blank page it started with.
    const tab = await context.newPage();
    await tab.goto(path);
    await question(tab).getByRole('button', { name: 'Entrar' }).click();
    await signInAgain(tab, server);
    await expect(tab).toHaveURL(path);
    const { booking_slot, payment_method } = before!;
    expect(await server.records('Cart', { id })).toMatchObject([{ booking_slot, payment_method }]);
    // The timer lets `evaluate` return before the page is left, which would otherwise cut the call
    // off. One step back has to reach the blank page, so the sign-in has left no entry of its own.
    await tab.evaluate(() => setTimeout(() => history.back()));
    await expect(tab).toHaveURL('about:blank');
  });
}

test('a customer whose sign-in expires while the app is open can sign in again and order', async ({
  page,
  server,
}) => {
  await page.clock.install();
  await fillCart(page, server);
  await page.goto('/home/cart');
  const order = page.getByRole('button', { name: 'Finalizar Compra' });
  await expect(order).toBeEnabled();
  // Moves the date 400 days ahead without firing timers, so it is the tap that meets the expired
  // sign-in.
  await page.clock.setSystemTime(Date.now() + 400 * 24 * 60 * 60_000);
  await order.click();
  await question(page).getByRole('button', { name: 'Entrar' }).click();
  // Back to the present before signing in; otherwise the page would judge the new token by a date
  // 400 days later.
  await page.clock.setSystemTime(Date.now());
  await signInAgain(page, server);
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await order.click();
  await expect(page).toHaveURL('/checkout/select-shipping');
});

test('a product that was tapped as the session ended does not pass for one in the cart', async ({
  page,
  server,
}) => {
  await fillCart(page, server);
  await page.goto('/home', { waitUntil: 'networkidle' });
  const buy = (name: string) => page.getByRole('button', { name: `Comprar: ${name}` }).first();
  await expect(buy('Pão Francês')).toBeVisible();
  await endSession(server);
  // Without scrolling: what the page then loads would end the session before the second tap.
  await buy('Leite Integral').dispatchEvent('click');
  await buy('Pão Francês').dispatchEvent('click');
  await question(page).getByRole('button', { name: 'Entrar' }).click();
  await signInAgain(page, server);
  await expect(page.getByText('3 itens no carrinho')).toBeVisible();
  // The button still offers to buy, so the tap that was refused is not shown as a product in the
  // cart.
  await expect(buy('Pão Francês')).toBeVisible();
  // The list has to match in length too: the server holds one row, and neither tap has added
  // another.
  expect(await server.records('CartItem')).toMatchObject([{ product: '701' }]);
});

test('a booked time runs out also where its customer had to sign in again', async ({ page, server }) => {
  await page.clock.install();
  await fillWholeCart(page, server);
  await page.goto('/checkout/review-order');
  await expect(page.getByText('Minha casa')).toBeVisible();
  await endSession(server);
  await tap(page, 'Finalizar Compra');
  // Declines the question first, then signs in from the page itself.
  await tap(page, 'Agora não');
  await tap(page, 'Entrar');
  // "05:00" is five minutes. They pass on the sign-in form and still count: the order is there
  // after these five, and the deadline is reached after five more. A limit that began again at the
  // sign-in would not have run out by then.
  await page.clock.fastForward('05:00');
  await signInAgain(page, server);
  await expect(page.getByText('Minha casa')).toBeVisible();
  await page.clock.fastForward('05:00');
  await expect(page.getByRole('alertdialog')).toContainText('Você passou do prazo');
});

test('"back" after a new sign-in leads to the page before, not to the same one again', async ({
  page,
  server,
}) => {
  await fillCart(page, server);
  await page.goto('/cdash/account-info');
  await page.getByRole('link', { name: 'Alterar' }).click();
  // This name is never saved, which is why the old one is expected at the end.
  await page.getByRole('textbox', { name: 'Nome' }).fill('Ana Souza');
  await endSession(server);
  await tap(page, 'Salvar');
  await question(page).getByRole('button', { name: 'Entrar' }).click();
  await signInAgain(page, server);
  await expect(page).toHaveURL('/cdash/account-info/edit');
  // The form was open before the sign-in and again after it. One step back has to skip the earlier
  // visit and reach the account page.
  await page.goBack();
  await expect(page).toHaveURL('/cdash/account-info');
  await expect(page.getByText('Ana Clara Silva')).toBeVisible();
});
