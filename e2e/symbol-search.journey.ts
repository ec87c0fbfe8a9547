import { Locator, Page, devices } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';

const screen = (page: Page): Locator => page.locator('app-search');
const rows = (page: Page): Locator => screen(page).getByRole('row');

async function openSearch(page: Page): Promise<void> {
  await page.keyboard.press('Control+f');
  await screen(page).locator('input:focus').waitFor();
}

journey('in Arabic, a kind without a match leaves the way back to all of them', async ({ app }) => {
  const page = await app.login('huda');
  await page.locator('.ag-row').first().waitFor();
  await openSearch(page);
  await page.keyboard.type('1010');
  await rows(page).first().waitFor();
  await page.getByRole('radio', { name: 'مؤشرات' }).check();
  await page.getByText('لا يوجد رمز مطابق').waitFor();
  await page.getByRole('radio', { name: 'الكل' }).check();
  await rows(page).first().getByText('1010').waitFor();
});

journey('the search of a phone leads to the page of the symbol and changes no list', async ({ app }) => {
  const page = await app.login('sara', devices['iPhone 13']);
  const listed = page.locator('app-watchlist-page .ag-row');
  await listed.first().waitFor();
  const count = await listed.count();
  await page.getByRole('banner').getByRole('button', { name: 'Search' }).click();
  await screen(page).locator('input').first().fill('ALB');
  await rows(page).first().getByRole('button').first().click();
  await page.waitForURL('**/*symbolCode=ALB*');
  await page.getByRole('button', { name: 'Back' }).click();
  await listed.first().waitFor();
  expect(await listed.count()).toBe(count);
});
