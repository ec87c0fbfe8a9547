/*
 * Journeys through the history of orders and cash, an expired option and the closed positions.
 * They open a tab of the orders page, search from a number of days back and compare the rows that
 * appear. Answers are delayed or refused, and the server's clock is moved, to bring about what
 * would otherwise take luck or days; such a setting has to come before the search or the page it
 * is meant for.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { HoldingRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { START, typedDay } from './day';
import { journey } from './journey';

/**
 * A day in milliseconds: 24 × 60 × 60 × 1000.
 */
const DAY_MS = 86_400_000;

async function openTab(app: App, name: string): Promise<Page> {
  const page = await app.open('/secure/orders');
  await signIn(page, 'sara');
  await page.locator('app-orders-page nav').getByRole('button', { name }).click();
  return page;
}

async function searchFrom(page: Page, daysAgo: number): Promise<void> {
  // Counts backwards: 30 days ago is asked for as typedDay(-30).
  await page.getByLabel('From', { exact: true }).fill(typedDay(-daysAgo));
  await page.locator('app-search-form').getByRole('button', { name: 'Search' }).click();
}

journey('no list of the history stands under the dates or the name of another one', async ({ app }) => {
  const page = await openTab(app, 'History');
  const rows = page.locator('app-historical-data .ag-row');
  await rows.first().waitFor();
  // The number of rows in the list as it first appears. A search over 30 days is expected to give
  // the same number later on.
  const lately = await rows.count();
  await searchFrom(page, 100);
  await expect.poll(() => rows.count()).toBeGreaterThan(lately);

  // Holds back one answer, that to the search over 90 days. The search over 30 days is answered
  // first, and the late answer must not overwrite its rows.
  await app.control('delay', { type: '2/129', times: 1, ms: 3000 });
  await searchFrom(page, 90);
  await expect.poll(() => rows.count()).toBe(0); // it is under way
  await searchFrom(page, 30);
  await expect.poll(() => rows.count()).toBe(lately);
  // Without this wait the last count would be taken before the late answer had come, and would
  // prove nothing.
  await app.awaitLateAnswers(page);
  expect(await rows.count()).toBe(lately);

  await page.getByLabel('List').click();
  await page.getByRole('option', { name: 'Cash transactions' }).click();
  await page.locator('app-historical-data').getByText('KWD').first().waitFor();
  await page.getByRole('columnheader', { name: 'Balance' }).waitFor();
});

/** A put on the best known share that ends on the next Friday after today. */
function weeklyPut(): { readonly code: string; readonly days: number } {
  // Gives 1 to 7 days. From a Monday it is (11 − 1) % 7 + 1 = 4; from a Friday it is 6 % 7 + 1 =
  // 7, so never the same day.
  const days = ((11 - new Date(START).getUTCDay()) % 7) + 1;
  const [day = '', month, year = ''] = typedDay(days).split('-');
  // Puts have the letters M to X for January to December. A put that ends on 17 January 2025
  // becomes ACME\25M17\100, where 100 is the strike price.
  return { code: `ACME\\${year.slice(2)}${'MNOPQRSTUVWX'.charAt(Number(month) - 1)}${day}\\100`, days };
}

journey('an option that has expired keeps its name and its amounts', async ({ app }) => {
  const { code, days } = weeklyPut();
  const held = async () => {
    const { holdings } = (await app.control('read', { user: 'sara' })) as { holdings: readonly HoldingRecord[] };
    return holdings.filter(({ exchange }) => exchange === 'OPRA');
  };
  // The new option goes into the account that already holds one.
  const [{ securityAccountNumber } = {}] = await held();
  const order = { securityAccountNumber, exchangeCode: 'OPRA', symbolCode: code, orderQuantity: 2 };
  const terms = { side: OrderSides.Buy, orderType: OrderTypes.Market, tifType: TifTypes.DAY_ORDER };
  await app.control('order', { user: 'sara', data: { ...order, ...terms } });
  // The purchase has to be among the holdings before the clock moves, or there would be nothing to
  // expire.
  await expect.poll(async () => (await held()).map(({ symbol }) => symbol)).toContain(code);
  // Two days past the end: with 4 days to go the clock moves by 6. The page is opened afterwards,
  // so it never knew the option while it was alive.
  await app.control('clock', { shift: (days + 2) * DAY_MS });
  const page = await openTab(app, 'History');
  const row = page
    .locator('app-historical-data .ag-row')
    .filter({ hasText: /ACME \d+ \w{3} 100 P/ })
    .first();
  // Looks for an amount with two decimals and, somewhere after it, the currency. The cells are on
  // separate lines, which a plain dot would not cross.
  await expect.poll(() => row.innerText()).toMatch(/\d\.\d\d\s[\s\S]*USD/);
});

journey('closed positions are exported, and a refusal of their list is told', async ({ app }) => {
  const page = await openTab(app, 'Closed positions');
  await page.locator('app-closed-positions .ag-row').first().waitFor();
  // The wait starts before the click and is awaited after it; a quick download could otherwise be
  // missed.
  const file = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export to Excel' }).click();
  expect((await file).suggestedFilename()).toBe('closed-positions.xlsx');

  await app.control('refuse', { type: '2/32', reason: 'The archive is closed' });
  await searchFrom(page, 60);
  await page.getByText('The archive is closed').waitFor();
  // The refusal applies to one request, so trying again must bring the rows back.
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.locator('app-closed-positions .ag-row').first().waitFor();
});
