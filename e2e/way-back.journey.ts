import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';
import { PHONE } from './phone';

const address = (page: Page) => new URL(page.url()).pathname;
/** Not Playwright's own: that waits for a page, which a layer that is left doesn't bring. */
const goBack = (page: Page) => page.evaluate(() => history.back());

journey('the way back of a phone leaves menus, sheets and steps before it leaves their page', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await page.locator('[data-ready=true]').waitFor();
  const start = address(page);
  const menu = page.locator('app-more-panel');
  await page.getByRole('button', { name: 'Menu', exact: true }).tap();
  await menu.waitFor();
  await goBack(page);
  await menu.waitFor({ state: 'detached' });
  await expect.poll(() => address(page)).toBe(start);

  await page.getByRole('button', { name: 'Remove symbols' }).tap();
  await page.getByRole('checkbox', { name: 'Select this row' }).first().waitFor();
  await goBack(page);
  await page.getByRole('button', { name: 'Remove symbols' }).waitFor();
  await expect.poll(() => address(page)).toBe(start);

  await page.locator('app-mobile-footer').getByRole('button', { name: 'Portfolio' }).tap();
  await page.locator('app-tab-bar').getByRole('button', { name: 'Holdings' }).tap();
  await page.locator('app-holdings-table .ag-row .sym', { hasText: '1010' }).first().tap();
  const sheet = page.getByRole('dialog');
  await sheet.waitFor();
  const portfolio = address(page);
  await goBack(page);
  await sheet.waitFor({ state: 'detached' });
  await expect.poll(() => address(page)).toBe(portfolio);

  await page.locator('app-holdings-table .ag-row .sym', { hasText: '1010' }).first().tap();
  await sheet.getByRole('button', { name: 'Buy', exact: true }).tap();
  const quantity = page.getByLabel('Quantity', { exact: true });
  await quantity.fill('7');
  const ticket = address(page);
  for (const leave of [() => goBack(page), () => page.getByRole('button', { name: 'Back', exact: true }).tap()]) {
    await page.getByRole('button', { name: /^Buy / }).tap();
    await page.getByRole('heading', { name: 'Confirm order' }).waitFor();
    await leave();
    await expect.poll(() => quantity.inputValue()).toBe('7');
    await expect.poll(() => address(page)).toBe(ticket);
  }
  await goBack(page);
  await expect.poll(() => address(page)).toBe(portfolio);
  await goBack(page);
  await expect.poll(() => address(page)).toBe(start);

  await page.getByRole('button', { name: 'Menu', exact: true }).tap();
  await menu.waitFor();
  await page.evaluate(() => history.forward());
  await menu.waitFor({ state: 'detached' });
  await expect.poll(() => address(page)).toBe(start);
  await page.locator('app-watchlist-page').waitFor();
});
