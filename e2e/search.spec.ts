/*
 * Runs the shop's catalogue search in a browser: typing, suggestions, spelling, categories,
 * history, links and barcode scans. Each test opens an address, acts as a customer would and
 * compares what the page then shows, mostly through its count of products found. Where a count
 * depends on a store's stock, `productsIn` asks the API for the expected number, so page and
 * server are compared instead of a fixed figure. Faults and delays are set on the `server`
 * fixture, and `Phone` supplies links and scans from outside the page. Many waits exist because an
 * earlier search's result could otherwise satisfy the next check.
 */
import type { APIRequestContext } from '@playwright/test';
import { expect, knowTheShop, test } from './fixture.ts';
import { Phone } from './phone.ts';

// The promise is returned so that Playwright waits for it before the test opens its first page.
test.beforeEach(({ page }) => knowTheShop(page));

test('typing brings suggestions, and a search its products, whatever the accents', async ({ page }) => {
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  await expect(box).toBeFocused();
  // Types key by key, as suggestions follow typing; `fill` would set the whole text in one step.
  await box.pressSequentially('lingui');
  await page.getByRole('link', { name: /^linguiça toscana/ }).click();
  await expect(box).toHaveValue(/^linguiça toscana/);
  await expect(page.getByRole('main').getByText('1 Produto Encontrado')).toBeVisible();

  for (const text of ['linguica', 'LINGUIÇA']) {
    await box.click();
    await expect(page.getByRole('heading', { name: 'Buscas Recentes' })).toBeVisible();
    await box.fill(text);
    await box.press('Enter');
    // Both spellings find 2 products, so in the second round the count could still be that of the
    // first search. The address tells them apart: "LINGUIÇA" becomes "LINGUI%C3%87A".
    await expect(page).toHaveURL(`/shopping/catalog?q=${encodeURIComponent(text)}`);
    await expect(page.getByRole('main').getByText('2 Produtos Encontrados')).toBeVisible();
  }
});

test('screen readers are told of suggestions and of what a search has found, or that it was nothing', async ({
  page,
}) => {
  await page.goto('/shopping/catalog');
  const told = page.locator('body > p[role="status"]');
  // Screen readers announce changes to a status element that is already there, so it has to exist
  // before the first suggestion. It need not be visible, hence "attached".
  await expect(told).toBeAttached();
  await page.getByRole('searchbox').pressSequentially('leite');
  await expect(told).toHaveText('4 sugestões');
  for (const [text, found] of [
    ['café', '5 Produtos Encontrados'],
    ['xyzwq', 'Nenhum Produto Encontrado'],
  ] as const) {
    await page.getByRole('searchbox').fill(text);
    await page.getByRole('searchbox').press('Enter');
    await expect(told).toHaveText(found);
  }
});

test('the keyboard goes on at the results of each search, also after the way back', async ({ page }) => {
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  const results = page.getByRole('heading', { name: 'Resultados' });
  for (const text of ['leite', 'café']) {
    // Takes the focus away from the heading "Resultados". Otherwise the second round could pass on
    // the focus that the first one left there.
    await box.click();
    await box.fill(text);
    await box.press('Enter');
    await expect(results).toBeFocused();
  }
  await page.goBack();
  // Without `exact`, "Busca" would also match a heading such as "Buscas Recentes", because names
  // are compared by substring.
  await expect(page.getByRole('heading', { name: 'Busca', exact: true })).toBeFocused();
  await page.getByRole('link', { name: 'leite' }).press('Enter');
  await expect(results).toBeFocused();
});

test('results stay in place when something is tapped first', async ({ page }) => {
  await page.goto('/shopping/catalog?q=leite');
  // Opened by its address, the page focuses its own heading and not the results. Waiting for that
  // makes the tap below come after it.
  await expect(page.getByRole('heading', { name: 'Busca', exact: true })).toBeFocused();
  await page.getByRole('button', { name: 'Mudar a disposição' }).click();
  await expect(page.locator('qov-product-a1').first()).toBeVisible();
});

test('an address that names a text twice searches for the last one', async ({ page }) => {
  // "caf%C3%A9" is "café" in UTF-8. Its 5 products are the same number that a typed search for
  // "café" finds in the other tests.
  await page.goto('/shopping/catalog?q=leite&q=caf%C3%A9');
  await expect(page.getByRole('searchbox')).toHaveValue('café');
  await expect(page.getByRole('main').getByText('5 Produtos Encontrados')).toBeVisible();
});

test('a slip of the thumb finds what was meant; what nobody sells is told below the chips', async ({
  page,
  server,
}) => {
  // The categories' request fails here, yet the corrected search has to work and the chip
  // "Hortifrúti" has to be there at the end.
  await server.fault({ path: 'store/category', status: 500 });
  await page.goto('/shopping/catalog?q=bananna');
  await expect(page.getByText('Você quis dizer: banana')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Banana Nanica' })).toBeVisible();
  // The correction changes what is searched for, not what the customer typed.
  await expect(page.getByRole('searchbox')).toHaveValue('bananna');
  // Sorting keeps to the corrected search text.
  await page.getByText('Ordenar Por').click();
  await page.getByText('Maior Preço').click();
  await expect(page.getByRole('listitem').first()).toContainText('Papinha');

  // The popover moves the focus when it closes, so wait for that before typing.
  await expect(page.locator('ion-popover')).toHaveCount(0);

  await page.getByRole('searchbox').fill('xyzwq');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.getByRole('main').getByText('Nenhum Produto Encontrado')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Hortifrúti' })).toBeVisible();
});

test('an answer that comes late or never does not stand for the shelf', async ({ page, server }) => {
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  await server.fault({ path: 'store/product/search', delay: 2000 });
  await box.fill('arroz');
  await box.press('Enter');
  // The delay is meant for "arroz" and the error for "feijão". Setting the second fault before the
  // first request has reached the server could give it to the wrong search.
  await expect.poll(() => server.requests('GET', 'store/product/search')).toHaveLength(1);
  await server.fault({ path: 'store/product/search', status: 500 });
  await box.fill('feijão');
  await box.press('Enter');
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('button', { name: 'Recarregar' }).click();
  await expect(page.getByRole('listitem').first()).toContainText('Feijão');
  // The answer for "arroz" was held back for 2 seconds and has had time to arrive after this
  // pause. Nothing on the page would signal that it was ignored, so only a fixed wait followed by
  // the same check can show it.
  await page.waitForTimeout(2000);
  await expect(page.getByRole('listitem').first()).toContainText('Feijão');
});

test('links of the home page show what they promise, and a search after them the whole store', async ({
  page,
  request,
  server,
}) => {
  const [home] = await server.records('Page', { slug: 'home' });
  const slides = '<qov-widget-product-slides-a1 category_id="102"></qov-widget-product-slides-a1>';
  await server.change('Page', home!.id, { content: slides + String(home!.content) });
  const box = page.getByRole('searchbox');

  // `at` picks among links of the same name, counted from 0: the first "Ver Todas" stands for
  // promotions, the second for exclusive ones.
  for (const [at, link, filter] of [
    [0, 'Ver Todas', 'is_in_promotion=true'],
    [1, 'Ver Todas', 'is_in_exclusive_promotion=true'],
    [0, 'Ver todos: Legumes', 'categories__id=102'],
  ] as const) {
    const count = await productsIn('1', filter, request);
    await page.goto('/home');
    await page.getByRole('link', { name: link }).nth(at).click();
    await expect(page.getByRole('main').getByText(`${count} Produtos Encontrados`)).toBeVisible();
  }
  await box.click();
  await expect(page).toHaveURL('/shopping/catalog');
  // The focus check needs a locator that matches one element, so a second search box, as on a page
  // that is still leaving, has to be gone first.
  await expect(box).toHaveCount(1);
  await expect(box).toBeFocused();
  // The keyboard writes to whatever has the focus, so this also proves that the box can be typed
  // in at once. Finding all 5 products shows that no filter of the links above is left.
  await page.keyboard.type('café');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('main').getByText('5 Produtos Encontrados')).toBeVisible();
});

test('a tapped category narrows this search and the next ones until it is tapped again', async ({ page }) => {
  await page.goto('/shopping/catalog?c=7');
  // Looks only inside the group, so that a button of the same name elsewhere on the page cannot
  // match.
  const chip = (name: string) =>
    page.getByRole('group', { name: 'Categorias' }).getByRole('button', { name, exact: true });
  // Matches the plural only. "Nenhum Produto Encontrado" and "1 Produto Encontrado" do not contain
  // this text, so its being visible means several products.
  const results = page.getByRole('main').getByText('Produtos Encontrados');
  await expect(chip('Café da manhã')).toHaveAttribute('aria-pressed', 'true');
  await chip('Limpeza').click();
  await expect(page).toHaveURL('/shopping/catalog?c=8');
  await expect(page.getByText('Limpeza (')).toBeVisible();

  await page.getByRole('searchbox').click();
  await page.keyboard.type('leite');
  await page.keyboard.press('Enter');
  // "Limpeza" still applies to the new search, and no milk is found in it.
  await expect(page.getByRole('main').getByText('Nenhum Produto Encontrado')).toBeVisible();
  await chip('Laticínios e frios').click();
  await expect(results).toBeVisible();
  // Kept for the comparison at the end: the second tap on the chip lifts the category, and the
  // whole store has to give another count than this one.
  const narrowed = await results.textContent();
  await chip('Laticínios e frios').click();
  await expect(results).toBeVisible();
  await expect(results).not.toHaveText(narrowed!);
});

test('"back" shows each search with the category that it had', async ({ page }) => {
  const chip = (name: string) =>
    page.getByRole('group', { name: 'Categorias' }).getByRole('button', { name, exact: true });
  const expectChosen = async (...names: string[]) => {
    // Given a list, `toHaveText` wants exactly as many elements as names, so a second pressed chip
    // fails the check too.
    const chosen = page.getByRole('group', { name: 'Categorias' }).getByRole('button', { pressed: true });
    await expect(chosen).toHaveText(names);
  };
  await page.goto('/shopping/catalog?q=leite');
  await chip('Bebidas').click();
  await page.getByRole('searchbox').click();
  await page.keyboard.type('café');
  await page.keyboard.press('Enter');
  // The pattern stops before the "é", which the address holds in encoded form.
  await expect(page).toHaveURL(/caf/);
  await expectChosen('Bebidas');
  await chip('Limpeza').click();
  // The entries so far are "leite", "leite" with Bebidas, "café" with Bebidas and "café" with
  // Limpeza. Two steps back from the last give "leite" with Bebidas, and two forward return to
  // "café" with Limpeza.
  await page.goBack();
  await page.goBack();
  await expect(page).toHaveURL(/leite/);
  await expectChosen('Bebidas');
  await page.goForward();
  await page.goForward();
  await expectChosen('Limpeza');
});

test('a link from another app opens its search without the category of the one before', async ({ page }) => {
  const phone = await Phone.around(page);
  await page.goto('/shopping/catalog?q=leite');
  const chips = page.getByRole('group', { name: 'Categorias' });
  await chips.getByRole('button', { name: 'Bebidas', exact: true }).click();
  // Makes sure that there is a category to lose; otherwise the count of 0 at the end would prove
  // nothing.
  await expect(chips.getByRole('button', { pressed: true })).toHaveText('Bebidas');
  await phone.openLink('https://loja.example/shopping/catalog?q=suco');
  await expect(page).toHaveURL(/suco/);
  await expect(chips.getByRole('button', { pressed: true })).toHaveCount(0);
});

test('results keep their place below another page, and follow a store that is chosen there', async ({
  page,
  request,
}) => {
  await page.goto('/shopping/catalog?p=promotion');
  // Limited to the catalogue, since the cart opened above it may have list items of its own.
  const cards = page.locator('qov-market-catalog').getByRole('listitem');
  await cards
    .getByRole('button', { name: /^Comprar/ })
    .first()
    .click();
  const cart = page.getByRole('link', { name: 'Ver carrinho' });
  // A trial click runs the checks for a click without clicking. The cart link can thus be tapped,
  // and has stopped moving, before any place is measured.
  await cart.click({ trial: true });
  // The 16th card ends the first batch; bringing it into view makes the page load more. The card
  // measured below, `nth(20)`, is the 21st and exists only after that.
  await cards.nth(15).scrollIntoViewIfNeeded();
  await expect.poll(() => cards.count()).toBeGreaterThan(16);
  const card = cards.nth(20);
  await card.scrollIntoViewIfNeeded();
  await expect(card.getByRole('button', { name: /^Comprar/ })).toBeVisible();
  // The box is measured from the edge of the window, so an equal box later means that the list is
  // scrolled to the same point. The later check polls because the page may still be sliding in.
  const place = await card.boundingBox();
  await cart.click();
  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect.poll(() => card.boundingBox()).toEqual(place);

  await cart.click();
  await page.getByRole('button', { name: 'Loja Jardim das Flores' }).click();
  await page.getByRole('radio', { name: 'Loja Estação' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await page.getByRole('button', { name: 'Continuar' }).click();
  await page.getByRole('button', { name: 'Voltar' }).click();
  // Store 2 is the one just chosen, so the results have to be counted anew from its stock.
  const count = await productsIn('2', 'is_in_promotion=true', request);
  await expect(page.getByRole('main').getByText(`${count} Produtos Encontrados`)).toBeVisible();
});

test('a scanned pack joins the results; whatever goes wrong is told', async ({ page }) => {
  const phone = await Phone.around(page);
  await page.goto('/shopping/catalog');
  const box = page.getByRole('searchbox');
  const told = page.getByRole('alertdialog');
  const scan = () => page.getByRole('button', { name: 'Busca por código de barras' }).click();
  // The heading tells product cards from other list items.
  const cards = page.getByRole('listitem').filter({ has: page.getByRole('heading') });

  // The preparations are functions, so each takes effect just before its own scan and not when the
  // list is built. The second code is no number but a piece of a path, and has to end like an
  // unknown product.
  for (const [prepare, message] of [
    [() => phone.holdBefore('7891234567895'), 'Nenhum produto encontrado'],
    [() => phone.holdBefore('../../user'), 'Nenhum produto encontrado'],
    [() => phone.refuseCamera(), 'acesso à câmera'],
  ] as const) {
    await prepare();
    await scan();
    await expect(told).toContainText(message);
    await told.getByRole('button', { name: 'OK' }).click();
    // The first two messages are the same, so a dialog left open would let the second round pass
    // without a scan.
    await expect(told).toHaveCount(0);
  }

  // Starts from an empty result, so that the scanned pack has to be the only card.
  await box.fill('xyzwq');
  await box.press('Enter');
  await expect(page.getByRole('main').getByText('Nenhum Produto Encontrado')).toBeVisible();
  await phone.holdBefore('7890000007016');
  await scan();
  await expect(page.getByRole('main').getByText('Nenhum Produto Encontrado')).toBeHidden();
  await expect(cards).toHaveCount(1);
  await expect(cards.getByRole('button', { name: /^Comprar/ })).toBeVisible();
  await expect(cards).toContainText('Café Torrado e Moído Tradicional');
  await expect(box).toHaveValue(/^Café Torrado e Moído Tradicional/);

  await page.goto('/shopping/catalog?p=promotion');
  await expect(cards).toHaveCount(16);
  await phone.holdBefore('7890000007016');
  await scan();
  // Being in the list is not enough: the product has to be where the customer can see it, among
  // the 16 cards or more.
  await expect(cards.filter({ hasText: 'Café Torrado e Moído Tradicional' })).toBeInViewport();
});

test('a browser says that it has no scanner', async ({ page }) => {
  // No `Phone` is put around the page here, which leaves it a plain browser.
  await page.goto('/shopping/catalog');
  await page.getByRole('button', { name: 'Busca por código de barras' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Opção disponível apenas para celulares');
});

/** The number of products in a store's stock that match the filter. */
async function productsIn(store: string, filter: string, request: APIRequestContext): Promise<number> {
  // "categories__id=102" becomes `filter[categories__id]=102`. The filter has to hold exactly one
  // name and one value.
  const [name, value] = filter.split('=');
  const stock = `filter[inventory__warehouse]=${store}&filter[inventory__quantity__gt]=0`;
  const answer = await request.get(`/api/store/product/?${stock}&filter[${name}]=${value}`);
  // The total over all pages of the answer, which is what the page reports, and not the length of
  // the first page.
  return (await answer.json()).meta.pagination.count;
}
