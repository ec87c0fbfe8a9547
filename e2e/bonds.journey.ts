/*
 * Follows orders for bonds through purchase, sale, amendment and cancellation, and through a
 * refusal, a broken line and lost answers. `enter` opens the list of bonds in a market that stands
 * still, `buy` opens a ticket there and waits for its amount, and `read` fetches cash, orders and
 * faults from the simulated brokerage. What the screen says is held against these books, where
 * needed by the difference between two readings.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { closeIntroductions } from './portfolio-page';
import { sendOrder } from './send-order';

const ACCOUNT = 'S1004';
const BOND = 'B10';

interface Books {
  readonly summaries: readonly { readonly securityAccountNumber: string; readonly balance: number }[];
  readonly orders: readonly { readonly symbol: string; readonly orderStatus: string }[];
  readonly faults: readonly string[];
}

/** The one in a window; one-stop trading has another. */
const ticket = (page: Page): Locator => page.getByRole('dialog').locator('app-fixed-income-order-ticket');
/**
 * Holds "--" while the ticket knows no amount, so the journeys wait for a digit before they read
 * it or send.
 */
const netAmount = (page: Page): Locator => ticket(page).locator('app-bond-bill .total dd');

async function read(app: App): Promise<{ cash: number; bonds: number; faults: readonly string[] }> {
  const { faults, orders, summaries } = (await app.control('read', { user: 'sara' })) as Books;
  // If the account has no summary, the empty object lets the default count, and cash is 0 instead
  // of undefined.
  const { balance: cash = 0 } = summaries.find(summary => summary.securityAccountNumber === ACCOUNT) ?? {};
  // Orders count whatever their state, refused ones included.
  return { cash, bonds: orders.filter(({ symbol }) => symbol === BOND).length, faults };
}

/** The bond is riskier than suits her. */
async function buy(page: Page): Promise<void> {
  // AG Grid may draw one row in several parts with the same `row-id`; `first` takes one of them.
  await page.locator(`.ag-row[row-id="BOND~${BOND}"]`).first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Buy' }).click();
  await page.getByText('carries more risk').waitFor();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect.poll(() => netAmount(page).innerText()).toMatch(/\d/);
}

async function enter(app: App): Promise<Page> {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await page.getByTitle('Choose a watchlist').click();
  await page.getByRole('menuitemradio', { name: /^Bonds$/ }).click();
  return page;
}

journey('a bond costs what the ticket says, and is sold from its position', async ({ app }) => {
  const page = await enter(app);
  // Read before the ticket is opened, as the cost is later the fall of the balance since then.
  const before = await read(app);
  await buy(page);
  expect(await findBarriers(page, 'app-fixed-income-order-ticket')).toEqual([]);
  const told = amountOf(await netAmount(page).innerText());
  await ticket(page).locator('button[type=submit]').click();
  // The step that asks for confirmation has to name the same amount as the form. Edit then leads
  // back, so that `sendOrder` begins at the form as in its other calls.
  expect(amountOf(await netAmount(page).innerText())).toBe(told);
  await ticket(page).getByRole('button', { name: 'Edit' }).click();
  await sendOrder(ticket(page));
  await ticket(page).waitFor({ state: 'detached' });
  // Six digits forgive a difference below 0.0000005, which is rounding and not money.
  await expect.poll(async () => before.cash - (await read(app)).cash).toBeCloseTo(told, 6);

  await page.locator('app-order-list .ag-row', { hasText: 'OTHT' }).first().dblclick();
  const details = page.locator('app-order-detail');
  // Writes the amount as the details do: 9860.5 becomes "9,860.50".
  await details.getByText(told.toLocaleString('en-US', { minimumFractionDigits: 2 })).waitFor();
  await page.keyboard.press('Escape');

  await closeIntroductions(page);
  await goTo(page, '/secure/portfolio?directlyNavigateTab=wealth');
  await page.locator('app-wealth-portfolio-grid').getByRole('combobox', { name: 'Portfolio' }).click();
  await page.getByRole('option', { name: 'Bonds' }).click();
  await page.locator('app-wealth-portfolio-grid .ag-row', { hasText: 'Old Town Hotels' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Sell' }).click();
  // The ticket begins with the whole holding, so that selling it makes the position disappear from
  // the list.
  await expect.poll(() => ticket(page).getByLabel('Face amount').inputValue()).toBe('10000');
  await sendOrder(ticket(page));
  await page
    .locator('app-wealth-portfolio-grid .ag-row', { hasText: 'Old Town Hotels' })
    .waitFor({ state: 'detached' });
  expect((await read(app)).faults).toEqual([]);
});

journey('the price of an order for a bond is amended, and the order cancelled', async ({ app }) => {
  const page = await enter(app);
  // `state` is any text in the row: first the state of the order, later its new price, 80.25.
  const row = (state: string) => page.locator('app-order-list .ag-row', { hasText: 'UTRS' }).filter({ hasText: state });
  // Takes an order that is already pending; the journey places none itself.
  await row('Pending new').first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Amend' }).click();
  await ticket(page).getByLabel('Price (%)').fill('80.25');
  await sendOrder(ticket(page), 'Amend');
  await row('80.25').first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Cancel' }).click();
  await page.locator('app-cancel-order').getByRole('button', { name: 'Cancel order' }).click();
  await row('Cancelled').first().waitFor();
  expect((await read(app)).faults).toEqual([]);
});

journey('whatever becomes of an order for a bond, the customer reads the truth', async ({ app }) => {
  // `passTime` needs a clock that belongs to the page, and it has to be asked for before the page
  // opens.
  app.hasOwnClock = true;
  const page = await enter(app);
  const { bonds } = await read(app);
  await app.control('refuse', { type: '1/1017', times: 1, reason: 'This bond is not sold today' });
  await buy(page);
  await ticket(page).getByLabel('Face amount').fill('12000');
  await ticket(page).getByLabel('Price (%)').fill('60'); // nobody sells at it: there is no news but the answer
  await expect.poll(() => netAmount(page).innerText()).toMatch(/\d/);
  await sendOrder(ticket(page));
  await message(page).getByText('This bond is not sold today').waitFor();
  // A refused order leaves the ticket open with what was typed, ready for another try.
  expect(await ticket(page).getByLabel('Face amount').inputValue()).toBe('12000');

  const line = { user: 'sara', channel: 'Trade' };
  await expect.poll(() => netAmount(page).innerText()).toMatch(/\d/);
  const told = await netAmount(page).innerText();
  // Without the line the amount can't be vouched for: it gives way to "--", and the order can't be
  // sent.
  await app.control('drop', { ...line, seconds: 3600 });
  await expect.poll(() => netAmount(page).innerText()).toBe('--');
  expect(await ticket(page).locator('button[type=submit]').isDisabled()).toBe(true);
  // This one names no seconds, and the line has to be back within 45 seconds of page time.
  // `passTime` runs them as four steps of 10 and one of 5, and lets the brokerage answer after
  // each.
  await app.control('drop', line);
  await app.passTime(page, 45);
  await expect.poll(() => netAmount(page).innerText()).toBe(told);

  // Together these keep the outcome unknown for long enough: the customer first reads that there
  // is no answer, then that the order was received after all.
  await app.control('lose', { type: '1/1117', times: 2 });
  await app.control('delay', { type: '2/112', times: 1, ms: 1500 });
  await sendOrder(ticket(page));
  await app.passTime(page, 11);
  await message(page).getByText('We have no answer').waitFor();
  await message(page).getByText('has been received').waitFor();
  await ticket(page).waitFor({ state: 'detached' });
  const { bonds: after, faults } = await read(app);
  // The refused order and the received one make two; an order sent again for want of an answer
  // would make three.
  expect([after - bonds, faults]).toEqual([2, []]); // one was refused
});
