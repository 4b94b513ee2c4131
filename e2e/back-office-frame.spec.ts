/*
 * Drives the back office in a browser: its frame with themes, menu, search and account menu, then
 * its sign-in and password screens, and the scroll position between its pages. Where a test needs
 * a signed-in user beforehand, server.signIn comes before the page.goto that shows the result.
 * Refused or lost answers are arranged with server.fault right before the step that meets them.
 * Keys go to whatever holds the focus, so many steps also check where the focus has gone. The
 * screen, the address and, at the end of a sign-out, the stored token serve as evidence.
 */
import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../server/seed/core.ts';
import { expect, knowTheShop, test } from './fixture.ts';

const OFFICE = '/test/back-office';
/**
 * Nine characters long; the mismatch step types it without its last digit, so that the two
 * password fields differ by one character.
 */
const NEW_PASSWORD = 'Melancia7';

/**
 * Presses the keys strictly one after another on the focused element; a combination such as
 * Shift+Tab is passed as a single key.
 */
const press = async (page: Page, ...keys: string[]) => {
  for (const key of keys) await page.keyboard.press(key);
};

/** Submits the form with the Enter key, which does nothing while the submit button is disabled. */
async function submit(page: Page, button: string): Promise<void> {
  await expect(page.getByRole('button', { name: button })).toBeEnabled();
  // The key goes to the focused element, so the focus must be inside the form. A preceding fill()
  // sees to that, because it focuses the field it fills.
  await press(page, 'Enter');
}

/** The computed styles of the shop's page below the back office. */
const shopLook = (page: Page) =>
  page.evaluate(() =>
    ['html', 'body', 'ion-tab-bar', 'h2.card', 'p.row', 'p.row a'].map((selector) => {
      // Copies the values out of the live style object, since only plain data can be returned from
      // the browser. A selector without a match makes getComputedStyle throw, so a missing element
      // fails the test instead of comparing as equal.
      const { color, backgroundColor, padding, marginTop, display, fontSize } = getComputedStyle(
        document.querySelector(selector)!,
      );
      return { selector, color, backgroundColor, padding, marginTop, display, fontSize };
    }),
  );

test('each theme changes the back office, can be read, and leaves the shop as it is', async ({
  page,
  server,
}) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.setViewportSize({ width: 1280, height: 800 });
  await knowTheShop(page);
  // The heading and the paragraph carry the classes that shopLook selects, so a back office rule
  // for .card or .row that leaked into the shop would show in the second reading.
  const content =
    '<h2 class="card">Novidades</h2><p class="row"><cms-link link="/test/back-office">Equipe</cms-link></p>';
  await server.change('Page', '1', { content });
  await page.goto('/home');
  const way = page.getByRole('link', { name: 'Equipe' });
  await expect(way).toBeVisible();
  const before = await shopLook(page);
  // Followed as a link rather than opened with goto, so that the shop's page stays in the document
  // and shopLook can find the same elements again at the end.
  await way.click();

  // The shop's page disappears a moment after the back office has opened.
  await expect(page.getByRole('main')).toHaveCount(1);
  const themes = page.getByRole('combobox', { name: 'Theme' });
  await expect(themes.locator(':checked')).toHaveText('Dark');
  await expect(themes.getByRole('option')).toHaveText(['Light', 'Dark', 'Lumadrin', 'Corporate']);
  const grounds = new Set<string>();
  const frame = page.locator('.qov-office');
  const ground = () => frame.evaluate((element) => getComputedStyle(element).backgroundColor);
  // Dark is selected at the start, so the loop begins with Light. Were Dark first, the choice
  // would change nothing and the wait for a background other than the last one would time out.
  for (const theme of ['Light', 'Dark', 'Lumadrin', 'Corporate']) {
    const last = await ground();
    await themes.selectOption(theme);
    await expect(frame).not.toHaveCSS('background-color', last);
    grounds.add(await ground());
    const { violations } = await new AxeBuilder({ page }).include('.qov-office').analyze();
    // Turned into text so that a failure names the theme, the broken rule and the first element
    // concerned.
    expect(violations.map(({ id, nodes }) => `${theme} ${id}: ${nodes[0]!.target}`)).toEqual([]);
  }
  // The loop compares only neighbouring themes; four distinct colours also prove that, say, Light
  // differs from Corporate.
  expect(grounds.size).toBe(4);
  expect(await shopLook(page)).toEqual(before);

  // A second way to choose: the button Cosmic selects what the list calls Lumadrin. The loop ended
  // on Corporate, so the list has to follow the button.
  await page.getByRole('button', { name: 'Themes' }).click();
  await page.getByRole('button', { name: 'Cosmic' }).click();
  await expect(themes.locator(':checked')).toHaveText('Lumadrin');
});

test('the frame is used by keyboard, and its search only by whom the shop lets', async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await page.setViewportSize({ width: 1280, height: 800 });
  await knowTheShop(page);
  await page.goto(OFFICE);
  // Locators are looked up anew at each use, so these remain valid across the navigations, the
  // resizing and the second sign-in below.
  const [toggle, search] = [
    page.getByRole('button', { name: 'Menu' }),
    page.getByRole('banner').getByRole('button', { name: 'Search' }),
  ];
  const menu = page.getByRole('navigation', { name: 'Menu' });
  await expect(menu.getByText('Sign In')).toBeInViewport();
  await toggle.focus();
  await press(page, 'Enter');
  await expect(toggle).toHaveAttribute('aria-expanded', 'false');
  // At this width a collapsed menu keeps its links, and they still work by key. On the narrow
  // screen further down a closed menu leaves the document altogether.
  await menu.getByRole('link', { name: 'Sign In' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'Sign In' })).toBeVisible();
  await page.getByRole('link', { name: 'Admin Lumadrin' }).press('Enter');
  await expect(page).toHaveURL(`${OFFICE}/pieces`);
  await expect(page.getByText('Searched for: nothing')).toBeVisible();

  await search.press('Enter');
  // Typed without choosing a field: opening the search must have moved the focus into it.
  await page.keyboard.type('pedido 12');
  await press(page, 'Enter');
  await expect(page.getByText('Searched for: pedido 12')).toBeVisible();
  await expect(search).toBeFocused();
  await page.getByRole('button', { name: 'Rita Moraes' }).press('Enter');
  const leave = page.getByRole('link', { name: 'Log out' });
  // Only the address is read. Following the link would end the session that the phone part still
  // uses.
  await expect(leave).toHaveAttribute('href', '/auth/logout');
  // Dispatched without moving the pointer, so the closing of the account menu comes from the click
  // event alone.
  await page.getByRole('link', { name: 'Profile' }).dispatchEvent('click');
  await expect(leave).toBeHidden();

  // On a phone the menu lies over the page.
  await page.setViewportSize({ width: 360, height: 760 });
  await expect(menu).toHaveCount(0);
  await toggle.press('Enter');
  await expect(menu.getByRole('link').first()).toBeFocused();
  await press(page, 'Escape');
  await expect(toggle).toBeFocused();
  // Reopens the menu only because Escape has given the focus back to the toggle.
  await press(page, 'Enter');
  await expect(menu.getByRole('link').first()).toBeFocused();
  await menu.getByRole('link', { name: 'Sign In' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'Sign In' })).toBeVisible();
  await expect(menu).toHaveCount(0);

  await server.signIn(page, 'otavio@example.org', DEMO_PASSWORD);
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto(OFFICE);
  await expect(page.getByRole('button', { name: 'Otávio Lima' })).toBeVisible();
  // A count of zero would also hold on a page that is still loading. The user's name and a quiet
  // network come first, so that the missing search button means something.
  await page.waitForLoadState('networkidle');
  await expect(search).toHaveCount(0);
});

test('staff sign in by keyboard, and are told in red why they cannot', async ({ page, server }) => {
  // Someone is signed in already, so the other name at the end also shows that the new sign-in
  // replaces the old one.
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  await knowTheShop(page);
  await page.goto(`${OFFICE}/auth/login?redirect=${OFFICE}/pieces`);
  const button = page.getByRole('button', { name: 'Sign In' });
  await expect(page.getByLabel('Username or Email')).toBeFocused();
  await expect(button).toBeDisabled();
  await press(page, 'Tab');
  await expect(page.getByText('Username or Email is required!')).toBeVisible();
  // Five characters, one below the minimum of six. The message is expected only once the field is
  // left, not during typing.
  await page.keyboard.type('curta');
  await expect(page.getByText(/^Password/)).toHaveCount(0);
  await press(page, 'Shift+Tab');
  await expect(page.getByText('Password should contains from 6 to 128 characters')).toBeVisible();
  await page.keyboard.type('otavio@example.org');
  await press(page, 'Tab');
  // Six characters, just long enough for the form, so the refusal that follows is the server's and
  // not the form's.
  await page.keyboard.type('errada');
  await submit(page, 'Sign In');
  await expect(page.getByRole('alert')).toHaveText(/Oh snap!\s*Usuário ou senha inválidos\./);

  await page.getByLabel('Password').fill(DEMO_PASSWORD);
  await submit(page, 'Sign In');
  await expect(page).toHaveURL(`${OFFICE}/pieces`);
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect(page.getByRole('button', { name: 'Otávio Lima' })).toBeVisible();
});

test('a forgotten password is replaced by keyboard, whatever is refused on the way', async ({
  page,
  server,
}) => {
  await knowTheShop(page);
  await page.goto(`${OFFICE}/auth/request-password`);
  await expect(page.getByLabel('Enter your email address')).toBeFocused();
  await page.keyboard.type('carlos@example');
  await press(page, 'Tab');
  await expect(page.getByText('Email should be the real one!')).toBeVisible();
  await page.getByLabel('Enter your email address').fill('carlos@example.org');
  // Nine failures, so that requests repeated by the client fail as well; healFaults then clears
  // the way for the second attempt.
  await server.fault({ method: 'POST', path: 'user/forget-password', drop: 'before', times: 9 });
  await submit(page, 'Request password');
  // A failure must not look like a success.
  await expect(page.getByRole('alert')).toHaveText('Something went wrong.');
  await expect(page.getByRole('status')).toHaveCount(0);
  await server.healFaults();
  await submit(page, 'Request password');
  await expect(page.getByRole('status')).toContainText('If the email entered is an account');
  await expect(page.getByRole('alert')).toHaveCount(0);

  // The last entry is the code that the request just above has caused.
  const { code } = (await server.codes()).at(-1)!;
  await page.getByRole('link', { name: 'Reset password' }).press('Enter');
  await expect(page.getByLabel('Code')).toBeFocused();
  await page.keyboard.type('wrong1');
  await press(page, 'Tab');
  await page.keyboard.type(NEW_PASSWORD);
  await press(page, 'Tab');
  await page.keyboard.type('Melancia');
  await press(page, 'Shift+Tab');
  await expect(page.getByText('Password does not match the confirm password.')).toBeVisible();
  await submit(page, 'Reset password');
  await expect(page.getByRole('alert')).toContainText('Código Inválido');

  // As if opened again from the mail: the screen no longer knows the e-mail address.
  await page.reload();
  await expect(page.getByLabel('Email address')).toBeFocused();
  await page.keyboard.type('carlos@example.org');
  // Copied from the mail together with the spaces around it.
  await page.getByLabel('Code').fill(` ${code.toLowerCase()} `);
  await page.getByLabel('New Password').fill(NEW_PASSWORD);
  await page.getByLabel('Confirm Password').fill(NEW_PASSWORD);
  await submit(page, 'Reset password');
  await expect(page.getByRole('status')).toContainText('Sua senha foi alterada com sucesso.');
  await expect(page).toHaveURL('/home');

  await page.goto(`${OFFICE}/auth/login?redirect=${OFFICE}/auth/logout`);
  await page.getByLabel('Username or Email').fill('carlos@example.org');
  await page.getByLabel('Password').fill(NEW_PASSWORD);
  await submit(page, 'Sign In');
  // The redirect after the sign-in leads to the sign-out.
  await expect(page).toHaveURL('/home');
  // The address /home alone would not prove the sign-out; the missing token does. Getting here
  // also shows that the new password was accepted, as a refused sign-in would have stayed on the
  // form.
  expect(await page.evaluate(() => localStorage.getItem('auth_app_token'))).toBeNull();
});

test('a new password whose answer was lost is known to be the new one', async ({ page, server }) => {
  await knowTheShop(page);
  await server.forgetPassword('carlos@example.org');
  await page.goto(`${OFFICE}/auth/reset-password`);
  await page.getByLabel('Email address').fill('carlos@example.org');
  await page.getByLabel('Code').fill((await server.codes()).at(-1)!.code);
  await page.getByLabel('New Password').fill(NEW_PASSWORD);
  await page.getByLabel('Confirm Password').fill(NEW_PASSWORD);
  // The server carries out the change and only its answer is lost, for repeats too. The success
  // message therefore cannot rest on an answer from this path.
  await server.fault({ path: 'user/reset-password', drop: 'after', times: 99 });
  await submit(page, 'Reset password');
  await expect(page.getByRole('status')).toContainText('Your password has been changed.');
});

test('who signs in in one tab does so in the others', async ({ page }) => {
  const other = await page.context().newPage();
  await page.goto(`${OFFICE}/auth/login?redirect=${OFFICE}/form-report`);
  // The first tab must be waiting on its form before the second signs in. Both share one browser
  // context and thus its local storage.
  await expect(page.getByLabel('Username or Email')).toBeFocused();
  await other.goto(`${OFFICE}/auth/login?redirect=${OFFICE}/pieces`);
  await other.getByLabel('Username or Email').fill('carlos@example.org');
  await other.getByLabel('Password').fill(DEMO_PASSWORD);
  await submit(other, 'Sign In');
  await expect(other).toHaveURL(`${OFFICE}/pieces`);
  // Nothing was done in this tab, and it follows its own redirect, not the one of the other tab.
  await expect(page).toHaveURL(`${OFFICE}/form-report`);
});

test('a page begins at its top, wherever the last one was left', async ({ page, server }) => {
  await server.signIn(page, 'rita@example.org', DEMO_PASSWORD);
  // A low window, so that ten cards do not fit and there is something to scroll.
  await page.setViewportSize({ width: 1280, height: 500 });
  await page.goto(`${OFFICE}/media`);
  const files = page.locator('qov-form-file-card').getByRole('listitem');
  await expect(files).toHaveCount(10);
  await files.last().scrollIntoViewIfNeeded();
  await page.getByRole('link', { name: 'Pieces' }).click();
  await expect(page.getByRole('heading', { name: 'Pieces' })).toBeInViewport();
});
