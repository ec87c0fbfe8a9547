import { Locator, Page, devices } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';

const SYMBOLS = '/search/symbols';
const tabs = { Orders: 'app-order-list', Watchlist: 'app-watchlist-page', Screener: 'app-screener-criteria' };

const screen = (page: Page): Locator => page.locator('app-search');
const rows = (page: Page): Locator => screen(page).getByRole('row');
/** The name of the symbol whose quote has opened. */
const quoted = (page: Page): Locator => page.locator('app-detail-quote').getByText('Acme Corporation');

async function openSearch(page: Page): Promise<void> {
  await page.keyboard.press('Control+f');
  await screen(page).locator('input:focus').waitFor();
}

journey('Ctrl F, the name and Enter lead to the symbol from any tab', async ({ app }) => {
  const page = await app.login('sara');
  for (const [tab, widget] of Object.entries(tabs)) {
    await page.getByRole('button', { name: tab }).first().click();
    await page.locator(widget).waitFor();
    await page.keyboard.press('Control+f');
    await page.keyboard.type('acme'); // nobody waits for the field
    await page.keyboard.press('Enter');
    await quoted(page).waitFor();
    await page.keyboard.press('Escape');
    await quoted(page).waitFor({ state: 'detached' });
  }
});

journey('on a slow line, Enter takes what was typed last', async ({ app }) => {
  const page = await app.login('sara');
  await openSearch(page);
  await app.control('delay', { type: SYMBOLS, ms: 1500, times: 2 });
  for (const text of ['alb', 'wrld']) {
    const asked = page.waitForRequest(request => request.url().includes(`q=${text.toUpperCase()}`));
    await screen(page).locator('input').first().fill(text);
    await asked;
  }
  await screen(page).locator('input').first().fill('acme');
  await page.getByRole('radio', { name: 'Stocks' }).check();
  await screen(page).locator('input').first().press('Enter');
  await quoted(page).waitFor();
  await app.awaitLateAnswers(page);
  expect(await page.locator('app-detail-quote').count()).toBe(1);
  await quoted(page).waitFor();
});

journey('a search that is refused or lost says so, keeps the text, and can be tried again', async ({ app }) => {
  app.hasOwnClock = true;
  app.watch.allow(/Failed to load resource/);
  const page = await app.login('sara');
  await openSearch(page);
  await app.control('refuse', { type: SYMBOLS });
  await page.keyboard.type('acme');
  await app.passTime(page, 1);
  await page.getByRole('alert').getByText('The search did not answer').waitFor();
  await app.control('lose', { type: SYMBOLS });
  await page.keyboard.press('Enter');
  const retry = page.getByRole('button', { name: 'Try again' });
  await retry.waitFor({ state: 'hidden' });
  await app.passTime(page, 11);
  await retry.click();
  await rows(page).first().getByText('ACME', { exact: true }).waitFor();
  expect(await screen(page).locator('input').first().inputValue()).toBe('acme');
});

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
