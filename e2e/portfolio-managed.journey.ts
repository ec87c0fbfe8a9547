/*
 * Checks the list of managed products on the portfolio page: its worth against the account, the
 * warning and refusal when buying a fund, the way through it on a phone, and the reports on growth
 * and risk. openManaged stops the market and shows the list; the journey on growth takes the same
 * steps without stopping it, because there prices are meant to move. The list shows one portfolio
 * at a time, so a total over both needs a switch between them.
 */
import { BrowserContextOptions, Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { PHONE } from './phone';
import { openPortfolio } from './portfolio-page';

const LIST = 'app-wealth-portfolio-grid';
const FUND = 'Asia Fund A';

/**
 * The options go on to the login, which is how a journey gets the screen of a phone.
 */
async function openManaged(app: App, options?: BrowserContextOptions): Promise<Page> {
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, 'sara', options);
  await showManaged(page);
  return page;
}

async function showManaged(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Managed products' }).click();
  // A row shows that the list has been filled; totals read earlier could belong to a list without
  // holdings.
  await page.locator(`${LIST} .ag-row`).first().waitFor();
}

/**
 * Reads the total of the portfolio now chosen in the list, not of all managed products.
 */
const worth = (page: Page): Locator => page.locator(`${LIST} app-holdings-total dd`).nth(1);

/** What all managed portfolios are worth together, as the list says it. */
async function sumOfPortfolios(page: Page): Promise<number> {
  let sum = 0;
  // Each portfolio is paired with a column that marks it. Waiting for that column tells that the
  // list has switched; otherwise the total of the previous portfolio could be added twice.
  for (const [portfolio, ownColumn] of [
    ['Funds', 'Total return'],
    ['Bonds', 'Accrued interest'],
  ] as const) {
    await page.locator(LIST).getByRole('combobox', { name: 'Portfolio' }).click();
    await page.getByRole('option', { name: portfolio }).click();
    await page.locator(LIST).getByRole('columnheader', { name: ownColumn }).waitFor();
    sum += amountOf(await worth(page).innerText());
  }
  return sum;
}

journey('managed products are worth the same in their list as in the account, in each currency', async ({ app }) => {
  const page = await openManaged(app);
  for (const currency of ['USD', 'KWD']) {
    await page.locator(LIST).getByRole('combobox', { name: 'Currency' }).click();
    await page.getByRole('option', { name: currency }).click();
    // Taken while the list is open and kept for the comparison, since the next key leads to the
    // account.
    const sum = await sumOfPortfolios(page);
    await page.keyboard.press('F10');
    const account = page.locator('app-account-summary-widget', { hasText: 'Net worth, all accounts' });
    const row = account.locator('dl > div', { hasText: 'Managed products' }).locator('dd').first();
    // Written with the two decimals that the institution gives its accounts
    await expect.poll(async () => Math.abs(amountOf(await row.innerText()) - sum)).toBeLessThan(0.02);
    // The query opens the page on the managed products, so the next round finds its list without
    // pressing the button again.
    await goTo(page, '/secure/portfolio?directlyNavigateTab=wealth');
    await page.locator(`${LIST} .ag-row`).first().waitFor();
  }
  await expect.poll(() => findBarriers(page, 'app-portfolio-page')).toEqual([]);
});

journey('who buys more of a risky fund is warned, and reads why he can not have it', async ({ app }) => {
  const page = await openManaged(app);
  // Stops at the warning and leaves the answer to the caller, who either cancels or continues.
  const buyMore = async () => {
    await page.locator(`${LIST} .ag-row`, { hasText: FUND }).click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Buy more' }).click();
    await page.getByText('carries more risk').waitFor();
  };
  await buyMore();
  await page.getByRole('button', { name: 'Cancel' }).click();

  // Set after the cancelled attempt and used up by the next one. The third attempt then shows that
  // a refusal doesn't stand in the way of another try.
  await app.control('refuse', { type: '3/55', times: 1, reason: 'Not sold to residents of your country' });
  await buyMore();
  await page.getByRole('button', { name: 'Continue' }).click();
  await message(page).getByText('Not sold to residents').waitFor();
  // count doesn't wait, so this is asked once the message is there; by then a refused purchase
  // must not have opened a ticket.
  expect(await page.locator('app-fund-order-ticket').count()).toBe(0);

  await buyMore();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.locator('app-fund-order-ticket').getByLabel('Amount to invest').waitFor();
});

journey('a phone shows a managed product in full, and comes back to the list', async ({ app }) => {
  const page = await openManaged(app, PHONE);
  await page.locator(`${LIST} .ag-row`).first().tap();
  const sheet = page.getByRole('dialog');
  await sheet.getByText('Sell', { exact: true }).waitFor();
  await sheet.getByText('Holding details').click();
  await page.locator('app-holding-details').getByText('Market value').waitFor();
  await sheet.waitFor({ state: 'detached' }); // no finger is back before it has gone
  // Going back from the details has to bring up the managed products again, with both the list and
  // the report on risk filled.
  await page.goBack();
  await page.locator(`${LIST} .ag-row`).first().waitFor();
  await page.locator('app-wealth-portfolio-risk-return .ag-row').first().waitFor();
  await expect.poll(() => findBarriers(page, 'app-portfolio-page')).toEqual([]);
});

journey('a refused report of risk and return gives the reason, and comes with another try', async ({ app }) => {
  // The report is requested when the managed products open, so the refusal has to be in place
  // before that.
  await app.control('refuse', { type: '3/66', times: 1, reason: 'The books are being closed' });
  const page = await openManaged(app);
  const report = page.locator('app-wealth-portfolio-risk-return');
  await report.getByText('The books are being closed').waitFor();
  await report.getByRole('button', { name: 'Try again' }).click();
  await report.locator('.ag-row', { hasText: 'Your whole portfolio' }).first().waitFor();
  // The rows change with the choice: the line of the whole portfolio was awaited before, that of
  // the shares has to come now.
  await report.getByRole('button', { name: 'Shares only' }).click();
  await report.locator('.ag-row', { hasText: 'Your shares' }).first().waitFor();
});

journey(
  'the growth of wealth adds up, also when prices have moved, and bonds are priced in per cent',
  async ({ app }) => {
    // openManaged is not used, as it would set the market rate to 0.
    const page = await openPortfolio(app, 'sara');
    await showManaged(page);
    const lines = page.locator('app-store-wealth-portfolio-wealth-growth dl > div');
    await lines.first().waitFor();
    // Gives prices time to move, so that the sum is tested on figures that were updated and not
    // just on the first ones.
    await page.waitForTimeout(3000);
    // All lines are read in one call, so no price can move between two parts of the sum. A text
    // "Worth today", line break, "1,234.50" becomes the entry Worth today with 1234.5.
    const figures = new Map(
      (await lines.allInnerTexts()).map(text => {
        const [name = '', figure = ''] = text.split('\n');
        return [name, amountOf(figure)] as const;
      }),
    );
    // A missing label gives NaN, which makes the sum NaN and the check fail. Withdrawals are added
    // like the rest, so the page has to write them with a minus for the sum to come out.
    const parts = ['Started with', 'Deposits', 'Withdrawals', 'Total gain'].map(name => figures.get(name) ?? NaN);
    const sum = parts.reduce((total, part) => total + part, 0);
    expect(figures.get('Worth today')).toBeCloseTo(sum, 3);

    await page.locator(LIST).getByRole('combobox', { name: 'Portfolio' }).click();
    await page.getByRole('option', { name: 'Bonds' }).click();
    const price = page.locator(`${LIST} .ag-row [col-id="mktPrice"]`).first();
    for (const currency of ['USD', 'KWD']) {
      await page.locator(LIST).getByRole('combobox', { name: 'Currency' }).click();
      await page.getByRole('option', { name: currency }).click();
      // Accepts two digits, or three beginning with 1, before the decimals: "98.25%" and "101.5%"
      // pass, "0.98%" and "305.10%" do not. A percentage stays in that range in both currencies,
      // where a converted price would not have to.
      await expect.poll(() => price.innerText()).toMatch(/^(\d{2}|1\d{2})\.\d+%$/);
    }
  },
);
