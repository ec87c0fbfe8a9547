/*
 * Checks that keys, windows and pages agree on which symbol is meant. On a desktop the helpers
 * reach a row by click or arrow key, press function keys and compare the symbol field of what
 * opens; this runs in two frames and on several pages. On a phone the heading, the address and the
 * name are compared after searching, changing tabs and going back. The chart replaces the page, so
 * whatever follows it has to navigate first.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { goTo } from './go-to';
import { journey } from './journey';
import { PHONE } from './phone';
import { closeIntroductions } from './portfolio-page';

const WINDOWS = ['F2', 'F3', 'F4', 'F6'];

const windows = (page: Page): Locator => page.locator('.mat-mdc-dialog-container');
const title = (page: Page): Locator => page.locator('app-main-header h1');
const cell = (page: Page, symbol: string): Locator =>
  page.getByRole('rowheader', { name: symbol, exact: true }).first();

/** What the keys open is about this symbol. */
async function expectSymbol(page: Page, symbol: string, keys: readonly string[] = WINDOWS): Promise<void> {
  for (const key of keys) {
    await page.keyboard.press(key);
    const field = windows(page).locator('app-widget-symbol-search input').first();
    await expect.poll(() => field.inputValue(), { message: `${key} on ${symbol}` }).toBe(symbol);
    await page.keyboard.press('Escape');
    // The next key must not be pressed before this window is gone, or its field would be read in
    // place of the new one.
    await expect.poll(() => windows(page).count()).toBe(0);
  }
}

/** The chart is a page of its own, so it comes last. */
async function expectChart(page: Page, symbol: string): Promise<void> {
  await page.keyboard.press('F7');
  await page.waitForURL(`**/chart?*symbolCode=${symbol}*`);
  const field = page.locator('app-chart-layout app-widget-symbol-search input').first();
  await expect.poll(() => field.inputValue(), { message: `F7 on ${symbol}` }).toBe(symbol);
}

/** By a click, and by the arrow keys from there. */
async function expectKeysOnRows(page: Page): Promise<void> {
  await cell(page, '1011').click();
  await expectSymbol(page, '1011');
  await page.keyboard.press('ArrowUp');
  const row = page.locator('.ag-row:focus-within').first();
  // Which row lies above isn't fixed, so its text tells the symbol. Without a match `next` is
  // empty and the check below stops here, instead of comparing windows with nothing.
  const [next = ''] = /1010|1016|SPX5/.exec(await row.innerText()) ?? [];
  expect(next).not.toBe('');
  await expectSymbol(page, next, ['F4']);
  await expectChart(page, next);
}

for (const { frame, address } of [
  { frame: 'workstation', address: '/' },
  { frame: 'classic frame', address: '/?mode=0' },
]) {
  journey(`keys act on the row that was reached last, or on the symbol that was found: ${frame}`, async ({ app }) => {
    const page = await app.open(address);
    await signIn(page, 'sara');
    await closeIntroductions(page);
    await cell(page, '1011').waitFor();
    await expectKeysOnRows(page);
    for (const path of ['/secure/portfolio', '/secure/orders']) {
      // Also leads away from the chart, where the round before has ended.
      await goTo(page, path);
      await page.locator('app-portfolio-page, app-orders-page').waitFor();
      await expectKeysOnRows(page);
    }
    await goTo(page, '/secure/orders');
    await page.locator('app-orders-page').waitFor();
    await page.keyboard.press('Control+f');
    await page.keyboard.type('wrld');
    await page.keyboard.press('Enter');
    // Each Escape belongs to one window: it must be there, and the one before be gone.
    await page.locator('app-detail-quote').getByText('World ETF').waitFor();
    await page.keyboard.press('Escape');
    await expect.poll(() => windows(page).count()).toBe(0);
    await expectSymbol(page, 'WRLD', ['F3']);
    await expectChart(page, 'WRLD');
  });
}

journey('on a phone heading, address, tabs and ticket name one symbol, also on the way back', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  // The three places are polled one by one, since they may change at different moments.
  const expectPage = async (symbol: string, name: string) => {
    await expect.poll(() => title(page).innerText()).toBe(symbol);
    await expect.poll(() => page.url()).toContain(`symbolCode=${symbol}`);
    await page.locator('app-phone-symbol-page .head').getByText(name).waitFor();
  };
  const tabs = page.locator('app-tab-bar');
  /** ACME stands at half of that. */
  const price = page
    .locator('app-order-book-container')
    .getByText(/^\s*2\d\d\.\d\s*$/)
    .first();
  await page.locator('.ag-row', { hasText: 'ACME' }).first().tap();
  await expectPage('ACME', 'Acme Corporation');

  await page.getByRole('button', { name: 'Search', exact: true }).tap();
  await page.keyboard.type('1010');
  await page.locator('app-search').getByText('1010').first().tap();
  await expectPage('1010', 'Sample Bank');
  await tabs.getByRole('button', { name: 'Market depth' }).tap();
  // A price such as 215.5 shows that the book belongs to 1010 too; heading and address could be
  // right above the prices of ACME.
  await price.waitFor();
  await expectPage('1010', 'Sample Bank');
  await page.getByRole('button', { name: 'Buy', exact: true }).first().tap();
  await page.waitForURL('**/*ticket?*symbolCode=1010*');
  await page.goBack();
  await expectPage('1010', 'Sample Bank');
  // Nobody has chosen the tab again: the way back must restore the market depth along with the
  // symbol.
  await price.waitFor();
  // The same kind of page with another symbol in its address; what it shows has to follow.
  await goTo(page, '/secure/quote?exchangeCode=GLF&symbolCode=1011');
  await expectPage('1011', 'Olive Wall Hotels');
});
