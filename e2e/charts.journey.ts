import { Locator, Page, Route } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { signOut } from './sign-out';
import { signIn } from '../tools/browser/sign-in';

const chart = (page: Page): Locator => page.locator('app-chart-layout');
/** Says which symbol is drawn, and where its last candle closed. */
const candles = (page: Page): Locator => chart(page).getByRole('application', { name: /^Chart/ });
const command = (page: Page, name: string): Locator => chart(page).getByRole('button', { name, exact: true });

async function choose(page: Page, symbol: string): Promise<void> {
  await page.locator('app-watchlist-page').getByText(symbol, { exact: true }).click();
}

async function expectCandles(page: Page, text: string): Promise<void> {
  await expect.poll(() => candles(page).getAttribute('aria-label')).toContain(text);
}

async function drawLine(page: Page): Promise<void> {
  const tool = command(page, 'Trend line');
  await tool.click();
  await page.keyboard.press('Escape');
  await expect.poll(() => tool.getAttribute('aria-pressed')).toBe('false');
  await tool.click();
  for (const position of [
    { x: 120, y: 60 },
    { x: 260, y: 110 },
  ]) {
    await candles(page).hover({ position });
    await candles(page).click({ position });
    await page.waitForTimeout(600); // two quick clicks are one double click
  }
}

journey('a chart follows the watchlist and the price, and comes back with all that was arranged', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await choose(page, 'ACME');
  await expectCandles(page, 'ACME');
  await choose(page, '1010');
  await app.control('price', { symbol: 'GLF~1010', price: 262 });
  await expectCandles(page, '1010, Last 262.0');
  await app.control('price', { symbol: 'GLF~1010', price: 264 });
  await expectCandles(page, '1010, Last 264.0');

  await command(page, 'Indicators').click();
  await command(page, 'Moving average').click();
  await drawLine(page);
  await command(page, 'Compare').click();
  await chart(page).locator('app-comparison-panel').getByPlaceholder('Symbol or company').fill('ACME');
  await chart(page).locator('app-symbol-search-result-list button', { hasText: 'ACME' }).first().click();
  await command(page, 'Remove: ACME').waitFor();
  expect(await findBarriers(page, 'app-chart-layout')).toEqual([]);
  await command(page, 'Saved charts').click();
  await chart(page).getByPlaceholder('Name').fill('My view');
  await command(page, 'Save this chart').click();
  await chart(page).getByText('My view').waitFor();
  const name = chart(page).getByPlaceholder('Name');
  await expect.poll(() => name.inputValue()).toBe('');
  await name.fill('My view');
  await command(page, 'Save this chart').click();
  const question = page.getByRole('alertdialog').filter({ hasText: '“My view” is saved already' });
  await question.getByRole('button', { name: 'Cancel' }).click();
  await question.waitFor({ state: 'detached' });
  expect(await name.inputValue()).toBe('My view'); // for another name
  await command(page, 'Save this chart').click();
  await question.getByRole('button', { name: 'Replace' }).click();
  await expect.poll(() => name.inputValue()).toBe('');

  await signOut(page);
  await signIn(page, 'sara');
  await choose(page, 'ACME');
  await command(page, 'Saved charts').click();
  await chart(page).getByText('My view').click();
  await expectCandles(page, '1010');
  await command(page, 'Indicators').click();
  await command(page, 'Remove: Moving average').waitFor();
  await command(page, 'Compare').click();
  await command(page, 'Remove: ACME').waitFor();
  await command(page, 'Drawings').click();
  await page.getByRole('menuitem', { name: 'Delete all drawings' }).click();
});

journey('a saved chart is there on the next device too', async ({ app }) => {
  app.institutionParams = { tradeRestApiEnabled: true };
  const office = await app.login('sara');
  await choose(office, '1010');
  await expectCandles(office, '1010');
  await command(office, 'Saved charts').click();
  await chart(office).getByPlaceholder('Name').fill('From the office');
  await command(office, 'Save this chart').click();
  await office.getByText('Saved.', { exact: true }).waitFor();

  const home = await app.login('sara');
  await choose(home, 'ACME');
  await command(home, 'Saved charts').click();
  await chart(home).getByText('From the office').click();
  await expectCandles(home, '1010');
});

journey('the page of a chart is named after the symbol that it shows', async ({ app }) => {
  const page = await app.login('sara');
  await choose(page, '1010');
  await page.keyboard.press('F7');
  const tab = page.locator('.workspace-tabs .tab.active');
  await tab.getByText('1010').waitFor();
  await page.locator('app-watchlist-page').waitFor({ state: 'detached' }); // a chart stands beside it too
  await chart(page).getByPlaceholder('Symbol').fill('ACME');
  await page.getByRole('option', { name: /^ACME/ }).first().click();
  await tab.getByText('ACME').waitFor();
  await expectCandles(page, 'ACME');
  await chart(page).getByPlaceholder('Symbol').click();
  await page.keyboard.type('1010'); // over the code that stands there
  await page.getByRole('option', { name: /^1010/ }).first().click();
  await expectCandles(page, '1010');
  await tab.getByRole('button', { name: /^Close/ }).click(); // else the next login begins with it
  await page.locator('app-watchlist-page').waitFor();
});

journey('no symbol is shown with the candles of another one, however late they are', async ({ app }) => {
  const page = await app.login('sara');
  await choose(page, '1010');
  await expectCandles(page, '1010, Last 2');
  const held: Route[] = [];
  await page.route('**/search/chart/history*', async route => {
    if (route.request().url().includes('sym=1010')) held.push(route);
    else await route.continue();
  });
  await choose(page, 'ACME');
  await expectCandles(page, 'ACME, Last 1');
  await choose(page, '1010');
  await expect.poll(() => held.length).toBeGreaterThan(0);
  await choose(page, 'ACME');
  await expectCandles(page, 'ACME, Last 1');
  for (const route of held) await route.continue().catch(() => undefined); // the chart may have given them up
  for (const route of held) await route.request().response();
  await page.evaluate('new Promise(drawn => requestAnimationFrame(() => requestAnimationFrame(drawn)))');
  await expectCandles(page, 'ACME, Last 1');

  await page.unroute('**/search/chart/history*');
  await page.route('**/search/chart/history*', route => route.fulfill({ status: 500 }));
  app.watch.allow(/500/);
  await choose(page, '1010');
  const retry = chart(page).getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  await page.unroute('**/search/chart/history*');
  await retry.click();
  await expectCandles(page, '1010, Last 2');
});
