import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { closeIntroductions } from './portfolio-page';

const [CODE, NAME] = ['FASIAA', 'Asia Fund A'];

async function choose(page: Page, ...entries: readonly string[]): Promise<void> {
  for (const name of entries) await page.getByRole('menuitem', { name, exact: true }).click();
}

const shown = (page: Page, selector: string): Locator => page.locator(selector).filter({ visible: true });
const card = (page: Page, place: string): Locator =>
  shown(page, place).locator('app-store-item-card', { hasText: NAME });
const list = 'app-store-watchlist-page';

/** Leads to the place and has the fund bought there. */
const purchases: Readonly<Record<string, (page: Page) => Promise<void>>> = {
  'its card': async page => {
    await card(page, list).getByRole('button', { name: 'More' }).first().click();
    await choose(page, 'Buy');
  },
  'the list': async page => {
    await shown(page, list).getByRole('button', { name: 'Grid' }).click();
    await shown(page, list).locator('.ag-row', { hasText: NAME }).click({ button: 'right' });
    await choose(page, 'Buy');
  },
  'its profile': async page => {
    await goTo(page, `/secure/store-profile?exchangeCode=CFSFUNDS&symbolCode=${CODE}`);
    await shown(page, 'app-layout-store-profile').getByRole('button', { name: 'Buy' }).click();
  },
  "the customer's own list": async page => {
    await goTo(page, '/secure/store/overview');
    await card(page, 'app-store-my-watchlists').click({ button: 'right' });
    await choose(page, 'Buy');
  },
  'a watchlist': async page => {
    await goTo(page, '/secure/watchlist');
    await shown(page, 'app-watchlist-page').locator('.ag-row', { hasText: CODE }).click({ button: 'right' });
    await choose(page, 'Buy');
  },
  'her holdings': async page => {
    await goTo(page, '/secure/portfolio?directlyNavigateTab=wealth');
    await shown(page, 'app-wealth-portfolio-grid').locator('.ag-row', { hasText: NAME }).click({ button: 'right' });
    await choose(page, 'Buy more');
  },
};

journey('wherever a risky fund is bought, its buyer is warned and reads why he can not have it', async ({ app }) => {
  const page = await app.login('sara');
  await closeIntroductions(page);
  await goTo(page, '/secure/store/funds');
  for (const watchlist of ['Store Watchlist', 'My watchlist']) {
    await card(page, list).click({ button: 'right' });
    await choose(page, 'Add to a watchlist', watchlist);
    await page.getByRole('button', { name: 'OK' }).click();
  }
  const warning = page.getByRole('alertdialog').filter({ hasText: 'carries more risk' });
  for (const [place, buy] of Object.entries(purchases)) {
    await buy(page);
    await warning.getByRole('button', { name: 'Cancel' }).click();
    await warning.waitFor({ state: 'detached' });
    const reason = `Not sold to you from ${place}`;
    await app.control('refuse', { type: '3/55', times: 1, reason });
    await buy(page);
    await warning.getByRole('button', { name: 'Continue' }).click();
    await message(page).getByText(reason).waitFor();
    expect(await page.locator('app-fund-order-ticket').count(), place).toBe(0);
  }
});
