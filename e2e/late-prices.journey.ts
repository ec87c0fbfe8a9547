/*
 * Delayed prices must bear a mark in each part of the page that shows them, on a wide screen, on a
 * phone and in Arabic. `expectMarks` waits for the mark in one part after another, so a missing
 * one fails the journey by running out of time. The second journey also checks the opposite, that
 * a symbol without delay has no mark.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';

/** Beside the symbol or the price, in each of these parts of the page. */
async function expectMarks(page: Page, mark: string, ...parts: readonly string[]): Promise<void> {
  for (const part of parts) await markIn(page, part, mark).waitFor();
}

/**
 * The mark must be the whole text of its element, so a longer sentence with the same word doesn't
 * count. One mark in the part is enough.
 */
const markIn = (page: Page, part: string, mark: string): Locator =>
  page.locator(part).getByText(mark, { exact: true }).first();

const row = (page: Page, symbol: string): Locator =>
  page.locator('app-watchlist-page .ag-row', { hasText: symbol }).first();

journey('prices that come late are marked wherever they are read or taken over', async ({ app }) => {
  const page = await app.login('omar', { viewport: { width: 1366, height: 768 } });
  const areas = ['app-watchlist-page .ag-row', 'app-chart-layout', 'app-order-book', 'app-lite-order-ticket'];
  await expectMarks(page, 'Delayed', ...areas);
  await page.setViewportSize({ width: 1600, height: 1000 }); // the quote has room, and names the symbol for the ticket
  await expectMarks(page, 'Delayed', 'app-detail-quote');

  const phone = await app.login('omar', PHONE);
  await expectMarks(phone, 'Delayed', 'app-watchlist-page .ag-row');
  await row(phone, '1010').tap();
  await expectMarks(phone, 'Delayed', 'app-widget-symbol-details-header');
  await phone.getByRole('button', { name: 'Buy', exact: true }).tap();
  await expectMarks(phone, 'Delayed', 'app-lite-order-ticket');
});

journey('only prices that come late are marked, in each language', async ({ app }) => {
  const page = await app.login('huda', { viewport: { width: 1366, height: 768 } });
  await putOffNotices(page);
  const ticket = page.locator('app-lite-order-ticket');
  await row(page, '2010').click();
  await ticket.getByText('2010', { exact: true }).waitFor();
  await expectMarks(page, 'متأخر', 'app-chart-layout', 'app-lite-order-ticket');
  await row(page, '1010').click();
  // `count()` looks only once. Before the ticket has changed to 1010, it could still find the mark
  // of 2010.
  await ticket.getByText('1010', { exact: true }).waitFor();
  expect(await ticket.getByText('متأخر').count()).toBe(0);
});
