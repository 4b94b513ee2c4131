/*
 * Follows customers through the pages where they look for goods: the aisles, a department, a
 * category with its filters and order, and the barbecue calculator. The tests look at what is
 * listed and what the customer finds on coming back, and use the cart page for changing the store
 * or as a place to return from. Failed answers are set up before the page or the scrolling that
 * asks for them, and the button to reload then has to bring the rest.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, knowTheShop, test } from './fixture.ts';

test.beforeEach(({ page }) => knowTheShop(page));

/**
 * Looks for the button within one screen, as others may have one of the same name.
 */
const leave = (screen: Locator) => screen.getByRole('button', { name: 'Voltar' }).click();
const cart = (page: Page) => page.locator('market-cart');
/**
 * Finds a product by a part of its text, among the list items of the category page only.
 */
const card = (page: Page, name: string) =>
  page.locator('qov-market-category').getByRole('listitem').filter({ hasText: name });
const category = (page: Page) => page.locator('qov-market-category');

test('a customer walks through the aisles, and comes back to the same place', async ({ page }) => {
  await page.goto('/home');
  await page.getByRole('tab', { name: 'CATEGORIAS' }).click();
  // The start page has such a link, too.
  await page.locator('qov-market-categories').getByRole('link', { name: 'Mercearia' }).click();
  await expect(page.getByRole('heading', { name: 'Mercearia' })).toBeVisible();
  await expect(page.getByRole('main').getByText('32 Produtos')).toBeVisible();

  const noodles = page.getByRole('button', { name: 'Massas e molhos' });
  await noodles.click();
  await expect(page.getByRole('main').getByText('6 Produtos')).toBeVisible();
  await expect(card(page, 'Arroz Branco')).toHaveCount(0);
  await page.locator('ion-button', { hasText: 'Ordenar Por' }).click();
  await page.locator('ion-popover').getByText('Z → A').click();
  await expect(category(page).getByRole('listitem').first()).toContainText('Molho');
  // A second tap on the same filter lifts it: 6 products become 32 again. The chosen order has to
  // outlast this.
  await noodles.click();
  await expect(page.getByRole('main').getByText('32 Produtos')).toBeVisible();
  await expect(category(page).getByRole('button', { name: 'Z → A' })).toBeVisible();

  const last = card(page, 'Arroz Branco');
  // The list loads in portions, and from Z to A the rice comes late. `count` does not wait, so the
  // loop scrolls to the end of the list until the card has appeared.
  while (!(await last.count())) await category(page).locator('qov-more').scrollIntoViewIfNeeded();
  await last.getByRole('button', { name: /^Comprar/ }).click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await expect(page.getByText('Meu Carrinho (1 item)')).toBeVisible();
  await leave(cart(page));
  // The card is far down the list. Finding it in the window shows that both the loaded portions
  // and the place have been kept.
  await expect(last).toBeInViewport();
  await leave(category(page));
  await expect(page.getByRole('heading', { name: 'Navegar por Categorias' })).toBeVisible();
});

test('a category shows what another store sells once the customer has chosen it elsewhere', async ({
  page,
  server,
}) => {
  const [beans] = await server.records('Inventory', { product: '502', warehouse: '3' });
  // Sells out the beans in store 3 alone, so they can be seen at first and have to go after the
  // change of store.
  await server.change('Inventory', beans!.id, { quantity: 0 });
  await page.goto('/home/category/5');
  const rice = card(page, 'Arroz Branco');
  await expect(card(page, 'Feijão Carioca')).toBeVisible();
  await expect(rice).toContainText(/R\$\s27,90/);
  await rice.getByRole('button', { name: /^Comprar/ }).click();
  await page.getByRole('link', { name: 'Ver carrinho' }).click();
  await cart(page).getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('radio', { name: 'Loja Beira-Mar' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await page.getByRole('button', { name: 'Continuar', exact: true }).click();
  // Waits until the cart has taken over the new store; leaving earlier could show the category
  // with the old one.
  await expect(cart(page).getByRole('button', { name: 'Loja Beira-Mar' })).toBeVisible();
  await leave(cart(page));
  // The category page was not opened anew, yet it must show the price of the other store: 27,09
  // and no longer 27,90.
  await expect(rice).toContainText(/R\$\s27,09/);
  await expect(card(page, 'Feijão Carioca')).toHaveCount(0);
});

test('a lost answer is asked for again and leaves what the customer already sees', async ({
  page,
  server,
}) => {
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await server.fault({ path: 'store/category/5', status: 503 });
  await server.fault({ path: 'store/category', status: 503, times: 2 });
  await page.goto('/shopping/category/5');
  // One tap must bring both the products and the buttons of the filters, which come from different
  // requests.
  await retry.click();
  await expect(card(page, 'Arroz Branco')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Conservas' })).toBeVisible();

  // The first request and its three immediate retries.
  await server.fault({ path: 'store/product', status: 503, times: 4 });
  // Reaching the end of the list asks for the next portion, which now fails.
  await category(page).locator('qov-more').scrollIntoViewIfNeeded();
  await expect(retry).toBeVisible();
  // Taken while the error is shown, as the measure for the check after the retry: the list must
  // grow beyond it.
  const shown = await category(page).getByRole('listitem').count();
  await retry.click();
  await expect.poll(() => category(page).getByRole('listitem').count()).toBeGreaterThan(shown);
  await expect(retry).toBeHidden();
});

test('a category that is gone leads to the start page', async ({ page }) => {
  // `%2F` is an encoded slash, so the unknown id remains a single segment of the path.
  await page.goto('/shopping/category/no%2Fsuch');
  await expect(page).toHaveURL('/home');
});

test('a department shows some of its products above the categories in it', async ({ page, server }) => {
  await server.fault({ path: 'store/category', status: 500 });
  await page.goto('/shopping/categories/5');
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect(page.getByRole('heading', { name: 'Tudo em Mercearia' })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Comprar: Arroz Branco/ })).toBeVisible();
  await page.getByRole('link', { name: 'Conservas' }).click();
  // The link leads to the page of one category, not to another department.
  await expect(page).toHaveURL('/shopping/category/504');
});

test('a barbecue for five and three who drink beer says what to buy, and where', async ({ page, server }) => {
  await page.goto('/cdash/barbecue');
  const calculate = page.getByRole('button', { name: 'Calcular' });
  // Nobody is invited yet, so there is nothing to calculate.
  await expect(calculate).toBeDisabled();
  // One tap for each person, 2 + 2 + 1 + 3 = 8 in all. The address below carries the same numbers
  // in the same order.
  for (const [guests, count] of Object.entries({ Homens: 2, Mulheres: 2, Crianças: 1, Quantos: 3 }))
    for (let added = 0; added < count; added++)
      await page.getByRole('button', { name: `Aumentar: ${guests}` }).click();
  await calculate.click();
  await expect(page).toHaveURL('/cdash/barbecue/calc/2/2/1/3');
  const rows = page.locator('market-barbecue-calc').getByRole('listitem');
  // A list of patterns has to match the rows one by one, so a missing, additional or misplaced row
  // fails, too.
  await expect(rows).toHaveText([
    /Carnes\s+1\.70 Kg/,
    /Cerveja \(600 mL\)\s+12 unid\./,
    /Sal Grosso\s+43 g/,
    /Refrigerante\/Suco\s+4\.75 L/,
    /Água\s+2\.25 L/,
    /Carvão\s+850 g/,
    /Gelo\s+11\.60 Kg/,
    /Pão de Alho\/Qj\. Coalho\s+10 unid\./,
  ]);
  await page.getByRole('link', { name: 'Calcular Novamente' }).click();
  // The numbers must still be there on the way back, since the next tap calculates without
  // entering them again.
  await expect(page.getByRole('group', { name: 'Homens' })).toContainText('2');
  await calculate.click();
  await page.getByRole('link', { name: 'Carnes' }).click();
  // The meat is a link to a search, so the customer lands in the catalogue with the word already
  // entered.
  await expect(page).toHaveURL('/shopping/catalog?q=picanha');
  await page.getByRole('button', { name: /^Comprar: Picanha/ }).click();
  await expect.poll(() => server.records('CartItem')).toHaveLength(1);
});

test('the choice of an order closes by itself for a customer who has already gone on', async ({ page }) => {
  await page.goto('/home/category/5');
  const order = page.locator('ion-button', { hasText: 'Ordenar Por' });
  await expect(order).toBeVisible();
  // Loads the code of the choice. If that came after the customer has gone on, nothing would open, and nothing close.
  await order.click();
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The function below runs in the page and can take an element from a handle, but not from a
  // locator. It is fetched beforehand so that nothing comes between the two taps.
  const tab = await page.getByRole('tab', { name: 'Busca' }).elementHandle();
  // Taps by a script in the page: Playwright is slower than a quick customer on a slow phone.
  await order.evaluate(async (button, next) => {
    // Listens before the taps, as the event could otherwise pass unnoticed.
    const closed = new Promise((resolve) => addEventListener('ionPopoverDidDismiss', resolve));
    // Both taps happen in one go, so the customer is on the way to the search before the choice
    // has finished opening.
    for (const tapped of [button, next]) (tapped as HTMLElement).click();
    // Holds the test until the choice has closed. Without it, the check for no dialog could pass
    // before one had even opened.
    await closed;
  }, tab);
  await expect(page).toHaveURL('/shopping/catalog');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
