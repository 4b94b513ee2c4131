/*
 * Takes whole orders from the start page or from a prepared cart to the confirmation, with the
 * taps of a customer. The helpers stand for the small dialogues of the checkout, so a test reads
 * as a chain: buy, choose a place and a method, book, pay, review, order. The tests around the
 * review change prices, stock or vouchers on the server, some while a request is on its way, and
 * then count the orders of the cart to show that nothing was ordered too early or twice. Others
 * reload pages or walk the browser history to see what is kept.
 */
import type { Page, Route } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { DELIVERY, fillCart, fillWholeCart, raisePrice } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';

/**
 * A string matches a part of the name, whatever its case. The count is retried until the old page
 * is gone, while a click would fail at once on two matches.
 */
const tap = async (page: Page, name: string | RegExp) => {
  const button = page.getByRole('button', { name });
  // The page that is just being left may have such a button, too.
  await expect(button).toHaveCount(1);
  await button.click();
};
const choose = (page: Page, name: string | RegExp) => page.getByRole('radio', { name }).click();
/** Without the disabled copy that Ionic shows of a field while it scrolls to it. */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, disabled: false });
/**
 * The filter leaves out the tabs of a page that is still in the document but hidden.
 */
const openTab = (page: Page, name: string) =>
  page.locator('ion-segment-button').filter({ hasText: name, visible: true }).click();
const dismiss = async (page: Page, text: string | RegExp) => {
  await expect(page.getByRole('alertdialog')).toContainText(text);
  await tap(page, 'OK');
};
const review = (page: Page) => page.locator('qov-review-order');
/**
 * The amount 66.6 gives R$ 66,60 with a no-break space after the symbol, as the page writes it, so
 * the texts can be compared exactly.
 */
const money = (amount: unknown) =>
  Number(amount).toLocaleString('pt-BR', { style: 'currency', currency: 'BRL' });

/** Puts two packs of coffee into the cart on the start page, and opens the cart. */
async function buyCoffee(page: Page): Promise<void> {
  const coffee = page.locator('qov-product-a2').filter({ hasText: 'Café Torrado' }).first();
  const cart = page.getByRole('link', { name: 'Ver carrinho' });
  await coffee.getByRole('button', { name: /^Comprar/ }).click();
  // The button ignores taps while a change is being saved.
  await expect(cart).toBeVisible();
  await coffee.getByRole('button', { name: /^Aumentar/ }).click();
  await cart.click();
}

/** The first time slot that can still be booked. */
const time = (page: Page) => page.getByRole('radio', { name: /\dh\d\d/, disabled: false }).first();

/**
 * Waits until the day is pressed, since time would otherwise find a slot of the day shown before.
 * It ends with Continuar, so the caller is then at the payment, or back at the review when the
 * time alone was changed.
 */
async function bookTomorrow(page: Page): Promise<void> {
  const tomorrow = page.getByRole('button', { name: /^Amanhã/ });
  await tomorrow.click();
  await expect(tomorrow).toHaveAttribute('aria-pressed', 'true');
  await time(page).click();
  await tap(page, 'Continuar');
}

async function payAtTheDoor(page: Page, method: string, brand: string): Promise<void> {
  // The tab follows from the name of the method: 'Cartão no balcão' is on the tab for pickups, and
  // other names lead to the tab for payments at the door.
  await openTab(page, method.includes('balcão') ? 'Na Retirada' : 'Na Entrega');
  await choose(page, method);
  await tap(page, brand);
  await tap(page, 'Confirmar');
  await tap(page, 'Continuar');
}

/**
 * No tab is opened, so these options have to be on the one that the step shows first. The message
 * about an amount above the total has to be confirmed before the review comes.
 */
const payInTheApp = async (page: Page, option: string | RegExp) => {
  await choose(page, option);
  await tap(page, 'Continuar');
  await dismiss(page, 'acima do total');
};

test.describe('from the start page on', () => {
  test.beforeEach(async ({ page, server }) => {
    await knowTheShop(page);
    await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    await page.goto('/home');
  });

  interface Order {
    /** Whether pages change with a transition, as most customers see them. */
    isAnimated?: boolean;
    /**
     * Pickup instead of delivery. This decides the tab, the place, the method and the text
     * expected on the receipt.
     */
    isFetched?: boolean;
    voucher?: string;
    pay: (page: Page) => Promise<void>;
    shown: RegExp;
  }

  const ORDERS: Record<string, Order> = {
    'a saved card': {
      isAnimated: true,
      voucher: 'CAFE20',
      pay: (page) => payInTheApp(page, /Cartão do dia a dia/),
      shown: /\(via Cartão de crédito\).*Cartão do dia a dia\s*\(\*{4} 4242\)/,
    },
    PIX: { pay: (page) => payInTheApp(page, 'PIX'), shown: /Pagamento.*PIX/ },
    cash: {
      pay: async (page) => {
        await openTab(page, 'Na Entrega');
        await choose(page, 'Dinheiro');
        await field(page, 'Troco para quanto?').fill('5000');
        await tap(page, 'Continuar');
      },
      shown: /Dinheiro\s*\(Troco para: R\$\s50,00\)/,
    },
    'a card at the door': {
      pay: (page) => payAtTheDoor(page, 'Cartão na entrega', 'Elo'),
      shown: /Cartão na entrega\s*\(Elo\)/,
    },
    'a card at the counter': {
      isFetched: true,
      pay: (page) => payAtTheDoor(page, 'Cartão no balcão', 'Visa'),
      shown: /Cartão no balcão\s*\(Visa\)/,
    },
    'a bank slip': {
      isFetched: true,
      pay: (page) => payInTheApp(page, 'Boleto'),
      shown: /Pagamento.*Boleto/,
    },
  };

  for (const [payment, { isAnimated, isFetched, voucher, pay, shown }] of Object.entries(ORDERS)) {
    const title = `an order is ${isFetched ? 'fetched' : 'delivered'} and paid by ${payment}`;
    // test.use holds for the tests of its group, so each order gets a group without a title to
    // have its own motion setting.
    test.describe(() => {
      test.use({ contextOptions: { reducedMotion: isAnimated ? 'no-preference' : 'reduce' } });
      test(title, async ({ page, server }) => {
        // Lowers the minimum for bank slips, which is above the total of this order.
        await server.change('PaymentMethod', '6', { minimum_order_price: 30 });
        await buyCoffee(page);
        if (voucher) {
          await tap(page, 'Adicionar Cupom');
          await field(page, 'Cupom').fill(voucher);
          await field(page, 'Cupom').press('Enter');
          // An enabled button for removing the voucher is the sign that it was accepted; the
          // checkout starts after that.
          await expect(page.getByRole('button', { name: 'Remover cupom' })).toBeEnabled();
        }
        await tap(page, 'Finalizar Compra');
        if (isFetched) await openTab(page, 'Retirada');
        // The first choice is a place, either a store or an address. The second, after Continuar,
        // is the method.
        await choose(page, isFetched ? /Jardim das Flores/ : /Minha casa/);
        await tap(page, 'Continuar');
        await choose(page, isFetched ? /Retirada na loja/ : /Entrega agendada/);
        await tap(page, 'Continuar');
        await bookTomorrow(page);
        await pay(page);

        await expect(review(page)).toContainText(shown);
        // allInnerTexts does not wait, so the check above has to come first. The sums are read
        // before the tap, because the order leads away from this page.
        const sums = await review(page).locator('dd').allInnerTexts();
        // Listening starts before the tap and is awaited after it; otherwise a quick answer could
        // be missed.
        const answer = page.waitForResponse(/complete_order/);
        await tap(page, 'Finalizar Compra');
        const { attributes } = (await (await answer).json()).data;
        const { subtotal, discount_amount: discount, shipping_price: fee, total, order_num } = attributes;
        // The sums in the order of the page: goods, the discount if there is a voucher, the fee or
        // 'Grátis' for zero, and the total. The answer has the discount as a negative amount while
        // the page shows it without a sign, hence the minus.
        expect(sums).toEqual([
          money(subtotal),
          ...(voucher ? [money(-discount)] : []),
          fee ? money(fee) : 'Grátis',
          money(total),
        ]);
        // The discount is added because it is negative already. The comparison allows less than
        // half a cent, since sums of decimals are not exact in floating point.
        expect(total).toBeCloseTo(subtotal + discount + fee);

        const receipt = page.locator('qov-order-success');
        await expect(receipt).toContainText(`#${order_num}`);
        // That sentence tells of a total that changed on the way; here the order has to cost what
        // the review said.
        await expect(receipt).not.toContainText('O total do pedido');
        await expect(receipt).toContainText(
          isFetched
            ? /Retirada:\s*Loja Jardim das Flores.*Amanhã entre \d\dh00/
            : /Entrega:\s*Minha casa.*Amanhã entre \d\dh00/,
        );
      });
    });
  }
});

/** Opens the last step of the checkout with a cart that is ready to be ordered. */
async function openReview(page: Page, server: StoreServer): Promise<string> {
  const id = await fillWholeCart(page, server);
  await page.goto('/checkout/review-order');
  // Three packs at 18.90 are 56.70, and the fee of 9.90 makes 66.60. Waiting for this sum also
  // means that the review has loaded before a test changes something on the server.
  await expect(review(page)).toContainText(/Total\s*R\$\s66,60/);
  return id;
}

const ordersOf = (server: StoreServer, cart: string) => server.records('Order', { cart });

for (const { name, lose } of [
  {
    name: 'its answers are lost',
    // Two answers in a row are lost, so a single repetition is not enough.
    lose: (_page: Page, server: StoreServer) =>
      server.fault({ path: 'store/cart/*/complete_order', drop: 'after', times: 2 }),
  },
  {
    name: 'the browser has to ask twice and hears of no such cart',
    lose: (page: Page) =>
      page.route(/complete_order/, async (route) => {
        // The request does reach the server, which makes the order, but the browser gets a 404 in
        // place of the answer. The route stays in place, so a repeated request ends the same way.
        await route.fetch();
        await route.fulfill({ status: 404, json: { errors: [{ status: '404', code: '404' }] } });
      }),
  },
]) {
  test(`the customer lands on the order although ${name}`, async ({ page, server }) => {
    const cart = await openReview(page, server);
    await lose(page, server);
    await tap(page, 'Finalizar Compra');
    await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
    // The rest of the list has to be empty: asking again must not make a second order of the same
    // cart.
    const [order, ...more] = await ordersOf(server, cart);
    await expect(page).toHaveURL(`/checkout/order-success/${order!.id}`);
    expect(more).toEqual([]);
  });
}

test('goods that sell out and prices that rise are told before anything is ordered', async ({
  page,
  server,
}) => {
  const id = await openReview(page, server);
  const [before] = await server.records('Cart', { id });
  const [stock] = await server.records('Inventory', { product: '701', warehouse: '1' });
  // The cart holds three packs, so one in stock is too few.
  await server.change('Inventory', stock!.id, { quantity: 1 });
  await tap(page, 'Finalizar Compra');
  await dismiss(page, 'resta só 1 un');
  await expect(page.getByRole('button', { name: 'Finalizar Compra' })).toBeFocused();

  // Nine packs end the shortage, and the new price gives 3 × 20.00 + 9.90 = 69.90.
  await server.change('Inventory', stock!.id, { quantity: 9, exclusive_pricing_sale: 20 });
  await tap(page, 'Finalizar Compra');
  await dismiss(page, /O total do seu pedido agora é R\$\s69,90/);
  await expect(review(page)).toContainText(/Total\s*R\$\s69,90/);
  expect(await ordersOf(server, id)).toEqual([]);
  // Compared with the record from the start of the test: two taps that ended in a message must not
  // cost the customer the choices already made.
  const { shipping_method, booking_slot, payment_method, payment_method_extra_data } = before!;
  expect(await server.records('Cart', { id })).toMatchObject([
    { shipping_method, booking_slot, payment_method, payment_method_extra_data },
  ]);

  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  expect(await ordersOf(server, id)).toHaveLength(1);
});

test('a price that rises while the order is on its way is told with the order', async ({ page, server }) => {
  await openReview(page, server);
  await page.route(/complete_order/, async (route) => {
    // The price changes after the page has sent its request and before the server gets it, so the
    // review could not tell. The order is made, and the receipt names the new sum.
    await raisePrice(server);
    await route.continue();
  });
  await tap(page, 'Finalizar Compra');
  await expect(page.locator('qov-order-success')).toContainText(/O total do pedido foi R\$\s69,90/);
});

for (const { when, during, told } of [
  {
    when: 'while the customer reads the review',
    during: /store.cart.*by_token/,
    told: /Desconto “20% nos cafés Vô Nico”\s*O total do seu pedido agora é R\$\s66,60/,
  },
  { when: 'while the order is on its way', during: /complete_order/, told: 'Seu cupom não vale mais' },
]) {
  test(`a voucher that ends ${when} is told once, and the next tap orders`, async ({ page, server }) => {
    const id = await fillWholeCart(page, server, { voucher_code: 'CAFE20' });
    await page.goto('/checkout/review-order');
    // 20% of 56.70 is 11.34, and 66.60 less 11.34 is 55.26. Losing the voucher brings the total
    // back to 66.60.
    await expect(review(page)).toContainText(/Desconto\s*R\$\s11,34\s*.*Total\s*R\$\s55,26/);
    const [voucher] = await server.records('CartRule', { voucher: 'CAFE20' });
    const end = async (route: Route) => {
      // The voucher ends first and the request goes on afterwards, so the server answers it
      // without the discount.
      await server.change('CartRule', voucher!.id, { is_active: false });
      await route.continue();
    };
    // Set up after the review has loaded and for one request, so that loading does not end the
    // voucher and the second tap meets no route.
    await page.route(during, end, { times: 1 });
    await tap(page, 'Finalizar Compra');
    await dismiss(page, told);
    await expect(review(page)).toContainText(/Total\s*R\$\s66,60/);
    await tap(page, 'Finalizar Compra');
    await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
    expect(await ordersOf(server, id)).toHaveLength(1);
  });
}

test('address, time and payment are changed over the review', async ({ page, server }) => {
  await openReview(page, server);
  await tap(page, 'Alterar entrega');
  await tap(page, 'Trocar endereço');
  const places = page.locator('market-select-shipping-address');
  await places.getByRole('radio', { name: /^Trabalho/ }).click();
  await places.getByRole('button', { name: 'Continuar' }).click();
  await expect(places).toBeHidden();
  await tap(page, 'Continuar');
  // The booked time stays valid for the new address.
  await expect(review(page)).toContainText(/Trabalho.*entre \d.*Troco para: R\$\s100,00/);
  // Another address has left the time and the cash payment as they were. The changes below are
  // checked in the same way: each returns to the review and keeps what it does not touch.
  await tap(page, 'Reagendar');
  await bookTomorrow(page);
  await expect(review(page)).toContainText(/Amanhã entre.*Troco para: R\$\s100,00/);
  await tap(page, 'Alterar pagamento');
  await payInTheApp(page, 'PIX');
  await expect(review(page)).toContainText(/Amanhã entre.*PIX.*Faremos uma cobrança no valor/);
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
});

test('what was changed over the review stays for a customer who goes back and on again', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server);
  await page.goto('/checkout/select-shipping');
  await choose(page, /Entrega agendada/);
  await tap(page, 'Continuar');
  await bookTomorrow(page);
  await payInTheApp(page, 'PIX');
  await tap(page, 'Alterar entrega');
  await openTab(page, 'Retirada');
  await choose(page, /Retirada na loja/);
  await tap(page, 'Continuar');
  // Unlike a new address, a new method asks for the time and the payment again, so both are chosen
  // once more.
  await dismiss(page, 'Você alterou o método de envio');
  await bookTomorrow(page);
  await payInTheApp(page, 'PIX');
  await tap(page, 'Reagendar');
  await page
    .getByRole('radio', { name: /\dh\d\d/, disabled: false })
    .last()
    .click();
  await tap(page, 'Continuar');
  await tap(page, 'Alterar pagamento');
  await openTab(page, 'Na Retirada');
  await choose(page, 'Dinheiro');
  await field(page, 'Troco para quanto?').fill('10000');
  await tap(page, 'Continuar');
  await expect(review(page)).toContainText(/Retirada na loja.*Troco para: R\$\s100,00/);

  const [chosen] = await server.records('Cart', { id });
  // Pairs of a button and the step it leads to: from the review one step back and on, then back as
  // far as shipping, and on to the payment. No option is tapped on the way, so Continuar has to
  // find each step still filled in.
  for (const [button, next] of [
    ['Voltar', 'select-payment'],
    ['Continuar', 'review-order'],
    ['Voltar', 'select-payment'],
    ['Voltar', 'booking'],
    ['Voltar', 'select-shipping'],
    ['Continuar', 'booking'],
    ['Continuar', 'select-payment'],
  ]) {
    await tap(page, button!);
    await expect(page).toHaveURL(`/checkout/${next}`);
  }
  const { shipping_method, shipping_address, booking_slot, payment_method, payment_method_extra_data } =
    chosen!;
  expect(await server.records('Cart', { id })).toMatchObject([
    { shipping_method, shipping_address, booking_slot, payment_method, payment_method_extra_data },
  ]);
});

test('whoever reads too long books a time and chooses a payment again', async ({ page, server }) => {
  await page.clock.install();
  const id = await openReview(page, server);
  await tap(page, 'Alterar pagamento');
  await choose(page, 'PIX');
  await tap(page, 'Continuar');
  await expect(page.getByRole('alertdialog')).toContainText('acima do total');
  await page.clock.fastForward('10:00');
  // The question closes when the booking runs out, and the new payment is not saved.
  await dismiss(page, 'Você passou do prazo');
  // The record may change a moment after the message appears, so it is asked for until it fits.
  // Payment method 3 is the cash from before; PIX was not confirmed in time.
  await expect
    .poll(() => server.records('Cart', { id }))
    .toMatchObject([
      { booking_slot: null, shipping_method: DELIVERY, shipping_address: '102', payment_method: '3' },
    ]);
  await bookTomorrow(page);
  await payInTheApp(page, 'PIX');
  await expect(review(page)).toContainText(/Amanhã entre.*PIX/);
  expect(await ordersOf(server, id)).toEqual([]);
});

test('whoever closes the app goes on at the same step', async ({ page, server }) => {
  await fillCart(page, server, { shipping_method: undefined });
  // Without a shipping method the later steps cannot be entered, and each of them leads back to
  // the first.
  for (const step of ['booking', 'select-payment', 'review-order']) {
    await page.goto(`/checkout/${step}`);
    await expect(page).toHaveURL('/checkout/select-shipping');
  }
  await choose(page, /Entrega agendada/);
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/checkout/booking');
  // A reload throws away what the page holds in memory, so the step has to come back from what was
  // stored. The same is tried after the booking and after the payment.
  await page.reload();
  await bookTomorrow(page);
  await expect(page).toHaveURL('/checkout/select-payment');
  await page.reload();
  await payInTheApp(page, 'PIX');
  await expect(page).toHaveURL('/checkout/review-order');
  await page.reload();
  await expect(review(page)).toContainText(
    /Entrega agendada.*Minha casa.*Amanhã entre.*PIX.*Taxa de Entrega\s*R\$\s9,90\s*Total\s*R\$\s66,60/,
  );
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
});

test('a visitor without address and card adds both on the way to the order', async ({ page, server }) => {
  await knowTheShop(page);
  await page.goto('/home');
  await buyCoffee(page);
  await tap(page, 'Finalizar Compra');
  // %2F is an encoded slash, so the address names /checkout/select-shipping/ as the place to
  // return to after signing in.
  await expect(page).toHaveURL('/auth/sign-in?redirect=%2Fcheckout%2Fselect-shipping%2F');

  // Signs in without the form of the page. The cart was filled by a visitor and has to come along
  // to this account.
  await server.signIn(page, 'joao@example.org', DEMO_PASSWORD);
  await page.goto('/checkout/select-shipping/');
  await tap(page, 'Cadastrar novo endereço');
  const fields = { 'Identificar como': 'Casa nova', CEP: '04010100', Número: '12' };
  for (const [name, text] of Object.entries(fields)) await field(page, name).fill(text);
  // The street is filled in from the postal code. Submitting before that could send an address
  // without it.
  await expect(field(page, 'Logradouro')).not.toHaveValue('');
  await field(page, 'Número').press('Enter');
  await choose(page, /Casa nova/);
  await tap(page, 'Continuar');
  await choose(page, /Entrega agendada/);
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/checkout/booking');
  await bookTomorrow(page);
  await tap(page, 'Adicionar Novo Cartão');
  await field(page, 'Número do cartão').click();
  for (const text of ['4929101112131418', '0849', 'JOAO PEREIRA', '739']) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
  await choose(page, /Casa nova/);
  await tap(page, 'Adicionar Cartão');
  await expect(page.getByRole('radio', { name: 'JOAO PEREIRA' })).toBeChecked();
  await tap(page, 'Continuar');
  await dismiss(page, 'acima do total');
  await expect(review(page)).toContainText(/Casa nova.*JOAO PEREIRA\s*\(\*{4} 1418\)/);
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  expect(await server.records('Order', { user: '3', payment_method: '2' })).toHaveLength(1);
});

test('an order to another town comes from its store; fetched instead, it has other times and payments', async ({
  page,
  server,
}) => {
  const id = await fillCart(page, server, { packs: 6, shipping_address: null, shipping_method: undefined });
  await page.goto('/checkout/select-shipping');
  await choose(page, /Casa da mãe/);
  await tap(page, 'Continuar');
  const alert = page.getByRole('alertdialog');
  await alert.getByRole('button', { name: 'Continuar' }).click();
  await choose(page, /Loja Beira-Mar/);
  await tap(page, 'Escolher');
  await alert.getByRole('button', { name: 'Continuar' }).click();
  await expect(page).toHaveURL('/home/cart');
  // The change of store has led to the cart with the address already set, so the checkout goes
  // straight to the method this time.
  await tap(page, 'Finalizar Compra');
  await choose(page, /Entrega agendada/);
  await tap(page, 'Continuar');
  await bookTomorrow(page);
  await payAtTheDoor(page, 'Cartão na entrega', 'Elo');
  await expect(review(page)).toContainText(/Casa da mãe.*Taxa de Entrega\s*R\$\s8,90/);

  await tap(page, 'Alterar entrega');
  await openTab(page, 'Retirada');
  await choose(page, /Retirada na loja/);
  await tap(page, 'Continuar');
  await dismiss(page, 'Você alterou o método de envio');
  await bookTomorrow(page);
  await openTab(page, 'Na Retirada');
  await expect(page.getByRole('radio', { name: 'Cartão na entrega' })).toHaveCount(0);
  await payAtTheDoor(page, 'Cartão no balcão', 'Visa');
  await expect(review(page)).toContainText(/Loja Beira-Mar.*Cartão no balcão.*Taxa de Retirada\s*Grátis/);
  await tap(page, 'Finalizar Compra');
  await expect(page.locator('qov-order-success')).toContainText(/Retirada:\s*Loja Beira-Mar/);
  // One order, with the ids of the other store: its pickup has a method number of its own.
  expect(await ordersOf(server, id)).toMatchObject([{ warehouse: '3', shipping_method: '33' }]);
});

test('nothing leads back into an order, and the next one takes eight taps from its cart on', async ({
  page,
  server,
}) => {
  await openReview(page, server);
  await tap(page, 'Finalizar Compra');
  await tap(page, 'Acompanhar Pedido');
  await expect(page).toHaveURL(/cdash.order-details/);
  await page.goto('/home');
  await buyCoffee(page);
  await page.getByText('Continuar Comprando').click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  // From here on the taps are counted: to the checkout, on with the address and method already
  // filled in, a time, on, the card, on, OK, and the order. One more question on the way would
  // break this chain.
  await tap(page, 'Finalizar Compra');
  await tap(page, 'Continuar');
  await time(page).click();
  await tap(page, 'Continuar');
  await choose(page, /Cartão do dia a dia/);
  await tap(page, 'Continuar');
  await dismiss(page, 'acima do total');
  // Listening starts before the tap that orders, since the request for the next cart could
  // otherwise be missed. It is awaited before the history is tried.
  const isNextCartMade = page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().endsWith('/api/store/cart/'),
  );
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  await isNextCartMade;
  // Until the customer has had time to read the confirmation, an empty cart leads to it.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('askedOrders'))).toBe('[]');
  // Back passes over the cart and the steps of the checkout, and forward shows the confirmation
  // again, not the review.
  await page.goBack();
  await expect(page).toHaveURL('/home');
  await page.goForward();
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  await tap(page, 'Acompanhar Pedido');
  await expect(page).toHaveURL(/cdash.order-details/);
  // The page of the order has taken the place of the confirmation, so back leads to the start
  // page.
  await page.goBack();
  await expect(page).toHaveURL('/home');
  await page.goForward();
  await expect(page).toHaveURL(/cdash.order-details/);
  await tap(page, 'Voltar');
  await expect(page).toHaveURL('/home');
  // Voltar has opened the start page as a new entry, so the back of the browser returns to the
  // order.
  await page.goBack();
  await expect(page).toHaveURL(/cdash.order-details/);
});
