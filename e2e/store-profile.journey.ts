import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';
import { openPortfolio } from './portfolio-page';

const FUND = 'FASIAA';
const profile = (page: Page): Locator => page.locator('app-layout-store-profile');
const ticket = (page: Page): Locator => page.locator('app-fund-order-ticket');

/** What stands beside a name, in the profile or in the ticket. */
function figure(place: Locator, name: string): Promise<string> {
  return place.locator('dl > div', { hasText: name }).first().locator('dd').innerText();
}

journey(
  'a fund has the same figures in portfolio, profile and ticket, and is bought after each question',
  async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await openPortfolio(app, 'sara');
    await page.getByRole('button', { name: 'Managed products' }).click();
    const report = page.locator('app-wealth-portfolio-risk-return .ag-row', { hasText: 'Asia Fund A' }).first();
    const held = (await report.innerText()).split(/\s*\n\s*/)[1];
    await page.locator('app-wealth-portfolio-grid .ag-row', { hasText: FUND }).click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Product profile' }).click();

    const place = profile(page);
    await place.getByText('Minimum investment').waitFor();
    expect(await figure(place, 'In 1 year')).toContain(held);
    const terms = ['Price per unit', 'Minimum investment'];
    const told = await Promise.all(terms.map(name => figure(place, name)));

    await app.control('refuse', { type: '99', times: 1 });
    await place.getByRole('button', { name: '1 month' }).click();
    await place.getByRole('button', { name: 'Try again' }).click();
    await place.locator('app-return-lines').waitFor();
    await expect.poll(() => findBarriers(page, 'app-layout-store-profile')).toEqual([]);

    const buy = async () => {
      await place.getByRole('button', { name: 'Buy' }).click();
      await page.getByText('carries more risk').waitFor();
      await page.getByRole('button', { name: 'Continue' }).click();
    };
    await app.control('refuse', { type: '3/55', times: 1, reason: 'Not sold to residents of your country' });
    await buy();
    await page.locator('app-snack-bar').getByText('Not sold to residents').waitFor();
    expect(await ticket(page).count()).toBe(0);
    await buy();
    await ticket(page).getByText('Minimum investment').waitFor();
    expect(await Promise.all(terms.map(name => figure(ticket(page), name)))).toEqual(told);
  },
);

journey('who has no account for funds reads that before any form', async ({ app }) => {
  const page = await app.open(`/secure/store-profile?exchangeCode=CFSFUNDS&symbolCode=${FUND}`, PHONE);
  await signIn(page, 'nina');
  await putOffNotices(page);
  await profile(page).getByText('Minimum investment').waitFor();
  await profile(page).getByRole('button', { name: 'Buy' }).tap();
  await page.locator('app-snack-bar').getByText('You have no account for this kind of product').waitFor();
  expect(await ticket(page).count()).toBe(0);
});
