/*
 * Follows signals from their list into an order, on a wide screen by the keyboard and on a phone
 * by touch, and then disturbs the search behind the list. The target and stop loss are read as
 * texts from the list or the details and must reappear unchanged later on. The helpers that read
 * whole columns do not wait, so their results are polled wherever the list may still be changing.
 * In the keyboard journey each wait for the focus is a precondition of the next key, which goes to
 * whatever has the focus.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { TRADING_PASSWORD } from '../tools/browser/development-users';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';

const SEARCH = '/signals/search';
/** What the browser and the log say of it. */
const REFUSED = /503/;

/**
 * The row is the index kept by the grid, starting at 0.
 */
const cell = (page: Page, row: number, column: string): Locator =>
  page.locator(`app-signals-screener .ag-row[row-index="${row}"] [col-id="${column}"]`);
/**
 * Waiting for this locator means waiting until the focus has arrived, not just until the element
 * is there.
 */
const focused = (page: Page, selector: string): Locator => page.locator(`${selector}:focus`);
/**
 * Gives what is in the document at this moment, which can be an empty list.
 */
const texts = (page: Page, column: string): Promise<string[]> =>
  page.locator(`app-signals-screener .ag-cell[col-id="${column}"]`).allTextContents();

async function openSignals(page: Page): Promise<void> {
  await page.locator('.ribbon-tabs').getByRole('button', { name: 'Research' }).click();
  await page.locator('.ribbon').getByRole('button', { name: 'Signals' }).click();
}

/** The service reads many charts before its first answer. */
async function expectSignals(page: Page): Promise<void> {
  // A cell without a letter or digit does not count, so an empty first row is not taken for an
  // answer.
  await cell(page, 0, 'symbol').filter({ hasText: /\w/ }).waitFor();
}

journey('a signal becomes an order with its target and its stop loss', async ({ app }) => {
  const page = await app.login('sara');
  await openSignals(page);
  await expectSignals(page);
  await page.getByRole('checkbox', { name: 'Breakout' }).uncheck();
  await page.getByRole('checkbox', { name: 'Bearish' }).uncheck();
  // A plain click, since uncheck would itself fail when the box stays checked, which is just what
  // is expected here.
  await page.getByRole('checkbox', { name: 'Bullish' }).click(); // the last one stays
  expect(await page.getByRole('checkbox', { name: 'Bullish' }).isChecked()).toBe(true);
  for (const name of ['GLF', 'SND', 'USON']) await page.getByRole('checkbox', { name }).uncheck();
  // Sorted twice by the same column, because the second click turns the order round to the highest
  // return first.
  await page.getByRole('columnheader', { name: 'Return' }).click();
  await page.getByRole('columnheader', { name: 'Return' }).click();
  // An empty list gives an empty set and does not pass, so this also waits for rows.
  await expect.poll(async () => new Set(await texts(page, 'direction'))).toEqual(new Set(['Bullish']));
  await expect
    .poll(async () => {
      const returns = (await texts(page, 'return')).map(parseFloat);
      // The first value has none before it and is compared with Infinity. 8, 5, 5 would be in
      // order, 5, 8 not, and a text without a number gives NaN, which fails every comparison and
      // lets the poll go on.
      return returns.length > 5 && returns.every((value, index) => value <= (returns[index - 1] ?? Infinity));
    })
    .toBe(true);

  // Read only after filter and order have settled; earlier, the first row could be another signal
  // than the one opened below.
  const [symbol, target, stopLoss] = await Promise.all(
    ['symbol', 'target', 'stoploss'].map(column => cell(page, 0, column).textContent()),
  );
  // From here on by the keyboard alone.
  await cell(page, 0, 'symbol').press('Enter');
  await focused(page, 'app-signals-details h1').waitFor();
  await page.locator('app-signals-details').getByText(String(symbol), { exact: true }).waitFor();
  // The button must be there before Tab is pressed: from the heading it is the next stop, and
  // without it the focus would go elsewhere.
  await page.getByRole('button', { name: 'Place order' }).waitFor();
  for (const key of ['Tab', 'Enter']) await page.keyboard.press(key);
  const ticket = page.getByRole('dialog');
  // Amounts in a sentence stand between marks of their direction.
  await ticket.getByText(new RegExp(`Take profit .?${target}.? · Stop loss .?${stopLoss}`)).waitFor();
  await focused(page, '[aria-label=Quantity]').waitFor();
  // The line break is typed as Enter and leads on from the quantity to the password.
  await page.keyboard.type('3\n');
  await focused(page, '[type=password]').waitFor();
  for (const level of [target, stopLoss]) await ticket.getByText(String(level), { exact: true }).waitFor();
  await page.keyboard.type(TRADING_PASSWORD);
  // Waits until the button is enabled, so that Enter does not come too early to send the order.
  await ticket.getByRole('button', { name: /^Buy @/, disabled: false }).waitFor();
  await page.keyboard.press('Enter');
  await page.getByText('Your order has been received').waitFor();

  // Once the order is sent the focus is back on the button that opened the ticket, and the two
  // keys below start from there to return to the list.
  await focused(page, 'app-signal-order-button button').waitFor();
  for (const key of ['Shift+Tab', 'Enter']) await page.keyboard.press(key);
  await focused(page, 'app-signals-screener .ag-row.has-cursor .ag-cell')
    .filter({ hasText: String(symbol) })
    .waitFor();
  // The order of the list and its filters must have outlived the visit to the details.
  await expect.poll(() => texts(page, 'symbol').then(([first]) => first)).toBe(symbol);
  expect(await page.getByRole('checkbox', { name: 'Breakout' }).isChecked()).toBe(false);
});

journey('a phone keeps the target and the stop loss of a signal while its orders are looked at', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await putOffNotices(page);
  await goTo(page, '/secure/signals');
  await expectSignals(page);
  const bullish = page.locator('app-signals-screener .ag-row').filter({ hasText: 'Bullish' });
  await bullish.first().tap();
  await page.getByRole('button', { name: 'Place order' }).tap();
  const levels = page.getByText(/^Take profit .?[\d.,]+.* · Stop loss .?[\d.,]+/);
  const before = await levels.textContent();
  await goTo(page, '/secure/orders');
  // Waits for a row of the orders, so that going back really leaves a page that had been shown.
  await page.locator('app-order-list .ag-row').first().waitFor();
  await page.goBack();
  expect(await levels.textContent()).toBe(before);
});

journey('signals that are refused, lost or late', async ({ app }) => {
  app.hasOwnClock = true;
  app.watch.allow(REFUSED);
  const page = await app.login('sara');
  // Set before the list is opened, because the first search goes out with it.
  await app.control('refuse', { type: SEARCH, times: 1 });
  await openSignals(page);
  const retry = page.locator('app-signals-screener').getByRole('button', { name: 'Try again' });
  await retry.waitFor();

  await app.control('lose', { type: SEARCH });
  await retry.click();
  // The old button has to be gone first, or the click below could hit it before the lost search
  // has run out of time.
  await expect.poll(() => retry.count()).toBe(0);
  await app.passTime(page, 11);
  await retry.click();
  await expectSignals(page);

  await app.control('delay', { type: SEARCH, ms: 2000 });
  // The three clicks ask for bullish only, for both, and for bearish only. With answers two
  // seconds late, one to an earlier question could put bullish signals back.
  await page.getByRole('checkbox', { name: 'Bearish' }).uncheck();
  await page.getByRole('checkbox', { name: 'Bearish' }).check();
  await page.getByRole('checkbox', { name: 'Bullish' }).uncheck();
  await expect.poll(async () => new Set(await texts(page, 'direction'))).toEqual(new Set(['Bearish']));
  await app.awaitLateAnswers(page);
  // Compared once more without polling: after the late answers are in, the list must be right
  // already.
  expect(new Set(await texts(page, 'direction'))).toEqual(new Set(['Bearish']));
});
