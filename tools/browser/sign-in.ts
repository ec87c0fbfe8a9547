import { Page } from 'playwright-core';
import { LOGIN_PASSWORD } from './development-users';

/** Fills the login page and waits until the application has left it. */
export async function signIn(page: Page, user: string, password = LOGIN_PASSWORD): Promise<void> {
  const secret = page.locator('input[name=password]');
  await secret.waitFor();
  await page.locator('input[name=username]').fill(user);
  await secret.fill(password);
  await secret.press('Enter');
  await page.waitForURL(address => !/\/login(\/|$)/.test(address.pathname));
}
