import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { acceptRisk } from './accept-risk';
import { findBarriers } from './accessibility';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';
import { openPortfolio } from './portfolio-page';

const [FUND, NAME] = ['FASIAA', 'Asia Fund A'];
const profile = (page: Page): Locator => page.locator('app-layout-store-profile');
const ticket = (page: Page): Locator => page.locator('app-fund-order-ticket');

/** What the profile says beside a name. */
async function figure(place: Locator, name: string): Promise<string> {
  return (await place.locator('dl > div', { hasText: name }).first().locator('dd').innerText()).trim();
}

async function expectIn(place: Locator, figures: readonly string[]): Promise<void> {
  for (const text of figures) await expect.poll(() => place.innerText()).toContain(text);
}

journey('a fund has the same figures wherever it stands, down to its ticket', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, 'sara');
  await page.getByRole('button', { name: 'Managed products' }).click();
  await page.locator('app-wealth-portfolio-grid .ag-row', { hasText: NAME }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Product profile' }).click();
  const place = profile(page);
  await place.getByText('Minimum investment').waitFor();
  const names = ['In 1 year', 'Price per unit', 'Minimum investment'];
  const [returned = '', unitPrice = '', ...terms] = await Promise.all(names.map(name => figure(place, name)));

  await app.control('refuse', { type: '99', times: 1 });
  await place.getByRole('button', { name: '1 month' }).click();
  await place.getByRole('button', { name: 'Try again' }).click();
  await place.locator('app-day-lines').waitFor();
  await expect.poll(() => findBarriers(page, 'app-layout-store-profile')).toEqual([]);

  await place.getByRole('button', { name: 'Buy' }).click();
  await acceptRisk(page, ticket(page));
  await expectIn(ticket(page), [unitPrice]); // more of what she holds may be less than a first investment
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await expectIn(page.locator('app-wealth-portfolio-risk-return .ag-row', { hasText: NAME }).first(), [returned]);
  await goTo(page, '/secure/store/overview');
  await expectIn(page.locator('app-store-overview-top-picks tr', { hasText: NAME }), [returned]);
  await goTo(page, '/secure/store/funds');
  await expectIn(page.locator('app-store-item-card', { hasText: NAME }), [returned, unitPrice, ...terms]);
  await page.getByRole('button', { name: 'Grid' }).click();
  await expectIn(page.locator('app-store-watchlist-grid .ag-row', { hasText: NAME }), [returned, unitPrice, ...terms]);
});

journey('who has no account for funds reads that before any form, and can ask for one', async ({ app }) => {
  const page = await app.open(`/secure/store-profile?exchangeCode=CFSFUNDS&symbolCode=${FUND}`, PHONE);
  await signIn(page, 'nina');
  await putOffNotices(page);
  await profile(page).getByText('Minimum investment').waitFor();
  await profile(page).getByRole('button', { name: 'Buy' }).tap();
  const reason = page.getByRole('alertdialog').filter({ hasText: 'You have no account for this kind of product' });
  await reason.getByRole('button', { name: 'Send an inquiry' }).tap();
  await page.locator('app-help-support-inquiry').waitFor();
  expect(await ticket(page).count()).toBe(0);
});
