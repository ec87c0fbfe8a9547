/*
 * Orders six option strategies from the ticket of one watched call and closes them again from the
 * portfolio. `watchCall` finds the contract to start from, `send` confirms a ticket and returns
 * both the text that was read and the order that left, and `expectConfirmed` compares the two.
 * Holdings are read before, between and after: the difference tells what has to be closed, and the
 * last count must equal the first.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { OptionStrategyType, strategyTerms } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { HoldingRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { journey } from './journey';
import { showPortfolio } from './portfolio-page';
import { WireLog } from './wire-log';

const LIMIT_MS = 180_000;
const { CoveredCall, LongCall, LongPut, LongStraddle, LongStrangle, ShortPut } = OptionStrategyType;

/** By the names that the ticket gives them. */
const strategies = [
  [LongCall, 'Buy a call'],
  [LongPut, 'Buy a put'],
  [LongStraddle, 'Straddle'],
  [LongStrangle, 'Strangle'],
  [ShortPut, 'Write a put'],
  [CoveredCall, 'Covered call'],
] as const;

interface Sent {
  readonly OPT_STRTGY: number;
  readonly PTF_ID: string;
  readonly ORD_QTY: number;
  readonly ORD_PRC?: number;
  readonly LEG_LST: readonly { readonly SYM_CDE: string; readonly SIDE: string }[];
}

const ticket = (page: Page): Locator => page.locator('.order-ticket-popup app-option-order-ticket');
const confirmation = (page: Page): Locator => ticket(page).locator('app-option-order-confirmation');

/**
 * Positions with a quantity of zero are left out, so a closed contract no longer counts when the
 * numbers are compared.
 */
async function heldBy(app: App): Promise<readonly HoldingRecord[]> {
  const { holdings } = (await app.control('read', { user: 'sara' })) as { holdings: readonly HoldingRecord[] };
  return holdings.filter(({ exchange, qty }) => exchange === 'OPRA' && qty !== 0);
}

/** The call that expires last and is just above the price of its share, by the name under which it is found. */
async function watchCall(app: App, page: Page): Promise<Locator> {
  const held = await heldBy(app);
  // A negative quantity marks a written contract; its code supplies the expiry and the strike to
  // reckon from.
  const written = held.find(({ qty = 0 }) => qty < 0)?.symbol ?? '';
  // The code has three parts divided by backslashes. With `ACME\27C19\105` the expiry is `27C19`
  // and the strike `105`.
  const [, expiry = '', strike = ''] = written.split('\\');
  const day = Number(expiry.slice(3));
  // The third character gives the month: A to L for calls, M to X for puts, so the remainder by 12
  // brings both to 0 to 11. C is 2, which is March, and the name below becomes "ACME 19 Mar 107
  // C".
  const month = new Date(2000, (expiry.charCodeAt(2) - 'A'.charCodeAt(0)) % 12).toLocaleString('en', {
    month: 'short',
  });
  const name = `ACME ${day} ${month} ${Number(strike) + 2} C`;
  await page.locator('app-watchlist-page .ag-row').first().waitFor();
  await page.getByPlaceholder('Add a symbol').fill(name);
  await page.getByRole('option', { name }).first().click();
  await page.getByText(/has been added/).waitFor();
  return page.locator('app-watchlist-page .ag-row', { hasText: name }).first();
}

/** Sends what stands in the ticket, and gives what has left with what was read before. */
async function send(page: Page, wire: WireLog): Promise<{ readonly order: Sent; readonly read: string }> {
  await ticket(page).locator('button[type=submit]').click();
  const button = confirmation(page).getByRole('button', { name: 'Send order' });
  await button.waitFor();
  const password = confirmation(page).getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  // Has to be read before the click, as the confirmation goes away together with the ticket.
  const read = await confirmation(page).innerText();
  // Frames up to here belong to earlier orders; only what is sent after this mark is searched.
  const before = wire.sent.length;
  await button.click();
  await ticket(page).waitFor({ state: 'detached' });
  // Without such a frame the order is undefined, and the checks of the caller fail.
  const frame = wire.sent.slice(before).find(text => text.includes('"LEG_LST"')) ?? '{}';
  return { order: (JSON.parse(frame) as { DAT: Sent }).DAT, read };
}

/** Contracts are confirmed by their names: day, month, strike and kind. */
function expectConfirmed({ order, read }: { readonly order: Sent; readonly read: string }, action: string): void {
  const lines = read.split('\n').filter(line => line.startsWith(action));
  expect(lines).toHaveLength(order.LEG_LST.length);
  for (const [index, { SYM_CDE }] of order.LEG_LST.entries()) {
    const [, , strike = ''] = SYM_CDE.split('\\');
    // The month letter stands three places after the first backslash: C in `ACME\27C19\105` comes
    // before M and means a call, O would mean a put.
    const kind = SYM_CDE.charAt(SYM_CDE.indexOf('\\') + 3) < 'M' ? 'C' : 'P';
    // Lines and contracts are compared in the same order. Quantity, strike and kind must agree,
    // while day and month only have to be there.
    expect(lines[index]).toMatch(new RegExp(`^${action} ${order.ORD_QTY} ACME \\d+ \\w+ ${strike} ${kind}$`));
  }
  if (order.ORD_PRC !== undefined) expect(read).toContain(order.ORD_PRC.toFixed(2));
}

journey(
  'each strategy in options is ordered and closed as it was confirmed',
  { timeout: LIMIT_MS },
  async ({ app }) => {
    await app.control('market', { rate: 0 });
    const before = await heldBy(app);
    const page = await app.open('/', { viewport: { width: 1440, height: 1800 } }); // all rows are there
    const wire = new WireLog(page);
    await signIn(page, 'sara');
    const row = await watchCall(app, page);

    for (const [strategy, name] of strategies) {
      await row.click({ button: 'right' });
      await page.getByRole('menuitem', { name: 'Buy' }).click();
      await ticket(page).getByLabel('Strategy').click();
      await page.getByRole('option', { name }).click();
      await ticket(page).getByLabel('Contracts').fill('1');
      const sent = await send(page, wire);
      const { isWritten, contracts } = strategyTerms[strategy];
      expect(sent.order).toMatchObject({ OPT_STRTGY: strategy, ORD_QTY: 1, PTF_ID: 'S1002' });
      // One side holds for the whole strategy: both contracts of a straddle are bought.
      const side = isWritten ? OrderSides.ShortSell : OrderSides.Buy;
      expect(sent.order.LEG_LST.map(({ SIDE }) => SIDE)).toEqual(contracts.map(() => side));
      expectConfirmed(sent, isWritten ? 'Sell to open' : 'Buy to open');
    }

    // New is what differs from every earlier holding in its symbol or in its strategy, so a
    // contract that was held before counts again under another strategy.
    const opened = (await heldBy(app)).filter(({ symbol, uniqueStrategyID }) =>
      before.every(old => old.symbol !== symbol || old.uniqueStrategyID !== uniqueStrategyID),
    );
    expect(opened).toHaveLength(8); // of six strategies, two have two contracts
    await showPortfolio(page);
    const closed = new Set<string>();
    for (const { symbol = '', uniqueStrategyID = '', holdingType, qty = 0 } of opened) {
      // `NONE` stands for a contract outside any strategy; its row id then ends with the holding
      // type.
      const strategy = uniqueStrategyID === 'NONE' ? [] : [uniqueStrategyID];
      const key = ['OPRA', symbol, holdingType, ...strategy].join('~');
      // Two contracts of one strategy share this id. The order for the first closes both, so the
      // second is skipped; its row may be gone by then.
      const id = strategy[0] ?? key;
      if (closed.has(id)) continue;
      closed.add(id);
      const action = qty < 0 ? 'Buy to close' : 'Sell to close';
      // `JSON.stringify` adds the quotes and doubles the backslashes of the symbol, which a CSS
      // selector would otherwise take as escapes.
      await page
        .locator(`app-portfolio-page .ag-row[row-id=${JSON.stringify(`S1002|${key}`)}]`)
        .first()
        .click({ button: 'right' });
      await page.getByRole('menuitem', { name: action }).click();
      const sent = await send(page, wire);
      expect(sent.order.LEG_LST.map(({ SYM_CDE }) => SYM_CDE)).toContain(symbol);
      expectConfirmed(sent, action);
    }
    // Polled, because the ticket may close before the holdings have changed.
    await expect.poll(async () => (await heldBy(app)).length).toBe(before.length);
  },
);
