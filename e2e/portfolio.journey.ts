/*
 * Follows a customer through the plain list of holdings: reading and selling from a row, the full
 * screen, another currency, a phone, the first introduction, linked widgets and a refused answer.
 * Most steps look for one bank share by its row id, and sales go through app.control, so the page
 * has to learn of them by itself. Journeys that compare amounts stop the market before they open
 * the page. Those about the introduction or a failed start log in directly, since openPortfolio
 * closes introductions and waits for rows.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { goTo } from './go-to';
import { journey } from './journey';
import { PHONE } from './phone';
import { openPortfolio, sellShares } from './portfolio-page';

const USER = 'sara';
/**
 * Matches the end of the row id, so whatever stands before the bar is left open. GLF and 1010 are
 * the exchange and symbol that sellShares uses, hence its sale shows in this row.
 */
const BANK = '.ag-row[row-id$="|GLF~1010~1"]';

const holdings = (page: Page) => page.locator('app-portfolio-holdings-grid');

journey('a customer reads what he holds, sells from its row, and sees the rest at once', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, USER);
  const row = holdings(page).locator(BANK);
  const quantity = row.locator('[col-id=qty]');
  await quantity.waitFor();
  const before = amountOf(await quantity.innerText());
  await expect.poll(() => findBarriers(page, 'app-portfolio-holdings-grid')).toEqual([]);

  // The ticket is opened to see that it carries the symbol of the row, and closed without
  // ordering. The sale itself follows through sellShares.
  await row.locator('[col-id=costValue]').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Sell', exact: true }).click();
  const ticket = page.getByRole('dialog');
  await ticket.getByText('1010').first().waitFor();
  await page.keyboard.press('Escape');

  await sellShares(app, USER);
  // Exactly 100 fewer, for example 400 after 500. It is polled because the order is filled outside
  // the page and the row follows a moment later.
  await expect.poll(async () => amountOf(await quantity.innerText())).toBe(before - 100);
});

journey('a ticket opened from a list that fills the screen stands before it', async ({ app }) => {
  const page = await openPortfolio(app, USER);
  const fullScreen = holdings(page).getByRole('button', { name: 'Full screen' });
  await fullScreen.click();
  const screen = page.locator('app-maximised-widget-dialog');
  // Until the table is drawn there is no box and the height is undefined, which the poll takes as
  // another reason to wait. Above 600 pixels the list has really grown.
  await expect
    .poll(async () => (await screen.locator('app-holdings-table').boundingBox())?.height)
    .toBeGreaterThan(600);
  await screen.locator(BANK).locator('[col-id=costValue]').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Sell', exact: true }).click();
  // A click waits until nothing covers the button, so it would run out of time if the ticket stood
  // behind the list.
  await page.locator('.popup-window').getByRole('button', { name: 'Buy', exact: true }).click(); // within reach
  // Two layers are open: the first press closes the ticket, the second the full screen. Afterwards
  // the focus must be back on the button that opened it, for those who work with the keyboard.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await screen.waitFor({ state: 'detached' });
  await holdings(page).locator(BANK).waitFor();
  await expect.poll(() => fullScreen.evaluate(button => button === document.activeElement)).toBe(true);
});

journey('the same holdings are worth the same in another currency', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, USER);
  await holdings(page).locator(BANK).waitFor();
  const worth = holdings(page).locator('app-holdings-total dd').nth(1);
  const inDinars = amountOf(await worth.innerText());
  await holdings(page).getByRole('combobox', { name: 'Currency' }).click();
  await page.getByRole('option', { name: 'USD' }).click();
  // The amount is read after the new currency is shown; read at once, it could still be in dinars
  // and give a ratio of 1.
  await holdings(page).locator('app-holdings-total').getByText('USD').waitFor();
  // a dinar buys more than three dollars
  expect(amountOf(await worth.innerText()) / inDinars).toBeGreaterThan(3);
});

journey('a finger on a holding finds what a pointer finds in its menu', async ({ app }) => {
  // tap needs a browser context with touch, which comes with the options for a phone.
  const page = await openPortfolio(app, USER, PHONE);
  const row = holdings(page).locator(BANK);
  const sheet = page.locator('app-options-sheet');
  await row.tap();
  await sheet.getByRole('button', { name: 'Add to a watchlist' }).tap();
  await sheet.getByRole('heading', { name: 'Add to a watchlist' }).waitFor();
  expect(await findBarriers(page, 'app-options-sheet')).toEqual([]);
  await page.keyboard.press('Escape');
  // The sheet must have gone before the second tap, or the finger would meet the sheet and not the
  // row.
  await sheet.waitFor({ state: 'detached' });
  await row.tap();
  await sheet.getByRole('button', { name: 'Holding details' }).tap();
  await page.locator('app-holding-details').getByText('Market value').waitFor();
});

journey(
  'whoever sees the portfolio for the first time is told what it is for, and then never again',
  async ({ app }) => {
    const introduction = (page: Page) => page.locator('.driver-popover');
    // A direct login leaves the introduction on the screen, where openPortfolio would install the
    // handler that closes it.
    const page = await app.login('rest');
    await page.locator('.ag-row').first().waitFor();
    await goTo(page, '/secure/portfolio');
    await introduction(page).getByText('Graphical representation of Holdings Allocation by Symbol').waitFor();
    await introduction(page).locator('button', { hasText: 'Close' }).click();
    await goTo(page, '/secure/account-details');
    await page.locator('app-account-summary-widget').getByText('Buying power').waitFor(); // the card doesn't tell it
    await goTo(page, '/secure/portfolio');
    // The page was left and entered again, so a first introduction that came back would cover this
    // button and block the click. The managed products then bring one of their own, as they are
    // seen for the first time.
    await page.getByRole('button', { name: 'Managed products' }).click(); // would be out of reach
    await introduction(page).getByText('View transaction details of ETFs & Strategies').waitFor();
  },
);

journey('a holding leads the widgets that have the colour of its list', async ({ app }) => {
  const page = await app.login(USER);
  const tab = page.locator('.area-tab__name[title=Portfolio]');
  await tab.click();
  // The menu with the colours belongs to the tab, which is brought to the front by the first
  // click.
  await tab.click({ button: 'right' });
  await page.getByRole('menuitemradio', { name: 'Yellow' }).click();
  // The click falls on a cell of the list; the symbol must then reach a different widget, whose
  // button to buy names it.
  await page.locator('app-portfolio-holdings-grid .ag-row[row-id*="WRLD"] [col-id=marketValue]').click();
  await page.getByRole('button', { name: 'Buy WRLD' }).waitFor();
});

journey('who got no answer about his holdings reads that, not that he holds nothing', async ({ app }) => {
  // In place before the login, because the header asks for the holdings as soon as the customer is
  // in. The dashes stand for an unknown worth, where a 0 would claim that he owns nothing.
  await app.control('refuse', { type: '3/52', times: 1, reason: 'The books are being closed' });
  const page = await app.login('omar');
  const worth = page.locator('app-account-summary-header button.worth .num');
  await worth.getByText('--').waitFor();
  await page.keyboard.press('F9');
  await holdings(page).getByText('The books are being closed').waitFor();
  // The refusal was used up, so this try succeeds. Once the row is there the header must show a
  // number too, without a retry of its own.
  await holdings(page).getByRole('button', { name: 'Try again' }).click();
  await holdings(page).locator(BANK).waitFor();
  expect(await worth.innerText()).toMatch(/\d/);
});
