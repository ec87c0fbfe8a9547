/*
 * Checks that the widgets of the default workspace work together: a symbol chosen in the watchlist
 * or in the quote has to reach the quote, the order book, the trades and the order ticket. Prices
 * are set through the app's control calls, so that exact values can be expected on the page. The
 * journeys start by bringing the workspace into a known state, in which the trades are linked to
 * the quote by colour. Choosing a symbol relies on that link.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { acceptRisk } from './accept-risk';
import { App } from './app';
import { journey } from './journey';
import { PHONE } from './phone';

/** The areas in which the default workspace shows a symbol. */
const watchlist = (page: Page): Locator => page.locator('app-watchlist-page');
const trades = (page: Page): Locator => page.locator('app-time-and-sales');
const quote = (page: Page): Locator => page.locator('app-detail-quote');
const depth = (page: Page): Locator => page.locator('app-order-book');

/**
 * The symbol is the value of a search input, so reading the widget's text wouldn't give it.
 */
const shownIn = (widget: Locator): Promise<string> =>
  widget.locator('app-widget-symbol-search input').first().inputValue();
/**
 * AG Grid may keep rows in the document in another order than on the screen, so the top row is
 * found by its index.
 */
const lastTrade = (page: Page): Locator => trades(page).locator('[row-index="0"] [col-id=displayLastTradePrice]');
const lastPrice = (page: Page): Locator => quote(page).locator('.quote__last b');

/** The default workspace, with the trades in place of the chart; some of it may be kept from the journey before. */
async function enter(app: App): Promise<Page> {
  const page = await app.login('sara');
  // Either the chart or the trades can be there, depending on what was kept; asking for visibility
  // before one has appeared would give a wrong answer.
  await page.locator('app-chart-layout').or(trades(page)).waitFor();
  if (!(await trades(page).isVisible())) {
    // Positions count from 0, so this is the second of these buttons.
    await page.getByRole('button', { name: 'Add a widget' }).nth(1).click();
    await page.getByRole('menuitem', { name: 'Time and sales' }).click();
  }
  // Widgets of one colour share their symbol. Without this step the trades could stay with a
  // symbol of their own.
  await page.getByRole('button', { name: 'Link colour: Time and sales' }).click();
  await page.getByRole('menuitemradio', { name: 'Yellow' }).click();
  return page;
}

/**
 * Returns only when quote and trades both show the symbol, so that later checks don't read values
 * of the one before.
 */
async function choose(page: Page, symbol: string): Promise<void> {
  await watchlist(page).getByText(symbol, { exact: true }).click();
  await expect.poll(() => shownIn(quote(page))).toBe(symbol);
  await expect.poll(() => shownIn(trades(page))).toBe(symbol);
}

/** The lowest ask stands above the highest bid. */
async function expectBook(page: Page): Promise<void> {
  const best = async (side: string) => {
    const price = await depth(page).locator(`app-depth-side${side} b`).first().innerText();
    // Number can't read a thousands separator: "5,012.5" must become "5012.5". Only the first
    // comma is removed, which is enough below one million.
    return Number(price.replace(',', ''));
  };
  // With an ask of 262.5 and a bid of 262.0 the difference is 0.5. The two are read one after the
  // other while prices move, so a single wrong result is tried again.
  await expect.poll(async () => (await best('.ask')) - (await best(':not(.ask)'))).toBeGreaterThan(0);
}

journey('quote, order book and trades follow the chosen symbol, live', async ({ app }) => {
  const page = await enter(app);
  for (const symbol of ['1010', 'ACME', 'WRLD']) {
    await choose(page, symbol);
    await expectBook(page);
    await lastTrade(page).waitFor();
  }

  await choose(page, '1010');
  await app.control('market', { rate: 0 }); // else the next trade has another price
  await app.control('price', { symbol: 'GLF~1010', price: 262 });
  // The price is shown with one decimal, so 262 appears as "262.0".
  await expect.poll(() => lastPrice(page).innerText()).toBe('262.0');
  await expect.poll(() => trades(page).locator('[col-id=displayLastTradePrice]').allInnerTexts()).toContain('262.0');

  await depth(page).getByRole('button', { name: 'By order' }).click();
  // In this view a row stands for a single order, hence a count of 1.
  await expect.poll(() => depth(page).locator('.orders').first().innerText()).toBe('1');
  for (const area of ['app-detail-quote', 'app-order-book', 'app-time-and-sales']) {
    expect(await findBarriers(page, area)).toEqual([]);
  }

  await app.control('drop', { user: 'sara', channel: 'Price' });
  // Offline has to be seen first: the old Online is still there right after the drop and would end
  // the wait too early.
  await page.locator('header [title=Offline]').waitFor();
  await page.locator('header [title=Online]').waitFor();
  // Differs from the 262 before, so only a price that arrived over the restored line can satisfy
  // the check.
  await app.control('price', { symbol: 'GLF~1010', price: 264 });
  await expect.poll(() => lastPrice(page).innerText()).toBe('264.0');
});

journey('the search of the quote changes every widget of its colour', async ({ app }) => {
  const page = await enter(app);
  await choose(page, '1010');
  const search = quote(page).locator('app-widget-symbol-search input');
  await search.click();
  await search.fill('ACME');
  await page.getByRole('option', { name: /^ACME/ }).first().click();
  await expect.poll(() => shownIn(quote(page))).toBe('ACME');
  await expect.poll(() => shownIn(trades(page))).toBe('ACME');
  await depth(page).getByRole('button', { name: 'By order' }).click();
  await expect.poll(() => depth(page).getByText('MPID').count()).toBeGreaterThan(0);
  await page.getByRole('button', { name: 'Buy ACME' }).waitFor();

  // A narrow area has room for order book and ticket, side by side.
  await page.setViewportSize({ width: 1280, height: 800 });
  // The quote gives up its place in a window of this size; measuring before that would catch the
  // old layout.
  await quote(page).waitFor({ state: 'hidden' });
  const [book, ticket] = [await depth(page).boundingBox(), await page.locator('app-lite-order-ticket').boundingBox()];
  expect(book?.height).toBeGreaterThan(200);
  // Equal tops mean that the two stand side by side. The height check before it fails when the
  // book has no box, so two missing boxes can't pass as equal.
  expect(ticket?.y).toBe(book?.y);
});

journey('an order is offered for what the customer can trade, and funds lead to their own ticket', async ({ app }) => {
  const page = await enter(app);
  await choose(page, 'SPX5');
  const ticket = page.locator('app-lite-order-ticket');
  await ticket.getByText("can't be traded").waitFor();
  const search = page.getByPlaceholder('Symbol or company').first();
  await search.fill('FASIAA');
  await page.getByRole('option', { name: /^FASIAA/ }).click();
  // A fund has no ordinary ticket: its button leads to a dialog, where the risk is accepted before
  // the order can be sent.
  await ticket.getByRole('button', { name: 'Invest' }).click();
  await acceptRisk(page, page.locator('app-fund-order-ticket'));
  await page.getByRole('dialog').locator('button[type=submit]', { hasText: 'Buy' }).waitFor();

  const phone = await app.login('sara', PHONE);
  const open = (symbol: string) => phone.locator('app-watchlist-page .ag-row', { hasText: symbol }).first().tap();
  const buy = phone.getByRole('button', { name: 'Buy', exact: true });
  await open('SPX5');
  // Shows that the page of the symbol is there. Without it, the count of 0 below would already be
  // true on a page that isn't drawn yet.
  await phone.getByText('Day range').waitFor();
  await expect.poll(() => buy.count()).toBe(0);
  await phone.goBack();
  await open('ACME');
  await phone.getByText('Day range').waitFor();
  // The counterpart to the symbol above: here the button must appear.
  await buy.waitFor();
});
