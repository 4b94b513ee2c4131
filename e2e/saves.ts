import type { Page } from '@playwright/test';
import { expect } from './fixture.ts';

/** Waits until a record and its rows are saved. Until then the form ignores another save. */
export const saved = (page: Page, times = 1) => expect(page.locator(`[data-saves="${times}"]`)).toBeVisible();
