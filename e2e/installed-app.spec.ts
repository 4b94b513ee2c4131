/*
 * Runs the built app the way a phone does, with its files at one address and its server at
 * another, and with links and the back button coming from the device. install lays out the files
 * and answers for them, and Phone plays the device. The last two tests need no such files: they
 * open the app at its usual address and are about links that arrive while it starts or while it
 * asks for a store.
 */
import { extname, join } from 'node:path';
import type { Page } from '@playwright/test';
import { copyApp } from '../tools/phone.ts';
import { fillWholeCart } from './carts.ts';
import { expect, test } from './fixture.ts';
import { tap } from './gestures.ts';
import { Phone } from './phone.ts';

// Chromium requires this permission for requests to a server on the same machine.
test.use({ permissions: ['local-network-access'] });

/** Serves the app as a phone does: from its own files, at an address without a server. */
async function install(page: Page, server: string): Promise<Phone> {
  // The folder belongs to the running test, so parallel tests do not overwrite each other's copy.
  const files = test.info().outputPath('phone');
  copyApp('dist/test-app', files, server);
  await page.route('https://localhost/**', (route) => {
    const { pathname } = new URL(route.request().url());
    // A path with an extension is a file, any other is a page of the app. So /shopping/category/1
    // gets index.html, and the app's router does the rest.
    return route.fulfill({ path: join(files, extname(pathname) ? pathname : 'index.html') });
  });
  return Phone.around(page);
}

test('on a phone the app shows pictures, follows links and takes orders with its server elsewhere', async ({
  page,
  server,
  baseURL,
}) => {
  const phone = await install(page, baseURL!);
  const id = await fillWholeCart(page, server);
  await page.goto('https://localhost/');
  const picture = page.getByRole('img', { name: 'Banana Nanica' }).first();
  // An image that is missing or still loading has a natural width of 0, so a visible element alone
  // would not prove that the picture came.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);

  await page.getByRole('button', { name: 'Banana Nanica', exact: true }).first().click();
  await expect(page.getByRole('dialog', { name: 'Banana Nanica' })).toBeVisible();
  // Opened over a dialog on purpose. The host of the link is dropped, the path, query and fragment
  // are kept, and the dialog must close.
  await phone.openLink('https://loja.example/shopping/category/1?order=name#top');
  await expect(page).toHaveURL('https://localhost/shopping/category/1?order=name#top');
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await phone.openLink('https://loja.example/checkout/review-order');
  await tap(page, 'Finalizar Compra');
  await expect(page.getByRole('heading', { name: 'Compra realizada' })).toBeVisible();
  expect(await server.records('Order', { cart: id })).toHaveLength(1);
});

test('a link that starts the app opens its page, with the start page before it', async ({ page, server }) => {
  const phone = await Phone.around(page);
  await fillWholeCart(page, server);
  // Returns as soon as the navigation is committed, so that the link arrives while the app is
  // still starting.
  await page.goto('/', { waitUntil: 'commit' });
  await phone.openLink('https://loja.example/shopping/category/1');
  await expect(page.getByRole('heading', { name: 'Hortifrúti' })).toBeVisible();
  // The link must not replace the start page, or there would be nothing to go back to.
  await phone.pressBack();
  await expect(page).toHaveURL('/home');
});

test('a link leaves the question for the store, which is asked only once', async ({ page }) => {
  const phone = await Phone.around(page);
  // With the introduction marked as done, the app asks for the store right away.
  await page.addInitScript(() => localStorage.setItem('onboarding', 'done'));
  await page.goto('/');
  const question = page.getByRole('heading', { name: 'Escolha a melhor loja pra você' });
  await expect(question).toBeVisible();
  await phone.openLink('https://loja.example/shopping/category/1');
  // The page changes beneath the question, which stays open until it is answered and must not come
  // up a second time.
  await expect(page).toHaveURL('/shopping/category/1');
  await page.getByRole('radio', { name: 'Loja Jardim das Flores' }).click();
  await tap(page, 'Escolher');
  await expect(question).toHaveCount(0);
  await expect(page.getByRole('heading', { name: 'Hortifrúti' })).toBeVisible();
});
