/*
 * Checks where "back" and "forward" lead, in a browser and with the button of a phone, when
 * windows, tabs, reloads, lost code or a sign-in come between. A window over the page has an entry
 * of its own in the history, with the same address as the page, so many tests count steps: one
 * press too many or too few ends on another address. Where a test ends on about:blank, the page a
 * new tab starts with, no entry of the app is left below. What a test changes in the browser, such
 * as timers or routes, must be in place before the step that is to meet it.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { fillCart } from './carts.ts';
import { expect, knowTheShop, preventPreloading, test } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

test.beforeEach(({ page }) => knowTheShop(page));

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

test('going back in a browser closes what lies over the page, one after the other, then leaves it', async ({
  page,
}) => {
  await page.goto('/home');
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  await expect(page).toHaveURL('/home/category/1');
  const bananas = page
    .locator('qov-market-category')
    .getByRole('button', { name: 'Banana Nanica', exact: true });
  await bananas.click();
  const details = page.locator('qov-product-details');
  await details.locator('qov-product-slide-image').click();
  const pictures = page.locator('qov-product-slide-image-fullscreen');
  await expect(pictures).toBeVisible();

  // The pictures lie over the details, so the first step closes the pictures alone and the second
  // the details. The address stays the same through both.
  await page.goBack();
  await expect(pictures).toHaveCount(0);
  await page.goBack();
  await expect(details).toHaveCount(0);
  await expect(page).toHaveURL('/home/category/1');

  // A browser's list of former pages jumps over several entries.
  await bananas.click();
  await details.locator('qov-product-slide-image').click();
  await expect(pictures).toBeVisible();
  // The browser reports this jump as one event, though two entries are passed, so the app has to
  // close both layers at once.
  await page.evaluate(() => history.go(-2));
  await expect(details).toHaveCount(0);
  await expect(pictures).toHaveCount(0);
  await expect(page).toHaveURL('/home/category/1');

  // Closing the details by a tap also removes their entry in the history.
  await bananas.click();
  await details.getByRole('button', { name: 'Fechar' }).click();
  await expect(details).toHaveCount(0);
  // One step must reach the home page. Had the entry of the closed details stayed, this step would
  // end on the category again.
  await page.goBack();
  await expect(page).toHaveURL('/home');
  await expect(heading(page, 'Ofertas da loja')).toBeVisible();
});

test('going back closes a window also while the phone is still busy with the start', async ({ page }) => {
  await page.addInitScript(() => {
    // Bound to window, because the browser's function fails when it is called without it.
    const beIdle = window.requestIdleCallback.bind(window);
    // Holds back what the app wants to run when idle until the test sends startended. The script
    // runs before the page's own code, so the app finds this function from the start.
    window.requestIdleCallback = (run) => {
      addEventListener('startended', () => beIdle(run));
      return 0;
    };
  });
  await page.goto('/home/category/1');
  await page.getByRole('button', { name: 'Banana Nanica', exact: true }).click();
  const details = page.locator('qov-product-details');
  await expect(details).toBeVisible();
  // The first press must not leave the window without a history entry: the second one would leave the page.
  for (let press = 0; press < 2; press++) {
    await page.goBack();
    // Waits until the position is 1 again, so that the next press finds an entry to take back
    // instead of the page's own.
    await expect.poll(() => page.evaluate(() => history.state.position)).toBe(1);
  }
  // Lets the postponed work run. Both presses together must close the window once and leave the
  // page open.
  await page.evaluate(() => dispatchEvent(new Event('startended')));
  await expect(details).toHaveCount(0);
  await expect(page).toHaveURL('/home/category/1');
});

test('going forward in a browser takes no step for a window that was closed', async ({ page }) => {
  await page.goto('/home');
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  const category = page.locator('qov-market-category');
  await category.getByRole('button', { name: 'Banana Nanica', exact: true }).click();
  await page.locator('qov-product-details').getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('qov-product-details')).toHaveCount(0);
  await page.getByText('CATEGORIAS').click();
  await expect(page).toHaveURL('/shopping/categories');
  // An entry left behind by the closed window would use up one of these steps, and the address
  // would stay on the category.
  for (const address of ['/home/category/1', '/home']) {
    await page.goBack();
    await expect(page).toHaveURL(address);
  }
  for (const address of ['/home/category/1', '/shopping/categories']) {
    await page.goForward();
    await expect(page).toHaveURL(address);
  }
});

test('a jump over several entries closes what lies over the page that is left', async ({ page }) => {
  await page.goto('/home');
  await page.getByText('CATEGORIAS').click();
  await page.locator('qov-market-categories').getByRole('link', { name: 'Hortifrúti' }).click();
  await page.getByRole('button', { name: 'Banana Nanica', exact: true }).click();
  const details = page.locator('qov-product-details');
  await expect(details).toBeVisible();
  // The entries are home (0), the categories (1), the category (2) and its details (3), so the
  // jump goes from 3 to 1 and passes the category itself.
  await page.evaluate(() => history.go(-2));
  await expect(page).toHaveURL('/shopping/categories');
  await expect(details).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('/home');
  // Goes from 0 to 3, the entry of the details that were closed. It has the category's address,
  // and the single step back after it must reach the categories, not the category's own entry at
  // 2.
  await page.evaluate(() => history.go(3));
  await expect(page).toHaveURL('/shopping/category/1');
  await page.goBack();
  await expect(page).toHaveURL('/shopping/categories');

  // An earlier visit of the same page, for which the router has nothing to open.
  await page.getByRole('tab', { name: 'INÍCIO' }).click();
  await page.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  // The tab and the window came after the categories (1) as entries 2 and 3, so this jump ends at
  // 0. The address is that of the home page before and after, and the window has to close all the
  // same.
  await page.evaluate(() => history.go(-3));
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page).toHaveURL('/home');
});

test('a page that "forward" can not open without a connection costs no step back', async ({
  page,
  server,
  context,
}) => {
  await fillCart(page, server);
  await page.goto('/home');
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await tap(page, 'Finalizar Compra');
  await expect(page).toHaveURL('/checkout/select-shipping');
  await page.goBack();
  await expect(page).toHaveURL('/home/cart');
  // The checkout is now the entry ahead. Without a connection it can not be opened, though the
  // browser has already moved on to its entry.
  await context.setOffline(true);
  await page.goForward();
  await expect(page.getByRole('alertdialog')).toContainText('Falha de conexão');
  await context.setOffline(false);
  await tap(page, 'OK');
  await expect(page).toHaveURL('/home/cart');
  // One step must be enough. If the failed "forward" had left the history one entry too far, this
  // would end on the cart again.
  await page.goBack();
  await expect(page).toHaveURL('/home');
});

test('after a sign-out, "back" leads to none of the pages from before', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/home');
  // Opens the same page again, which adds no entry to the history.
  await page.getByRole('button', { name: 'Ir para o início' }).click();
  await page.getByRole('tab', { name: 'PERFIL' }).click();
  await page.getByRole('link', { name: 'Minha conta' }).click();
  await expect(page).toHaveURL('/cdash/account-info');
  await page.getByRole('tab', { name: 'PERFIL' }).click();
  await page.getByRole('link', { name: 'Sair' }).click();
  await expect(page).toHaveURL('/welcome');
  const stores = page.getByRole('dialog');
  await expect(stores).toBeVisible();
  await expect(page.getByRole('radio')).toHaveCount(3);
  await expect(page.getByText('Km de você')).toHaveCount(0);
  // The window with the stores has its own entry, so the first step closes it and the second one
  // leaves the app.
  await page.goBack();
  await expect(stores).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('another category that takes the place of the first, after a window has closed, costs no step back of its own', async ({
  page,
}) => {
  await page.goto('/home');
  // Loads the app anew, with the home page as the entry below; the last step of the test relies on
  // that entry.
  await page.goto('/shopping/catalog?c=7');
  const category = (name: string) =>
    page.getByRole('group', { name: 'Categorias' }).getByRole('button', { name, exact: true });
  const details = page.locator('qov-product-details');
  // Starts at category 7, goes to 8 and returns to 7, closing a window before both changes.
  for (const [name, id] of Object.entries({ Limpeza: 8, 'Café da manhã': 7 })) {
    await page.getByRole('listitem').getByRole('heading').getByRole('button').first().click();
    await details.getByRole('button', { name: 'Fechar' }).click();
    await expect(details).toHaveCount(0);
    await category(name).click();
    await expect(page).toHaveURL(`/shopping/catalog?c=${id}`);
    await expect(category(name)).toHaveAttribute('aria-pressed', 'true');
  }
  // Two windows and two changes of category lie behind, and one step must still lead home, so
  // neither may have left an entry.
  await page.goBack();
  await expect(page).toHaveURL('/home');
});

test('the Tab key goes round in an open window', async ({ page }) => {
  await page.goto('/home');
  await page.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('button', { name: /^Consulte a loja/ }).click();
  await expect(page.getByLabel('CEP', { exact: true })).toBeFocused();
  // Five presses forwards, then five backwards. The focus must be on something inside the window
  // after each one and may not slip to the page behind it.
  for (const key of ['Tab', 'Shift+Tab'])
    for (let press = 0; press < 5; press++) {
      await page.keyboard.press(key);
      await expect(page.locator('ion-popover :focus')).not.toHaveCount(0);
    }
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await page.getByRole('button', { name: 'Fechar' }).click();
  // With both windows closed, the focus returns to the button that opened the first one.
  await expect(page.getByRole('button', { name: 'Loja Jardim das Flores' })).toBeFocused();
});

test('the button of a phone leads from any tab to the first one, and only from there out', async ({
  page,
}) => {
  const phone = await Phone.around(page);
  // Counts the recorded calls that ask the phone to close the app.
  const exits = async () => (await phone.calls()).filter((call) => call === 'App.exitApp').length;
  await page.goto('/home');
  await page.getByText('CATEGORIAS').click();
  const categories = page.locator('qov-market-categories');
  await categories.getByRole('link', { name: 'Açougue' }).click();
  await expect(page).toHaveURL(/categories\/\d|category\/\d/);
  await expect(categories).toBeHidden();
  await phone.pressBack();
  await expect(page).toHaveURL('/shopping/categories');
  // A page that was left by "back" is removed from the document, while one that merely lies below
  // or in another tab stays there hidden, as the checks of the categories show.
  await expect(page.locator('qov-market-category')).toHaveCount(0);
  await phone.pressBack();
  await expect(page).toHaveURL('/home');
  await expect(categories).toBeHidden();
  // Read once, before the last press: none of the presses so far may have asked to leave the app.
  expect(await exits()).toBe(0);
  await phone.pressBack();
  await expect.poll(exits).toBe(1);
});

for (const device of ['a browser', 'a phone'])
  test(`"back" of ${device} leads to no page that was left by the button at its top`, async ({
    page,
    server,
  }) => {
    const phone = device === 'a phone' ? await Phone.around(page) : undefined;
    await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    await page.goto('/cdash');
    await page.getByRole('link', { name: 'Meus pedidos' }).click();
    const orders = page.locator('market-my-orders');
    for (let order = 0; order < 3; order++) {
      await orders.getByRole('link').nth(order).click();
      await expect(page).toHaveURL(/order-details/);
      await page.getByRole('button', { name: 'Voltar' }).click();
      await expect(page).toHaveURL('/cdash/my-orders');
    }
    // Three orders were opened and left by the button at the top. One step back must pass them by
    // and reach the profile, so leaving them may not have added or kept entries.
    await (phone ? phone.pressBack() : page.goBack());
    await expect(page).toHaveURL('/cdash');
    await expect(page.getByRole('link', { name: 'Meus pedidos' })).toBeVisible();
  });

test('quick presses of "back" on a busy phone lose no page', async ({ page }) => {
  await page.goto('/home');
  await page.getByText('CATEGORIAS').click();
  await page.locator('qov-market-categories').getByRole('link', { name: 'Hortifrúti' }).click();
  await expect(page).toHaveURL('/shopping/category/1');
  await page.getByRole('tab', { name: 'INÍCIO' }).click();
  await expect(page).toHaveURL('/home');
  // The router hears of each press only after the next one, and opens both pages.
  await page.evaluate(async () => {
    // Keeps the real timer for the waits below, which must not be stretched themselves.
    const start = window.setTimeout.bind(window);
    const wait = (ms: number) => new Promise((resolve) => start(resolve, ms));
    // Turns a delay of zero into 400 ms, longer than the 300 ms between the presses. Work put off
    // at the first press thus runs at about 400, after the second press at 300.
    window.setTimeout = ((run: () => void, ms = 0) => start(run, ms || 400)) as typeof setTimeout;
    for (let press = 0; press < 2; press++) {
      history.back();
      await wait(300);
    }
    // Leaves time for the work of the second press, due at about 700 ms, before the real timer is
    // put back.
    await wait(1000);
    window.setTimeout = start as typeof setTimeout;
  });
  // Home, categories, category and home again are the entries 0 to 3, so two presses lead to 1.
  // The steps after it walk to 2 and then down through 1 and 0, which shows that no entry was
  // lost.
  await expect(page).toHaveURL('/shopping/categories');
  await page.goForward();
  await expect(page).toHaveURL('/shopping/category/1');
  for (const address of ['/shopping/categories', '/home', 'about:blank']) {
    await page.goBack();
    await expect(page).toHaveURL(address);
  }
});

test('"Voltar" leads to the page below also after "back" and "forward"', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/cdash');
  await page.getByRole('link', { name: 'Meus pedidos' }).click();
  await page.locator('market-my-orders').getByRole('link').first().click();
  await expect(page).toHaveURL(/order-details/);
  await page.goBack();
  await expect(heading(page, 'Meus Pedidos')).toBeVisible();
  await page.goForward();
  await expect(heading(page, 'Detalhes do Pedido')).toBeVisible();
  // The order is open by "forward" this time and not by its link, and the button must still lead
  // to the list below it.
  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page).toHaveURL('/cdash/my-orders');
});

test('a page whose code can not be loaded keeps its place in the history', async ({ page, server }) => {
  // With the code of other pages loaded in advance, the aborted requests further down would not
  // take place.
  await preventPreloading(page);
  await fillCart(page, server);
  await page.goto('/home/cart');
  await tap(page, 'Finalizar Compra');
  await expect(heading(page, 'Método de entrega')).toBeVisible();
  // Fails one request for code and lets the next through, so the retry succeeds.
  await page.route(/\/chunk-/, (route) => route.abort(), { times: 1 });
  await tap(page, 'Continuar');
  await tap(page, 'Tentar de novo');
  await expect(page).toHaveURL('/checkout/booking');
  const times = page.locator('qov-select-datetime').getByRole('radio');
  const failure = page.getByRole('alertdialog');
  // Tries to go back to a page whose code can not be fetched. The reload drops the code loaded so
  // far, and the times must be visible before the route is set, or it would hit the code of the
  // booking page instead.
  const returnInVain = async (goBack: () => Promise<unknown>) => {
    await page.reload();
    await expect(times.first()).toBeVisible();
    await page.route(/\/chunk-/, (route) => route.abort(), { times: 1 });
    await goBack();
    await expect(failure).toContainText('Não foi possível abrir esta página.');
  };

  await returnInVain(() => tap(page, 'Voltar'));
  // Declining the retry must leave a booking page that still works: a time can be chosen, the
  // payment opens, and "back" from there returns to the booking.
  await tap(page, 'Agora não');
  await tap(page, 'Amanhã');
  await times.last().click();
  await tap(page, 'Continuar');
  await expect(page).toHaveURL('/checkout/select-payment');
  await page.goBack();
  await expect(page).toHaveURL('/checkout/booking');

  await returnInVain(() => page.goBack());
  // Some browsers ask again for a lost file only after a reload.
  await tap(page, 'Tentar de novo');
  await expect(heading(page, 'Método de entrega')).toBeVisible();
  // The retry brought the delivery page to its old place, so the cart is one step below it.
  await page.goBack();
  await expect(page).toHaveURL('/home/cart');
});

test('a page whose code is lost at the start keeps its address, and "back" opens the page below', async ({
  page,
}) => {
  await preventPreloading(page);
  await page.goto('/home');
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  await expect(heading(page, 'Hortifrúti')).toBeVisible();
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    // Finds the code of the category page by its content and drops that one; other code is handed
    // on as it was fetched.
    if ((await response.text()).includes('`qov-market-category`')) await route.abort();
    else await route.fulfill({ response });
  });
  await page.reload();
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await expect(retry).toBeVisible();
  await page.goBack();
  await expect(heading(page, 'Ofertas da loja')).toBeVisible();
  await expect(retry).toBeHidden();
  // Waits for handlers that are still running, then removes the route, so that "forward" can load
  // the code.
  await page.unrouteAll({ behavior: 'wait' });
  await page.goForward();
  await expect(heading(page, 'Hortifrúti')).toBeVisible();
});

for (const address of ['/home/category/99999', '/checkout/booking'])
  test(`"back" leaves the app after ${address}, which a visitor can not see`, async ({ page }) => {
    await page.goto(address);
    await expect(page).toHaveURL(/home$|sign-up/);
    // The visitor was sent on to another page, and one step back must leave the app. If the
    // refused address had kept an entry, the step would lead there and the visitor would be sent
    // on again.
    await page.goBack();
    await expect(page).toHaveURL('about:blank');
  });

for (const device of ['a browser', 'a phone'])
  test(`after a reload in ${device}, each step of the checkout still leads back to the one before`, async ({
    page,
    server,
  }) => {
    const phone = device === 'a phone' ? await Phone.around(page) : undefined;
    await fillCart(page, server);
    await page.goto('/home/cart');
    await tap(page, 'Finalizar Compra');
    await expect(heading(page, 'Método de entrega')).toBeVisible();
    await tap(page, 'Continuar');
    await expect(page).toHaveURL('/checkout/booking');
    // The app loses what it kept in memory about the pages below, so the way back has to be found
    // without it.
    await page.reload();
    for (const address of ['/checkout/select-shipping', '/home/cart']) {
      await (phone ? phone.pressBack() : tap(page, 'Voltar'));
      await expect(page).toHaveURL(address);
    }
    // The cart was the first page opened, so nothing of the app may lie below it, even after the
    // steps back were taken by the app's own button or the phone's.
    await page.goBack();
    await expect(page).toHaveURL('about:blank');
  });

for (const { parent, link } of [
  { parent: '/shopping/categories', link: 'Hortifrúti' },
  { parent: '/cdash/address-book', link: 'Cadastrar novo endereço' },
])
  test(`after a reload, "Voltar" still leads to ${parent}`, async ({ page, server }) => {
    await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    await page.goto(parent);
    await page.getByText(link, { exact: true }).click();
    // Makes sure that the page above is open before the reload; otherwise the parent itself would
    // be reloaded.
    await expect(page).not.toHaveURL(parent);
    await page.reload();
    await tap(page, 'Voltar');
    await expect(page).toHaveURL(parent);
  });

test('a second tap on "Voltar" while the page below loads does not keep the page that is left', async ({
  page,
  server,
}) => {
  await preventPreloading(page);
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/cdash');
  await page.getByRole('link', { name: 'Meus pedidos' }).click();
  await page.locator('market-my-orders').getByRole('link').first().click();
  await expect(page).toHaveURL(/order-details/);
  let release = () => {};
  // The function given to a Promise runs at once, so release is the real one before the route can
  // use it.
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    // Holds back the code of the list of orders alone, so the order page can load while the page
    // below it can not.
    if ((await response.text()).includes('`market-my-orders`')) await released;
    await route.fulfill({ response });
  });
  await page.reload();
  const goBack = page.getByRole('button', { name: 'Voltar' });
  await goBack.click();
  // The app takes two quick taps on one place for one.
  await page.waitForTimeout(500);
  // Meets the app while the first tap still waits for the list's code.
  await goBack.click();
  release();
  await expect(heading(page, 'Meus Pedidos')).toBeVisible();
  // Leads from the list to the profile. If the order page had been kept by the second tap, this
  // would not end there.
  await goBack.click();
  await expect(page).toHaveURL('/cdash');
});

test('the button of a phone leads superusers from the staff back to their profile', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.goto('/cdash');
  await page.getByRole('link', { name: 'Área de Funcionários' }).click();
  await expect(page).toHaveURL('/staff/dashboard');
  // The dashboard has to be on the page before the button is pressed, as the address may change
  // earlier than the content.
  await expect(page.getByText('Separador')).toBeVisible();
  await phone.pressBack();
  await expect(page).toHaveURL('/cdash');
  expect(await phone.calls()).not.toContain('App.exitApp');
});

/**
 * Signs in through the pages themselves, unlike server.signIn, so that the steps of the sign-in
 * become part of the history under test.
 */
async function signIn(page: Page, name: string) {
  await page.getByRole('link', { name: 'Já sou cadastrado' }).click();
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill(name);
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await tap(page, 'Entrar');
}

test('staff leave the app from their dashboard, whatever they saw of the shop before they signed in', async ({
  page,
}) => {
  await page.goto('/home');
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  await page.getByRole('tab', { name: 'ENTRAR' }).click();
  await signIn(page, 'carlos@example.org');
  await expect(page).toHaveURL('/staff/dashboard');
  await expect(page.locator('qov-staff-dash')).toBeVisible();
  // The home page, a category and the sign-in were all visited before, yet one step from the
  // dashboard must leave the app.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('a jump over the pages of a sign-in ends in the shop', async ({ page }) => {
  await page.goto('/auth/sign-up');
  await signIn(page, 'ana@example.org');
  await expect(page).toHaveURL('/home');
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  await expect(page).toHaveURL('/home/category/1');
  // The home page lies one entry below the category, so two steps aim past it, at what came before
  // the sign-in ended. The app must end on the home page and not show those pages to someone
  // already signed in.
  await page.evaluate(() => history.go(-2));
  await expect(page).toHaveURL('/home');
});
