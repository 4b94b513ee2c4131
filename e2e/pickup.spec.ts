/*
 * Plays the staff's work at the pickup counter: finding an order in the list, filling in who
 * fetches it and confirming the hand-over. The tests share the helpers that sign in, fill the form
 * and find dialogs and rows, and they make requests fail or wait through the `server` fixture.
 * After acting in the browser, several of them read the server's records too, because the screen
 * alone does not show whether a hand-over was stored once. A fault has to be set before the tap
 * whose request it should hit.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';

const LIST = '/staff/pickup/pickup-list';
/** Orders at the counter: not paid, and paid in part. */
const [JOAO, LUCIA] = ['5027', '5029'] as const;
/**
 * Matches the request that hands an order over. The tests spread it into a fault and add how that
 * request should go wrong.
 */
const HAND_OVER = { method: 'POST', path: 'store/pickup/*' };

/**
 * Takes the first match, since the name may fit several buttons and Playwright refuses to click an
 * ambiguous locator.
 */
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const alert = (page: Page) => page.getByRole('alertdialog');
const orders = (page: Page) => page.locator('qov-pickup-list .rows > li');

/**
 * Signing in comes before the page is opened, so `path` may lead straight to an order instead of
 * the list.
 */
async function open(page: Page, server: StoreServer, who = 'bia', path = LIST): Promise<void> {
  await knowTheShop(page);
  await server.signIn(page, `${who}@example.org`, DEMO_PASSWORD);
  await page.goto(path);
}

/**
 * The CPF is typed as bare digits, while the server's record is expected with its punctuation, as
 * 529.982.247-25.
 */
async function fill(page: Page, notes = ''): Promise<void> {
  await page.getByRole('textbox', { name: 'Nome' }).first().fill('Rosa Pereira');
  await page.getByRole('textbox', { name: 'Observações' }).first().fill(notes);
  await page.getByRole('textbox', { name: 'CPF' }).first().fill('52998224725');
}

test('an order whose page opens when the session has ended shows after a new sign-in', async ({
  page,
  server,
}) => {
  await open(page, server);
  await expect(orders(page).first()).toBeVisible();
  const [bia] = await server.records('User', { email: 'bia@example.org' });
  // The list is already on the screen, so the tap on the order is what meets the ended session.
  await server.change('User', bia!.id, { is_active: false });
  await tap(page, /João Pereira/);
  await alert(page).getByRole('button', { name: 'Entrar' }).click();
  // The account has to be active again before the password is sent, or the new sign-in could not
  // succeed.
  await server.change('User', bia!.id, { is_active: true });
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill('bia@example.org');
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(`/staff/pickup/pickup-confirmation/${JOAO}`);
  await expect(page.locator('qov-order-due')).toContainText('Não Pago');
});

test('an order is handed over once, however often and by whomever it is tried', async ({
  page,
  server,
  newPhone,
}) => {
  const other = await newPhone();
  // The second phone opens the order while it is still unpaid and keeps that state on its screen
  // until the first phone has finished.
  await open(other, server, 'sonia', `/staff/pickup/pickup-confirmation/${JOAO}`);
  await fill(other);

  await open(page, server);
  await tap(page, /João Pereira.*Não Pago.*entre/);
  await expect(page.locator('qov-order-due')).toHaveText(
    /Não Pago\s*R\$\s112,44\s*Cartão no balcão \(Visa\)/,
  );
  await expect(page.getByRole('button', { name: 'Confirmar Retirada' })).toBeDisabled();
  await fill(page, 'É a mãe dele.');
  // The browser repeats the request by itself, and the server refuses the repeated one.
  await server.fault({ ...HAND_OVER, isHeld: true, drop: 'after' });
  await tap(page, 'Confirmar Retirada');
  await expect(alert(page)).toContainText(/confirma o recebimento de: R\$\s112,44\?/);
  // The request is still held here, so the second click of the double click and the extra click
  // below fall into the time when the hand-over is under way.
  await page.getByRole('button', { name: 'Sim' }).dblclick();
  // A tap that reaches the page although a message covers it.
  await page.getByText('Confirmar Retirada').last().dispatchEvent('click');
  await server.release();
  await expect(page).toHaveURL(LIST);
  await expect(orders(page).first()).toBeVisible();
  await expect(orders(page).filter({ hasText: 'João' })).toHaveCount(0);

  // The order is paid by now, so no question about money opens.
  await tap(other, 'Confirmar Retirada');
  await expect(alert(other)).toContainText('Esse pedido não está aguardando retirada.');
  // An array in toMatchObject has to match in length as well, so a second pickup of the same order
  // would fail here.
  expect(await server.records('Pickup', { order: JOAO })).toMatchObject([
    { notes: 'Nome: Rosa Pereira\nObservações: É a mãe dele.', recipient_taxvat: '529.982.247-25' },
  ]);
  expect(await server.records('Order', { id: JOAO })).toMatchObject([{ status: 'completed', step: null }]);

  // The reload drops what the phone knew and typed, so the form is filled again and the refusal is
  // checked for a freshly loaded order.
  await other.reload();
  await fill(other);
  await tap(other, 'Confirmar Retirada');
  await expect(alert(other)).toContainText('Esse pedido não está aguardando retirada.');
});

test('a hand-over whose answer is lost counts, and one that did not arrive can be tried again', async ({
  page,
  server,
}) => {
  await open(page, server);
  await tap(page, /Lúcia Alves/);
  await fill(page);
  // The browser itself tries again several times.
  await server.fault({ ...HAND_OVER, drop: 'before', times: 99 });
  await tap(page, 'Confirmar Retirada');
  await expect(alert(page)).toContainText(/R\$\s25,00/);
  await tap(page, 'Sim');
  await expect(alert(page)).toContainText('Ocorreu um erro, por favor tente novamente');
  await tap(page, 'OK');
  await expect(page.getByRole('textbox', { name: 'Nome' }).first()).toHaveValue('Rosa Pereira');

  // The first fault is set for 99 requests, so it has to be removed before the next attempt can
  // reach the server.
  await server.healFaults();
  await server.fault({ ...HAND_OVER, drop: 'after', times: 99 });
  await tap(page, 'Confirmar Retirada');
  await tap(page, 'Sim');
  await expect(page).toHaveURL(LIST);
  // The notes were left empty, and the stored text then has no line for them. The one entry also
  // shows that the repeated requests made no second pickup.
  expect(await server.records('Pickup', { order: LUCIA })).toMatchObject([{ notes: 'Nome: Rosa Pereira' }]);
});

test('the orders of one store can be shown alone, and what does not load can be asked for again', async ({
  page,
  server,
}) => {
  const retry = page.getByRole('button', { name: 'Recarregar' });
  await server.fault({ method: 'GET', path: 'store/order', status: 500, times: 99 });
  await open(page, server);
  await expect(retry).toBeVisible();
  await server.healFaults();
  // Without `times: 99` this fault is meant for a single request: the list still shows all four
  // orders, one of them with 'Não encontrada'.
  await server.fault({ method: 'GET', path: 'store/transaction', status: 500 });
  await retry.click();
  await expect(orders(page)).toHaveText([/Lúcia/, /João/, /Ana/, /Marina/]);
  await expect(orders(page).filter({ hasText: 'Não encontrada' })).toHaveCount(1);

  const filter = page.getByRole('button', { name: /^Loja/ });
  await filter.press('Enter');
  await page.getByRole('radio', { name: 'Loja Estação' }).click();
  await expect(orders(page)).toHaveText([/Lúcia/]);
  // A sheet that is still closing would take the next key.
  await expect(page.getByRole('radio')).toHaveCount(0);
  await filter.press('Enter');
  await page.getByRole('radio', { name: 'Limpar' }).click();
  await expect(orders(page)).toHaveCount(4);

  // The list is loaded by now, so this fault concerns only the page of the one order, which has
  // its own retry button.
  await server.fault({ method: 'GET', path: `store/order/${LUCIA}`, status: 500 });
  await tap(page, /Lúcia/);
  await retry.click();
  await expect(page.getByText('Pedido: #')).toBeVisible();
});

test('the amount that is due never covers the field in use', async ({ page, server }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await open(page, server, 'bia', `/staff/pickup/pickup-confirmation/${JOAO}`);
  const due = page.locator('qov-order-due');
  // Starts at the last of the three fields, so that Shift+Tab walks upwards to the notes and then
  // to the name.
  await page.getByRole('textbox', { name: 'CPF' }).focus();
  for (const name of ['Observações', 'Nome']) {
    await page.keyboard.press('Shift+Tab');
    // Ionic shows a disabled copy of a field while it scrolls to it.
    await expect(page.getByRole('textbox', { name, disabled: false })).toBeFocused();
    const label = page.getByText(`${name}:`);
    // Compares the upper edges: if the amount starts at 50 and is 80 high, the label has to start
    // below 130. It polls because the page may still be scrolling.
    await expect
      .poll(async () => (await label.boundingBox())!.y - (await due.boundingBox())!.y)
      .toBeGreaterThan((await due.boundingBox())!.height);
  }
});
