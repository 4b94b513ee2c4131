/*
 * Checks how the app starts: when the loading block gives way to the first screen, which requests
 * go out, and what a customer sees if files, the server or the browser's storage fail. Scripts
 * that must act before the app does are added before the page is opened, as are routes that hold
 * back or abort its files. The last tests cover odd addresses, outdated apps and the back button
 * of a phone.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';
import { Phone } from './phone.ts';

// At the top level this holds for every test of the file.
test.use({ hasLoadingBlock: true });

test('the first screen comes after the loading block, and nothing is asked twice', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/');
  const loading = page.locator('#main-loading');
  await expect(loading).toBeVisible();
  await expect(loading).toHaveCount(0);
  await expect(page.locator('ion-router-outlet').first()).toBeVisible();

  // A request may be repeated only for another store, which the cart has decided on meanwhile.
  const asked = (await server.requests('GET')).map(({ path, query, headers }) =>
    [path, JSON.stringify(query), headers['x-warehouse']].join(' '),
  );
  // Keeps each entry whose first position is not its own. Of a, b, a the last one remains, because
  // its first position is 0 and not 2. An empty result means that no combination of path, query
  // and store was asked twice.
  expect(asked.filter((path, at) => asked.indexOf(path) !== at)).toEqual([]);
  for (const early of [/^core_init /, /^cms\/page\/home\/get_page /])
    expect(asked).toContainEqual(expect.stringMatching(early));
  // The customer is signed in, yet this first request must go out without her credentials.
  expect((await server.requests('GET', 'core_init'))[0]!.headers).not.toHaveProperty('authorization');
});

/** Runs in the page: notes when the departments are there, and when the loading block begins to fade. */
function watchStart(): void {
  // Playwright sends only the text of this function to the page, so it can use nothing from
  // outside. The object on `window` is how the test reads the times later.
  const times: { complete?: number; faded?: number } = {};
  Object.assign(window, { times });
  // The document itself is watched because nothing below it may exist yet. New rows arrive as
  // added children, the fading as a changed class, so both kinds of change are observed. `??=`
  // keeps the first moment of each.
  new MutationObserver(() => {
    if (document.querySelector('a.row')) times.complete ??= performance.now();
    if (document.querySelector('#main-loading.fadeOut')) times.faded ??= performance.now();
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['class'] });
}

// The limits are milliseconds from the departments' arrival to the start of the fading; negative
// means that the block faded first. With data delayed by 5000 and a fading after about 2000, the
// result is near -3000, which lies between -5000 and 0.
for (const { when, codeDelay = 0, delay = 0, least, most } of [
  { when: 'as soon as the first screen is complete', least: 0, most: 1000 },
  { when: 'not before the code of the first screen is there', codeDelay: 1500, least: 0, most: 1000 },
  { when: 'after two seconds over one that still loads', delay: 5000, least: -5000, most: 0 },
])
  test(`the loading block fades ${when}`, async ({ page, server }) => {
    await knowTheShop(page);
    await server.fault({ path: 'store/category', delay });
    // Holds back the code of the screens, while the delay above holds back their data.
    await page.route(/\/chunk-/, async (route) => {
      await wait(codeDelay);
      await route.continue();
    });
    await page.addInitScript(watchStart);
    await page.goto('/shopping/categories');
    const times = await page.waitForFunction(() => {
      const { times } = window as unknown as { times: { complete?: number; faded?: number } };
      return times.complete && times.faded ? times.faded - times.complete : undefined;
    });
    const late = (await times.jsonValue())!;
    expect(late).toBeGreaterThanOrEqual(least);
    expect(late).toBeLessThan(most);
  });

test('a start without the server offers to start anew', async ({ page, server }) => {
  await server.fault({ path: 'core_init', status: 500 });
  await page.goto('/');
  const again = page.getByRole('button', { name: 'Recarregar' });
  await expect(page.getByText('carregando')).toBeVisible();
  await expect(again).toBeHidden();

  await expect(page.getByText('Ops. Ocorreu um erro de conexão')).toBeVisible();
  await expect(page.getByText('carregando')).toHaveCount(0);
  // A failed start must not repeat its request by itself, nor ask for anything else. The empty
  // root below shows that no half-started app lies under the message.
  expect(await server.requests()).toHaveLength(1);
  await expect(page.locator('qov-root')).toBeEmpty();

  await again.click();
  await expect(page.locator('ion-router-outlet').first()).toBeVisible();
  await expect(again).toBeHidden();
});

for (const { lost, files } of [
  { lost: 'its main file', files: /\/main-/ },
  { lost: 'a file that the main one needs', files: /\/start-1-/ },
  { lost: 'its screens', files: /\/(home|chunk)-/ },
])
  test(`a start that loses ${lost} offers to start anew`, async ({ page }) => {
    await page.route(files, (route) => route.abort());
    await page.goto('/');
    // A trial click checks that the button is visible, enabled and not covered, but does not press
    // it.
    await page.getByRole('button', { name: 'Recarregar' }).click({ trial: true });
  });

test('a new customer shops and signs in though the browser blocks its storage', async ({ page, server }) => {
  await page.addInitScript(() => {
    // Merely reading `window.localStorage` throws here, before any of its methods is called. Code
    // that guards just `getItem` or `setItem` would still break.
    const get = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { get, configurable: true });
  });
  await page.goto('/');
  await page.getByRole('radio', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await page.getByRole('button', { name: 'Pular' }).click();
  await page.getByRole('button', { name: 'Comprar: Café Torrado' }).first().click();
  const cart = page.getByRole('link', { name: 'Ver carrinho' });
  await expect(cart).toBeVisible();
  await page.getByRole('button', { name: 'Aumentar: Café Torrado' }).first().click();
  await cart.click();
  await page.getByRole('button', { name: 'Finalizar Compra' }).click();

  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
  const password = page.getByRole('textbox', { name: 'Senha' });
  await password.fill(DEMO_PASSWORD);
  await password.press('Enter');
  await expect(page).toHaveURL('/checkout/select-shipping');
  // The cart began as a visitor's and must end up as the one open cart of the account. The server
  // may receive it after the page has changed, hence the polling.
  await expect.poll(() => server.records('Cart', { user: '2', status: 'open' })).toHaveLength(1);
});

test('an address that asks for a second screen leads to the start page', async ({ page }) => {
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  // Parentheses are how Angular's router writes a second, named outlet into an address.
  await page.goto('/home(aux:y)');
  await expect(page).toHaveURL('/home');
  await expect(page.getByRole('link', { name: 'Hortifrúti', exact: true })).toBeVisible();
});

test('an outdated app on a phone is covered for good', async ({ page, server }) => {
  await server.configure({
    app_version: '99.0',
    app_url_android: 'https://example.org/android',
    app_url_ios: 'https://example.org/ios',
  });
  // The route is set on the context because the shop's page opens in a new window, which a route
  // of this page would not reach.
  await page
    .context()
    .route('https://example.org/**', (route) => route.fulfill({ body: 'A loja do celular' }));
  const phone = await Phone.around(page);
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  await page.goto('/home');
  await expect(page.getByRole('alertdialog')).toContainText('Hora de Atualizar');
  // By now the shop below the message knows that the customer has no store, and could ask for one.
  await expect.poll(() => server.requests('GET', 'store/warehouse')).toHaveLength(2);
  // The question for a store must not appear on top of or beside the message to update.
  await expect(page.getByText('Escolha a melhor loja')).toHaveCount(0);

  // Listening starts before the click, and is awaited after it, so that a quickly opened window is
  // not missed.
  const popup = page.waitForEvent('popup');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Atualizar' }).click();
  await expect(await popup).toHaveURL('https://example.org/android');

  // Neither the phone's button nor Escape may uncover the shop.
  await phone.pressBack();
  await page.keyboard.press('Escape');
  await expect(page.getByText('Ops. Seu aplicativo está desatualizado')).toBeVisible();
});

test('the back button leaves the app from its top screens only', async ({ page }) => {
  const phone = await Phone.around(page);
  const exits = async () => (await phone.calls()).filter((call) => call === 'App.exitApp').length;
  await page.goto('/auth/sign-in');
  await phone.pressBack();
  // Nothing visible tells that an exit did not happen, so a short fixed pause gives a wrong one
  // time to be recorded.
  await page.waitForTimeout(200);
  expect(await exits()).toBe(0);

  await page.goto('/welcome');
  await phone.pressBack();
  await expect.poll(exits).toBe(1);
});
