import type { Locator, Page } from '@playwright/test';

export const tap = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click();

/** Pulls a page down. The pull ends once everything has been read again, or could not be. */
export const pull = (shown: Locator) =>
  shown.locator('ion-refresher').evaluate(
    (refresher) =>
      new Promise<void>((resolve) => {
        Object.assign(refresher, { complete: async () => resolve() });
        refresher.dispatchEvent(new CustomEvent('ionRefresh'));
      }),
  );
