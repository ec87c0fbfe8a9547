import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findCutFigures } from './cut-figures';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';
import { findTurnedFigures } from './turned-figures';

const NARROW_PHONE = { ...PHONE, viewport: { width: 360, height: 740 } };
/** Addresses, the pages and lists that they lead to, and the number of a tab that is chosen first. */
const LISTS = [
  ['/secure/watch-list', 'app-watchlist-page', '.ag-row'],
  ['/secure/portfolio', 'app-portfolio-page', '.ag-row'],
  ['/secure/advanced-portfolio', 'app-advanced-portfolio-layout', 'app-portfolio-summary .ag-row', 0],
  ['/secure/orders', 'app-orders-page', 'app-order-list .ag-row'],
  ['/secure/orders', 'app-orders-page', 'app-historical-data .ag-row', 3],
  ['/secure/trade-requests/requests-mob/history', 'app-cash-requests', '.ag-row'],
  ['/secure/corporate-actions', 'app-corporate-actions-list', '.ag-row'],
  ['/secure/signals/list', 'app-signals-screener', '.ag-row[row-index="3"] .num'],
  ['/secure/quote/fundamental?exchangeCode=GLF&symbolCode=1010', 'app-fd-financial-statements', 'td'],
] as const;

/** As phones and browsers do for whoever asks for larger texts. */
async function enlargeTexts(page: Page): Promise<void> {
  await page.evaluate(() => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync('html { text-size-adjust: 130% }');
    document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
  });
}

/** A phone of 360 pixels on which everything is shown larger, by almost a third. */
const NARROWEST_PHONE = { ...PHONE, viewport: { width: 277, height: 568 } };

/** Rows that come block by block are all as high as their texts need. */
async function expectEvenRows(list: Locator): Promise<void> {
  const heights = await list.locator('.ag-row').evaluateAll(rows => rows.map(row => row.clientHeight));
  expect(new Set(heights).size).toBe(1);
}

for (const [name, user, isLarge] of [
  ['in English', 'sara', false],
  ['in large English', 'sara', true],
  ['in large Arabic', 'huda', true],
] as const) {
  journey(`a narrow phone shows every figure of its lists whole, ${name}`, async ({ app }) => {
    const page = await app.login(user, NARROW_PHONE);
    await page.locator('[data-ready=true]').waitFor();
    await putOffNotices(page);
    if (isLarge) await enlargeTexts(page);
    for (const [address, place, row, tab] of LISTS) {
      if (!page.url().endsWith(address)) await goTo(page, address); // else it would be the way back
      const shown = page.locator(place);
      if (tab !== undefined) await shown.locator('app-tab-bar button').nth(tab).tap();
      await shown.locator(row).first().waitFor();
      await expect.poll(() => findCutFigures(page), { message: `${place} ${row}` }).toEqual([]);
      expect(await findTurnedFigures(page), place).toEqual([]);
      if (place === 'app-signals-screener') await expectEvenRows(shown);
    }
  });
}

for (const user of ['sara', 'huda']) {
  journey(`the narrowest phone has each quantity and price in view, for ${user}`, async ({ app }) => {
    const page = await app.login(user, NARROWEST_PHONE);
    await page.locator('[data-ready=true]').waitFor();
    await putOffNotices(page);
    await goTo(page, '/secure/orders');
    const figures = page.locator('app-order-list .ag-row [col-id=orderQuantity]');
    await figures
      .filter({ hasText: /\d\s+\d/ })
      .first()
      .waitFor(); // the one above the other
    const { x = -1, width = 0 } = (await figures.first().boundingBox()) ?? {};
    expect(x >= 0 && x + width <= NARROWEST_PHONE.viewport.width).toBe(true);
    expect(await findCutFigures(page)).toEqual([]);
  });
}
