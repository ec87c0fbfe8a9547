import { Locator, Page } from 'playwright-core';

/** The newest message of the snack bar; the one before it fades away meanwhile. */
export const message = (page: Page): Locator => page.locator('app-snack-bar').last();
