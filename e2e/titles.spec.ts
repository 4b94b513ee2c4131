/*
 * Follows the title of the browser window through searches, dialogs, steps back, slow pages and
 * failures. Each test moves through the shop as a customer would, and compares the title after
 * every move that could leave a wrong one behind.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

/**
 * Compares the whole title, shop name included, and waits until it fits.
 */
const isCalled = (page: Page, title: string) => expect(page).toHaveTitle(`${title} | Goiaba Supermercados`);

test.beforeEach(({ page }) => knowTheShop(page));

test('the title is that of the page on screen, also after the way back', async ({ page }) => {
  await page.goto('/salada-de-manga');
  await isCalled(page, 'Salada de manga com hortelã');
  await page.getByRole('tab', { name: 'BUSCA' }).click();
  await isCalled(page, 'Busca');
  await page.getByRole('searchbox').fill('leite');
  await page.keyboard.press('Enter');
  await isCalled(page, 'Busca: leite');
  await page.goBack();
  await isCalled(page, 'Busca');

  await page.goto('/home/category/5');
  await isCalled(page, 'Mercearia');
  // The product opens in a dialog above the department, so the title must stay, and the step back
  // closes just the dialog.
  await page.getByRole('heading', { level: 3 }).first().click();
  await expect(page.getByRole('dialog')).toBeVisible();
  await isCalled(page, 'Mercearia');
  await page.goBack();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.getByRole('tab', { name: 'ENTRAR' }).click();
  await page.getByText('Já sou cadastrado').click();
  await isCalled(page, 'Entrar');
  await page.goBack();
  await isCalled(page, 'Perfil');
});

test('a page that comes after the customer has gone on leaves the title alone', async ({ page }) => {
  await page.goto('/home');
  await page
    .getByRole('button', { name: /Comprar/ })
    .first()
    .click();
  await expect(page.getByRole('link', { name: 'Ver carrinho' })).toBeVisible();
  // The recipe's content is held until `sendRecipe` is called, which lets the customer reach the
  // cart first.
  const { promise, resolve: sendRecipe } = Promise.withResolvers<void>();
  await page.route('**/cms/page/salada-de-manga/**', async (route) => {
    await promise;
    await route.continue();
  });
  await page.getByRole('link', { name: /Salada de manga/ }).click();
  await expect(page).toHaveURL('/salada-de-manga');
  // The home page, which is still fading out, has such a link, too.
  await page.locator('a[href="/shopping/cart"]').click();
  await isCalled(page, 'Meu carrinho');
  sendRecipe();
  // The recipe lies behind the cart by now, so it can be attached without being visible. Its
  // arrival has to be certain before the title is checked again, or the check would come too
  // early.
  await expect(page.locator('h1', { hasText: 'Salada de manga' })).toBeAttached();
  await isCalled(page, 'Meu carrinho');
  await page.goBack();
  await isCalled(page, 'Salada de manga com hortelã');
});

test('a page that fails to load does not keep the title of the one before', async ({ page, server }) => {
  await page.goto('/fale-conosco');
  await isCalled(page, 'Fale com a gente');
  // Several failures are allowed for, as one page may send more than one request. They are lifted
  // before the reload.
  await server.fault({ path: 'cms/page/*', status: 500, times: 9 });
  await page.getByRole('tab', { name: 'INÍCIO' }).click();
  await isCalled(page, 'Erro de conexão');
  await server.healFaults();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await isCalled(page, 'Início');
});

test('orders and pages that do not exist have titles of their own', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  const [order] = await server.records('Order');
  await page.goto(`/cdash/order-details/${order!.id}`);
  await isCalled(page, `Pedido ${order!.order_num}`);
  await page.goto('/nao/existe');
  await isCalled(page, 'Página não encontrada');
});
