import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { Phone } from './phone.ts';
import { ANA, createRun, DIEGO, LUCIA } from './runs.ts';

/** Waits for a driver, and is Diego's already. */
const MARINA = '5048';
const LIST = '/staff/delivery/delivery-list';
const ROUTE = '/staff/delivery/delivery-route';
const JOURNEY = '/staff/delivery/delivery-journey';

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const alert = (page: Page) => page.getByRole('alertdialog');
const stops = (page: Page) => page.locator('.ion-page:not(.ion-page-hidden) li qov-stop');
const waiting = (page: Page) => page.locator('market-delivery-list .rows > li');

async function open(page: Page, server: StoreServer, path = LIST): Promise<void> {
  await knowTheShop(page);
  await server.signIn(page, 'diego@example.org', DEMO_PASSWORD);
  await page.goto(path);
}

/** Goes somewhere within the running app. */
const go = (page: Page, path: string) =>
  page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);

test('a driver fills his van, arranges the stops by hand and by keys, and starts', async ({
  page,
  server,
}) => {
  await Phone.around(page);
  // A map that does not come leaves the rest as it is.
  await server.configure({ google_maps_api_key: 'any' }, 'cms_core');
  await page.route('https://maps.googleapis.com/**', (route) => route.abort());
  await open(page, server);
  const isIn = waiting(page).filter({ has: page.getByRole('img', { name: 'No itinerário' }) });
  await expect(isIn).toHaveText(/Marina.*4\.05 Km/);
  await tap(page, /Ana Silva/);
  await tap(page, 'Selecionar');
  await expect(isIn).toHaveText([/Ana/, /Marina/]);
  await tap(page, 'Escolher pedidos');
  await tap(page, /Lúcia/);
  await expect(isIn).toHaveText([/Ana/, /Lúcia/, /Marina/]);
  await tap(page, 'Cancelar');
  await tap(page, 'Entregar Pedidos');

  const route = page.locator('market-collector-delivery-route qov-stop');
  await expect(route).toHaveText([/Marina.*4\.05 Km/, /Ana.*1\.47 Km/, /Lúcia.*88\.6 Km/]);
  const handles = page.locator('ion-reorder');
  const [from, to] = [(await handles.nth(2).boundingBox())!, (await handles.nth(0).boundingBox())!];
  await page.mouse.move(from.x + 20, from.y + 20);
  await page.mouse.down();
  await page.mouse.move(from.x + 20, from.y - 20, { steps: 4 });
  await page.mouse.move(to.x + 20, to.y, { steps: 8 });
  await page.mouse.up();
  await expect(route).toHaveText([/Lúcia/, /Marina/, /Ana/]);
  await handles.nth(2).focus();
  await page.keyboard.press('ArrowUp');
  await expect(route).toHaveText([/Lúcia/, /Ana/, /Marina/]);
  await page.keyboard.press('ArrowUp');
  await expect(route).toHaveText([/Ana.*4\.86 Km/, /Lúcia.*88\.6 Km/, /Marina/]);

  await expect(page.getByRole('button', { name: 'Começar itinerário' })).toBeDisabled();
  for (const box of await page.getByRole('checkbox').all()) await box.click();
  await tap(page, 'Começar itinerário');
  await expect(page).toHaveURL(JOURNEY);
  await expect(stops(page)).toHaveText([/Ana/, /Lúcia/, /Marina/]);
  const places = (await server.records('DeliveryLine')).map(({ order, position }) => [order, position]);
  expect(Object.fromEntries(places)).toEqual({ [ANA]: 0, [LUCIA]: 1, [MARINA]: 2 });
  await page.goBack();
  await expect(page).toHaveURL(LIST);
});

test('a start whose answer is lost leads on, and a refused one says why', async ({ page, server }) => {
  const { run } = await createRun(server, 'draft', 'draft');
  const start = { method: 'POST', path: `store/delivery/${run}/start_deliveries` };
  const tryIt = async () => {
    await page.goto(ROUTE);
    await expect(page.getByRole('checkbox')).toHaveCount(2);
    for (const box of await page.getByRole('checkbox').all()) await box.click();
    await tap(page, 'Começar itinerário');
  };
  await open(page, server, ROUTE);
  const errors = [{ detail: 'Caminhão cheio' }, { detail: 'Chame a torre' }];
  await server.fault({ ...start, status: 400, body: { errors } });
  await tryIt();
  await expect(alert(page)).toContainText('Caminhão cheio, Chame a torre');
  await tap(page, 'OK');
  await expect(page).toHaveURL('/staff/dashboard');

  await server.fault({ ...start, drop: 'after', times: 9 });
  await tryIt();
  await expect(page).toHaveURL(JOURNEY);
  await page.goto(LIST);
  await tap(page, 'Continuar Entregas');
  await expect(stops(page)).toHaveText([/Ana/, /Lúcia/]);
});

test("the next driver on the same phone sees nothing of the first one's run", async ({ page, server }) => {
  await createRun(server, 'in_progress', 'in_progress');
  await open(page, server);
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toBeVisible();
  await go(page, '/auth/sign-out');
  await tap(page, 'Já tenho conta');
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).first().fill('16180339805');
  await page.getByRole('textbox', { name: 'Senha' }).first().fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
  await expect(page).not.toHaveURL(/auth/);
  await go(page, LIST);
  await expect(waiting(page).first()).toBeVisible();
  await expect(page.getByRole('img', { name: 'No itinerário' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toHaveCount(0);
});

test('where a supervisor hands the orders out, a driver finds his own in the run', async ({
  page,
  server,
}) => {
  await server.configure({ allow_pick_deliver: false });
  // Without an order to show, its page leads to the list.
  await open(page, server, '/staff/delivery/delivery-info');
  await expect(waiting(page)).toHaveText([/Marina/]);
  await expect(page.getByRole('button', { name: /Marina|Escolher/ })).toHaveCount(0);
  await tap(page, 'Entregar Pedidos');
  await expect(page).toHaveURL(ROUTE);
});

test('a driver is led to the stop that he picks, and ends it unless others have', async ({
  page,
  server,
}) => {
  const phone = await Phone.around(page);
  const { ana, lucia } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, JOURNEY);
  await stops(page).filter({ hasText: 'Ana' }).click();
  await expect(page.locator('ion-footer')).toContainText(/Ana Silva.*4\.86 Km.*Rua das Camélias/);
  await tap(page, 'Começar');
  expect(await phone.calls()).toContain('geo:0,0?q=-23.6027%2C-46.6398');
  await server.change('DeliveryLine', ana, { status: 'complete' });
  await tap(page, 'Cheguei');
  await expect(alert(page)).toContainText('já foi tratado pela Torre de Controle');
  await tap(page, 'OK');
  await expect(stops(page).getByRole('img', { name: 'Entregue' })).toHaveCount(1);
  await stops(page).filter({ hasText: 'Lúcia' }).click();
  await tap(page, 'Problema');
  await expect(page).toHaveURL(`/staff/delivery/delivery-problem/${lucia}`);
});

test('a run that cannot be closed leads to the stop that holds it up', async ({ page, server }) => {
  const { run, lucia } = await createRun(server, 'complete', 'complete');
  await open(page, server, JOURNEY);
  await expect(page.getByText('Todas as Entregas Concluidas')).toBeVisible();
  await server.change('DeliveryLine', lucia, { status: 'in_progress' });
  await tap(page, 'Encerrar itinerário');
  await expect(alert(page)).toContainText('Ainda há entregas em aberto.');
  await tap(page, 'Ok');
  await expect(alert(page)).toContainText('Problema no pedido: #48025');
  await tap(page, 'Concluir');
  await expect(page).toHaveURL(`/staff/delivery/delivery-confirmation/${lucia}?skip=true`);

  await server.change('DeliveryLine', lucia, { status: 'complete' });
  await page.goto(JOURNEY);
  await server.fault({ method: 'PATCH', path: `store/delivery/${run}`, drop: 'after', times: 9 });
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL(LIST);
  await expect(page.getByRole('img', { name: 'Fora do itinerário' }).first()).toBeVisible();
  expect(await server.records('Delivery', { user: DIEGO, status: 'draft' })).toHaveLength(1);
});

test('a run that the server has closed makes room for the next one', async ({ page, server }) => {
  const { run, lucia } = await createRun(server, 'complete', 'in_progress');
  await open(page, server, JOURNEY);
  await stops(page).filter({ hasText: 'Lúcia' }).click();
  await tap(page, 'Problema');
  await expect(page).toHaveURL(`/staff/delivery/delivery-problem/${lucia}`);
  await server.change('DeliveryLine', lucia, { status: 'problem' });
  await server.change('Delivery', run, { status: 'complete' });
  // In a dead spot there is nothing to do at a run without an open stop: it leads on by itself.
  const reading = { method: 'GET', path: `store/delivery/${run}` };
  await server.fault({ ...reading, drop: 'before', times: 99 });
  await page.goBack();
  await expect(stops(page).getByRole('img', { name: 'Com problema' })).toBeVisible();
  await server.healFaults();
  await expect(page).toHaveURL(LIST);
  await expect(waiting(page).filter({ hasText: 'Lúcia' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Continuar Entregas' })).toHaveCount(0);
});
