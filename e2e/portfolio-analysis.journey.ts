import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { journey } from './journey';
import { putOffNotices } from './notices';

const PAGE = 'app-advanced-portfolio-layout';

async function openAnalysis(app: App): Promise<Page> {
  const page = await app.login('sara');
  await page.locator('.ag-row').first().waitFor();
  await page.keyboard.press('F9');
  await page.locator(PAGE).waitFor();
  return page;
}

journey('every tab of the portfolio analysis follows its header, and they agree', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openAnalysis(app);
  const tab = (name: string) => page.locator(PAGE).getByRole('button', { name, exact: true });
  const choose = async (field: string, option: string) => {
    await page.locator(PAGE).getByRole('combobox', { name: field }).first().click();
    await page.getByRole('option', { name: option, exact: true }).click();
  };

  await tab('Profit and loss').click();
  const realised = page.locator('app-realized-pnl-history .figures dd').first();
  await expect.poll(() => realised.innerText()).toMatch(/\d/);
  const result = amountOf(await realised.innerText());
  await tab('Trades').click();
  const netProfit = page.locator('app-adv-portfolio-trade-chart dl div').filter({ hasText: 'Result' }).locator('dd');
  await expect.poll(async () => Math.abs(amountOf(await netProfit.innerText()) - result)).toBeLessThan(0.01);

  await tab('Holdings').click();
  const worth = page.locator('app-holdings-total dd').nth(1);
  await expect.poll(async () => amountOf(await worth.innerText())).toBeGreaterThan(0);
  const inDinars = amountOf(await worth.innerText());
  await choose('Currency', 'USD');
  // a dinar buys more than three dollars
  await expect.poll(async () => amountOf(await worth.innerText()) / inDinars).toBeGreaterThan(3);

  for (const [name, element] of [
    ['Overview', 'app-portfolio-summary'],
    ['Statement', 'app-net-value-chart'],
    ['Holdings', 'app-adv-portfolio-holdings-list'],
    ['Dividends', 'app-adv-portfolio-collected-dividends'],
  ] as const) {
    await tab(name).click();
    await page.locator(element).waitFor();
    await expect.poll(() => findBarriers(page, element)).toEqual([]);
  }
  await tab('Orders').click();
  await page.locator('app-order-list').waitFor();
  await tab('Closed positions').click();
  await page.locator('app-closed-positions').waitFor();
});

journey('who is not entitled to the analysis finds the plain portfolio', async ({ app }) => {
  const page = await app.login('empty');
  await putOffNotices(page);
  await page.keyboard.press('F9');
  await page.locator('app-portfolio-page').getByText('You hold nothing').waitFor();
});
