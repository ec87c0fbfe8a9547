/*
 * Walks through the tabs of the portfolio analysis and holds their figures against each other: the
 * same result in two tabs, one currency against another, a holding before and after a sale.
 * Reports that are refused and a customer without the analysis are covered too. Figures arrive
 * after their tab has opened, so nearly all reads are polled, and `amountOf` turns the shown text
 * into a number for comparison.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { TRADING_PASSWORD } from '../tools/browser/development-users';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { sellShares } from './portfolio-page';

const PAGE = 'app-advanced-portfolio-layout';

/**
 * Waits for a first row before pressing F9, so that the key meets a page that has been built up.
 */
async function openAnalysis(app: App): Promise<Page> {
  const page = await app.login('sara');
  await page.locator('.ag-row').first().waitFor();
  await page.keyboard.press('F9');
  await page.locator(PAGE).waitFor();
  return page;
}

journey('every tab of the portfolio analysis follows its header, and they agree', async ({ app }) => {
  // Figures are read one after another and compared exactly, so the market must not move between
  // two reads.
  await app.control('market', { rate: 0 });
  const page = await openAnalysis(app);
  const tab = (name: string) => page.locator(PAGE).getByRole('button', { name, exact: true });
  const choose = async (field: string, option: string) => {
    await page.locator(PAGE).getByRole('combobox', { name: field }).first().click();
    await page.getByRole('option', { name: option, exact: true }).click();
  };

  await tab('Profit and loss').click();
  const realised = page.locator('app-realized-pnl-history .figures dd').first();
  // The element can be there before its figure; a digit shows that there is something to read.
  await expect.poll(() => realised.innerText()).toMatch(/\d/);
  const result = amountOf(await realised.innerText());
  // A ratio works for profit and loss alike: 100 dinars shown as 325 dollars give 3.25, and so do
  // −100 and −325.
  await choose('Currency', 'USD');
  // a dinar buys more than three dollars
  await expect.poll(async () => amountOf(await realised.innerText()) / result).toBeGreaterThan(3);
  await choose('Currency', 'KWD');
  // Back in dinars the figure must be exactly the one from before. This also sets the currency in
  // which the next tab is compared with `result`.
  await expect.poll(async () => amountOf(await realised.innerText())).toBe(result);
  await tab('Trades').click();
  const netProfit = page.locator('app-adv-portfolio-trade-chart dl div').filter({ hasText: 'Result' }).locator('dd');
  // The two tabs may differ by less than 0.01, which leaves room for rounding: 12.345 beside 12.35
  // passes, 12.37 does not.
  await expect.poll(async () => Math.abs(amountOf(await netProfit.innerText()) - result)).toBeLessThan(0.01);

  await tab('Holdings').click();
  const worth = page.locator('app-holdings-total dd').nth(1);
  await expect.poll(async () => amountOf(await worth.innerText())).toBeGreaterThan(0);
  // Read only once the worth is above zero, since it becomes the divisor of the next comparison.
  const inDinars = amountOf(await worth.innerText());
  await choose('Currency', 'USD');
  await expect.poll(async () => amountOf(await worth.innerText()) / inDinars).toBeGreaterThan(3);

  for (const [name, element] of [
    ['Overview', 'app-portfolio-summary'],
    ['Statement', 'app-net-value-chart'],
    ['Holdings', 'app-adv-portfolio-holdings-list'],
    ['Dividends', 'app-adv-portfolio-collected-dividends'],
  ] as const) {
    await tab(name).click();
    await page.locator(element).waitFor();
    // Asked repeatedly, because a tab that is still filling may show barriers that vanish when it
    // is complete.
    await expect.poll(() => findBarriers(page, element)).toEqual([]);
  }
  await tab('Statement').click();
  const returns = page.locator('app-portfolio-statement widget-header dd.num');
  // Exactly three texts with two decimals each. A loss needs the true minus sign: `−0.40%` fits,
  // but the same with a hyphen does not.
  const percentages = Array<unknown>(3).fill(expect.stringMatching(/^[+−]?\d+\.\d\d%$/)); // own, of the index, between them
  await expect.poll(() => returns.allInnerTexts()).toEqual(percentages);
  await tab('Orders').click();
  await page.locator('app-order-list').waitFor();
  await tab('Closed positions').click();
  await page.locator('app-closed-positions').waitFor();
});

journey('what is sold from its row is a result of today a moment later', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openAnalysis(app);
  const tab = (name: string) => page.locator(PAGE).getByRole('button', { name, exact: true });
  const realised = page.locator('app-realized-pnl-history .figures dd').first();
  // Opens the tab itself at each call, so it can be polled from anywhere, but it leaves the page
  // on that tab. Whoever needs another tab has to choose it afterwards.
  const readResult = async () => {
    await tab('Profit and loss').click();
    await expect.poll(() => realised.innerText()).toMatch(/\d/);
    return amountOf(await realised.innerText());
  };
  const before = await readResult();

  await tab('Holdings').click();
  // The text of the row must begin with 1010; the same digits further along in another row do not
  // count.
  const row = page.locator('app-adv-portfolio-holdings-list .ag-row', { hasText: /^1010/ });
  const quantity = async () => amountOf(await row.locator('[col-id=qty]').innerText());
  const held = await quantity();
  await row.locator('[col-id=qty]').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Sell', exact: true }).click();
  const ticket = page.getByRole('dialog');
  await ticket.getByLabel('Quantity', { exact: true }).fill('100');
  await ticket.getByLabel('Price', { exact: true }).fill('245'); // below the market: trades at once
  await ticket.locator('button[type=submit]').click();
  // The password is asked for only after the order has been submitted, and a last button with the
  // price then sends it.
  await ticket.getByLabel('Trading password').fill(TRADING_PASSWORD);
  await ticket.getByRole('button', { name: /^Sell @/ }).click();
  // The sale must show in the open list by itself: 500 held become 400. Three seconds allow for
  // the way to the brokerage and back, more than a poll waits by default.
  await expect.poll(quantity, { timeout: 3000 }).toBe(held - 100);
  await expect.poll(readResult, { timeout: 3000 }).toBeGreaterThan(before);

  await tab('Closed positions').click();
  const closed = page.locator('app-closed-positions .ag-row');
  await closed.first().waitFor();
  // Counted before the second sale. That sale is not made through this page, so the additional row
  // must appear in a list that simply stays open.
  const count = await closed.count();
  await sellShares(app, 'sara');
  await expect.poll(() => closed.count(), { timeout: 3000 }).toBe(count + 1);
});

journey('a figure whose report is refused says why, or comes from the list that knows it', async ({ app }) => {
  // Set before the login, so that already the first request for either report is refused, and
  // often enough to cover repeated requests.
  await app.control('refuse', { type: '3/72', times: 20, reason: 'Returns are being counted' });
  await app.control('refuse', { type: '3/74', times: 20, reason: 'The history is closed' });
  const page = await openAnalysis(app);
  const tab = (name: string) => page.locator(PAGE).getByRole('button', { name, exact: true });
  await tab('Statement').click();
  await page.locator('app-portfolio-statement').getByText('Returns are being counted').waitFor();
  await tab('Profit and loss').click();
  const results = page.locator('app-realized-pnl-history');
  await results.getByText('The history is closed').waitFor();
  // Two negations that together mean each figure has a digit: among `1.250` and `–` the dash would
  // match the inner pattern and fail the check. So the figures must be there although their
  // history was refused.
  await expect
    .poll(() => results.locator('.figures dd').allInnerTexts())
    .not.toContainEqual(expect.not.stringMatching(/\d/));
});

// The same key that opens the analysis for Sara has to lead this customer to the plain page, which
// says that it is empty.
journey('who is not entitled to the analysis finds the plain portfolio', async ({ app }) => {
  const page = await app.login('empty');
  await putOffNotices(page);
  await page.keyboard.press('F9');
  await page.locator('app-portfolio-page').getByText('You hold nothing').waitFor();
});
