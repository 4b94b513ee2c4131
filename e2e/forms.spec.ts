/*
 * Drives the contact form in a browser page and compares what the customer sees with what the test
 * server has stored. fillIn and addPhoto bring the form to a state ready for sending; a test may
 * then set a fault, act in the page and lift the fault with release. A fault has to be set before
 * the step that sends the matching request. The later tests follow an unsent message through
 * reloads, other screens, sign-outs and other accounts: it must come back for its writer and stay
 * hidden from others.
 */
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

/**
 * Typed by signIn into the sign-in form as bare digits. Both accounts have to exist on the server
 * with DEMO_PASSWORD.
 */
const ANA = '52998224725';
const MARINA = '57721566401';

// Has to run before the first goto, because an init script takes effect at the next load. It
// covers the `page` fixture but no further tab that a test opens.
test.beforeEach(({ page }) => knowTheShop(page));

/**
 * The bytes are the same for every name, so the tests tell photos apart by file name alone, in the
 * page as well as in the Media records.
 */
const photo = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
});

/**
 * Chooses the subject before filling in the order number. The tests later look for these exact
 * values, '48012' and the sentence about the tomatoes, in restored forms, stored records and the
 * report.
 */
async function fillIn(page: Page): Promise<void> {
  await page.getByLabel('Nome').fill('Lia Souza');
  await page.getByLabel('E-mail').fill('lia@example.org');
  await page.getByLabel('Assunto').selectOption('Problema com um pedido');
  await page.getByLabel('Número do pedido').fill('48012');
  await page.getByRole('textbox', { name: 'Mensagem' }).fill('O tomate chegou amassado.');
}

/**
 * Returns once the photo is listed and the form can be sent, so a caller may submit or reload
 * right away. It would time out while another upload is held; tests with a held or failing upload
 * therefore set the file input directly.
 */
async function addPhoto(page: Page, name: string): Promise<void> {
  await page.locator('input[type=file]').setInputFiles(photo(name));
  await expect(page.getByRole('button', { name: `Remover ${name}` })).toBeVisible();
  // Disabled while the photo is being sent.
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeEnabled();
}

/**
 * Signs in through the screen, which leaves the session free to end. StoreServer.signIn would put
 * its token back at each load. Nothing here waits for the result; the caller's next step does.
 */
async function signIn(page: Page, number: string): Promise<void> {
  await page.getByRole('textbox', { name: 'CPF ou CNPJ' }).fill(number);
  await page.getByRole('textbox', { name: 'Senha' }).fill(DEMO_PASSWORD);
  await page.keyboard.press('Enter');
}

/**
 * After 'Sair' it also answers the two prompts that follow, so the caller can go on with the tabs
 * and links.
 */
async function signOut(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await page.getByRole('link', { name: 'Sair' }).click();
  await page.getByRole('button', { name: 'Escolher' }).click();
  await page.getByRole('button', { name: 'Pular' }).click();
}

test('a visitor complains about an order with a photo, and staff finds it in the report of the day', async ({
  page,
  server,
  request,
}) => {
  await page.goto('/home');
  await page.getByRole('link', { name: 'Fale com a gente' }).click();
  await fillIn(page);
  await addPhoto(page, 'caixa.png');
  await addPhoto(page, 'tomate.png');
  await page.getByRole('button', { name: 'Remover caixa.png' }).click();
  await expect(page.getByRole('button', { name: /^Remover/ })).toHaveCount(1);
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(page.getByText('Recebemos sua mensagem!')).toBeFocused();

  // Destructuring leaves any second record in `others`, so a message stored twice fails here.
  const [answer, ...others] = await server.records('FormSubmitted');
  expect(others).toEqual([]);
  // The photo link contains an address that the test can't foresee, so it is matched by pattern.
  // The anchors ^ and $ admit one link, which shows that the removed caixa.png was not sent along.
  const { fotos, ...data } = answer!.data as Record<string, string>;
  expect(data).toMatchObject({ name: 'Lia Souza', assunto: 'reclamacao', pedido: '48012' });
  expect(fotos).toMatch(/^<a href="[^"]+tomate.png">tomate.png<\/a><br>$/);
  // Polled, because the page may confirm the message before the removed photo is gone from the
  // server.
  await expect.poll(() => server.records('Media', { file: 'caixa.png' })).toEqual([]);

  // Needed for the token alone: the page isn't loaded again, so the script that signIn adds does
  // not run in this test.
  const token = await server.signIn(page, 'carlos@example.org', DEMO_PASSWORD);
  // The first ten characters of the ISO string are the UTC date. Start and end are the same
  // midnight, so the report has to count the end date as a whole day to include a message sent
  // later that day.
  const today = new Date().toISOString().slice(0, 10);
  const report = await request.get('/api/cms/form/1/report/', {
    headers: { Authorization: `Bearer ${token}` },
    params: { start_date: `${today}T00:00:00.000Z`, end_date: `${today}T00:00:00.000Z` },
  });
  expect(await report.text()).toContain('O tomate chegou amassado.');
});

test('a form gets through a bad day: not loaded, a slow photo, Enter twice, an answer refused', async ({
  page,
  server,
}) => {
  await server.fault({ path: 'cms/form/1', status: 500 });
  await page.goto('/fale-conosco');
  await page.getByRole('button', { name: 'Tentar de novo' }).click();
  await fillIn(page);
  await addPhoto(page, 'caixa.png');
  // Phones drop a page while its customer looks for the next photo.
  await page.reload();
  await expect(page.getByRole('textbox', { name: 'Mensagem' })).toHaveValue('O tomate chegou amassado.');
  await page.getByRole('button', { name: 'Remover caixa.png' }).click();
  // The photo was uploaded before the reload, so the restored form must still know which record to
  // delete.
  await expect.poll(() => server.records('Media', { file: 'caixa.png' })).toEqual([]);

  await server.fault({ method: 'POST', path: 'media', isHeld: true });
  await page.locator('input[type=file]').setInputFiles(photo('tomate.png'));
  await expect(page.getByRole('button', { name: 'Carregando' })).toBeDisabled();
  // Enter in a field is a second way to send, and it must not get past the button that is disabled
  // during the upload.
  await page.getByLabel('Nome').press('Enter');
  await server.release();
  await expect(page.getByRole('button', { name: 'Remover tomate.png' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeEnabled();
  // Checked after the upload has ended, so that a sending put off until then would be noticed too.
  expect(await server.requests('POST', 'cms/form-submit')).toEqual([]);

  // The test looks for the second message, so a form that showed just the first error would fail.
  const errors = [{ detail: 'Pedido de outra loja.' }, { detail: 'Confira o número do pedido.' }];
  await server.fault({
    method: 'POST',
    path: 'cms/form-submit',
    isHeld: true,
    status: 400,
    body: { errors },
  });
  // The held answer keeps the first sending open while the second Enter arrives. One request in
  // the list afterwards proves that the second was ignored.
  await page.getByLabel('Nome').press('Enter');
  await page.getByLabel('Nome').press('Enter');
  await server.release();
  await expect(page.getByText('Confira o número do pedido.')).toBeInViewport();
  expect(await server.requests('POST', 'cms/form-submit')).toHaveLength(1);

  // The refusal must leave the fields and the photo in place, since this Enter sends them again
  // without filling anything in.
  await page.getByLabel('Nome').press('Enter');
  await expect(page.getByText('Recebemos sua mensagem!')).toBeVisible();
  const [answer] = await server.records('FormSubmitted');
  expect((answer!.data as Record<string, string>).fotos).toContain('tomate.png');
});

test('a refused sending leads to the first wrong field and has its message read out', async ({ page }) => {
  await page.goto('/fale-conosco');
  await page.getByLabel('Nome').fill('Lia');
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  // 'Nome' is filled in, so the empty e-mail field is the first wrong one. The accessible
  // description is what a screen reader reads out with the focused field.
  const email = page.getByLabel('E-mail');
  await expect(email).toBeFocused();
  await expect(email).toHaveAccessibleDescription('Preencha o campo "E-mail"');
  await expect(email).toHaveAttribute('autocomplete', 'email');
});

test('a photo that the server cannot store keeps the message back until it is sent again or removed', async ({
  page,
  server,
}) => {
  await page.goto('/fale-conosco');
  await fillIn(page);
  const send = page.getByRole('button', { name: 'Enviar', exact: true });
  // A locator is evaluated anew at each use. This one matches a list item just as long as it shows
  // the failure text, so its count falls to 0 once the photo gets through.
  const failure = page.getByRole('listitem').filter({ hasText: 'Não foi possível enviar este arquivo.' });
  const chooseFailing = async (name: string) => {
    // Three refusals, so that the upload still fails if the app repeats it by itself up to twice.
    await server.fault({ method: 'POST', path: 'media', status: 502, times: 3 });
    await page.locator('input[type=file]').setInputFiles(photo(name));
    await expect(failure.getByRole('img', { name })).toBeVisible();
  };
  await chooseFailing('caixa.png');
  // With a failed photo in the list, this click must send nothing and move the focus to the retry
  // button, which the Enter below then presses.
  await send.click();
  await expect(failure.getByRole('button', { name: 'Tentar de novo' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Remover caixa.png' })).toBeVisible();
  await expect(failure).toHaveCount(0);

  await chooseFailing('tomate.png');
  await page.getByRole('button', { name: 'Remover tomate.png' }).press('Enter');
  await send.click();
  await expect(page.getByText('Recebemos sua mensagem!')).toBeFocused();
  // The list has to hold exactly one answer, so the first click on send stored nothing and the
  // removed tomate.png left no link.
  const answers = await server.records('FormSubmitted');
  expect(answers.map(({ data }) => (data as { fotos: string }).fotos)).toEqual([
    expect.stringMatching(/^<a href="[^"]+caixa.png">caixa.png<\/a><br>$/),
  ]);
});

test('a photo that gets no answer can be removed, and the message goes out without it', async ({
  page,
  server,
}) => {
  await page.goto('/fale-conosco');
  await fillIn(page);
  // This hold is not released in the test: the message has to go out although an upload is still
  // without its answer.
  await server.fault({ method: 'POST', path: 'media', isHeld: true });
  await page.locator('input[type=file]').setInputFiles([photo('caixa.png'), photo('tomate.png')]);
  await expect(page.getByRole('button', { name: 'Carregando' })).toBeDisabled();
  await page.getByRole('button', { name: 'Remover caixa.png' }).press('Enter');
  // The click waits until the button is called 'Enviar' again and is enabled, which it isn't while
  // photos are loading.
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(page.getByText('Recebemos sua mensagem!')).toBeFocused();
  const [answer] = await server.records('FormSubmitted');
  expect((answer!.data as Record<string, string>).fotos).toMatch(/^<a [^>]+>tomate.png<\/a><br>$/);
});

test('a message that is too long is told of before it is sent', async ({ page }) => {
  await page.goto('/fale-conosco');
  const message = page.getByRole('textbox', { name: 'Mensagem' });
  // One letter over the limit: 2001 brings up the description, and Backspace leaves 2000, which is
  // allowed.
  await message.fill('x'.repeat(2001));
  await expect(message).toHaveAccessibleDescription('Mensagem deve ter no máximo 2000 letras');
  await message.press('Backspace');
  await expect(message).toHaveAccessibleDescription('');
});

test('a message outlives the page that the phone drops, until it has been sent', async ({ page, server }) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  const message = page.getByRole('textbox', { name: 'Mensagem' });
  await page.goto('/fale-conosco');
  await fillIn(page);
  await addPhoto(page, 'tomate.png');
  await server.fault({ method: 'POST', path: 'cms/form-submit', isHeld: true });
  await page.getByLabel('Nome').press('Enter');
  // The request must have reached the server before the reload, or the test would not cover a page
  // dropped in the middle of sending.
  await expect.poll(() => server.requests('POST', 'cms/form-submit')).toHaveLength(1);
  await page.reload();
  await expect(message).toHaveValue('O tomate chegou amassado.');
  await server.release();

  // Moves to another screen and reloads there, so the draft has to survive a load in which the
  // form is not shown.
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await page.getByRole('link', { name: 'Meus pedidos' }).click();
  await expect(page.getByRole('heading', { name: 'Meus Pedidos' })).toBeVisible();
  await page.reload();
  await page.getByRole('tab', { name: 'Início' }).click();
  await page.getByRole('link', { name: 'Fale com a gente' }).click();
  await expect(page.getByLabel('Número do pedido')).toHaveValue('48012');
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(page.getByText('Recebemos sua mensagem!')).toBeVisible();
  // One record in all: the sending that was held across the reload must not have left a second
  // one.
  expect(await server.records('FormSubmitted')).toHaveLength(1);

  await page.reload();
  await expect(message).toHaveValue('');
});

test('what a customer wrote stays while they look up an order, and is hidden from the next customer', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'ana@example.org', DEMO_PASSWORD);
  await page.goto('/home');
  const tile = page.getByRole('link', { name: 'Fale com a gente' });
  await tile.click();
  await fillIn(page);
  await addPhoto(page, 'tomate.png');
  // This upload is still running when the customer leaves the page.
  await server.fault({ method: 'POST', path: 'media', isHeld: true });
  await page.locator('input[type=file]').setInputFiles(photo('caixa.png'));
  // Leaves by a link within the app rather than by goto, which would load the page anew and break
  // off the running upload.
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await page.getByRole('link', { name: 'Meus pedidos' }).click();
  await expect(page.getByRole('heading', { name: 'Meus Pedidos' })).toBeVisible();
  await server.release();
  await page.getByRole('tab', { name: 'Início' }).click();
  await tile.click();
  await expect(page.getByLabel('Número do pedido')).toHaveValue('48012');
  for (const name of ['Remover tomate.png', 'Remover caixa.png'])
    await expect(page.getByRole('button', { name })).toBeVisible();
  // Exactly one record shows that the upload finished while the form was away and was not repeated
  // on the return.
  await expect.poll(() => server.records('Media', { file: 'caixa.png' })).toHaveLength(1);

  // From here on the test moves by links. A goto would run the script of server.signIn and sign
  // the first customer in again.
  await signOut(page);
  await tile.click();
  await expect(page.getByLabel('Nome')).toHaveValue('');
  await expect(page.getByRole('button', { name: /^Remover/ })).toHaveCount(0);
});

test('whoever signs in where the session of a customer has ended finds an empty form', async ({
  page,
  server,
}) => {
  await page.goto('/auth/sign-in?redirect=/fale-conosco');
  await signIn(page, ANA);
  await fillIn(page);
  await addPhoto(page, 'tomate.png');
  // Switches the account off and has the sending answered with 401, so the app asks for a new
  // sign-in. The account is switched on again before ANA returns.
  await server.change('User', '2', { is_active: false });
  await server.fault({ method: 'POST', path: 'cms/form-submit', status: 401 });
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await page.getByRole('button', { name: 'Entrar' }).click();
  await signIn(page, MARINA);
  const message = page.getByRole('textbox', { name: 'Mensagem' });
  await expect(message).toHaveValue('');
  await expect(page.getByRole('button', { name: /^Remover/ })).toHaveCount(0);
  await expect(page.locator('.outcome')).toHaveCount(0);

  await server.change('User', '2', { is_active: true });
  // The draft must stay hidden from MARINA and from the visitor after her, yet still be kept,
  // because ANA gets text and photo back below.
  await signOut(page);
  await page.getByRole('link', { name: 'Fale com a gente' }).click();
  await expect(message).toHaveValue('');
  await page.getByRole('tab', { name: 'Entrar' }).click();
  await page.getByRole('link', { name: 'Já sou cadastrado' }).click();
  await signIn(page, ANA);
  await page.getByRole('link', { name: 'Fale com a gente' }).click();
  await expect(message).toHaveValue('O tomate chegou amassado.');
  await expect(page.getByRole('button', { name: 'Remover tomate.png' })).toBeVisible();
});

test('what a visitor wrote in a tab that the phone has dropped is hidden after a sign-out in another', async ({
  page,
  context,
}) => {
  await page.goto('/fale-conosco');
  await fillIn(page);
  // Unloads the app, so none of its code runs in this tab during the sign-out. The draft has to be
  // found outdated at the next load.
  await page.goto('about:blank');
  // A page of the same context shares its local storage, as two tabs do; the newPhone fixture
  // would open a separate one. The beforeEach hook did not prepare this tab.
  const other = await context.newPage();
  await knowTheShop(other);
  await other.goto('/auth/sign-in');
  await signIn(other, ANA);
  await signOut(other);
  await page.goto('/fale-conosco');
  await expect(page.getByRole('textbox', { name: 'Mensagem' })).toHaveValue('');
});
