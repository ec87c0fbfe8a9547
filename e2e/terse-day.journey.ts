import { isDeepStrictEqual } from 'node:util';
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { App } from './app';
import { goTo } from './go-to';
import { terseJourney } from './journey';
import { message } from './message';
import { putOffNotices } from './notices';
import { optionTicket, sendOptionOrder } from './option-orders';
import { closeIntroductions } from './portfolio-page';
import { sendOrder } from './send-order';

const USER = 'sara';
const PASSWORD = 'Trade1234';
const REQUESTS = '/secure/trade-requests/requests';
const PATIENCE_SECONDS = 13;

interface Books {
  readonly orders: readonly { readonly clientOrderId: string; readonly orderQuantity?: number }[];
  readonly requests: readonly { readonly amount: number }[];
  readonly codes: readonly { readonly text: string }[];
  readonly faults: readonly unknown[];
}

const read = (app: App) => app.control('read', { user: USER }) as Promise<Books>;
const order = (page: Page, quantity: string) => page.locator('app-order-list .ag-row', { hasText: quantity }).first();
const oneStop = (page: Page) => page.locator('.one-stop');
const form = (page: Page) => page.locator('app-money-form');
const amount = (page: Page) => form(page).locator('.field--num input');
const investments = (page: Page) => page.locator('app-wealth-portfolio-grid');
const holdings = (page: Page) => page.locator('app-portfolio-holdings-grid');

async function enter(app: App): Promise<Page> {
  const page = await app.login(USER);
  await putOffNotices(page);
  await closeIntroductions(page);
  return page;
}

/** With the trading password where it is asked for, which is once a session. */
async function confirm(place: Locator, button: Locator): Promise<void> {
  await button.waitFor();
  const password = place.getByLabel('Trading password');
  if (await password.isVisible()) await password.fill(PASSWORD);
  await button.click();
}

/** Far below the market, so that it waits. */
async function buy(page: Page, quantity: string): Promise<void> {
  await page.locator('app-watchlist-page .ag-row[row-id="GLF~1010"]').click();
  await oneStop(page).locator('button[type=submit]', { hasText: '1010' }).waitFor();
  await oneStop(page).locator('input[id^=liteOrderTicketQuantity_]').fill(quantity);
  await oneStop(page).locator('input[id^=liteOrderTicketPrice_]').fill('230');
  await oneStop(page).locator('button[type=submit]').click();
  const confirmation = page.locator('app-adv-order-confirmation');
  await confirm(confirmation, confirmation.locator('.btn-primary-green'));
}

/** The next message is about something else. */
async function expectReceived(page: Page): Promise<void> {
  await message(page)
    .getByText(/has been received/)
    .first()
    .waitFor();
  await message(page).getByRole('button', { name: 'Close' }).last().click();
  await message(page).waitFor({ state: 'detached' });
}

async function choose(page: Page, row: Locator, action: string | RegExp): Promise<void> {
  await row.click({ button: 'right' });
  await page.getByRole('menuitem', { name: action, exact: true }).click();
}

async function amend(page: Page, from: string, to: string): Promise<void> {
  await choose(page, order(page, from), 'Amend order');
  const ticket = page.locator('app-lite-order-ticket', { has: page.getByRole('button', { name: 'Amend order' }) });
  await ticket.getByLabel('Quantity', { exact: true }).fill(to);
  await ticket.locator('button[type=submit]').click();
  const confirmation = page.locator('app-adv-order-confirmation');
  await confirm(confirmation, confirmation.getByRole('button', { name: /^Amend @/ }));
}

async function cancel(page: Page, quantity: string): Promise<void> {
  await choose(page, order(page, quantity), 'Cancel order');
  const cancellation = page.locator('app-order-cancellation');
  await confirm(cancellation, cancellation.getByRole('button', { name: 'Cancel order' }));
  await order(page, quantity).getByText('Cancelled').waitFor();
}

async function showInvestments(page: Page, portfolio: string): Promise<void> {
  await goTo(page, '/secure/portfolio?directlyNavigateTab=wealth');
  await investments(page).getByRole('combobox', { name: 'Portfolio' }).click();
  await page.getByRole('option', { name: portfolio }).click();
  await investments(page).locator('.ag-row').first().waitFor();
}

async function showMoneyForm(page: Page, name: string): Promise<void> {
  const former = await form(page).elementHandles(); // stand there until the next one is loaded
  await goTo(page, `${REQUESTS}/${name}`);
  for (const element of former) await element.waitForElementState('hidden');
  await form(page).waitFor();
}

async function ask(page: Page, name: string, sum: string): Promise<void> {
  await showMoneyForm(page, name);
  await amount(page).fill(sum);
  const ownBank = form(page).locator('input[list]');
  if (await ownBank.isVisible()) await ownBank.fill('Bank of the Bay');
  await confirm(form(page), form(page).locator('button[type=submit]'));
  await form(page).getByText('Reference').waitFor();
}

async function transfer(app: App, page: Page, sum: string): Promise<void> {
  await showMoneyForm(page, 'currency-conversion');
  const accounts = form(page).locator('app-cash-account-field');
  for (const [field, account] of [
    [accounts.first(), 'C501'],
    [accounts.last(), 'C502'],
  ] as const) {
    await field.locator('mat-select').click();
    await page.locator('mat-option', { hasText: account }).click();
  }
  await amount(page).fill(sum);
  const boxes = form(page).getByRole('checkbox');
  await boxes.first().waitFor(); // the terms come with the configuration
  for (const box of await boxes.all()) await box.check();
  const { codes } = await read(app);
  await form(page).locator('button[type=submit]').click();
  await expect.poll(async () => (await read(app)).codes.length).toBe(codes.length + 1);
  await page.locator('#transferCode').fill((await read(app)).codes.at(-1)?.text ?? '');
  await page.getByRole('dialog').locator('.dialog__actions button').last().click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

async function textsOf(rows: Locator): Promise<readonly string[]> {
  await rows.first().waitFor();
  return (await rows.allInnerTexts()).sort();
}

/** What the customer reads of all that is his, once nothing of it moves any more. */
async function ownings(page: Page): Promise<object> {
  let former: object | undefined;
  let told = await readOwnings(page);
  while (!isDeepStrictEqual(told, former)) [former, told] = [told, await readOwnings(page)];
  return told;
}

async function readOwnings(page: Page): Promise<object> {
  await goTo(page, '/secure/portfolio');
  const shares = await textsOf(holdings(page).locator('.ag-row'));
  const total = await holdings(page).locator('app-holdings-total').innerText();
  const invested = [];
  for (const portfolio of ['Funds', 'Bonds']) {
    await showInvestments(page, portfolio);
    invested.push(await textsOf(investments(page).locator('.ag-row')));
  }
  await goTo(page, '/secure/account-details');
  const account = await textsOf(page.locator('app-account-summary-widget:not(app-portfolio-page *) dl.facts div'));
  const worth = await page.locator('app-account-summary-header .worth').innerText();
  return { shares, total, invested, account, worth };
}

terseJourney(
  'a customer lives a day and owns what every brokerage would say',
  { timeout: 240_000 },
  async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await enter(app);
    await buy(page, '640');
    await order(page, '640').getByText('Queued').waitFor();
    await amend(page, '640', '650');
    await order(page, '650').getByText('Queued').waitFor();
    await cancel(page, '650');

    for (const [portfolio, name] of [
      ['Funds', 'Fund'],
      ['Bonds', 'Sample 4.5%'],
    ] as const) {
      await showInvestments(page, portfolio);
      await choose(page, investments(page).locator('.ag-row', { hasText: name }).first(), 'Sell');
      const ticket = page.getByRole('dialog').locator('app-fund-order-ticket, app-fixed-income-order-ticket');
      await ticket.locator('button[type=submit]').waitFor();
      const face = ticket.getByLabel('Face amount');
      if (await face.isVisible()) await face.fill('10000');
      await sendOrder(ticket);
      await expectReceived(page);
    }
    await goTo(page, '/secure/portfolio');
    await choose(
      page,
      holdings(page)
        .getByText(/100 P$/)
        .first(),
      /to close$/,
    );
    await expect.poll(() => optionTicket(page).getByLabel('Contracts').inputValue()).toBe('2');
    await sendOptionOrder(page);
    await expectReceived(page);

    await ask(page, 'deposit', '12.5');
    await ask(page, 'withdraw', '7.25');
    await transfer(app, page, '100');

    await app.control('clock', { shift: 16_000 }); // funds are sold some seconds later
    const told = await ownings(page);
    await app.control('terse', { on: false });
    expect(told).toEqual(await ownings(await enter(app)));
    expect((await read(app)).faults).toEqual([]);
  },
);

terseJourney('an order and a withdrawal whose answers come late stand once', async ({ app }) => {
  app.hasOwnClock = true;
  await app.control('market', { rate: 0 });
  const page = await enter(app);
  const before = await read(app);
  const counts = async () => {
    const { orders, requests } = await read(app);
    return [orders.length - before.orders.length, requests.length - before.requests.length];
  };
  await app.control('delay', { type: '1/101', times: 2, ms: 4000 }); // the answer and the news
  await buy(page, '670');
  await expect.poll(counts).toEqual([1, 0]);
  await app.passTime(page, PATIENCE_SECONDS);
  await order(page, '670').getByText('Queued').waitFor();
  await message(page)
    .getByText(/has been received/)
    .first()
    .waitFor();

  await app.control('delay', { type: '4/102', times: 1, ms: 4000 });
  await showMoneyForm(page, 'withdraw');
  await amount(page).fill('8.5');
  await form(page).locator('button[type=submit]').click();
  await expect.poll(counts).toEqual([1, 1]);
  await app.passTime(page, PATIENCE_SECONDS);
  await message(page)
    .getByText(/has been received.*8\.500/)
    .first()
    .waitFor();
  await app.awaitLateAnswers(page);
  expect(await counts()).toEqual([1, 1]);
  expect((await read(app)).faults).toEqual([]);
});

terseJourney('whoever cancels an order while it is filled reads that it was too late', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await enter(app);
  await buy(page, '660');
  await order(page, '660').getByText('Queued').waitFor();
  await expectReceived(page);
  await choose(page, order(page, '660'), 'Cancel order');
  const { orders } = await read(app);
  const orderId = orders.find(({ orderQuantity }) => orderQuantity === 660)?.clientOrderId;
  await app.control('stall', { user: USER, channel: 'Trade', seconds: 1 });
  await app.control('fill', { orderId, quantity: 660 });
  const cancellation = page.locator('app-order-cancellation');
  await confirm(cancellation, cancellation.getByRole('button', { name: 'Cancel order' }));
  await message(page).getByText('The order is already filled').waitFor();
});
