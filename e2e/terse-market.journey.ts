import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { goTo } from './go-to';
import { terseJourney } from './journey';

const rows = (list: Locator) => list.locator('.ag-row');
const headlines = (page: Page) => page.locator('app-news-page app-news-announcements .article-row');
const card = (page: Page, title: string): Locator => page.locator('app-analysis-card', { hasText: title });

terseJourney('prices, books and trades are told by a market that says no more than it must', async ({ app }) => {
  const page = await app.login('sara');
  const price = page.locator('app-detail-quote .quote__last b');
  await page.locator('app-watchlist-page').getByText('1010', { exact: true }).click();
  await app.control('price', { symbol: 'GLF~1010', price: 262 });
  await app.control('market', { rate: 0 });
  await app.control('price', { symbol: 'GLF~1010', price: 264 });
  await expect.poll(() => price.innerText()).toBe('264.0');

  const book = page.locator('app-order-book');
  const bids = () => book.locator('app-depth-side:not(.ask) b').allInnerTexts();
  await expect.poll(async () => (await bids()).length).toBeGreaterThan(2);
  await app.control('price', { symbol: 'GLF~1010', price: 240 });
  await expect.poll(async () => Math.max(...(await bids()).map(Number))).toBeLessThan(241);
  expect((await bids()).map(Number)).toEqual((await bids()).map(Number).toSorted((one, other) => other - one));

  await goTo(page, '/secure/market-overview/time-sales');
  const trades = page.locator('app-full-market-time-and-sales');
  await trades.getByRole('combobox').click();
  await page
    .getByRole('option', { name: /Watchlist/ })
    .first()
    .click();
  await expect.poll(() => rows(trades).count()).toBeGreaterThan(5);
  const times = await trades.locator('.ag-row [col-id=lastTradedTime]').allInnerTexts();
  expect(times.filter(time => !/^\d\d:\d\d:\d\d$/.test(time))).toEqual([]);
});

terseJourney(
  'a symbol is found, put on the watchlist and charted, also where its code is a number',
  async ({ app }) => {
    const page = await app.login('sara');
    const chart = page.locator('app-chart-layout').getByRole('application', { name: /^Chart/ });
    for (const [key, code] of [
      ['NSDQ~ALB', 'ALB'],
      ['GLF~1026', '1026'],
    ] as const) {
      await page.getByPlaceholder('Add a symbol').fill(code);
      await page.getByRole('option', { name: code }).first().click();
      await page.getByRole('button', { name: 'OK' }).click(); // it has been added
      await page.locator(`app-watchlist-page .ag-row[row-id="${key}"]`).click();
      await expect.poll(() => chart.getAttribute('aria-label')).toMatch(new RegExp(`${code}, Last [1-9]`));
    }
  },
);

/** The headlines of the first two pages. */
async function readHeadlines(page: Page, whenListed?: () => Promise<void>): Promise<readonly string[]> {
  await page.getByRole('button', { name: 'News' }).first().click();
  await headlines(page).first().waitFor();
  await whenListed?.();
  await headlines(page).last().scrollIntoViewIfNeeded();
  await expect.poll(() => headlines(page).count()).toBeGreaterThan(30);
  return headlines(page).locator('.title').allInnerTexts();
}

terseJourney('no headline is left out while new ones come', async ({ app }) => {
  const read = await readHeadlines(await app.login('sara'), async () => {
    for (let minute = 0; minute < 5; minute++) await app.control('clock', { shift: 60_000 });
  });
  const later = await readHeadlines(await app.login('sara'));
  expect(later.join('\n')).toContain(read.slice(0, 30).join('\n'));
});

terseJourney('an alert is made, changed and deleted', async ({ app }) => {
  const page = await app.login('sara');
  const value = page.getByLabel('Value', { exact: true });
  const list = page.locator('app-active-alerts');
  const alert = (price: string) => rows(list).filter({ hasText: new RegExp(`at or above .?${price}`) });
  const send = async (price: string) => {
    await expect.poll(() => value.inputValue()).toMatch(/\d/);
    await value.fill(price);
    await page.keyboard.press('Enter');
    await page.getByRole('dialog').filter({ has: value }).waitFor({ state: 'detached' });
  };
  await page.getByRole('button', { name: 'Alerts' }).first().click();
  await page.getByRole('button', { name: 'New alert' }).click();
  await send('901');
  await page.getByRole('button', { name: 'Active alerts' }).click();
  await alert('901').getByRole('button', { name: 'Change alert' }).click();
  await send('902');
  await alert('902').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await alert('902').waitFor({ state: 'detached' });
});

terseJourney('a fund has its page and its warning, a company its figures', async ({ app }) => {
  const page = await app.login('sara');
  await goTo(page, '/secure/store-profile?exchangeCode=CFSFUNDS&symbolCode=FASIAA');
  await page.locator('app-layout-store-profile').getByRole('button', { name: 'Buy' }).click();
  await page.getByRole('alertdialog').filter({ hasText: 'carries more risk' }).waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await goTo(page, '/secure/stock-profile?exchangeCode=NSDQ&symbolCode=ACME');
  await card(page, 'Key statistics').getByText('Price to earnings').waitFor();
  await card(page, 'Analyst rating').getByText('Strong buy').waitFor();
  await goTo(page, '/secure/stock-profile?exchangeCode=GLF&symbolCode=1010');
  await card(page, 'Financial statements').getByText('Net income').waitFor();
});
