import { errors, expect, type Locator, type Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { SLOWDOWN } from './machine.ts';

export interface Purchase {
  /** How much of each product, by the name on its card: pieces, or grams of what is weighed. */
  goods: Record<string, number>;
  isFetched: boolean;
  payment: string;
}

/** How long a tap waits for its element, which may have made way for another screen. */
const TIMEOUT = { timeout: 1000 * SLOWDOWN };

const button = (within: Locator, name: string | RegExp) =>
  within.getByRole('button', { name, disabled: false }).filter({ visible: true }).first();

/** "3" pieces, "600g" or "1,2Kg". */
const amountIn = (text: string) => parseFloat(text.replace(',', '.')) * (text.endsWith('Kg') ? 1000 : 1);

/** Sets the amount of a line. */
async function take(line: Locator, wanted: number): Promise<void> {
  const count = line.locator('.count b');
  for (;;) {
    const shown = await count.innerText(TIMEOUT);
    if (amountIn(shown) === wanted) return;
    await button(line, amountIn(shown) < wanted ? /^Aumentar/ : /^Diminuir/).click(TIMEOUT);
    await count.filter({ hasNotText: shown }).waitFor(TIMEOUT);
  }
}

const choose = (screen: Locator, name: string | RegExp) =>
  screen.getByRole('radio', { name, disabled: false }).first().click(TIMEOUT);

const openTab = (screen: Locator, name: string | RegExp) =>
  screen.locator('ion-segment-button').filter({ hasText: name }).click(TIMEOUT);

/** A customer who reads what the app says and taps what leads on, whatever happens, until the order is confirmed. */
export class Shopper {
  /** The order's total, as the app last showed it. */
  total = '';
  /** The order's number, once the app has confirmed the order. */
  private order = '';

  /** The customer's actions on each screen. Resolves to the button that leads on, once it can be tapped. */
  private readonly screens: Record<
    string,
    (screen: Locator, purchase: Purchase) => Promise<Locator | undefined>
  > = {
    'theme-corvana': async (home, { goods }) => {
      for (const name of Object.keys(goods)) {
        const card = home.locator('qov-product-a2').filter({ hasText: name }).first();
        await button(card, /^(Comprar|Aumentar)/).waitFor(TIMEOUT);
        const buy = button(card, /^Comprar/);
        if (!(await buy.isVisible())) continue;
        // The app collects taps for a second before it sends them. Until then the cart's page does not show them.
        const isSent = home
          .page()
          .waitForRequest(/cart-item\/\?include/, { timeout: 3 * TIMEOUT.timeout })
          .catch(() => undefined);
        await buy.click(TIMEOUT);
        await this.interrupt('tap on a product');
        await isSent;
      }
      return home.page().getByRole('link', { name: 'Ver carrinho' });
    },
    'market-cart': async (cart, { goods }) => {
      const goOn = cart.getByText('Continuar Comprando');
      await goOn.waitFor(TIMEOUT);
      for (const [name, amount] of Object.entries(goods)) {
        const line = cart.getByRole('article', { name });
        if (!(await line.isVisible())) return goOn;
        await take(line, amount);
      }
      // A change that is still on its way may yet be refused.
      return (await this.hasTaken(goods)) ? button(cart, 'Finalizar Compra') : undefined;
    },
    'qov-market-signin': async (form) => {
      await form.getByRole('textbox', { name: 'CPF' }).first().fill('52998224725', TIMEOUT);
      await form.getByRole('textbox', { name: 'Senha' }).first().fill(DEMO_PASSWORD, TIMEOUT);
      return button(form, 'Entrar');
    },
    'qov-select-shipping': async (screen, { isFetched }) => {
      await openTab(screen, isFetched ? 'Retirada' : 'Entrega');
      const place = button(screen, 'Selecionar endereço');
      if (await place.isVisible()) return place;
      await choose(screen, isFetched ? /^Retirada na loja/ : /^Entrega agendada/);
      return button(screen, 'Continuar');
    },
    'market-select-shipping-address': async (screen) => {
      await choose(screen, /^Minha casa/);
      return button(screen, 'Continuar');
    },
    'qov-select-datetime': async (screen) => {
      await button(screen, /^Amanhã/).click(TIMEOUT);
      await choose(screen, /\dh\d\d/);
      return button(screen, 'Continuar');
    },
    'qov-select-payment': async (screen, { payment }) => {
      const asksForBrand = /^Cartão (na entrega|no balcão)$/.test(payment);
      await openTab(screen, asksForBrand || payment === 'Dinheiro' ? /^Na / : 'Pelo App');
      const option = screen.getByRole('radio', { name: payment });
      // Another tap would ask for the brand again.
      if (await option.isChecked(TIMEOUT)) return button(screen, 'Continuar');
      if (asksForBrand) return option;
      await option.click(TIMEOUT);
      return button(screen, 'Continuar');
    },
    'qov-option-wheel': async (wheel) => button(wheel, 'Confirmar'),
    'qov-review-order': async (screen) => {
      this.total = await screen.locator('.total dd').innerText(TIMEOUT);
      return button(screen, 'Finalizar Compra');
    },
    'qov-order-success': async (screen) => {
      const number = await screen.locator('.number').innerText(TIMEOUT);
      await button(screen, 'Acompanhar Pedido').click(TIMEOUT);
      this.order = number;
      return undefined;
    },
    'ion-alert': async (alert) => alert.getByRole('button').last(),
    'qov-empty': async (notice) => button(notice, 'Entrar'),
    'qov-widget-connection-error': async (widget) => button(widget, 'Recarregar'),
  };

  private readonly page: Page;
  private readonly hasTaken: (goods: Purchase['goods']) => Promise<boolean>;
  private readonly interrupt: (moment: string) => Promise<void>;

  /**
   * `hasTaken` tells whether the cart holds these goods. `interrupt` is called after each tap on a product, and with
   * the screen after each tap that leads on, before it has had its effect.
   */
  constructor(
    page: Page,
    hasTaken: (goods: Purchase['goods']) => Promise<boolean>,
    interrupt: (moment: string) => Promise<void>,
  ) {
    this.page = page;
    this.hasTaken = hasTaken;
    this.interrupt = interrupt;
  }

  async buy(purchase: Purchase): Promise<void> {
    const uppermost = this.page.locator(Object.keys(this.screens).join()).filter({ visible: true }).last();
    this.order = '';
    while (!this.order) {
      const name = await uppermost.evaluate((element) => element.localName);
      try {
        const screen = this.page.locator(name).filter({ visible: true }).last();
        const next = await this.screens[name]!(screen, purchase);
        if (!next) continue;
        await next.click(TIMEOUT);
        await this.interrupt(name);
        await expect(uppermost)
          .not.toHaveJSProperty('localName', name, TIMEOUT)
          .catch(() => undefined);
      } catch (failure) {
        if (!(failure instanceof errors.TimeoutError)) throw failure;
      }
    }
  }
}
