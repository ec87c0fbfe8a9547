/*
 * Compares the cards of the portfolio page with each other and with the account view, and checks
 * how they react to a new currency, a sale and a refused report. The journeys start from
 * openCards, which stops the market before the page opens, and switch currency through the list of
 * holdings, which the cards follow. Headings are awaited before amounts are read, because a card
 * may still show the previous currency right after the choice.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { openPortfolio, sellShares } from './portfolio-page';

/** Prices stand still, so that figures on different pages can be compared. */
async function openCards(app: App): Promise<Page> {
  await app.control('market', { rate: 0 });
  return openPortfolio(app, 'sara');
}

const card = (page: Page, name: string) => page.locator(`app-portfolio-page ${name}`);
/**
 * The amount stands in the second cell of the total row. Its absence also tells that a report is
 * not shown.
 */
const lastRow = (table: Locator) => table.locator('tr.is-total td').nth(1);

async function chooseCurrency(page: Page, currency: string): Promise<void> {
  await page.locator('app-portfolio-holdings-grid').getByRole('combobox', { name: 'Currency' }).click();
  await page.getByRole('option', { name: currency }).click();
}

journey('all cards of the portfolio speak of the same money, in the currency of the list', async ({ app }) => {
  const page = await openCards(app);
  for (const currency of ['USD', 'KWD']) {
    await chooseCurrency(page, currency);
    const moved = card(page, 'app-transaction-summary');
    await moved.getByRole('heading', { name: currency }).waitFor();
    await card(page, 'app-account-summary-widget').getByRole('heading', { name: currency }).waitFor();
    // Kept before the key leaves this page; the same money is then looked up in the account view,
    // and goTo brings the page back for the next currency.
    const cash = amountOf(await lastRow(moved).innerText());
    await page.keyboard.press('F10');
    const account = page.locator('app-account-summary-widget', { hasText: 'Net worth, all accounts' });
    const balance = account.locator('dl').first().locator('dd').first();
    // Written with the two decimals that the institution gives its accounts
    await expect.poll(async () => Math.abs(amountOf(await balance.innerText()) - cash)).toBeLessThan(0.02);
    await goTo(page, '/secure/portfolio');
  }
  await expect.poll(() => findBarriers(page, 'app-portfolio-page')).toEqual([]);
});

journey('what a sale changes stands in the cards a moment later', async ({ app }) => {
  const page = await openCards(app);
  const sold = card(page, 'app-transaction-summary').getByRole('row', { name: 'Sold' }).locator('td').nth(1);
  const before = amountOf(await sold.innerText());
  await sellShares(app, 'sara');
  // The order goes in beside the page and nothing is reloaded, so the card has to follow by itself
  // within three seconds.
  await expect.poll(async () => amountOf(await sold.innerText()), { timeout: 3000 }).toBeGreaterThan(before + 24);
});

journey('a refused report gives the reason, and comes with another try', async ({ app }) => {
  const page = await openCards(app);
  const moved = card(page, 'app-transaction-summary');
  await chooseCurrency(page, 'KWD'); // the one chosen last may have been kept
  await moved.getByRole('heading', { name: 'KWD' }).waitFor();
  await lastRow(moved).waitFor();
  // The refusal applies once, so it is set after the report in dinars has arrived; set earlier,
  // that first report could use it up and the switch to dollars would succeed.
  await app.control('refuse', { type: '3/73', times: 1, reason: 'The books are being closed' });
  await chooseCurrency(page, 'USD');
  await moved.getByText('The books are being closed').waitFor();
  // The dinar total must be gone, or old figures would stand beside the message as if they
  // belonged to the new currency.
  expect(await lastRow(moved).count()).toBe(0);
  await moved.getByRole('button', { name: 'Try again' }).click();
  await lastRow(moved).waitFor();
});

journey('everybody can read the account, also one of its portfolios', async ({ app }) => {
  const page = await openCards(app);
  await card(page, 'app-account-summary-widget').getByRole('button', { name: 'Account' }).click();
  const account = page.locator('app-account-summary-widget', { hasText: 'net worth' });
  await account.getByRole('combobox', { name: 'Portfolio' }).click();
  await page.getByRole('option').nth(1).click();
  await account.getByText('Buying power', { exact: true }).waitFor();
  // The selector leaves out the card of the same name inside the portfolio page, so that the
  // account view itself is examined.
  await expect.poll(() => findBarriers(page, 'app-account-summary-widget:not(app-portfolio-page *)')).toEqual([]);
});
