import type { APIRequestContext, Page } from '@playwright/test';
import { expect, test, type StoreServer } from './fixture.ts';

const DELIVERY = '11';
const PICKUP = '13';

/** Ana is about to pay for her cart, which holds so many packs of coffee. */
async function openPayment(
  page: Page,
  server: StoreServer,
  request: APIRequestContext,
  { travels = DELIVERY, packs = 3 } = {},
): Promise<string> {
  const create = async (type: string, data: object) =>
    (await request.post(`/test/records/${type}`, { data })).json();
  const token = 'ana-cart';
  const [cart] = [
    await create('Cart', {
      user: '2',
      warehouse: '1',
      shipping_address: '102',
      shipping_method: travels,
      status: 'open',
      token,
      voucher_code: '',
      extra_data: {},
      terms: [],
    }),
  ];
  await create('CartItem', { cart: cart.id, product: '701', quantity: packs });
  await server.signIn(page, 'ana@example.org', 'mercado');
  await page.addInitScript((token) => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
    localStorage.setItem('_shoppingCart', JSON.stringify({ token }));
  }, token);
  await page.goto('/checkout/select-payment');
  return cart.id;
}

const goOn = (page: Page) => page.getByRole('button', { name: 'Continuar' }).click();
const tab = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();
const pick = (page: Page, name: string) => page.locator('.choice', { hasText: name }).click();
const agree = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();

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
      await expect(page.getByRole('alertdialog')).toContainText(
        'no valor de R$86,6 (R$20,00 acima do total)',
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
      await expect(page.getByRole('alertdialog')).toContainText('no valor de R$239,58 (10% acima do total)');
      await agree(page);
    },
  },
  {
    name: 'cash, with change for a larger note',
    method: '3',
    choice: { change: 100 },
    pay: async (page: Page) => {
      await tab(page, 'Na Entrega');
      await pick(page, 'Dinheiro');
      await page.getByRole('textbox', { name: 'Troco para quanto?' }).click();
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
    choice: { cc_brand: 'Visa' },
    pay: async (page: Page) => {
      await tab(page, 'Na Entrega');
      await pick(page, 'Cartão na entrega');
      await page.getByRole('button', { name: 'Confirmar' }).click();
      await expect(page.getByText('(Visa)')).toBeVisible();
      // Where he looks last says nothing of what he has chosen.
      await tab(page, 'Pelo App');
      await goOn(page);
    },
  },
  {
    name: 'a card at the counter',
    travels: PICKUP,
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
  test(`a customer can pay with ${name}`, async ({ page, server, request }) => {
    const id = await openPayment(page, server, request, cart);
    await pay(page);
    await expect(page).toHaveURL('/checkout/review-order');
    const [saved] = await server.records('Cart', { id });
    expect(saved).toMatchObject({ payment_method: method, payment_method_extra_data: choice });
  });
}

test('a card pays only with its code, which the server alone gets to know', async ({
  page,
  server,
  request,
}) => {
  const id = await openPayment(page, server, request);
  await pick(page, 'Cartão reserva');
  const code = page.getByRole('textbox', { name: 'Código de segurança' });
  await expect(code).toBeFocused();
  await page.keyboard.type('000');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alertdialog')).toContainText('Código de segurança inválido.');
  await agree(page);
  await expect(code).toHaveValue('');

  await goOn(page);
  const question = page.getByRole('alertdialog', { name: 'Código de segurança obrigatório' });
  await question.getByRole('textbox').fill('739');
  await page.keyboard.press('Enter');
  await agree(page);
  await expect(page).toHaveURL('/checkout/review-order');
  expect((await server.records('Cart', { id }))[0]).toMatchObject({ payment_method: '2' });
  await expectKeptNowhere(page, server, ['739'], 'store/credit-card/ccv_check');
});

test('a new card pays at once; a refused one is corrected first', async ({ page, server, request }) => {
  const id = await openPayment(page, server, request);
  await page.getByRole('button', { name: 'Adicionar Novo Cartão' }).click();
  const form = page.locator('market-payment-form');
  await form.getByRole('textbox', { name: 'Número do cartão' }).click();
  for (const text of ['4929101112131415', '0832', 'ANA C SILVA', '739']) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
  await expect(form.getByText('Escolha o endereço de cobrança')).toBeVisible();
  await form.locator('.choice', { hasText: 'Trabalho' }).click();
  await form.getByRole('button', { name: 'Adicionar Cartão' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Número de cartão inválido.');
  await agree(page);

  await form.getByRole('textbox', { name: 'Número do cartão' }).fill('4929 1011 1213 1418');
  await expect(form.getByRole('button', { name: 'Adicionar Cartão' })).toBeEnabled();
  await page.keyboard.press('Enter');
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
  await expectKeptNowhere(page, server, ['4929', '739'], 'store/credit-card');
});

/** The secrets went to the one address that needs them, and lie neither on the phone nor in the cart. */
async function expectKeptNowhere(page: Page, server: StoreServer, secrets: string[], except: string) {
  const holds = (thing: unknown) => secrets.filter((secret) => JSON.stringify(thing).includes(secret));
  const sent = (await server.requests()).map(({ path, body, query }) => ({ path, body, query }));
  expect(sent.filter((one) => holds(one).length).map(({ path }) => path)).toContain(except);
  expect(sent.filter((one) => one.path !== except && holds(one).length)).toEqual([]);
  const kept = await page.evaluate(() => [
    { ...localStorage },
    { ...sessionStorage },
    document.cookie,
    history.state,
  ]);
  expect(holds(kept)).toEqual([]);
}
