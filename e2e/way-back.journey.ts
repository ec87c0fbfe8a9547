import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';
import { PHONE } from './phone';

const address = (page: Page) => new URL(page.url()).pathname;

journey('the way back of a phone leaves menus, sheets and steps before it leaves their page', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await page.locator('[data-ready=true]').waitFor();
  const start = address(page);
  const menu = page.locator('app-more-panel');
  await page.getByRole('button', { name: 'Menu', exact: true }).tap();
  await menu.waitFor();
  await page.goBack();
  await menu.waitFor({ state: 'detached' });
  expect(address(page)).toBe(start);

  await page.locator('app-mobile-footer').getByRole('button', { name: 'Portfolio' }).tap();
  await page.locator('app-tab-bar').getByRole('button', { name: 'Holdings' }).tap();
  await page.locator('app-holdings-table .ag-row .sym', { hasText: '1010' }).first().tap();
  const sheet = page.getByRole('dialog');
  await sheet.waitFor();
  const portfolio = address(page);
  await page.goBack();
  await sheet.waitFor({ state: 'detached' });
  expect(address(page)).toBe(portfolio);

  await page.locator('app-holdings-table .ag-row .sym', { hasText: '1010' }).first().tap();
  await sheet.getByRole('button', { name: 'Buy', exact: true }).tap();
  const quantity = page.getByLabel('Quantity', { exact: true });
  await quantity.fill('7');
  const ticket = address(page);
  for (const goBack of [() => page.goBack(), () => page.getByRole('button', { name: 'Back', exact: true }).tap()]) {
    await page.getByRole('button', { name: /^Buy / }).tap();
    await page.getByRole('heading', { name: 'Confirm order' }).waitFor();
    await goBack();
    await expect.poll(() => quantity.inputValue()).toBe('7');
    expect(address(page)).toBe(ticket);
  }
  await page.goBack();
  await expect.poll(() => address(page)).toBe(portfolio);
  await page.goBack();
  await expect.poll(() => address(page)).toBe(start);
});
