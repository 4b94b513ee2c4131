import type { Locator, Page } from '@playwright/test';
import { expect, knowTheShop, test } from './fixture.ts';

test.use({ hasLoadingBlock: true });

test.beforeEach(({ page }) => knowTheShop(page));

/** Holds back a page of the shop until the returned function is called. */
async function holdBack(page: Page, slug: string): Promise<() => void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  await page.route(`**/cms/page/${slug}/get_page/**`, async (route) => {
    await promise;
    await route.continue();
  });
  return resolve;
}

const isOnItsWay = (page: Page) => page.locator('qov-loading-page').getByRole('status');

test('a slow page says that it is on its way, at the start and after a tap', async ({ page, server }) => {
  const sendHome = await holdBack(page, 'home');
  await page.goto('/home');
  await expect(page.locator('#main-loading')).toHaveCount(0);
  await expect(isOnItsWay(page)).toBeVisible();
  sendHome();
  const recipe = page.getByRole('link', { name: /Salada de manga/ });
  await recipe.scrollIntoViewIfNeeded();
  expect(await server.requests('GET', 'cms/page/home/get_page')).toHaveLength(1);

  const sendRecipe = await holdBack(page, 'salada-de-manga');
  await recipe.click();
  await expect(isOnItsWay(page)).toBeVisible();
  sendRecipe();
  // No other widget of this page triggers change detection: the grid has to do so itself.
  await expect(
    page
      .locator('qov-product-grid')
      .getByRole('button', { name: /Comprar/ })
      .last(),
  ).toBeVisible();
});

test('a page leads to its own headings, and on within the app', async ({ page, server }) => {
  const [about] = await server.records('Page', { slug: 'sobre' });
  const [help] = await server.records('Page', { slug: 'ajuda' });
  const far = '<div style="height: 200vh"></div>';
  await server.change('Page', about!.id, {
    content: `<h1>Sobre</h1><a href="#pre%C3%A7os">Preços</a>${far}<h1 id="preços">Preços</h1><cms-link link="/ajuda#trocas">Trocas</cms-link>`,
  });
  await server.change('Page', help!.id, {
    content: `<a href="/ajuda#entrega">Entrega</a>${far}<h2 id="entrega">Entrega</h2>${far}<h2 id="trocas">Trocas</h2>`,
  });
  const heading = (name: string) => page.getByRole('heading', { name });
  await page.goto('/sobre');
  await page.evaluate(() => Object.assign(window, { isSameStart: true }));
  await page.getByRole('link', { name: 'Preços' }).press('Enter');
  await expect(heading('Preços')).toBeInViewport();
  await expect(heading('Preços')).toBeFocused();
  await expect(page.getByRole('link', { name: 'Trocas' })).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('link', { name: 'Trocas' })).toBeFocused();
  await expect(page).toHaveURL('/sobre');
  await page.getByRole('link', { name: 'Trocas' }).click();
  await expect(heading('Trocas')).toBeInViewport();
  await page.getByRole('link', { name: 'Entrega' }).click();
  await expect(heading('Entrega')).toBeInViewport();
  expect(await page.evaluate(() => 'isSameStart' in window)).toBe(true);

  await page.goto('/ajuda#entrega');
  await expect(heading('Entrega')).toBeInViewport();
  await expect(heading('Entrega')).toBeFocused();
  await expect(heading('Entrega')).toHaveCSS('outline-style', 'none');
});

test('each page has one main heading: its own, or else its title', async ({ page }) => {
  for (const [path, heading] of [
    ['/home', 'Início'],
    ['/home/receitas', 'Receitas e dicas'],
  ] as const) {
    await page.goto(path);
    await expect(page.getByRole('heading', { level: 1 })).toHaveText([heading]);
  }
});

test('on a desktop all of an article stands in one column', async ({ page, server }) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  const [recipe] = await server.records('Page', { slug: 'salada-de-manga' });
  const more =
    '<article><p>Rende quatro porções.</p></article><cms-link link="/ajuda">Ajuda</cms-link><qov-form id="1"></qov-form>';
  await server.change('Page', recipe!.id, { content: more + String(recipe!.content) });
  await page.goto('/salada-de-manga');
  const shelf = page.locator('qov-widget-specific-products-vertical');
  await expect(shelf.getByRole('button', { name: /Comprar/ }).first()).toBeVisible();
  const place = (shown: Locator) =>
    shown.first().evaluate((element) => {
      const { left, width } = element.getBoundingClientRect();
      return { left, width };
    });
  const column = { left: 376, width: 688 };
  for (const name of ['article', 'cms-link', '.qov-form-sheet', 'h1', 'img[src*=recipe]'])
    expect.soft(await place(page.locator(`ion-content ${name}`)), name).toEqual(column);
  expect(await place(page.getByRole('heading', { name: 'Leve os ingredientes' }))).toEqual(column);
  // The cards have a margin of their own.
  expect(await place(shelf)).toEqual({ left: 360, width: 720 });
});

/** Pulls a page down until it would be refreshed. Returns the function that lets it go. */
async function pullDown(page: Page) {
  await expect(page.locator('ion-refresher')).toContainClass('refresher-md');
  const phone = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: heights.map((y) => ({ x: 200, y })) });
  await touch('touchStart', 300);
  for (let y = 310; y <= 340; y += 10) await touch('touchMove', y);
  await expect(page.getByText('Puxe para atualizar')).toBeVisible();
  // By default Ionic would refresh at this distance before the finger is lifted, and then again.
  await touch('touchMove', 560);
  await expect(page.locator('ion-refresher')).toContainClass('refresher-ready');
  return () => touch('touchEnd');
}

test('a page that is pulled down says what it does', async ({ page }) => {
  await page.goto('/home');
  await expect(page.locator('#main-loading')).toHaveCount(0);
  await expect(page.getByRole('heading', { name: 'Ofertas da loja' })).toBeVisible();
  const sendHome = await holdBack(page, 'home');
  const letGo = await pullDown(page);
  await letGo();
  await expect(page.getByText('Atualizando...')).toBeVisible();
  sendHome();
  await expect(page.getByText('Atualizando...')).toBeHidden();
});

test('a page can be pulled down although the code for it came while another page covered it', async ({
  page,
}) => {
  const { promise: covered, resolve: cover } = Promise.withResolvers<void>();
  await page.route(/\/chunk-/, async (route) => {
    const response = await route.fetch();
    if ((await response.text()).includes('Puxe para atualizar')) await covered;
    await route.fulfill({ response });
  });
  await page.goto('/home');
  await expect(page.locator('#main-loading')).toHaveCount(0);
  await page.getByRole('link', { name: 'Hortifrúti', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Hortifrúti' })).toBeVisible();
  cover();
  await expect(page.locator('ion-refresher')).toContainClass('hydrated');
  await page.unrouteAll({ behavior: 'wait' });
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Ofertas da loja' })).toBeVisible();
  await pullDown(page);
});
