import type { Page } from '@playwright/test';
import { expect } from './fixture.ts';

/** Waits until the form has ended this many saves, failed ones included. Until then its save buttons do nothing. */
export const saved = (page: Page, times = 1) => expect(page.locator(`[data-saves="${times}"]`)).toBeVisible();
