/*
 * Plays the working day of shop staff in a browser: who is let into which kind of work, and how a
 * collector takes, resumes and finishes an order. Most tests sign in, bring an order into the
 * state they need directly on the server, act in the page, and then compare the page with the
 * server's records. The moment of a server change matters: made before a page loads, it is what
 * the page shows; made afterwards, it is what the page does not know yet. Faults and settings are
 * placed the same way, just before the step that shall meet them.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

/**
 * Ids are strings here because records are compared strictly: the number 5 would not match
 * `collector_assigned: '5'`.
 */
const CARLOS = '5';
const CAMILA = '12';
/**
 * Values of an order's `step`. Finishing a collection is expected to take an order from '2'
 * directly to '4'.
 */
const [WAITING, IN_PICKING, TO_PACK] = ['1', '2', '4'];

/**
 * Each key is the text of a tile on the dashboard, each value the path it opens; `begin` relies on
 * both. The order counts as well, since the tiles of a superuser are compared with the keys one by
 * one.
 */
const work = {
  Separador: '/staff/collector/order-list',
  Empacotador: '/staff/packing/packing-list',
  Entregador: '/staff/delivery/delivery-list',
  Retirada: '/staff/pickup/pickup-list',
};
type Work = keyof typeof work;
const ALL = Object.keys(work) as Work[];

/**
 * `who` is the part of the e-mail address before the @. A test still has to open a page of its own
 * afterwards.
 */
const signIn = async (page: Page, server: StoreServer, who: string) => {
  await knowTheShop(page);
  await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
};
/** Opens a kind of work from the dashboard, and waits for its page: until then "back" does nothing. */
const begin = async (page: Page, name: Work) => {
  await tap(page, name);
  await expect(page).toHaveURL(work[name]);
  // A hidden dashboard is enough, whether it was removed or just lies below the new page. The
  // address alone would not do, as it can change while the old page is still on screen.
  await expect(page.locator('qov-staff-dash')).toBeHidden();
  await expect(page.locator('ion-loading')).toHaveCount(0);
};
const info = (page: Page) => page.locator('market-collector-order-info');
const alert = (page: Page) => page.getByRole('alertdialog');

/** An order that nobody collects yet. `address` is the URL path of its page. */
async function waitingOrder(server: StoreServer) {
  // The server filters by step, and the first order without a collector is taken. Nothing reserves
  // it: tests that need an owner set one afterwards. If there is no such order, reading `id`
  // throws and the test fails there. The number becomes a string because it serves as a text
  // filter later.
  const waiting = await server.records('Order', { step: WAITING });
  const order = waiting.find(({ collector_assigned }) => !collector_assigned);
  return {
    id: order!.id,
    order_num: String(order!.order_num),
    address: `/staff/collector/order-info/${order!.id}`,
  };
}

/** Marks lines as picked. */
const pick = (server: StoreServer, lines: { id: string }[]) =>
  Promise.all(lines.map(({ id }) => server.change('OrderLine', id, { collected: 1 })));

// Each row types in a path its person may not work at, except for the superuser. Carlos, for
// example, asks for the packing list, lands on the dashboard and finds the single tile
// 'Separador'. People without any work are sent to `/home`. `satisfies` checks the rows and keeps
// the tile names narrow enough for `begin`.
for (const { who, is, may, typed, to = '/staff/dashboard' } of [
  { who: 'rita', is: 'a superuser', may: ALL, typed: '/staff' },
  { who: 'carlos', is: 'a collector', may: ['Separador'], typed: work.Empacotador },
  { who: 'paula', is: 'a packer', may: ['Empacotador'], typed: work.Entregador },
  { who: 'diego', is: 'a driver', may: ['Entregador'], typed: work.Retirada },
  { who: 'bia', is: 'a clerk', may: ['Retirada'], typed: work.Separador },
  { who: 'otavio', is: 'staff without a group', may: [], typed: work.Separador, to: '/home' },
  { who: 'ana', is: 'a customer', may: [], typed: work.Separador, to: '/home' },
] satisfies { who: string; is: string; may: Work[]; typed: string; to?: string }[])
  test(`${is} who types in ${typed} comes to their own work only`, async ({ page, server }) => {
    await signIn(page, server, who);
    await page.goto(typed);
    await expect(page).toHaveURL(to);
    const tiles = page.locator('qov-staff-dash button.card');
    // A list makes this check the number and the order of the tiles too. For an empty list there
    // must be no tile at all, and the loop below does nothing.
    await expect(tiles).toHaveText(may);
    for (const name of may) {
      await begin(page, name);
      // The next round needs the dashboard again to find its tile.
      await page.goBack();
    }
  });

test('staff whose record does not come at once stay on their page', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  await server.fault({ path: 'user/*', status: 503 });
  await page.goto(work.Separador);
  // Waiting for the list first gives a wrong redirect the time to happen. The address alone would
  // match at once and prove little.
  await expect(page.getByRole('button', { name: /para separar/ }).first()).toBeVisible();
  await expect(page).toHaveURL(work.Separador);
});

test('packers find their work in the app only where it is done there', async ({ page, server }) => {
  await server.configure({ packing_location: 'erp' });
  // The superuser keeps the packing tile under this setting. For the packer, only white space may
  // stand between the greeting and the version, which leaves no room for a tile.
  for (const { who, sees } of [
    { who: 'rita', sees: /Voltar.*Olá, Rita.*Separador.*Empacotador/ },
    { who: 'paula', sees: /Sair.*Olá, Paula\s*Vantrel - 1\.14\.7/ },
  ]) {
    await signIn(page, server, who);
    await page.goto('/staff/dashboard');
    await expect(page.locator('qov-staff-dash')).toContainText(sees);
  }
  // This runs on Paula's dashboard, the last one opened by the loop. The tile area shows the short
  // version, the message the full one with its build number.
  await tap(page, 'Vantrel - 1.14.7');
  await expect(alert(page)).toContainText('versão 1.14.7-2');
});

test('the button of a phone leads staff to their first screen, and from there out', async ({
  page,
  server,
}) => {
  // The phone has to be there before the page is loaded, so that the app finds it when it starts.
  const phone = await Phone.around(page);
  await signIn(page, server, 'carlos');
  await page.goto('/');
  await begin(page, 'Separador');
  await phone.pressBack();
  await expect(page).toHaveURL('/staff/dashboard');
  // Once the list is gone the first press has been dealt with, so a wrong exit would already be
  // among the calls read next.
  await expect(page.locator('market-collector-order-list')).toHaveCount(0);
  expect(await phone.calls()).not.toContain('App.exitApp');
  await phone.pressBack();
  // The press returns before the app has reacted, hence the polling. The address must stay,
  // because this press leaves the app instead of going to another page.
  await expect.poll(() => phone.calls()).toContain('App.exitApp');
  await expect(page).toHaveURL('/staff/dashboard');
});

test('a colleague who signs in where the session of another has ended comes to their own work', async ({
  page,
  server,
}) => {
  await signIn(page, server, 'carlos');
  await page.goto('/staff/dashboard');
  await begin(page, 'Separador');
  await page.getByRole('button', { name: 'Itens para separar' }).first().click();
  // The order has to be loaded while the session is still good; otherwise the loading would fail
  // and not the tap. `exact` is needed because 'Separar' is also a part of 'Itens para separar'.
  await expect(page.getByRole('button', { name: 'Separar', exact: true })).toBeEnabled();
  // The open page learns nothing of this. Its next request, sent by the tap on 'Separar', is the
  // one that meets the ended session.
  await server.change('User', CARLOS, { is_active: false });
  await tap(page, 'Separar');
  await tap(page, 'Entrar');
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('paula@example.org');
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/staff/dashboard');
  await expect(page.getByRole('heading', { name: 'Olá, Paula' })).toBeVisible();
  // No tile of Carlos may be left over from before. Opening the packing list then shows that the
  // access rules follow the new person as well, not just the tiles.
  await expect(page.locator('qov-staff-dash button.card')).toHaveText(['Empacotador']);
  await begin(page, 'Empacotador');
});

test('an outdated app is covered for staff, and a newer or equal one is not', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  // This equals the version that the app itself reports, so work must open as usual. Below, '1.15'
  // is newer because 15 is greater than 14 in the second part.
  await server.configure({ staff_app_version: '1.14.7-2' });
  await page.goto('/staff/dashboard');
  await begin(page, 'Separador');
  await server.configure({ staff_app_version: '1.15' });
  await page.goto('/staff/dashboard');
  await expect(alert(page)).toContainText('Seu aplicativo está desatualizado!');
  await tap(page, 'OK');
  await expect(alert(page)).toHaveCount(0);
  // Neither OK nor Escape may give the app back: the notice stays, and no button is left to go on
  // with.
  await page.keyboard.press('Escape');
  await expect(page.getByText('Ops. Seu aplicativo está desatualizado')).toBeVisible();
  await expect(page.getByRole('button')).toHaveCount(0);
});

test('a collector takes one order, and comes back to that one before taking another', async ({
  page,
  server,
}) => {
  await signIn(page, server, 'carlos');
  const { id, order_num } = await waitingOrder(server);
  // The fault has to outlast any repeated requests, so it is set for many times and lifted by hand
  // once the button to reload is there.
  await server.fault({ path: 'store/order', status: 500, times: 99 });
  await page.goto(work.Separador);
  await expect(page.getByRole('button', { name: 'Recarregar' })).toBeVisible();
  await server.healFaults();
  await tap(page, 'Recarregar');
  const list = page.locator('market-collector-order-list');
  await list.getByRole('button', { name: `#${order_num}` }).click();
  await tap(page, 'Separar');
  await expect(page).toHaveURL(`/staff/collector/order-items/${id}/collect`);
  // Records are read once, without waiting. That works only if the app opens the page of items
  // after the server has saved the order.
  expect((await server.records('Order', { id }))[0]).toMatchObject({
    collector_assigned: CARLOS,
    step: IN_PICKING,
  });

  // Going back during the transition between two pages could be lost, so each step back waits
  // until the page before it has left the screen.
  await expect(info(page)).toBeHidden();
  await page.goBack();
  await expect(page.locator('market-collector-order-items')).toHaveCount(0);
  await page.goBack();
  await expect(list.getByRole('listitem').filter({ hasText: order_num })).toContainText('Continuar');
  // The order in progress now says 'Continuar', so this button belongs to a different one. Taking
  // it must be refused, and the way back must lead to the first order.
  await list.getByRole('button', { name: 'Itens para separar' }).first().click();
  await tap(page, 'Separar');
  await expect(alert(page)).toContainText('Você já possui um pedido em separação.');
  await tap(page, 'OK');
  await expect(alert(page)).toHaveCount(0);
  await page.goBack();
  await tap(page, `Continuar pedido #${order_num}`);
  await tap(page, 'Separar');
  await expect(page).toHaveURL(`/staff/collector/order-items/${id}/collect`);
});

test('the open pages of a collector measure the connection together', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { order_num } = await waitingOrder(server);
  await page.goto(work.Separador);
  await page.getByRole('button', { name: `#${order_num}` }).click();
  await expect(info(page).getByRole('img', { name: /^Conexão/ })).toBeVisible();
  // The list and the order page are both open by now. The picture of the connection shows that a
  // measurement has arrived, so a second request for the order page would be counted here.
  expect(await server.requests('GET', 'speed-test')).toHaveLength(1);
});

test('where a supervisor hands the orders out, a collector begins only assigned ones', async ({
  page,
  server,
}) => {
  await server.configure({ allow_pick_collect: false });
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  await page.goto(address);
  await tap(page, 'Separar');
  await expect(alert(page)).toContainText('Ação não autorizada, aguarde seu supervisor');
  // The assignment comes from the server, as a supervisor's would. Opening the list anew makes the
  // app read it.
  await server.change('Order', id, { collector_assigned: CARLOS });
  await page.goto(work.Separador);
  // Orders that nobody has are not offered under this setting, while the assigned one appears
  // under a button of its own.
  await expect(page.getByRole('main').getByText('Nenhum pedido para separar')).toBeVisible();
  await tap(page, /^Iniciar/);
  await tap(page, 'Separar');
  await expect(page).toHaveURL(`/staff/collector/order-items/${id}/collect`);
  expect((await server.records('Order', { id }))[0]).toMatchObject({ step: IN_PICKING });
});

test('of two collectors at one order the second is told, and changes nothing', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  await page.goto(address);
  await expect(page.getByRole('button', { name: 'Separar' })).toBeVisible();
  // The page still shows the order as free, so the tap rests on old knowledge.
  await server.change('Order', id, { collector_assigned: CAMILA, step: IN_PICKING });
  // The second try matters because the app may have read the order again after the first refusal.
  // The answer must be the same with old and with fresh data.
  for (let tries = 1; tries <= 2; tries++) {
    await tap(page, 'Separar');
    await expect(alert(page)).toContainText('Esse pedido já possui um separador.');
    await tap(page, 'OK');
    await expect(alert(page)).toHaveCount(0);
  }
  expect((await server.records('Order', { id }))[0]).toMatchObject({ collector_assigned: CAMILA });
});

test('an order is finished once nothing is left to decide', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  await server.change('Order', id, { collector_assigned: CARLOS, step: IN_PICKING });
  // One line is held back as the undecided one; the rest are picked on the server. With it open
  // the button is disabled, and once it is marked as not found the button works but the app still
  // objects.
  const [missing, ...others] = await server.records('OrderLine', { order: id });
  await pick(server, others);
  await page.goto(address);
  await expect(page.getByRole('button', { name: 'Confirmar Separação' })).toBeDisabled();
  await server.change('OrderLine', missing!.id, { not_found: 1 });
  await page.reload();
  await tap(page, 'Confirmar Separação');
  await expect(alert(page)).toContainText('Alguns itens não foram coletados, substituídos ou cancelados.');

  // Where collectors may not change orders, a line that was not found cannot be settled by them.
  // The same order that was refused above must therefore go through now.
  await server.configure({ allow_order_changes: false });
  await page.reload();
  await expect(page.getByRole('button', { name: 'Solucionar' })).toBeDisabled();
  // The first attempt to save fails and the second must succeed, without the collector having to
  // leave the page.
  await server.fault({ method: 'PATCH', path: `store/order/${id}`, status: 500 });
  await tap(page, 'Confirmar Separação');
  await expect(alert(page)).toContainText('Ocorreu um erro, por favor tente novamente.');
  await tap(page, 'OK');
  await tap(page, 'Confirmar Separação');
  await expect(page).toHaveURL(work.Separador);
  expect((await server.records('Order', { id }))[0]).toMatchObject({ step: TO_PACK });
});

test('an order can be finished while the line that was settled last is still unread', async ({
  page,
  server,
}) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  await server.change('Order', id, { collector_assigned: CARLOS, step: IN_PICKING });
  const [missing, ...others] = await server.records('OrderLine', { order: id });
  await pick(server, others);
  await server.change('OrderLine', missing!.id, { not_found: 1 });
  await page.goto(address);
  await tap(page, 'Solucionar');
  await expect(info(page)).toBeHidden();
  await server.change('OrderLine', missing!.id, { cancelled: 1 });
  // Only reading is slowed down. For three seconds the page still holds the line as not found,
  // though the server has it as cancelled, and the tap below falls into that time.
  await server.fault({ method: 'GET', path: `store/order/${id}`, delay: 3000 });
  await page.goBack();
  await tap(page, 'Confirmar Separação');
  await expect(page).toHaveURL(work.Separador);
});

test('an order whose collector has changed is not finished', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  await server.change('Order', id, { collector_assigned: CARLOS, step: IN_PICKING });
  await pick(server, await server.records('OrderLine', { order: id }));
  await page.goto(address);
  // An enabled button shows that the page has loaded the order as Carlos's own. The change of
  // collector must come after that, or the page would know of it.
  await expect(page.getByRole('button', { name: 'Confirmar Separação' })).toBeEnabled();
  await server.change('Order', id, { collector_assigned: '1' });
  await tap(page, 'Confirmar Separação');
  await expect(alert(page)).toContainText('O separador desse pedido mudou');
  await tap(page, 'OK');
  await expect(page).toHaveURL(work.Separador);
  expect((await server.records('Order', { id }))[0]).toMatchObject({ step: IN_PICKING });
});

test('a lost answer holds up neither the beginning nor the end of an order', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  const path = `store/order/${id}`;
  await page.goto(address);
  await expect(page.getByRole('button', { name: 'Separar' })).toBeVisible();
  // Reading the order fails as well, so the app learns only at the next tap that it was saved.
  await server.fault({ method: 'PATCH', path, drop: 'after', times: 99 });
  // Reading and saving share one path, so the two faults are told apart by their method.
  await server.fault({ method: 'GET', path, status: 500 });
  await tap(page, 'Separar');
  await expect(alert(page)).toContainText('Ocorreu um erro, por favor tente novamente.');
  await server.healFaults();
  await tap(page, 'OK');
  await tap(page, 'Separar');
  await expect(page).toHaveURL(`/staff/collector/order-items/${id}/collect`);

  await expect(info(page)).toBeHidden();
  await pick(server, await server.records('OrderLine', { order: id }));
  await page.goBack();
  // This time reading still works, so the app can find out by itself that the order was saved. One
  // tap has to be enough, unlike at the beginning.
  await server.fault({ method: 'PATCH', path, drop: 'after', times: 99 });
  await tap(page, 'Confirmar Separação');
  await expect(page).toHaveURL(work.Separador);
  expect((await server.records('Order', { id }))[0]).toMatchObject({ step: TO_PACK });
});

test('an order that does not load is asked for again', async ({ page, server }) => {
  await signIn(page, server, 'carlos');
  const { id, address } = await waitingOrder(server);
  // The fault names no method, so it also meets the reading of the order, which is the first thing
  // its page needs.
  await server.fault({ path: `store/order/${id}`, status: 500 });
  await page.goto(address);
  await tap(page, 'Recarregar');
  await expect(page.getByRole('button', { name: 'Separar' })).toBeVisible();
});
