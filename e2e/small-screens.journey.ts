import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { findCutFigures } from './cut-figures';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';

const NARROW_PHONE = { ...PHONE, viewport: { width: 360, height: 740 } };
/** Addresses with the number of their tab. */
const LISTS = [
  ['/secure/watch-list', 0],
  ['/secure/portfolio', 0],
  ['/secure/orders', 0],
  ['/secure/orders', 3],
  ['/secure/trade-requests/requests-mob/history', 0],
  ['/secure/corporate-actions', 0],
] as const;

/** As phones and browsers do for whoever asks for larger texts. */
async function enlargeTexts(page: Page): Promise<void> {
  await page.evaluate(() => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync('html { text-size-adjust: 130% }');
    document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
  });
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
    for (const [address, tab] of LISTS) {
      await goTo(page, address);
      if (tab) await page.locator('app-tab-bar button').nth(tab).tap();
      await page.locator('main').locator('.ag-row, app-no-data-available').first().waitFor();
      await expect.poll(() => findCutFigures(page), { message: `${address} ${tab}` }).toEqual([]);
    }
  });
}
