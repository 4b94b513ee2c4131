import type { Page } from '@playwright/test';
import { expect } from './fixture.ts';

/** Waits for the end of a record's save, with the rows that go with it. Until then the form takes no other. */
export const saved = (page: Page, times = 1) => expect(page.locator(`[data-saves="${times}"]`)).toBeVisible();
