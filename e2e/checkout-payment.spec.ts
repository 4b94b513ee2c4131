/*
 * Drives the payment step of the checkout in a browser and compares what the customer sees with
 * the cart record that the store server holds afterwards. A table of cases runs through one shared
 * path: fill a cart on the server, open the step, pay, reach the review, read the cart back. The
 * later tests cover what a plain choice leaves out, such as a change from another phone, a failing
 * request, the keyboard, security codes and new cards. Faults and the fake script are set up
 * before the page that meets them opens, and the search for secrets comes last, when the requests
 * have been made.
 */
import type { Page } from '@playwright/test';
import { fillCart, fillWholeCart, PICKUP } from './carts.ts';
import { expect, test, type StoreServer } from './fixture.ts';

const STEP = '/checkout/select-payment';

const goOn = (page: Page) => page.getByRole('button', { name: 'Continuar' }).click();
const tab = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();
const pick = (page: Page, name: string) => page.locator('.choice', { hasText: name }).click();
const agree = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();

// What is left after the four named fields goes to fillCart as the wishes for the cart: { packs:
// 11 } for the bank slip, { shipping_method: PICKUP } for the counter, and an empty object for
// PIX.
for (const { name, method, choice, pay, ...cart } of [
  {
    name: 'a saved card confirmed lately, without the keyboard',
    method: '2',
    choice: {
      hold_extra: 20,
      creditCard_id: '1',
      creditCardAlias: 'Cartão do dia a dia',
      creditCardLast4: '4242',
      creditCardBrand: 'visa',
    },
    pay: async (page: Page) => {
      await pick(page, 'Cartão do dia a dia');
      await goOn(page);
      // The cart comes to 66.60, and the 20.00 of hold_extra make 86.60. The pattern has \s after
      // R$ because the Brazilian currency format puts a no-break space there.
      await expect(page.getByRole('alertdialog')).toContainText(
        /Faremos uma cobrança em seu cartão no valor de R\$\s86,60 \(R\$\s20,00 acima do total\)/,
      );
      await agree(page);
    },
  },
  {
    name: 'PIX',
    method: '1',
    choice: { hold_extra: 20 },
    pay: async (page: Page) => {
      await pick(page, 'PIX');
      await expect(page.getByText('Você recebe o código por e-mail.')).toBeVisible();
      await goOn(page);
      await agree(page);
    },
  },
  {
    name: 'a bank slip for a large purchase',
    packs: 11,
    method: '6',
    choice: { hold_extra: 21.78 },
    pay: async (page: Page) => {
      await pick(page, 'Boleto');
      await goOn(page);
      // Here the extra is a share of the total: 10% of 217.80 is 21.78, which gives 239.58.
      await expect(page.getByRole('alertdialog')).toContainText(
        /Faremos uma cobrança no valor de R\$\s239,58 \(10% acima do total\)/,
      );
      await agree(page);
    },
  },
  {
    name: 'cash, with change for a larger note',
    method: '3',
    choice: { change: 100 },
    pay: async (page: Page) => {
      // The options of another tab can be reached with the keyboard, too.
      await page.getByRole('tab', { name: 'Na Entrega' }).press('Enter');
      const cash = page.getByRole('radio', { name: 'Dinheiro' });
      // A key press goes to whatever has the focus and does not wait, so the test first waits
      // until Tab can reach the option.
      await expect(cash).toHaveAttribute('tabindex', '0');
      await page.keyboard.press('Tab');
      await expect(cash).toBeFocused();
      await page.keyboard.press('Space');
      await page.getByRole('textbox', { name: 'Troco para quanto?' }).click();
      // The field reads digits as cents: 1000 is 10.00, less than the total, and is refused. The
      // text stays in the field, so the single 0 typed below makes 10000, which is saved as a
      // change of 100.
      await page.keyboard.type('1000');
      await goOn(page);
      await expect(page.getByRole('alertdialog')).toContainText('não pode ser menor que o total');
      await agree(page);
      await page.getByRole('textbox', { name: 'Troco para quanto?' }).click();
      await page.keyboard.type('0');
      await goOn(page);
    },
  },
  {
    name: 'a card at the door',
    method: '4',
    choice: { cc_brand: 'Elo' },
    pay: async (page: Page) => {
      await tab(page, 'Na Entrega');
      await pick(page, 'Cartão na entrega');
      await page.getByRole('button', { name: 'Confirmar' }).click();
      await expect(page.getByText('(Visa)')).toBeVisible();
      // Another tap corrects the brand.
      await pick(page, 'Cartão na entrega');
      await page.getByRole('button', { name: 'Elo' }).click();
      // The first pass confirms Elo. The second confirms without touching the wheel, which
      // therefore has to open at Elo and not at Visa again. The third cancels and must not lose
      // the brand. Each pass ends by opening the question anew, so one more confirmation is needed
      // after the loop.
      for (const end of ['Confirmar', 'Confirmar', 'Cancelar']) {
        await page.getByRole('button', { name: end }).click();
        await expect(page.getByText('(Elo)')).toBeVisible();
        await pick(page, 'Cartão na entrega');
      }
      await page.getByRole('button', { name: 'Confirmar' }).click();
      await expect(page.locator('qov-option-wheel')).toHaveCount(0);
      // Opening another tab does not change the chosen payment.
      await tab(page, 'Pelo App');
      await goOn(page);
    },
  },
  {
    name: 'a card at the counter',
    shipping_method: PICKUP,
    method: '5',
    choice: { cc_brand: 'Visa' },
    pay: async (page: Page) => {
      await tab(page, 'Na Retirada');
      await expect(page.getByText('Cartão na entrega')).toHaveCount(0);
      await pick(page, 'Cartão no balcão');
      await page.getByRole('button', { name: 'Confirmar' }).click();
      await goOn(page);
    },
  },
]) {
  test(`a customer can pay with ${name}`, async ({ page, server }) => {
    const id = await fillCart(page, server, cart);
    await page.goto(STEP);
    await pay(page);
    // The record is compared once, without a retry, so the test waits for the review before it
    // asks for it.
    await expect(page).toHaveURL('/checkout/review-order');
    const [saved] = await server.records('Cart', { id });
    expect(saved).toMatchObject({ payment_method: method, payment_method_extra_data: choice });
  });
}

test('a payment is saved as it was submitted, although another phone changes it meanwhile', async ({
  page,
  server,
}) => {
  const id = await fillWholeCart(page, server);
  await page.goto('/checkout/review-order');
  await page.getByRole('button', { name: 'Alterar pagamento' }).click();
  await pick(page, 'PIX');
  await goOn(page);
  // PIX is submitted but not yet confirmed. The change from the other phone has to arrive in this
  // gap.
  await expect(page.getByRole('alertdialog')).toContainText('Faremos uma cobrança');
  const card = { payment_method: '4', payment_method_extra_data: { cc_brand: 'Elo' } };
  await server.change('Cart', id, { ...card, updated: new Date().toISOString() });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  const step = page.locator('qov-select-payment');
  // The brand stands on a tab that is not open, so it is attached but need not be visible. Waiting
  // for it proves that the change has reached the step before the question is answered; otherwise
  // the test could pass because the news came late.
  await expect(step.getByText('(Elo)')).toBeAttached();
  await agree(page);
  await expect(step).toHaveCount(0);
  const [saved] = await server.records('Cart', { id });
  expect(saved).toMatchObject({ payment_method: '1', payment_method_extra_data: { hold_extra: 20 } });
});

test('the ways to pay are there although the record of the customer does not load', async ({
  page,
  server,
}) => {
  await fillCart(page, server);
  await server.fault({ path: 'user/2', status: 503, times: 99 });
  await page.goto(STEP);
  await expect(page.getByRole('radio', { name: 'Cartão do dia a dia' })).toBeVisible();
});

test('the arrow keys pass what a way to pay asks; it is asked before the next step', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server);
  await page.goto(STEP);
  const option = (name: string) => page.getByRole('radio', { name });
  // The arrow moves on to the next card, which shows its code field. The second arrow must still
  // reach PIX, so the field may not take the focus here, as it does after a tap.
  await option('Cartão do dia a dia').press('ArrowDown');
  await expect(page.getByRole('textbox', { name: 'Código de segurança' })).toBeVisible();
  await page.keyboard.press('ArrowDown');
  await expect(option('PIX')).toBeChecked();
  await page.getByRole('tab', { name: 'Na Entrega' }).press('Enter');
  await option('Dinheiro').press('ArrowDown');
  await expect(option('Cartão na entrega')).toBeChecked();
  // No brand was asked for while the arrows passed. The question comes now, and confirming it
  // untouched gives Visa.
  await goOn(page);
  await page.getByRole('button', { name: 'Confirmar' }).press('Enter');
  await expect(page).toHaveURL('/checkout/review-order');
  expect((await server.records('Cart', { id }))[0]).toMatchObject({
    payment_method_extra_data: { cc_brand: 'Visa' },
  });
});

test.describe('with transitions', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('a card pays only with its code, which the server alone gets to know', async ({ page, server }) => {
    const id = await fillCart(page, server);
    await page.goto(STEP);
    await pick(page, 'Cartão reserva');
    const code = page.getByRole('textbox', { name: 'Código de segurança' });
    await expect(code).toBeFocused();
    // A lost connection must not cost the customer the code: once it is back, the test goes on
    // without typing, and the answer about an invalid code shows that 000 was still there.
    await page.context().setOffline(true);
    await page.keyboard.type('000');
    await page.keyboard.press('Enter');
    await expect(page.getByRole('alertdialog')).toContainText('erro de conexão');
    await page.context().setOffline(false);
    await agree(page);
    await goOn(page);
    await expect(page.getByRole('alertdialog')).toContainText('Código de segurança inválido.');
    await agree(page);
    // A refused code is cleared, unlike one that failed to reach the server. With the field empty,
    // going on opens a question that has a field of its own.
    await expect(code).toHaveValue('');

    await goOn(page);
    const question = page.getByRole('alertdialog', { name: 'Código de segurança obrigatório' });
    await expect(question.getByRole('textbox')).toBeFocused();
    // The question is still moving in when the first digits come.
    await page.keyboard.type('739', { delay: 200 });
    await page.keyboard.press('Enter');
    await agree(page);
    await expect(page).toHaveURL('/checkout/review-order');
    expect((await server.records('Cart', { id }))[0]).toMatchObject({ payment_method: '2' });
    await expectKeptNowhere(page, server, ['739'], 'store/credit-card/ccv_check');
  });
});

test('a new card pays at once; a refused one is corrected first', async ({ page, server }) => {
  const id = await fillCart(page, server);
  // Has to come before goto, so that the answers for the site key and the script are ready when
  // the page asks.
  await askForProof(page, server);
  await page.goto(STEP);
  await page.getByRole('button', { name: 'Adicionar Novo Cartão' }).click();
  const form = page.locator('market-payment-form');
  const add = form.getByRole('button', { name: 'Adicionar Cartão' });
  // Ionic shows a disabled copy of a field while it scrolls to it.
  const number = form.getByRole('textbox', { name: 'Número do cartão', disabled: false });
  await number.click();
  // Enter moves to the next field, so the texts follow the order of the form: number, expiry (0849
  // is 08/2049), name, security code.
  for (const text of ['4929101112131415', '0849', 'ANA C SILVA', '739']) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
  await form.getByRole('button', { name: 'Não sou um robô' }).click();
  await expect(form.getByText('Escolha o endereço de cobrança')).toBeVisible();
  await form.locator('.choice', { hasText: 'Trabalho' }).click();
  await add.click();
  await expect(page.getByRole('alertdialog')).toContainText('Número de cartão inválido.');
  await agree(page);

  await number.fill('4929 1011 1213 1418');
  // A proof serves for one attempt. After the refusal the button stays locked until a second proof
  // is given, although the form is filled in.
  await expect(add).toBeDisabled();
  await form.getByRole('button', { name: 'Não sou um robô' }).click();
  await expect(add).toBeEnabled();
  await number.press('Enter');
  await expect(form).toHaveCount(0);
  await expect(page.getByRole('radio', { name: 'ANA C SILVA' })).toBeChecked();
  await goOn(page);
  await agree(page);
  await expect(page).toHaveURL('/checkout/review-order');

  const [saved] = await server.records('Cart', { id });
  expect(saved).toMatchObject({
    billing_address: '121',
    payment_method_extra_data: { creditCardLast4: '1418' },
  });
  const sent = (await server.requests('POST', 'store/credit-card')).map(({ body }) => body);
  // Arrays have to match in length, so exactly two attempts were sent, each with its own proof.
  // The typed 49 went out as the year 2049.
  expect(sent).toMatchObject([
    { data: { attributes: { recaptcha: 'proof 1' } } },
    { data: { attributes: { recaptcha: 'proof 2', cc_exp_month: '08', cc_exp_year: 2049 } } },
  ]);
  await expectKeptNowhere(page, server, ['4929', '739'], 'store/credit-card');
});

/** Makes the shop require a reCAPTCHA for new cards, with a fake of its script. */
async function askForProof(page: Page, server: StoreServer): Promise<void> {
  const body = { data: { site_key: 'key' } };
  await server.fault({ path: 'google-recaptcha/site-key', status: 200, body });
  // The fake puts a button where the widget would be. Each click hands over a new numbered proof,
  // by which the requests can be told apart. Its reset does nothing, so dropping a used proof is
  // up to the page.
  await page.route('https://www.google.com/recaptcha/**', (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `let proofs = 0;
        window.grecaptcha = {
          ready: (act) => act(),
          render: (place, { callback }) => {
            place.innerHTML = '<button type="button">Não sou um robô</button>';
            place.firstChild.onclick = () => callback('proof ' + ++proofs);
            return 0;
          },
          reset: () => {},
        };`,
    }),
  );
}

test('a saved card is changed and deleted by its owner alone', async ({ page, server }) => {
  await fillCart(page, server);
  await page.goto('/cdash/payment-book/1');
  await page.getByRole('textbox', { name: 'Apelido' }).fill('Visa da casa');
  await page.locator('.choice', { hasText: 'Trabalho' }).click();
  await page.getByRole('button', { name: 'Editar Cartão' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('salvo com sucesso');
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(page).toHaveURL('/cdash/payment-book');
  const [card] = await server.records('CreditCard', { id: '1' });
  expect(card).toMatchObject({ alias: 'Visa da casa', billing_address: '121', cc_last_digits: '4242' });

  await page.goto('/cdash/payment-book/2');
  await page.getByRole('button', { name: 'Excluir Cartão' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page).toHaveURL('/cdash/payment-book');
  expect(await server.records('CreditCard', { id: '2' })).toEqual([]);

  // Card 3 is not among the cards of this customer, and its page has to say so.
  await page.goto('/cdash/payment-book/3');
  await expect(page.getByRole('main').getByText('Este cartão não está mais entre os seus')).toBeVisible();
});

/** Expects that the secrets were sent to this one URL, and are stored neither on the phone nor in the cart. */
async function expectKeptNowhere(page: Page, server: StoreServer, secrets: string[], except: string) {
  // Gives the secrets found in the JSON text of a thing; an empty list means that it holds none.
  // Searching the text also finds a secret deep inside a body or within a longer string.
  const holds = (thing: unknown) => secrets.filter((secret) => JSON.stringify(thing).includes(secret));
  const sent = (await server.requests()).map(({ path, body, query }) => ({ path, body, query }));
  // Proves first that the search finds a secret where it must be. Without this, an empty log of
  // requests would pass the next check.
  expect(sent.filter((one) => holds(one).length).map(({ path }) => path)).toContain(except);
  expect(sent.filter((one) => one.path !== except && holds(one).length)).toEqual([]);
  // Runs in the page, where these stores live. The spreads turn the storages into plain objects
  // that can be handed back to the test. HttpOnly cookies do not appear in document.cookie.
  const kept = await page.evaluate(() => [
    { ...localStorage },
    { ...sessionStorage },
    document.cookie,
    history.state,
  ]);
  expect(holds(kept)).toEqual([]);
}
