import { Page } from 'playwright-core';

/** Leaves by the button of the header, and confirms it. */
export async function signOut(page: Page, name = 'Sign out'): Promise<void> {
  await page.getByRole('button', { name }).click();
  await page.getByRole('alertdialog').getByRole('button', { name }).click();
}
