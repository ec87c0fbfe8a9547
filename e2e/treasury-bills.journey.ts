import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';
import { message } from './message';
import { signOut } from './sign-out';

const bills = (page: Page): Locator => page.locator('app-us-treasury-saving');

journey('a treasury bill is bought in the window after the login', async ({ app }) => {
  const page = await app.login('nina');
  await bills(page).locator('li', { hasText: '3 months' }).getByRole('button', { name: 'Invest' }).press('Enter');
  const amount = bills(page).getByLabel('Amount');
  await expect.poll(() => amount.evaluate(field => field === document.activeElement)).toBe(true);
  const invest = bills(page).getByRole('button', { name: 'Invest' });
  expect(await amount.inputValue()).toBe('1000.00');

  await bills(page).getByLabel('Trading password').fill('Trade1234');
  await amount.fill('900');
  await invest.click();
  await message(page)
    .getByText(/The minimum investment is .?1,000 USD/)
    .waitFor();
  await amount.fill('1250');
  await invest.click();
  await message(page).getByText('a multiple of 100').waitFor();

  await amount.fill('1200');
  await bills(page).getByRole('button', { name: 'Terms and conditions' }).click();
  await bills(page).getByText('held until they mature').waitFor();
  await bills(page).getByRole('button', { name: 'Back' }).click();
  expect(await amount.inputValue()).toBe('1200.00');

  await app.control('refuse', { type: '1/1057', times: 1, reason: 'No bills today' });
  await invest.click();
  await message(page).getByText('No bills today').waitFor();
  expect(await amount.inputValue()).toBe('1200.00');
  const password = bills(page).getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  await amount.press('Enter'); // leads to the button, and sends nothing
  await expect.poll(() => invest.evaluate(button => button === document.activeElement)).toBe(true);
  await invest.click();
  await message(page)
    .getByText(/has been received .*Treasury bills, 3 months/)
    .waitFor();
  await bills(page).waitFor({ state: 'detached' });
  const { orders, faults } = (await app.control('read', { user: 'nina' })) as Record<string, readonly object[]>;
  expect(faults).toEqual([]);
  expect(orders).toContainEqual(expect.objectContaining({ symbol: 'TB3M', orderQuantity: 1200, side: '1' }));

  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Instrument type' }).click();
  await page.getByRole('menuitemradio', { name: 'All', exact: true }).click();
  const bill = page.locator('app-order-list .ag-row', { hasText: 'Treasury bills, 3 months' });
  await bill.filter({ hasText: 'Processing' }).locator('[col-id=side]').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Cancel order' }).click();
  const cancellation = page.locator('app-order-cancellation');
  await cancellation.getByLabel('Trading password').fill('Trade1234');
  await cancellation.getByRole('button', { name: 'Cancel order' }).click();
  await bill.getByText('Cancelled').waitFor();
});

journey('who wants no treasury bills finds them in the ribbon, and his own from there', async ({ app }) => {
  const page = await app.login('nina');
  await bills(page).getByLabel("Don't show this again").check();
  await bills(page).getByRole('button', { name: 'Close' }).click();
  await bills(page).waitFor({ state: 'detached' });
  await signOut(page);

  const later = await app.login('nina');
  await later.locator('[data-settled=true]').waitFor();
  expect(await bills(later).count()).toBe(0);
  await later.locator('#portfolioRibbonTab').click();
  await later.getByRole('button', { name: 'Treasury bills' }).click();
  await bills(later).locator('li', { hasText: '3 months' }).waitFor();
  await bills(later).getByRole('button', { name: 'Your treasury bills' }).click();
  await later.locator('app-treasury-positions .ag-row', { hasText: '3 months' }).waitFor();
});
