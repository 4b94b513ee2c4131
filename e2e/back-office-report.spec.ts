/*
 * Downloads the report of a form's answers from the back office and checks the saved file, the
 * query sent and what the page does when something fails. One answer is stored and the report page
 * opened before a test begins. Faults and routes have to be set before the click or reload that is
 * to meet them.
 */
import { readFile } from 'node:fs/promises';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, test } from './fixture.ts';

const REPORT = 'cms/form/1/report';

test.beforeEach(async ({ page, server }) => {
  await server.create('FormSubmitted', {
    form: '1',
    data: { name: 'Lia' },
    created: '2026-03-09T20:00:00.000Z',
  });
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.goto('/test/back-office/form-report');
});

// A day is sent as its midnight three hours behind UTC, so 2026-03-08 becomes 03:00Z. The answer
// was created on 2026-03-09 at 20:00Z, after the end_date of the first period, yet it counts, as
// the last day is included whole. Without a last day the answer is found too, although the chosen
// first day lies after it.
for (const { period, days, query, answers } of [
  {
    period: 'of two days, picked in any order',
    days: ['2026-03-09', '2026-03-08'],
    query: { start_date: '2026-03-08T03:00:00.000Z', end_date: '2026-03-09T03:00:00.000Z' },
    answers: 1,
  },
  {
    period: 'of earlier days',
    days: ['2026-03-07', '2026-03-08'],
    query: { start_date: '2026-03-07T03:00:00.000Z', end_date: '2026-03-08T03:00:00.000Z' },
    answers: 0,
  },
  { period: 'without a last day', days: ['2026-03-10', ''], query: {}, answers: 1 },
]) {
  test(`staff saves the report ${period}`, async ({ page, server }) => {
    const button = page.getByRole('button', { name: 'Download' });
    await expect(button).toBeDisabled();
    await page.getByLabel('Formulário').selectOption('Envie sua mensagem (1)');
    await page.getByLabel('De', { exact: true }).fill(days[0]!);
    await page.getByLabel('Até').fill(days[1]!);
    // Waits from before the click, so that a quick download is not missed.
    const saving = page.waitForEvent('download');
    await button.click();
    const file = await saving;
    expect(file.suggestedFilename()).toBe('form_1_report.xls');
    // Splitting gives one part more than there are matches: two parts for one answer, one part for
    // none.
    expect((await readFile(await file.path(), 'utf8')).split('Lia')).toHaveLength(answers + 1);
    expect(await server.requests('GET', REPORT)).toMatchObject([{ query }]);
    await expect(button).toBeEnabled();
  });
}

test('a report that is refused or empty is not saved, and can be asked for again', async ({
  page,
  server,
}) => {
  const saved: string[] = [];
  page.on('download', (file) => saved.push(file.suggestedFilename()));
  await page.getByLabel('Formulário').selectOption('Envie sua mensagem (1)');
  const button = page.getByRole('button', { name: 'Download' });
  const failure = page.getByText('Não foi possível baixar o relatório.');

  // The held response keeps the button in its loading state until release(), so that the state can
  // be checked.
  await server.fault({ path: REPORT, status: 500, isHeld: true });
  await button.click();
  await expect(page.getByRole('button', { name: 'Loading...' })).toBeDisabled();
  await server.release();
  await expect(failure).toBeVisible();

  const empty = page.waitForEvent('console', (message) => message.text() === 'Console.save: No data');
  await page.route(`**/${REPORT}/`, (route) => route.fulfill({ body: '' }), { times: 1 });
  await button.click();
  // The failure of the first try may still be on the page, so the console message tells that the
  // second one has ended.
  await empty;
  await expect(failure).toBeVisible();
  expect(saved).toEqual([]);

  await button.click();
  await expect(failure).toBeHidden();
  await expect.poll(() => saved).toHaveLength(1);
});

test('a list of forms that does not come can be asked for again, and comes whole', async ({
  page,
  server,
}) => {
  const forms = page.getByLabel('Formulário').getByRole('option');
  await expect(forms).toHaveCount(2);
  for (let more = 1; more <= 25; more++) await server.create('Form', { title: `Sorteio ${more}` });
  // Set before the reload, so that it hits the page's own request for the list. The retry then has
  // to bring the 2 options from before and the 25 new ones.
  await server.fault({ path: 'cms/form', status: 500 });
  await page.reload();
  await page.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(forms).toHaveCount(27);
});

test('staff whose sign-in has ended are led to a new one, and back', async ({ page, server }) => {
  const way = page.getByRole('link', { name: 'Entrar novamente' });
  await page.getByLabel('Formulário').selectOption('Envie sua mensagem (1)');
  // Ends the sign-in under an open page, so that the download is what finds out.
  await page.evaluate(() => localStorage.clear());
  await page.getByRole('button', { name: 'Download' }).click();
  await way.click();
  await expect(page).toHaveURL(/\/auth\/sign-in\?redirect=%2Ftest%2Fback-office%2Fform-report$/);

  await server.fault({ path: 'cms/form', status: 401 });
  await page.goto('/test/back-office/form-report');
  await expect(way).toBeVisible();
});

test('a year with two digits is not taken for one', async ({ page }) => {
  await page.getByLabel('Formulário').selectOption('Envie sua mensagem (1)');
  // This is a well-formed date, so the page itself has to reject the year 26.
  await page.getByLabel('De', { exact: true }).fill('0026-03-01');
  await page.getByLabel('Até').fill('2026-03-31');
  await expect(page.getByText('Complete as datas')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Download' })).toBeDisabled();
});
