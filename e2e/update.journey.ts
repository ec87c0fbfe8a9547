import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { LOGIN_PASSWORD } from '../tools/browser/development-users';
import { signIn } from '../tools/browser/sign-in';
import { publishNewBuild } from './new-build';
import { putOffNotices } from './notices';
import { folder, journey } from './replaced-site';

const quantity = (page: Page) => page.locator('app-lite-order-ticket').getByLabel('Quantity', { exact: true });
const open = (page: Page, name: string) => page.getByRole('button', { name }).first().click();

async function typeOrder(page: Page): Promise<void> {
  await page.locator('[data-ready=true]').waitFor();
  await putOffNotices(page);
  await quantity(page).fill('123');
}

journey('a page that was open during an update offers the new version, and keeps what was typed', async ({ app }) => {
  app.watch.allow(/404/, /dynamically imported module/);
  const page = await app.login('sara');
  await typeOrder(page);
  publishNewBuild(folder);
  await open(page, 'Screener');
  const question = page.locator('app-dialog-box').filter({ hasText: 'A new version has been published.' });
  await question.getByRole('button', { name: 'Later' }).click();
  await question.waitFor({ state: 'detached' });
  expect(await quantity(page).inputValue()).toBe('123');
  await open(page, 'Alerts');
  await question.getByRole('button', { name: 'Use the new version' }).click();
  await signIn(page, 'sara');
  await page.locator('[data-ready=true]').waitFor();
  await putOffNotices(page);
  await open(page, 'Screener');
  await page.locator('app-layout-screener').waitFor();
});

journey('a login page that was open during an update offers the new version, also to a login', async ({ app }) => {
  app.watch.allow(/404/, /dynamically imported module/);
  const page = await app.open();
  await page.locator('input[name=username]').fill('sara');
  publishNewBuild(folder);
  await page.locator('input[name=password]').fill(LOGIN_PASSWORD);
  await page.keyboard.press('Enter');
  await page.getByText('A new version has been published.').waitFor();
  await page.getByRole('button', { name: 'Use the new version' }).click();
  await signIn(page, 'sara');
  await page.locator('[data-ready=true]').waitFor();
});
