/*
 * Checks what surrounds the single screens: addresses, redirects, keyboard focus, the choice of a
 * store and the recovery from a lost connection. Tests that call knowTheShop start with store '1'
 * and the welcome done; the others leave that out because the first choice or the redirect is
 * their subject. Where the screen alone can't prove a result, they read the requests that the
 * server has seen, above all the x-warehouse header that tells which store was asked for.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

/**
 * StoreServer.requests compares a string path for equality, so this must be the full path as the
 * server records it.
 */
const HOME_PAGE = 'cms/page/home/get_page';

/**
 * Without `exact`, a name would also match as part of a longer heading and regardless of case.
 */
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

test('an unknown address says so and leads back to the start', async ({ page }) => {
  await knowTheShop(page);
  await page.goto('/nao/existe');
  await expect(heading(page, 'Ops. Página não encontrada')).toBeVisible();
  await page.getByRole('link', { name: 'Voltar ao início' }).click();
  await expect(page).toHaveURL('/home');
  await expect(heading(page, 'Ofertas da loja')).toBeVisible();
});

test('the keyboard gets past all products to the tabs', async ({ page }) => {
  await knowTheShop(page);
  await page.goto('/ajuda');
  // Key presses go to whatever has the focus and don't wait for content, so the page has to be
  // there first.
  await expect(heading(page, 'Ajuda')).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('link', { name: 'Ir para o menu' })).toBeFocused();
  // Holds the key down for 80 ms, as a finger does, so that its release may come after the focus
  // has moved.
  await page.keyboard.press('Enter', { delay: 80 });
  await expect(page.getByRole('tab', { name: 'INÍCIO' })).toBeFocused();
});

test('the keyboard reaches what the start page holds, and goes on there after the way back', async ({
  page,
}) => {
  await knowTheShop(page);
  await page.goto('/home');
  // The heading gets the focus, or the page itself if its content comes late.
  await expect(page.locator('theme-corvana:focus, theme-corvana h1:focus')).toHaveCount(1);
  // Starts from a known element, so that the next Tab shows whether the focus enters the visible
  // content of the page.
  await page.getByRole('button', { name: 'Loja Jardim das Flores' }).focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('main').locator(':focus')).toBeVisible();

  await page.goto('/shopping/categories');
  for (const name of ['Bebidas', 'Padaria']) {
    // Found anew at each use, so it still works after the way back, even if the list was drawn
    // again.
    const link = page.getByRole('link', { name });
    await link.press('Enter');
    await expect(heading(page, name)).toBeFocused();
    await page.goBack();
    await expect(link).toBeFocused();
    // One step forward and one back must end on the same link, which shows that the browser
    // continues from there and not from the top of the page.
    await page.keyboard.press('Tab');
    await page.keyboard.press('Shift+Tab');
    await expect(link).toBeFocused();
  }
});

test('a store chosen on another screen changes the start page below it', async ({ page, server }) => {
  await knowTheShop(page);
  await page.goto('/');
  await page
    .getByRole('button', { name: /Comprar/ })
    .first()
    .click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await expect(page).toHaveURL('/home/cart');
  expect(await server.requests('GET', HOME_PAGE)).toHaveLength(1);

  // New content makes a fresh start page distinguishable from the one loaded before the store was
  // changed.
  await server.change('Page', '1', { content: '<h2>Novidades da loja</h2>' });
  // Limits the search to the cart, since the start page below it may hold buttons of the same
  // name.
  const cart = page.locator('market-cart');
  await cart.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('radio', { name: /Loja Estação/ }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await page.getByRole('button', { name: 'Continuar' }).click();
  await expect(cart.getByRole('button', { name: 'Loja Estação' })).toBeVisible();
  await cart.getByRole('button', { name: 'Voltar' }).click();
  await expect(heading(page, 'Novidades da loja')).toBeVisible();
  // Skips the request of the first load. The second must carry the newly chosen store '2' instead
  // of the '1' from knowTheShop.
  const [, asked] = await server.requests('GET', HOME_PAGE);
  expect(asked?.headers['x-warehouse']).toBe('2');
});

for (const { who, email, from, to } of [
  { who: 'staff in no group shop like customers', email: 'otavio', from: '/staff/dashboard', to: '/home' },
  { who: 'a picker works for every store', email: 'carlos', from: '/', to: '/staff/dashboard' },
  {
    who: 'a customer without an address signs up first',
    email: 'joao',
    from: '/',
    to: '/auth/sign-up?refresh=1',
  },
]) {
  test(who, async ({ page, server }) => {
    // Collects addresses, leaving out direct repeats. A redirect that went back and forth would
    // lengthen the list even if it ended at the right address, hence the limit of fewer than five.
    const visited: string[] = [];
    // Also fires when a page notes something in its history entry.
    page.on('framenavigated', (frame) => frame.url() === visited.at(-1) || visited.push(frame.url()));
    await server.signIn(page, `${email}@example.org`, DEMO_PASSWORD);
    await page.goto(from);
    await expect(page).toHaveURL(to);
    // The address is checked again once the network is quiet, because a late answer could still
    // redirect.
    await page.waitForLoadState('networkidle');
    await expect(page).toHaveURL(to);
    expect(visited.length).toBeLessThan(5);
    const store = await page.evaluate(() => localStorage.getItem('warehouse_id'));
    // Both sides must agree: for '/staff/dashboard' no store may be set, while for '/home' and the
    // sign-up the app must have set one.
    expect(store === null).toBe(to.startsWith('/staff'));
    // Staff have no store, and must not see the dialog that asks for one.
    if (!store) await expect(page.getByRole('dialog')).toHaveCount(0);
  });
}

test('a picker whose record comes late is asked for no store', async ({ page, server }) => {
  await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  await server.fault({ method: 'GET', path: 'user/*', status: 500 });
  await page.goto('/');
  await expect(page).toHaveURL('/staff/dashboard');
  // A click needs its target uncovered, so a dialog asking for a store would make this step fail.
  await page.getByRole('button', { name: 'Separador' }).click();
  await expect(page).toHaveURL('/staff/collector/order-list');
});

test('a superuser who comes back from the staff finds the shop of their store', async ({ page, server }) => {
  await knowTheShop(page);
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  const [about] = await server.records('Page', { slug: 'sobre' });
  // Puts a link to the staff screens into a shop page, so the test can go there and back without a
  // new load.
  await server.change('Page', about!.id, { content: '<cms-link link="/staff/dashboard">Equipe</cms-link>' });
  await page.goto('/sobre');
  await expect(page.getByRole('button', { name: 'Loja Jardim das Flores' })).toBeVisible();
  await page.getByRole('link', { name: 'Equipe' }).click();
  await page.locator('qov-staff-dash').getByText('Voltar').click();
  await page.getByRole('tab', { name: 'INÍCIO' }).click();
  await expect(heading(page, 'Ofertas da loja')).toBeVisible();
  // The test began at '/sobre', so the first request for the start page comes after the visit to
  // the staff and shows which store was kept.
  const [asked] = await server.requests('GET', HOME_PAGE);
  expect(asked?.headers['x-warehouse']).toBe('1');
});

test('a visitor without a store is asked for one, once', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL('/welcome');
  const chooser = page.getByText('Escolha a melhor loja pra você');
  await expect(chooser).toBeVisible();
  // A visitor who closes the app without an answer is asked again.
  await page.goto('/');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(chooser).toBeHidden();
  // Set by hand, so that the next load opens the shop instead of the welcome. The closed chooser
  // must then stay away.
  await page.evaluate(() => localStorage.setItem('onboarding', 'done'));
  await page.goto('/');
  await expect(heading(page, 'Ofertas da loja')).toBeVisible();
  // toBeHidden passes at once if nothing is there yet, so the wait gives a late chooser time to
  // appear.
  await page.waitForLoadState('networkidle');
  await expect(chooser).toBeHidden();
});

test('a page that cannot be reached offers a retry, which works once the network is back', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  // Nine drops leave enough failures for repeats that the app may make by itself. healFaults
  // clears what is left, so that the one click on retry can succeed.
  await server.fault({ path: 'cms/page/sobre/get_page', drop: 'before', times: 9 });
  await page.goto('/sobre');
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await expect(page.getByRole('alert')).toContainText('Ops. Ocorreu um erro de conexão');
  await server.healFaults();
  await retry.click();
  await expect(heading(page, 'Quem somos')).toBeVisible();
  await expect(retry).toBeHidden();
});
