import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { findCutFigures } from './cut-figures';
import { journey } from './journey';
import { PHONE } from './phone';

const NARROW_PHONE = { ...PHONE, viewport: { width: 360, height: 740 } };

/** As phones and browsers do for whoever asks for larger texts. */
async function enlargeTexts(page: Page): Promise<void> {
  await page.evaluate(() => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync('html { text-size-adjust: 130% }');
    document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
  });
}

journey.for([
  ['as designed', 'en', false],
  ['in large Arabic', 'ar', true],
] as const)('a narrow phone shows every figure whole, %s', async ([, language, isLarge], { app }) => {
  const lists = [
    ['/secure/watch-list', 0],
    ['/secure/portfolio', 0],
    ['/secure/orders', 0],
    ['/secure/orders', 3],
    ['/secure/trade-requests/requests-mob/history', 0],
    ['/secure/corporate-actions', 0],
  ] as const;
  const page = await app.login('sara', { ...NARROW_PHONE, locale: language });
  await page.locator('[data-ready=true]').waitFor();
  if (isLarge) await enlargeTexts(page);
  for (const [address, tab] of lists) {
    await page.evaluate(url => {
      history.pushState({}, '', url);
      dispatchEvent(new PopStateEvent('popstate', { state: {} }));
    }, address);
    if (tab) await page.locator('app-tab-bar button').nth(tab).tap();
    await page.locator('main .ag-row').first().waitFor();
    await expect.poll(() => findCutFigures(page), { message: `${address} ${tab}` }).toEqual([]);
  }
});
