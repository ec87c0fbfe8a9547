import { Page } from 'playwright-core';

/** What every user of the simulated brokerage has in development; `simulator/seed` says who they are. */
const DEVELOPMENT_PASSWORD = 'Demo1234';

/** Fills the login page and waits until the application has left it. */
export async function signIn(page: Page, user: string, password = DEVELOPMENT_PASSWORD): Promise<void> {
  const secret = page.locator('input[type=password]').first();
  await secret.waitFor();
  await page.locator('form input:not([type=password]):not([type=hidden]):not([type=checkbox])').first().fill(user);
  await secret.fill(password);
  await secret.press('Enter');
  await page.waitForURL(address => !/\/login(\/|$)/.test(address.pathname));
}
