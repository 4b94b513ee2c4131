import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test, type StoreServer } from './fixture.ts';
import { Phone } from './phone.ts';
import { ANA, createRun, LUCIA } from './runs.ts';

const JOURNEY = '/staff/delivery/delivery-journey';

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const alert = (page: Page) => page.getByRole('alertdialog');
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).first();

async function open(page: Page, server: StoreServer, path = JOURNEY): Promise<void> {
  await knowTheShop(page);
  await server.signIn(page, 'diego@example.org', DEMO_PASSWORD);
  await page.goto(path);
}

/** From the journey to the page that ends a stop. */
async function goTo(page: Page, customer: string, end: 'Cheguei' | 'Problema'): Promise<void> {
  await page.locator('li qov-stop').filter({ hasText: customer }).click();
  await tap(page, end);
}

async function photosSent(server: StoreServer, end: string): Promise<string[]> {
  const [request] = await server.requests('PATCH', new RegExp(`^store/delivery-line/\\d+/${end}$`));
  return (request!.body as { data: { attributes: { files: string[] } } }).data.attributes.files;
}

test('orders are handed over at the door: with photos, with money to collect, without an answer', async ({
  page,
  server,
}) => {
  await Phone.around(page);
  const { ana, lucia } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server);
  await goTo(page, 'Lúcia', 'Cheguei');
  await expect(page.locator('qov-order-due')).toHaveText(
    /Não Pago total ou parcialmente\s*R\$\s265,54\s*Dinheiro \(Troco para: R\$\s400,00\)/,
  );
  await field(page, 'Nome').fill('Marcos');
  await field(page, 'CPF').fill('11222333000181');
  for (let photo = 1; photo <= 3; photo++) {
    await tap(page, 'Tirar Foto');
    await expect(page.getByRole('button', { name: /^Remover foto/ })).toHaveCount(photo);
  }
  const taken = await page
    .locator('qov-proof-photos img')
    .evaluateAll((photos: HTMLImageElement[]) => photos.map(({ src }) => src.split(',')[1]));
  await tap(page, 'Remover foto 2');
  await tap(page, 'Sim');
  await tap(page, 'Concluir Entrega');
  await expect(alert(page)).toContainText(/pelo recebimento de: R\$\s265,54 referente a esse pedido/);
  // The browser itself tries again, and hears only that it is too late.
  await server.fault({ method: 'PATCH', path: 'store/delivery-line/*', drop: 'after' });
  await tap(page, 'OK');
  await expect(page.getByRole('img', { name: 'Entregue' })).toHaveCount(1);
  expect(await photosSent(server, 'complete')).toEqual([taken[0], taken[2]]);

  await server.create('Transaction', { order: ANA, status: 'success' });
  await goTo(page, 'Ana', 'Cheguei');
  await expect(page.getByText('Pedido: #')).toBeVisible();
  await expect(page.locator('qov-order-due')).toBeHidden();
  await field(page, 'Nome').fill('Ana');
  await field(page, 'Observações').fill('Portão azul');
  await field(page, 'CPF').fill('52998224725');
  await server.fault({ method: 'PATCH', path: 'store/delivery-line/*', drop: 'after', times: 99 });
  await tap(page, 'Concluir Entrega');
  await tap(page, 'Encerrar itinerário');
  await expect(page).toHaveURL('/staff/delivery/delivery-list');
  expect(await server.records('DeliveryLine')).toMatchObject([
    {
      id: ana,
      status: 'complete',
      notes: 'Recebedor: Ana\nObservações: Portão azul',
      recipient_taxvat: '529.982.247-25',
    },
    { id: lucia, status: 'complete', notes: 'Recebedor: Marcos', recipient_taxvat: '11.222.333/0001-81' },
  ]);
  for (const id of [ANA, LUCIA])
    expect(await server.records('Order', { id })).toMatchObject([{ status: 'completed' }]);
});

test('a problem is reported with the photo that the store wants, and stays written until it is', async ({
  page,
  server,
}) => {
  await server.configure({ picture_mandatory: true });
  await Phone.around(page);
  const { ana } = await createRun(server, 'in_progress', 'complete');
  await open(page, server);
  await goTo(page, 'Ana', 'Problema');
  await expect(page.getByRole('button', { name: 'Reportar Problema' })).toBeDisabled();
  await field(page, 'Problema').fill('Ninguém em casa.');
  await tap(page, 'Reportar Problema');
  await expect(alert(page)).toContainText('Fotos são obrigatórias para concluir a entrega');
  await tap(page, 'OK');
  await tap(page, 'Tirar Foto');
  await expect(page.getByRole('button', { name: 'Remover foto 1' })).toBeVisible();

  const report = { method: 'PATCH', path: `store/delivery-line/${ana}/problem` };
  const errors = [{ detail: 'Sem <b>sinal</b>' }, { detail: 'Ligue para a torre' }];
  await server.fault({ ...report, status: 400, body: { errors } });
  await tap(page, 'Reportar Problema');
  await expect(alert(page)).toContainText('Sem <b>sinal</b>, Ligue para a torre');
  await tap(page, 'OK');
  await tap(page, 'Reportar Problema');
  // It was the last stop: the server has closed the run.
  await expect(page).toHaveURL('/staff/delivery/delivery-list');
  expect(await server.records('DeliveryLine', { id: ana })).toMatchObject([
    { status: 'problem', notes: 'Ninguém em casa.', images: [expect.any(String)] },
  ]);
});

test('a stop that does not load leads back to the journey, and a browser takes no photos', async ({
  page,
  server,
}) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await server.fault({ method: 'GET', path: `store/order/${ANA}`, status: 500 });
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await expect(alert(page)).toContainText('Ocorreu um erro, por favor tente novamente');
  await expect(page).toHaveURL(JOURNEY);
  await tap(page, 'OK');

  await goTo(page, 'Ana', 'Cheguei');
  await expect(page.getByRole('button', { name: 'Tirar Foto' })).toBeDisabled();
  await page.goto(`/staff/delivery/delivery-problem/${ana}?skip=true`);
  await tap(page, 'Tirar Foto');
  await expect(alert(page)).toContainText('Opção disponível somente para celular');
  await tap(page, 'OK');
  await field(page, 'Problema').fill('Caminhão quebrado');
  await tap(page, 'Reportar Problema');
  await expect(page).toHaveURL(JOURNEY);
  const [request] = await server.requests('PATCH', `store/delivery-line/${ana}/problem`);
  expect(request!.body).toMatchObject({
    data: { attributes: { files: [], skip_delivery_save: true, notes: 'Caminhão quebrado' } },
  });
});

test('a stop that others have ended is not taken for handed over here', async ({ page, server }) => {
  const { ana } = await createRun(server, 'in_progress', 'in_progress');
  await open(page, server, `/staff/delivery/delivery-confirmation/${ana}`);
  await field(page, 'Nome').fill('Ana');
  await field(page, 'CPF').fill('52998224725');
  await server.change('DeliveryLine', ana, { status: 'complete', notes: 'Recebedor: Rui' });
  await tap(page, 'Concluir Entrega');
  await tap(page, 'OK');
  await expect(alert(page)).toContainText('Essa entrega já foi tratada.');
  await page.reload();
  await expect(page).toHaveURL(JOURNEY);
});

for (const [driver, isSame] of [
  ['diego', true],
  ['wesley', false],
] as const)
  test(`what was written when a session ended is ${isSame ? 'kept for' : 'kept from'} ${driver}`, async ({
    page,
    server,
  }) => {
    const { ana } = await createRun(server, 'in_progress', 'in_progress');
    await open(page, server, `/staff/delivery/delivery-problem/${ana}`);
    await field(page, 'Problema').fill('Ninguém em casa.');
    await server.fault({ method: 'PATCH', path: 'store/delivery-line/*', status: 401 });
    await tap(page, 'Reportar Problema');
    await tap(page, 'Entrar');
    await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill(`${driver}@example.org`);
    await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
    await page.keyboard.press('Enter');
    if (isSame) await expect(field(page, 'Problema')).toHaveValue('Ninguém em casa.');
    else await expect(page).toHaveURL('/staff/delivery/delivery-list');
    await expect(page.getByText('Pedido: #')).toHaveCount(isSame ? 1 : 0);
  });
