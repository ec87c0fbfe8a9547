/*
 * Two journeys drive the order ticket for funds and compare what the page says with the books that
 * the simulated brokerage keeps. The first buys a fund, cancels a second investment and sells the
 * holding in two steps, so each part starts from what the part before it has left. The second has
 * the brokerage refuse, lose or delay its answers and checks what the ticket and its messages say
 * then. Time at the brokerage is moved on by hand, since orders are carried out only some seconds
 * after they were given.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { acceptRisk } from './accept-risk';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';
import { sendOrder } from './send-order';

/** The customer starts with units of the second one. */
const [NEW_FUND, HELD_FUND] = ['FGULFA', 'FASIAA'];

interface Books {
  readonly holdings: readonly { readonly symbol: string; readonly qty: number; readonly mktPrice: number }[];
  readonly ledger: readonly { readonly amount: number }[];
  readonly faults: readonly string[];
}

const fundRow = (page: Page, fund: string): Locator =>
  page.locator(`app-watchlist-page .ag-row[row-id="CFSFUNDS~${fund}"]`);
const ticket = (page: Page): Locator => page.locator('app-fund-order-ticket');
const fundOrder = (page: Page, state: string): Locator =>
  page.locator('app-order-list .ag-row', { hasText: NEW_FUND }).filter({ hasText: state }).first();

/**
 * The price field of a holding serves as the worth of all its units: the first journey expects it
 * to grow by the amount invested. A fund that isn't held counts as 0 units worth 0, so a first
 * purchase can be measured too.
 */
async function booksOf(app: App): Promise<{ units: number; worth: number; faults: readonly string[] }> {
  const { holdings, faults } = (await app.control('read', { user: 'sara' })) as Books;
  const { qty: units = 0, mktPrice: worth = 0 } = holdings.find(({ symbol }) => symbol === NEW_FUND) ?? {};
  return { units, worth, faults };
}

/** It stays in the list for the next journey. */
async function addFund(page: Page, fund: string): Promise<void> {
  // `count()` doesn't wait. Without a first row on the page, a fund that is already in the list
  // would look missing and be added again.
  await page.locator('app-watchlist-page .ag-row').first().waitFor();
  if (await fundRow(page, fund).count()) return;
  await page.getByPlaceholder('Add a symbol').fill(fund);
  await page.getByRole('option', { name: fund }).click();
  await page.getByText(/has been added/).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
}

/**
 * The fund must have its row in the watchlist, so `addFund` goes first. Only a purchase leads
 * through `acceptRisk` before the form is there.
 */
async function openTicket(page: Page, fund: string, action: 'Buy' | 'Sell'): Promise<void> {
  await fundRow(page, fund).click({ button: 'right' });
  await page.getByRole('menuitem', { name: action, exact: true }).click();
  if (action === 'Buy') await acceptRisk(page, ticket(page));
  await ticket(page).locator('form').waitFor();
}

async function invest(page: Page, amount: string): Promise<void> {
  await ticket(page).getByLabel('Amount to invest').fill(amount);
  await sendOrder(ticket(page));
}

/**
 * Waiting until the ticket is gone keeps the next `openTicket` from finding the old one.
 */
async function expectReceived(page: Page, text: string | RegExp): Promise<void> {
  await message(page).getByText(text).waitFor();
  await ticket(page).waitFor({ state: 'detached' });
}

/** The house carries out investments some seconds after they were ordered. */
const settle = (app: App): Promise<unknown> => app.control('clock', { shift: 16_000 });

async function showFundOrders(page: Page): Promise<void> {
  const area = page.locator('.area', { has: page.locator('app-order-list') });
  await area.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('menuitem', { name: 'Instrument type' }).click();
  await page.getByRole('menuitemradio', { name: 'Funds' }).click();
}

journey('a fund is bought, bought again and sold, and the books agree', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await addFund(page, NEW_FUND);

  const before = await booksOf(app);
  // With 0 digits, `closeTo` accepts a difference below 0.5: from a worth of 0, 1499.6 passes and
  // 1499.4 does not. The same matcher is used again after the cancelled order.
  const invested = expect.closeTo(before.worth + 1500, 0) as number;
  await openTicket(page, NEW_FUND, 'Buy');
  await ticket(page).getByLabel('Amount to invest').fill('1500');
  // The charges of 7.50 come on top of the 1500, while the message after sending names the 1500
  // alone.
  await ticket(page).getByText('1,507.50').waitFor(); // with the charges, before anything has left
  await invest(page, '1500');
  await expectReceived(page, '1,500.00 USD');
  await settle(app);
  await expect.poll(() => booksOf(app)).toMatchObject({ worth: invested, faults: [] });

  await openTicket(page, NEW_FUND, 'Buy');
  await invest(page, '700');
  await expectReceived(page, '700.00 USD');
  await showFundOrders(page);
  // The brokerage's clock has not been moved since this order, so it is still pending and can be
  // cancelled. `settle` comes afterwards, to show that a cancelled investment isn't carried out
  // later.
  await fundOrder(page, 'Pending new').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Cancel' }).click();
  await page.locator('app-cancel-order').getByRole('button', { name: 'Cancel order' }).click();
  await fundOrder(page, 'Cancelled').waitFor();
  await settle(app);
  const { units, worth } = await booksOf(app);
  // Had the 700 been invested all the same, the worth would be about 2200 above the start instead
  // of 1500.
  expect(worth).toEqual(invested);

  await openTicket(page, NEW_FUND, 'Sell');
  await ticket(page).getByLabel('Sell a part').and(page.locator(':focus')).waitFor();
  const quantity = ticket(page).getByLabel('Units to sell');
  // The ticket offers the whole holding until the customer chooses to sell a part.
  await expect.poll(() => quantity.inputValue()).toBe(String(units));
  await ticket(page).getByLabel('Sell a part').check();
  await quantity.fill('10');
  await sendOrder(ticket(page));
  await expectReceived(page, /Sell.*10/);

  // Before the first redemption is carried out, its units are gone for the next one.
  await openTicket(page, NEW_FUND, 'Sell');
  // Units have fractions, and subtracting them leaves traces, as 0.3 - 0.1 gives
  // 0.19999999999999998. Both sides are therefore rounded to four decimals.
  const rest = (units - 10).toFixed(4);
  await expect.poll(async () => Number(await quantity.inputValue()).toFixed(4)).toBe(rest);
  await sendOrder(ticket(page));
  await expectReceived(page, /Sell.*\d\.\d/);
  await settle(app);
  await expect.poll(() => booksOf(app)).toMatchObject({ units: 0, faults: [] });
});

journey('whatever becomes of an investment, the customer reads the truth', async ({ app }) => {
  app.hasOwnClock = true;
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await addFund(page, HELD_FUND);
  await openTicket(page, HELD_FUND, 'Buy');

  await app.control('refuse', { type: '1/60', times: 1, reason: 'The fund is closed today' });
  await invest(page, '501');
  await message(page).getByText('The fund is closed today').waitFor();
  // A refusal leaves the ticket open with its amount, written with two decimals. The attempts use
  // 501, 502 and 503, so what is read here can't stem from another one.
  expect(await ticket(page).getByLabel('Amount to invest').inputValue()).toBe('501.00');

  // The answer is lost: nobody claims to know the outcome until the list shows it, and the ticket has done its work.
  await app.control('lose', { type: '1/156', times: 1 });
  await app.control('delay', { type: '2/112', times: 1, ms: 1500 });
  await invest(page, '502');
  await app.passTime(page, 11);
  await message(page).getByText('We have no answer').waitFor();
  expect(await ticket(page).getByLabel('Amount to invest').inputValue()).toBe('502.00');
  await expectReceived(page, 'has been received');

  await openTicket(page, HELD_FUND, 'Buy');
  // This answer comes late but does come, which leaves time to see the button that says so.
  await app.control('delay', { type: '1/156', times: 1, ms: 1500 });
  await invest(page, '503');
  await ticket(page).getByRole('button', { name: 'Waiting for the answer' }).waitFor();
  await expectReceived(page, '503.00 USD');
});
