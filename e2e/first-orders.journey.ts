import { Locator, Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { TRADING_PASSWORD } from '../tools/browser/development-users';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { signOut } from './sign-out';

const GULF_BANK = 'GLF~1010';

const rowOf = (page: Page, symbol: string): Locator => page.locator(`app-watchlist-page .ag-row[row-id="${symbol}"]`);
const cell = (row: Locator, column: string): Promise<string> => row.locator(`[col-id=${column}]`).innerText();
const orders = (page: Page): Locator => page.locator('app-order-list .ag-row');
const netWorth = (page: Page): Locator => page.locator('app-account-summary-header .worth b');
const field = (page: Page, name: string): Locator => page.locator(`.one-stop input[id^=liteOrderTicket${name}_]`);

/** What each area says of the symbol that it shows. */
async function shownAreas(page: Page): Promise<object> {
  const text = (selector: string) => page.locator(selector).first().innerText();
  const quote = page.locator('app-detail-quote');
  const chart = page.locator('app-chart-layout');
  const lastCandle = await chart.locator('[role=application]').getAttribute('aria-label');
  return {
    quote: [await quote.locator('input').inputValue(), await text('app-detail-quote .quote__last b')],
    depth: [await text('app-depth-side:not(.ask) b'), await text('app-depth-side.ask b')],
    chart: [await chart.locator('input').first().inputValue(), lastCandle?.split(' ').at(-1)],
    ticket: [(await text('.one-stop button[type=submit]')).split(' ').at(-1), await field(page, 'Price').inputValue()],
  };
}

/** Chooses a row of the watchlist; every area must soon say the same as the row. */
async function choose(page: Page, symbol: string): Promise<void> {
  const row = rowOf(page, symbol);
  await row.click();
  await vi.waitFor(
    async () => {
      const columns = ['dispCode', 'updatedLastTradePrice', 'bestBidPrice', 'bestAskPrice'];
      const [name, last, bid, ask] = await Promise.all(columns.map(column => cell(row, column)));
      const expected = { quote: [name, last], depth: [bid, ask], chart: [name, last], ticket: [name, ask] };
      expect(await shownAreas(page)).toEqual(expected);
    },
    { timeout: 10_000, interval: 100 },
  );
}

/** Arabic comes last: the brokerage keeps the customer's language. */
const languages = [
  {
    name: 'English',
    quantity: '640',
    buy: 'Buy',
    queued: 'Queued',
    partly: 'Partially filled',
    filled: 'Filled',
    leave: 'Sign out',
  },
  {
    name: 'العربية',
    quantity: '650',
    buy: 'شراء',
    queued: 'في الانتظار',
    partly: 'منفذ جزئيًا',
    filled: 'منفذ',
    leave: 'تسجيل الخروج',
  },
];

for (const texts of languages) {
  journey(`a customer follows the market and an order, and leaves nothing behind (${texts.name})`, async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await app.open();
    if (texts.name !== 'English') {
      await page.locator('app-language-menu button').click();
      await page.getByRole('menuitemradio', { name: texts.name }).click();
      await page.getByText('اسم المستخدم').waitFor();
    }
    await signIn(page, 'sara');
    for (const symbol of ['NSDQ~ACME', 'GLF~1021', GULF_BANK]) await choose(page, symbol);

    const price = Number(await cell(rowOf(page, GULF_BANK), 'updatedLastTradePrice')) + 1;
    await app.control('price', { symbol: GULF_BANK, price });
    await expect.poll(() => cell(rowOf(page, GULF_BANK), 'updatedLastTradePrice')).toBe(price.toFixed(1));

    await field(page, 'Quantity').fill(texts.quantity);
    await field(page, 'Price').fill('230');
    await page.locator('.one-stop button[type=submit]').click();
    const confirmation = page.locator('app-adv-order-confirmation');
    for (const text of [texts.buy, '1010', texts.quantity, '230.0'])
      await confirmation.locator('dl').getByText(text).first().waitFor();
    await confirmation.locator('input[type=password]').fill(TRADING_PASSWORD);
    await confirmation.locator('.btn-primary-green').click();

    const order = orders(page).filter({ hasText: texts.quantity });
    await order.getByText(texts.queued, { exact: true }).waitFor();
    const worth = await netWorth(page).innerText();
    const orderId = await order.getAttribute('row-id');
    await app.control('fill', { orderId, quantity: 200 });
    await order.getByText(texts.partly, { exact: true }).waitFor();
    await app.control('fill', { orderId, quantity: Number(texts.quantity) - 200 });
    await order.getByText(texts.filled, { exact: true }).waitFor();
    await expect.poll(() => netWorth(page).innerText()).not.toBe(worth);

    const owned = await netWorth(page).innerText();
    await signOut(page, texts.leave);
    await signIn(page, 'omar');
    await page.locator('app-order-list .ag-root').waitFor();
    expect(await orders(page).count()).toBe(0);
    await expect.poll(() => netWorth(page).innerText()).not.toBe(owned);
    expect(await field(page, 'Quantity').inputValue()).not.toBe(texts.quantity);
  });
}
