import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart, fillWholeCart } from './carts.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { createRun } from './runs.ts';

interface Screen {
  path: string;
  /** What must be there before the app opens. */
  prepare?: (page: Page, server: StoreServer) => Promise<unknown>;
  /** Who is signed in, by e-mail. */
  who?: string;
  /** What the customer does there to see it; the address alone shows most screens. */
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

/** Every screen stands here once. */
const SCREENS: Record<string, Screen> = {
  'the start page': { path: '/home' },
  'the welcome slides': { path: '/welcome' },
  'a sign-in with a mistake': {
    path: '/auth/sign-in',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('529');
      await page.getByRole('textbox', { name: 'Senha' }).first().focus();
      await expect(page.getByText('CPF inválido')).toBeVisible();
    },
  },
  'a code for a new password': {
    path: '/auth/forget-password',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
      await tap(page, 'Redefinir Senha');
      await tap(page, 'OK');
      await expect(page.getByRole('textbox', { name: 'Código' }).first()).toBeFocused();
    },
  },
  'a new password': { path: '/auth/reset-password?code=any' },
  'the list of recipes': { path: '/home/receitas' },
  'a recipe': { path: '/salada-de-manga' },
  'a form with mistakes': {
    path: '/fale-conosco',
    steps: async (page) => {
      await tap(page, 'Enviar');
      await expect(page.getByLabel('Nome')).toBeFocused();
    },
  },
  'the stores': { path: '/shopping/select-warehouse' },
  'the question where the customer is': {
    path: '/shopping/select-warehouse',
    steps: (page) => tap(page, /^Consulte/),
  },
  'a product': { path: '/home', steps: (page) => page.getByRole('button', { name: /^Pão Francês/ }).click() },
  'the search': { path: '/shopping/catalog' },
  'the products of a category, with corrected words': { path: '/home/catalog?c=1&cc=101&q=bananna' },
  'the departments': { path: '/shopping/categories' },
  'the categories of a department': { path: '/shopping/categories/5' },
  'a category': { path: '/shopping/category/5' },
  'the offers': { path: '/home/best-offers' },
  'what a customer has bought': { path: '/home/already-bought', who: 'ana@example.org' },
  'the guests of a barbecue': { path: '/cdash/barbecue' },
  'what a barbecue takes': { path: '/cdash/barbecue/calc/2/2/1/3' },
  'the cart': { path: '/home', steps: openCart },
  'the question for a voucher': {
    path: '/home',
    steps: async (page) => {
      await openCart(page);
      await tap(page, 'Adicionar Cupom');
    },
  },
  'the question before the cart is emptied': {
    path: '/home',
    steps: async (page) => {
      await openCart(page);
      await tap(page, 'Limpar Carrinho');
    },
  },
  'the places where an order can go': { path: '/shopping/select-shipping-address', who: 'ana@example.org' },
  "the customer's addresses": { path: '/cdash/address-book', who: 'ana@example.org' },
  "the customer's cards": { path: '/cdash/payment-book', who: 'ana@example.org' },
  "the customer's account": { path: '/cdash/account-info', who: 'ana@example.org' },
  'an account with mistakes': {
    path: '/cdash/account-info/edit',
    who: 'padaria@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CNPJ' }).fill('11');
      await page.getByRole('textbox', { name: 'Aniversário' }).fill('31');
      await page.getByRole('textbox', { name: 'Nome' }).focus();
      await expect(page.getByText('CNPJ inválido')).toBeVisible();
    },
  },
  'the change of a password': { path: '/cdash/change-password', who: 'ana@example.org' },
  'an account without a password': { path: '/cdash/change-password', who: 'lucia@example.org' },
  'what the app tells of itself': { path: '/cdash/about' },
  'an address that is not there': { path: '/cdash/address-book/105', who: 'ana@example.org' },
  'an address with a mistake': {
    path: '/cdash/address-book/102',
    who: 'ana@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'Número' }).fill('');
      await page.getByRole('textbox', { name: 'Bairro' }).focus();
      await expect(page.getByText('Campo Obrigatório')).toBeVisible();
    },
  },
  'a new card with a mistake': {
    path: '/cdash/payment-book/add',
    who: 'ana@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'Vencimento do cartão' }).fill('13/99');
      await page.getByRole('textbox', { name: 'Código CCV' }).focus();
      await expect(page.getByText('mês inválido')).toBeVisible();
    },
  },
  'the ways to get an order that is too small for a delivery': {
    path: '/checkout/select-shipping',
    prepare: (page, server) => fillCart(page, server, { packs: 1 }),
  },
  'the times of deliveries': { path: '/checkout/booking', prepare: fillCart },
  'the payment': {
    path: '/checkout/select-payment',
    prepare: fillCart,
    steps: (page) => page.getByText('Cartão reserva').click(),
  },
  'the review of an order': { path: '/checkout/review-order', prepare: fillWholeCart },
  'a placed order': { path: '/checkout/order-success/5001', who: 'ana@example.org' },
  'the menu for visitors': { path: '/cdash' },
  'the menu of a customer': { path: '/cdash', who: 'ana@example.org' },
  'the orders of a customer': { path: '/cdash/my-orders', who: 'ana@example.org' },
  'an order with problems': { path: '/cdash/order-details/5021', who: 'ana@example.org' },
  'the work of the staff': { path: '/staff/dashboard', who: 'rita@example.org' },
  'the orders to collect': { path: '/staff/collector/order-list', who: 'rita@example.org' },
  'an order to collect': { path: '/staff/collector/order-info/5033', who: 'rita@example.org' },
  'the start of the sign-up': { path: '/auth/sign-up' },
  'a sign-up with mistakes': {
    path: '/auth/sign-up',
    steps: async (page) => {
      await tap(page, 'Para mim');
      for (const name of ['CPF ou CNPJ', 'Data de nascimento', 'Qual seu nome?'])
        await page.getByRole('textbox', { name }).focus();
      await expect(page.getByText('Data de Nascimento inválida')).toBeVisible();
    },
  },
  'the address that an account lacks': {
    path: '/auth/sign-up',
    who: 'ana@example.org',
    steps: async (page) => {
      await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
      await page.getByRole('textbox', { name: 'Número do celular' }).fill('11987654321');
      await page.getByRole('textbox', { name: 'Data de nascimento' }).fill('21081990');
      await tap(page, 'Próximo');
      await page.getByRole('checkbox').click();
      await tap(page, 'Cadastrar');
      await expect(page.getByText('Campo Obrigatório')).toHaveCount(4);
    },
  },
  'the orders to pack': { path: '/staff/packing/packing-list', who: 'jonas@example.org' },
  'the boxes of an order': {
    path: '/staff/packing/packing-list',
    who: 'jonas@example.org',
    steps: async (page) => {
      await tap(page, /^Continuar/);
      await tap(page, 'Adicionar Caixa');
    },
  },
  'the orders to deliver': {
    path: '/staff/delivery/delivery-list',
    who: 'diego@example.org',
    steps: (page) => tap(page, 'Escolher pedidos'),
  },
  'an order to deliver': {
    path: '/staff/delivery/delivery-list',
    who: 'diego@example.org',
    steps: (page) => tap(page, /Ana Silva/),
  },
  'the stops of a run': {
    path: '/staff/delivery/delivery-list',
    who: 'diego@example.org',
    steps: (page) => tap(page, 'Entregar Pedidos'),
  },
  'a stop of a run on its way': {
    path: '/staff/delivery/delivery-list',
    who: 'diego@example.org',
    steps: async (page) => {
      await tap(page, 'Entregar Pedidos');
      await page.getByRole('checkbox').click();
      await tap(page, 'Começar itinerário');
      await page.locator('market-collector-delivery-journey li').click();
    },
  },
  'the items of an order that are to be picked': {
    path: '/staff/collector/order-items/5040/collect',
    who: 'carlos@example.org',
  },
  'a problem with an item': {
    path: '/staff/collector/order-items/5040/collect',
    who: 'carlos@example.org',
    prepare: (_page, server) => server.change('Order', '5040', { collector_assigned: '5' }),
    steps: async (page) => {
      await tap(page, 'Mais');
      await tap(page, 'Problema');
      await expect(page.getByRole('textbox', { name: 'Problemas' })).toBeFocused();
    },
  },
  'how much of an item was picked': {
    path: '/staff/collector/order-pick/5040/504002',
    who: 'carlos@example.org',
  },
  'the hand-over at the door': {
    path: '/staff/delivery/delivery-journey',
    who: 'diego@example.org',
    prepare: (_page, server) => createRun(server, 'in_progress', 'in_progress'),
    steps: (page) => endStop(page, 'Cheguei'),
  },
  'a problem at the door': {
    path: '/staff/delivery/delivery-journey',
    who: 'diego@example.org',
    prepare: (_page, server) => createRun(server, 'in_progress', 'in_progress'),
    steps: (page) => endStop(page, 'Problema'),
  },
  'the orders to be fetched': { path: '/staff/pickup/pickup-list', who: 'bia@example.org' },
  'the hand-over at the counter': {
    path: '/staff/pickup/pickup-list',
    who: 'bia@example.org',
    steps: async (page) => {
      await tap(page, /João Pereira/);
      await page.getByRole('textbox', { name: 'CPF' }).fill('111');
    },
  },
  'a list of records': { path: '/test/records/Product', steps: (page) => page.getByText('Filtros').click() },
  "a product's form": { path: '/test/records/Product/631' },
  'a form with tables': { path: '/test/records/ShippingMethod/11' },
  'the pieces that screens are made of': { path: '/test/pieces' },
  'the pieces of the back office': { path: '/test/back-office/pieces', who: 'rita@example.org' },
  'the menu of the back office': {
    path: '/test/back-office/pieces',
    who: 'rita@example.org',
    steps: (page) => tap(page, 'Menu'),
  },
  'the arrangement of the back office': {
    path: '/test/back-office/layouts/sample',
    who: 'rita@example.org',
  },
  'a sign-in to the back office with mistakes': {
    path: '/test/back-office/auth/login',
    who: 'rita@example.org',
    steps: async (page) => {
      await page.getByLabel('Password').fill('curta');
      await page.getByLabel('Username or Email').focus();
      await page.getByLabel('Password').focus();
      await expect(page.getByText(/^Password should/)).toBeVisible();
    },
  },
  'a new password for the back office': {
    path: '/test/back-office/auth/reset-password',
    who: 'rita@example.org',
  },
  'the media library with a refused file': {
    path: '/test/back-office/media',
    who: 'rita@example.org',
    steps: async (page) => {
      const file = { name: 'logo.svg', mimeType: 'image/svg+xml', buffer: Buffer.from('<svg/>') };
      await page.locator('lumadrin-view-media input').setInputFiles(file);
      await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    },
  },
  'the report of a form': { path: '/test/back-office/form-report', who: 'rita@example.org' },
};

/** How large the letters are, in pixels: as phones come, and twice as large on a small one. */
const PHONES = [
  { phone: 'a common phone', width: 412, letters: 16 },
  { phone: 'a small phone with large print', width: 360, letters: 32 },
];

// The block's two seconds let each screen finish.
test.use({ hasLoadingBlock: true });

for (const { phone, width, letters } of PHONES) {
  for (const [screen, { path, prepare, who, steps }] of Object.entries(SCREENS)) {
    test(`${screen} can be read and used by everybody on ${phone}`, async ({ page, server }) => {
      await prepare?.(page, server);
      if (who) await server.signIn(page, who, DEMO_PASSWORD);
      await page.setViewportSize({ width, height: 800 });
      const browser = await page.context().newCDPSession(page);
      await browser.send('Page.setFontSizes', { fontSizes: { standard: letters } });
      await knowTheShop(page);
      await page.goto(path);
      await steps?.(page);
      await page.waitForLoadState('networkidle');
      await expect(page.locator('#main-loading')).toBeHidden();

      // The app does not zoom; letters follow the phone's own setting.
      const unfit = ['meta-viewport'];
      // The checker does not see the fields inside their controls, and takes a form for text that no key can scroll.
      if (await page.locator('ion-content ion-input:visible').count())
        unfit.push('scrollable-region-focusable');
      const { violations } = await new AxeBuilder({ page }).disableRules(unfit).analyze();
      const faults = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
      expect(faults.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`))).toEqual([]);
      expect(await page.evaluate(textsCutOff)).toEqual([]);
    });
  }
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
