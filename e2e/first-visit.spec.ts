/*
 * Follows visitors through the choice of a store and the welcome after it, and checks that neither
 * returns once it is done. Both answers live in the browser's storage, so a test can skip one of
 * them by writing `onboarding` or `warehouse_id` before the page loads. Server faults and delayed
 * code then show that the choice can be repeated after a failure and does not get in the way of
 * other pages.
 */
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

// With reduced motion the slides of the welcome jump instead of scrolling.
test.use({ contextOptions: { reducedMotion: 'no-preference' } });

test('a new visitor chooses a store and sees the welcome, once', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Consulte a loja mais próxima de você' }).click();
  const code = page.getByLabel('CEP', { exact: true });
  const ok = page.getByRole('button', { name: 'OK' });
  await expect(code).toBeFocused();
  // Seven of the eight digits are not enough for the button. The field adds the dash by itself.
  await code.pressSequentially('1302514');
  await expect(ok).toBeDisabled();
  await code.press('0');
  await expect(code).toHaveValue('13025-140');
  await ok.click();
  await expect(page.getByRole('radio')).toHaveCount(1);
  await page.getByRole('radio', { name: /Loja Estação.*1.67 Km de você/ }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();

  await expect(page.getByRole('heading', { name: 'A feira na sua mão' })).toBeInViewport();
  await page.getByRole('button', { name: 'Próximo', exact: true }).click();
  // The whole heading has to be in view, so the next tap comes only after the slide has arrived.
  await expect(page.getByRole('heading', { name: 'Do seu jeito' })).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: 'Próximo', exact: true }).click();
  await expect(page.getByRole('link', { name: 'Criar Conta' })).toBeVisible();
  // The button that had the focus is gone.
  await expect(page.getByRole('group', { name: 'Boas-vindas' })).toBeFocused();
  await page.getByRole('button', { name: 'Criar conta depois' }).click();

  const store = page.getByRole('button', { name: 'Loja Estação' });
  await expect(page).toHaveURL('/home');
  await expect(store).toBeVisible();
  // A fresh load has to find the store and the finished welcome in what was saved, and ask for
  // neither.
  await page.reload();
  await expect(store).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a customer whose store was closed for good is asked for another one, once', async ({
  page,
  server,
}) => {
  await knowTheShop(page, '3');
  // A 404 says that the remembered store is gone, so another one has to be chosen. The 503 in the
  // next test is a failure that a second try may mend.
  await server.fault({ path: 'store/warehouse/3', status: 404 });
  await page.goto('/home');
  await page.getByRole('radio', { name: 'Loja Estação' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await expect(page.getByRole('button', { name: 'Loja Estação' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Loja Estação' })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a new customer hears that the stores do not come, and chooses one at the next try', async ({
  page,
  server,
}) => {
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  await server.fault({ path: 'store/warehouse*', status: 503, times: 99 });
  await page.goto('/home');
  const again = page.getByRole('button', { name: 'Tentar de novo' }).first();
  await expect(again).toBeVisible();
  await server.healFaults();
  await again.click();
  await expect(page.getByRole('radio', { name: /Loja Estação/ })).toBeVisible();
});

test('a new customer is asked for a store also when the files for it are lost at first', async ({ page }) => {
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  // Until the page reloads.
  let visits = 0;
  await page.route('/home', (route) => {
    visits++;
    return route.continue();
  });
  // Code loaded on demand fails during the first visit and passes from the second on. The test
  // itself never reloads, so the app has to do it to get the window for the choice.
  await page.route(/\/chunk-/, (route) => (visits > 1 ? route.continue() : route.abort()));
  await page.goto('/home');
  await expect(page.getByRole('button', { name: /^Comprar/ }).first()).toBeEnabled();
  await expect(page.getByRole('radio', { name: /Loja Estação/ })).toBeVisible();
});

test('the choice of a store leaves the sign-in free, and comes after it', async ({ page, server }) => {
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  // The saved sign-in is refused while no store is chosen yet, so two questions compete. The
  // sign-in must come first, and the stores after it.
  await server.fault({ path: 'user*', status: 401 });
  await page.goto('/');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Entrar' }).click();
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('52998224725');
  const password = page.getByRole('textbox', { name: 'Senha' });
  await password.fill(DEMO_PASSWORD);
  await password.press('Enter');
  await expect(page.getByRole('radio', { name: 'Loja Jardim das Flores' })).toBeVisible();
  await expect(page).toHaveURL('/home');
});

test('the choice of a store whose code comes late stays away from the next page', async ({ page }) => {
  await knowTheShop(page);
  // Two promises steer the race: `mayCome` holds the code back until the visitor has moved on, and
  // `isHere` tells when it was handed to the page.
  const mayCome = Promise.withResolvers<void>();
  const isHere = Promise.withResolvers<void>();
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    // The name of a chunk does not tell what is in it, so the right one is known by its content.
    // Others pass without delay.
    const isAwaited = (await response.text()).includes('market-select-warehouse');
    if (isAwaited) await mayCome.promise;
    await route.fulfill({ response });
    if (isAwaited) isHere.resolve();
  });
  await page.goto('/home');
  await page.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('tab', { name: 'CATEGORIAS' }).click();
  await expect(page).toHaveURL('/shopping/categories');
  mayCome.resolve();
  await isHere.promise;
  // Playwright clicks only what is not covered, so a window that opened late would make this fail.
  await page.getByRole('link', { name: 'Hortifrúti' }).click();
  await expect(page.getByRole('heading', { name: 'Hortifrúti', level: 1 })).toBeVisible();
});

test('two quick taps on a button of the welcome open the shop once, and "back" leaves it', async ({
  page,
}) => {
  await page.addInitScript(() => localStorage.setItem('warehouse_id', '1'));
  await page.goto('/');
  // A second opening of the shop would add another entry to the history, and going back would then
  // end in the shop and not on the blank page before it.
  await page.getByRole('button', { name: 'Pular' }).dblclick();
  await expect(page.getByRole('heading', { name: 'Ofertas da loja' })).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test.describe('with a chosen store', () => {
  // The init script must be added before the page loads. Each test below begins with the window
  // for the choice open.
  test.beforeEach(async ({ page, server }) => {
    await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
    await page.addInitScript(() => localStorage.setItem('warehouse_id', '1'));
    await page.goto('/home');
    await page.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  });

  test('the phone finds the stores around it, or says that it cannot', async ({ page, context, server }) => {
    const search = async () => {
      await page.getByRole('button', { name: 'Consulte a loja mais próxima de você' }).click();
      await page.getByRole('button', { name: 'Usar minha localização' }).click();
    };
    await search();
    // No permission was given yet, so the first search has to end in this message.
    const refusal = page.getByRole('alertdialog').filter({ hasText: 'Não encontramos sua localização' });
    await refusal.getByRole('button', { name: 'OK' }).click();
    await expect(page.getByText('Por favor digite seu CEP')).toHaveCount(0);

    await context.grantPermissions(['geolocation']);
    await context.setGeolocation({ latitude: -23.5, longitude: -46.25 });
    await search();
    // The address has a comma as the decimal mark and a semicolon between the two numbers: -23.5
    // and -46.25 become -23,5;-46,25.
    await expect
      .poll(() => server.requests('GET', 'store/warehouse/-23,5;-46,25/available_geo'))
      .toHaveLength(1);
    await expect(page.getByRole('radio', { name: 'Loja Jardim das Flores' })).toBeVisible();
  });

  test('the shop can be read again when two windows close at once', async ({ page }) => {
    await page.getByRole('button', { name: 'Consulte a loja mais próxima de você' }).click();
    await expect(page.getByText('Por favor digite seu CEP')).toBeVisible();
    // Closes both in one go without waiting for either, so the end of one overlaps with that of
    // the other.
    await page
      .locator('ion-popover, ion-modal')
      .evaluateAll((open: (Element & { dismiss?: () => void })[]) => open.forEach((one) => one.dismiss?.()));
    // Found by its role, the button counts only if the page is no longer hidden from screen
    // readers, as it is behind an open window.
    await expect(page.getByRole('button', { name: 'Loja Jardim das Flores' })).toBeVisible();
  });

  test('a change of store that fails is told, and can be tried again', async ({ page, server }) => {
    const choose = async () => {
      await page.getByRole('button', { name: 'Escolher' }).click();
      await page.getByRole('button', { name: 'Continuar' }).click();
    };
    // A change of store is saved in the cart, so this is the request that has to fail.
    await server.fault({ method: 'PATCH', path: 'store/cart/*', status: 500 });
    await page.getByRole('radio', { name: 'Loja Beira-Mar' }).click();
    await choose();
    await expect(page.getByRole('alertdialog')).toContainText('Falha de conexão');
    await page.getByRole('button', { name: 'OK' }).click();
    // The store is not picked again: the choice has to survive the failure, and confirming it is
    // enough.
    await choose();
    await expect(page.getByRole('button', { name: 'Loja Beira-Mar' })).toBeVisible();
  });
});
