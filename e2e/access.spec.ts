import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { line } from './picking.ts';
import { createRun } from './runs.ts';

interface Screen {
  path: string;
  /** A text that is visible once the screen has loaded. */
  shows: string;
  /** Sets up the server's records and the browser before the app opens. */
  prepare?: (page: Page, server: StoreServer) => Promise<unknown>;
  /** The e-mail address of the signed-in user. */
  who?: string;
  /** The steps to the screen, if the URL alone is not enough. */
  steps?: (page: Page) => Promise<unknown>;
}

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();

async function openCart(page: Page): Promise<void> {
  await tap(page, /^Comprar/);
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await expect(page.getByText('Subtotal')).toBeVisible();
}

async function endStop(page: Page, end: string): Promise<void> {
  await page.locator('li qov-stop').first().click();
  await tap(page, end);
  await expect(page.getByText('Fotos:')).toBeVisible();
}

/** The tested screens, by the words with which the name of their test begins. */
const SCREENS: Record<string, Screen> = {
  'the start page': { path: '/home', shows: 'Picanha Bovina' },
  'the welcome slides': { path: '/welcome', shows: 'A feira na sua mão' },
  'a sign-in with a mistake': {
    path: '/auth/sign-in',
    shows: 'CPF inválido',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('529');
      await page.getByRole('textbox', { name: 'Senha' }).first().focus();
    },
  },
  'a code for a new password': {
    path: '/auth/forget-password',
    shows: 'Validar Código',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
      await tap(page, 'Redefinir Senha');
      await tap(page, 'OK');
      await expect(page.getByRole('textbox', { name: 'Código' }).first()).toBeFocused();
    },
  },
  'a new password': { path: '/auth/reset-password?code=any', shows: 'Redefinir senha' },
  'the list of recipes': { path: '/home/receitas', shows: 'Verduras frescas por mais tempo' },
  'a recipe': { path: '/salada-de-manga', shows: 'Pepino Japonês' },
  'a form with mistakes': {
    path: '/fale-conosco',
    shows: 'Por favor, corrija os erros',
    steps: async (page) => {
      await tap(page, 'Enviar');
      await expect(page.getByLabel('Nome')).toBeFocused();
    },
  },
  'the stores': { path: '/shopping/select-warehouse', shows: 'Loja Beira-Mar' },
  'the question where the customer is': {
    path: '/shopping/select-warehouse',
    shows: 'Usar minha localização',
    steps: (page) => tap(page, /^Consulte/),
  },
  'a product': {
    path: '/home',
    shows: 'Produtos similares',
    steps: (page) => page.getByRole('button', { name: /^Pão Francês/ }).click(),
  },
  'the search': { path: '/shopping/catalog', shows: 'Churrasco' },
  'the products of a category, with corrected words': {
    path: '/home/catalog?c=1&cc=101&q=bananna',
    shows: 'Banana Nanica',
  },
  'the departments': { path: '/shopping/categories', shows: 'Churrasco' },
  'the categories of a department': { path: '/shopping/categories/5', shows: 'Feijão Carioca' },
  'a category': { path: '/shopping/category/5', shows: 'Molho de Tomate' },
  'the offers': { path: '/home/best-offers', shows: 'Xampu Hidratação' },
  'what a customer has bought': {
    path: '/home/already-bought',
    shows: 'Papinha de Maçã',
    who: 'ana@example.org',
  },
  'the guests of a barbecue': { path: '/cdash/barbecue', shows: 'Calcular' },
  'what a barbecue takes': { path: '/cdash/barbecue/calc/2/2/1/3', shows: 'Pão de Alho' },
  'the cart': { path: '/home', shows: 'Adicionar Cupom', steps: openCart },
  'the question for a voucher': {
    path: '/home',
    shows: 'Por favor digite o cupom',
    steps: async (page) => {
      await openCart(page);
      await tap(page, 'Adicionar Cupom');
    },
  },
  'the question before the cart is emptied': {
    path: '/home',
    shows: 'Continuar com a limpeza',
    steps: async (page) => {
      await openCart(page);
      await tap(page, 'Limpar Carrinho');
    },
  },
  'the places where an order can go': {
    path: '/shopping/select-shipping-address',
    shows: 'Apartamento da praia',
    who: 'ana@example.org',
  },
  "the customer's addresses": {
    path: '/cdash/address-book',
    shows: 'Apartamento da praia',
    who: 'ana@example.org',
  },
  "the customer's cards": { path: '/cdash/payment-book', shows: 'Cartão reserva', who: 'ana@example.org' },
  "the customer's account": { path: '/cdash/account-info', shows: 'Solteira', who: 'ana@example.org' },
  'an account with mistakes': {
    path: '/cdash/account-info/edit',
    shows: 'CNPJ inválido',
    who: 'padaria@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CNPJ' }).fill('11');
      await page.getByRole('textbox', { name: 'Aniversário' }).fill('31');
      await page.getByRole('textbox', { name: 'Nome' }).focus();
    },
  },
  'the change of a password': {
    path: '/cdash/change-password',
    shows: 'Nova senha novamente',
    who: 'ana@example.org',
  },
  'an account without a password': {
    path: '/cdash/change-password',
    shows: 'Você se cadastrou com uma rede social',
    who: 'lucia@example.org',
  },
  'what the app tells of itself': { path: '/cdash/about', shows: 'Regulamentos' },
  'an address that is not there': {
    path: '/cdash/address-book/105',
    shows: 'não está mais entre os seus',
    who: 'ana@example.org',
  },
  'an address with a mistake': {
    path: '/cdash/address-book/102',
    shows: 'Campo Obrigatório',
    who: 'ana@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'Número' }).fill('');
      await page.getByRole('textbox', { name: 'Bairro' }).focus();
    },
  },
  'a new card with a mistake': {
    path: '/cdash/payment-book/add',
    shows: 'Mês inválido',
    who: 'ana@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'Vencimento do cartão' }).fill('13/99');
      await page.getByRole('textbox', { name: 'Código CCV' }).focus();
    },
  },
  'the ways to get an order that is too small for a delivery': {
    path: '/checkout/select-shipping',
    shows: 'não atingiu o mínimo do pedido',
    prepare: (page, server) => fillCart(page, server, { packs: 2 }),
  },
  'the times of deliveries': { path: '/checkout/booking', shows: '18h00 - 20h00', prepare: fillCart },
  'the payment': {
    path: '/checkout/select-payment',
    shows: 'Cartão reserva',
    prepare: fillCart,
    steps: async (page) => {
      await page.getByText('Cartão reserva').click();
      await expect(page.getByRole('button', { name: 'Continuar' })).toBeEnabled();
    },
  },
  'the review of an order': { path: '/checkout/review-order', shows: '66,60', prepare: fillWholeCart },
  'a placed order': {
    path: '/checkout/order-success/5001',
    shows: '#48000',
    who: 'ana@example.org',
  },
  'the menu for visitors': { path: '/cdash', shows: 'Já sou cadastrado' },
  'the menu of a customer': { path: '/cdash', shows: 'ana@example.org', who: 'ana@example.org' },
  'the orders of a customer': {
    path: '/cdash/my-orders',
    shows: 'Saiu para entrega',
    who: 'ana@example.org',
  },
  'an order with problems': {
    path: '/cdash/order-details/5021',
    shows: 'Pedido Completo',
    who: 'ana@example.org',
  },
  'the work of the staff': { path: '/staff/dashboard', shows: 'Olá, Rita', who: 'rita@example.org' },
  'the orders to collect': {
    path: '/staff/collector/order-list',
    shows: '(#48036)',
    who: 'rita@example.org',
  },
  'an order to collect': {
    path: '/staff/collector/order-info/5033',
    shows: 'Confirmar Separação',
    who: 'rita@example.org',
  },
  'the start of the sign-up': { path: '/auth/sign-up', shows: 'Para minha empresa' },
  'a sign-up with mistakes': {
    path: '/auth/sign-up',
    shows: 'Data de Nascimento inválida',
    steps: async (page) => {
      await tap(page, 'Para mim');
      for (const name of ['CPF ou CNPJ', 'Data de nascimento', 'Qual seu nome?'])
        await page.getByRole('textbox', { name }).focus();
    },
  },
  'the address that an account lacks': {
    path: '/auth/sign-up',
    shows: 'Preencha os 8 números do CEP',
    who: 'joao@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'Número do celular' }).fill('11987654321');
      await page.getByRole('textbox', { name: 'Data de nascimento' }).fill('21081990');
      await tap(page, 'Próximo');
      await page.getByRole('checkbox').click();
      await tap(page, 'Cadastrar');
      await expect(page.getByText('Campo Obrigatório')).toHaveCount(4);
    },
  },
  'the orders to pack': {
    path: '/staff/packing/packing-list',
    shows: 'Tiago Barros',
    who: 'jonas@example.org',
  },
  'the boxes of an order': {
    path: '/staff/packing/packing-list',
    shows: 'Cancelar',
    who: 'jonas@example.org',
    steps: async (page) => {
      await tap(page, /^Continuar/);
      await tap(page, 'Adicionar Caixa');
    },
  },
  'the orders to deliver': {
    path: '/staff/delivery/delivery-list',
    shows: 'Remover Todos',
    who: 'diego@example.org',
    steps: (page) => tap(page, 'Escolher pedidos'),
  },
  'an order to deliver': {
    path: '/staff/delivery/delivery-list',
    shows: 'Selecionar',
    who: 'diego@example.org',
    steps: (page) => tap(page, /Ana Silva/),
  },
  'the stops of a run': {
    path: '/staff/delivery/delivery-list',
    shows: 'Caixas no caminhão',
    who: 'diego@example.org',
    steps: (page) => tap(page, 'Entregar Pedidos'),
  },
  'a stop of a run on its way': {
    path: '/staff/delivery/delivery-list',
    shows: 'Cheguei',
    who: 'diego@example.org',
    steps: async (page) => {
      await tap(page, 'Entregar Pedidos');
      await page.getByRole('checkbox').click();
      await tap(page, 'Começar itinerário');
      await page.locator('market-collector-delivery-journey li').click();
    },
  },
  'a run whose stops are over': {
    path: '/staff/delivery/delivery-journey',
    shows: 'Encerrar itinerário',
    who: 'diego@example.org',
    prepare: (_page, server) => createRun(server, 'complete', 'complete'),
  },
  'the items of an order that are to be picked': {
    path: '/staff/collector/order-items/5040/collect',
    shows: 'Café Torrado',
    who: 'carlos@example.org',
  },
  'a problem with an item': {
    path: '/staff/collector/order-items/5040/collect',
    shows: 'Reportar Problema',
    who: 'carlos@example.org',
    prepare: (_page, server) => server.change('Order', '5040', { collector_assigned: '5' }),
    steps: async (page) => {
      await tap(page, 'Mais');
      await tap(page, 'Problema');
      await expect(page.getByRole('textbox', { name: 'Problemas' })).toBeFocused();
    },
  },
  'how much of an item was picked': {
    path: '/staff/collector/order-items/5040/collect',
    shows: 'Pronto',
    who: 'carlos@example.org',
    prepare: (_page, server) => server.change('Order', '5040', { collector_assigned: '5' }),
    steps: (page) => line(page, 'Leite').getByRole('button', { name: 'Encontrado' }).click(),
  },
  'the weight of an item that was picked': {
    path: '/staff/collector/order-items/5040/collect',
    shows: '1.255Kg',
    who: 'carlos@example.org',
    prepare: (_page, server) => server.change('Order', '5040', { collector_assigned: '5' }),
    steps: async (page) => {
      await line(page, 'Banana').getByRole('button', { name: 'Encontrado' }).click();
      await page.getByRole('textbox', { name: 'Peso' }).fill('1,255');
      await tap(page, 'Separar');
    },
  },
  'the hand-over at the door': {
    path: '/staff/delivery/delivery-journey',
    shows: 'Concluir Entrega',
    who: 'diego@example.org',
    prepare: (_page, server) => createRun(server, 'in_progress', 'in_progress'),
    steps: (page) => endStop(page, 'Cheguei'),
  },
  'a problem at the door': {
    path: '/staff/delivery/delivery-journey',
    shows: 'Fotos:',
    who: 'diego@example.org',
    prepare: (_page, server) => createRun(server, 'in_progress', 'in_progress'),
    steps: (page) => endStop(page, 'Problema'),
  },
  'the orders to be fetched': {
    path: '/staff/pickup/pickup-list',
    shows: 'Marina Duarte',
    who: 'bia@example.org',
  },
  'the hand-over at the counter': {
    path: '/staff/pickup/pickup-list',
    shows: 'Cartão no balcão',
    who: 'bia@example.org',
    steps: async (page) => {
      await tap(page, /João Pereira/);
      await page.getByRole('textbox', { name: 'CPF' }).fill('111');
    },
  },
  'the kinds of records': { path: '/test/records', shows: 'Wheel' },
  'a list of records': {
    path: '/test/records/Product',
    shows: 'Arroz Integral',
    steps: (page) => page.getByText('Filtros').click(),
  },
  "a product's form": { path: '/test/records/Product/631', shows: 'Orgânico (ID: 10)' },
  'a form with tables': { path: '/test/records/ShippingMethod/11', shows: '09899999' },
  "a page's markup in its colours": {
    path: '/test/records/Page/1',
    shows: 'Page Content',
    steps: (page) => expect(page.getByText('autoplay', { exact: true })).toBeVisible(),
  },
  'the pieces that screens are made of': { path: '/test/pieces', shows: 'Complete sua compra' },
  'the pieces of the back office': {
    path: '/test/back-office/pieces',
    shows: 'Twelve orders',
    who: 'rita@example.org',
  },
  'the menu of the back office': {
    path: '/test/back-office/pieces',
    shows: 'Relatório de envio',
    who: 'rita@example.org',
    steps: (page) => tap(page, 'Menu'),
  },
  'the arrangement of the back office': {
    path: '/test/back-office/layouts/sample',
    shows: 'RTL',
    who: 'rita@example.org',
  },
  'a sign-in to the back office with mistakes': {
    path: '/test/back-office/auth/login',
    shows: 'Password should contains',
    who: 'rita@example.org',
    steps: async (page) => {
      await page.getByLabel('Password').fill('curta');
      await page.getByLabel('Username or Email').focus();
      await page.getByLabel('Password').focus();
    },
  },
  'a new password for the back office': {
    path: '/test/back-office/auth/reset-password',
    shows: 'Please enter a new password',
    who: 'rita@example.org',
  },
  'the media library with a refused file': {
    path: '/test/back-office/media',
    shows: 'Esse tipo de arquivo não é aceito.',
    who: 'rita@example.org',
    steps: async (page) => {
      await expect(page.getByText('Rede de Jundiaí')).toBeVisible();
      const file = { name: 'logo.svg', mimeType: 'image/svg+xml', buffer: Buffer.from('<svg/>') };
      await page.locator('lumadrin-view-media input').setInputFiles(file);
      await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    },
  },
  'the report of a form': {
    path: '/test/back-office/form-report',
    shows: 'Download',
    who: 'rita@example.org',
  },
};

/** The width of the screen and the font size, in pixels. */
const PHONES = [
  { phone: 'a common phone', width: 412, letters: 16 },
  { phone: 'a small phone with large print', width: 360, letters: 32 },
];

for (const { phone, width, letters } of PHONES) {
  for (const [screen, { path, shows, prepare, who, steps }] of Object.entries(SCREENS)) {
    test(`${screen} can be read and used by everybody on ${phone}`, async ({ page, server }) => {
      await prepare?.(page, server);
      if (who) await server.signIn(page, who, DEMO_PASSWORD);
      await page.setViewportSize({ width, height: 800 });
      await page.addInitScript(enlargeLetters, letters);
      await knowTheShop(page);
      await page.goto(path);
      await steps?.(page);
      await expect(page.getByText(shows).filter({ visible: true }).first()).toBeVisible();
      await page.evaluate(transitionsEnd);

      // This rule demands zoom, which the app turns off: its font size follows the phone's setting instead.
      const unfit = ['meta-viewport'];
      // axe does not see the inputs inside Ionic's controls, and takes a form for text that no key can scroll.
      if (await page.locator('ion-content ion-input:visible').count())
        unfit.push('scrollable-region-focusable');
      const { violations } = await new AxeBuilder({ page }).disableRules(unfit).analyze();
      const faults = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
      expect(faults.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`))).toEqual([]);
      expect(await page.evaluate(textsCutOff)).toEqual([]);
      expect(await page.evaluate(labelsCutOff)).toEqual([]);
      expect(await page.evaluate(numbersBroken)).toEqual([]);
    });
  }
}

test("a driver's list keeps its title on one line in large print", async ({ page, server }) => {
  await server.signIn(page, 'diego@example.org', DEMO_PASSWORD);
  await page.setViewportSize({ width: 360, height: 800 });
  await page.addInitScript(enlargeLetters, 32);
  await page.goto('/staff/delivery/delivery-list');
  const title = page.getByRole('heading', { name: 'Entregas', exact: true });
  await expect(title).toBeVisible();
  await expect(page.getByRole('button', { name: 'Escolher pedidos' })).toBeVisible();
  const lines = await title.evaluate((heading) => {
    const text = document.createRange();
    text.selectNodeContents(heading);
    return text.getClientRects().length;
  });
  expect(lines).toBe(1);
});

/** Runs in the page before the app starts. Like an iPhone's text size, it leaves `rem` in media queries alone. */
function enlargeLetters(pixels: number): void {
  document.addEventListener('readystatechange', () => {
    document.documentElement.style.fontSize = `${pixels}px`;
  });
}

/** Runs in the page: waits for CSS transitions, since contrast counts only for the final colours. */
async function transitionsEnd(): Promise<void> {
  const within = (root: Document | ShadowRoot): Animation[] => [
    ...root.getAnimations(),
    ...[...root.querySelectorAll('*')].flatMap(({ shadowRoot }) => (shadowRoot ? within(shadowRoot) : [])),
  ];
  const transitions = within(document).filter((one) => one instanceof CSSTransition);
  await Promise.allSettled(transitions.map(({ finished }) => finished));
}

/** Words that run out of the screen where nobody can scroll to them. */
function textsCutOff(): string[] {
  const canReach = (element: Element | null): boolean =>
    element !== null &&
    (/auto|scroll/.test(getComputedStyle(element).overflowX) ||
      // The names of stored files end in an ellipsis.
      element.matches('.visually-hidden, [aria-hidden="true"], qov-form-file-card p') ||
      canReach(element.parentElement));
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const cut: string[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode;
    const range = document.createRange();
    range.selectNode(text);
    const { left, right, width } = range.getBoundingClientRect();
    if (width && (left < -1 || right > innerWidth + 1) && !canReach(text.parentElement))
      cut.push(text.textContent!.trim());
  }
  return cut.filter(Boolean);
}

/** Labels of fields that end in an ellipsis. */
function labelsCutOff(): string[] {
  const fields = [...document.querySelectorAll('ion-input, ion-select')];
  return fields
    .flatMap((field) => [
      ...(field.shadowRoot ?? field).querySelectorAll('.label-text'),
      ...field.querySelectorAll('[slot=label]'),
    ])
    .filter((label) => label.scrollWidth > label.clientWidth + 1)
    .map((label) => label.textContent.trim());
}

/** Postal codes, phone numbers and CPFs that go on in a second line after their hyphen. */
function numbersBroken(): string[] {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const broken: string[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode;
    for (const { 0: number, index } of text.textContent!.matchAll(
      /\b(\d{5}-\d{3}|\d{4,5}-\d{4}|\d{3}-\d{2})\b/g,
    )) {
      const range = document.createRange();
      range.setStart(text, index);
      range.setEnd(text, index + number.length);
      if (new Set([...range.getClientRects()].map(({ top }) => top)).size > 1) broken.push(number);
    }
  }
  return broken;
}
