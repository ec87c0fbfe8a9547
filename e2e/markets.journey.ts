/*
 * Goes through the market page in one long journey: overview, indices and rankings, each leading
 * to the workspace of a symbol. The steps build on each other, since the workspace tabs opened on
 * the way are used to return. Refused requests are arranged in between to see that the rankings
 * can recover.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';

const COMMON_DATA = '99';

const tab = (page: Page, name: string): Promise<void> =>
  page.locator('app-tab-bar button', { hasText: name }).first().click();
const workspaceTab = (page: Page, name: string): Promise<void> =>
  page.locator('.workspace-tabs .tab', { hasText: name }).waitFor();

journey(
  'the market page shows an exchange, the markets of the world and the rankings, and leads to each symbol',
  async ({ app }) => {
    const page = await app.open('/secure/market-overview');
    await signIn(page, 'sara');
    const overview = page.locator('app-market-overview');
    await overview.getByText('5-day avg').first().waitFor();
    expect(await findBarriers(page, 'app-layout-one-by-two')).toEqual([]);
    await expect.poll(() => overview.locator('app-shares dt').count()).toBeGreaterThan(3);

    // Pressed by key, because the next line expects the focus to move on to the tab that was
    // opened.
    await page.locator('app-top-stocks-chart').getByRole('button', { name: 'More' }).press('Enter');
    await page.locator('app-tab-bar button:focus', { hasText: 'Top stocks' }).waitFor();

    await tab(page, 'Indices');
    const list = page.locator('app-gms-list');
    // Must be seen before the region is chosen; otherwise its absence afterwards would say nothing
    // about the filter.
    await list.getByText('Broad 50').waitFor();
    await list.getByRole('combobox', { name: 'Region' }).click();
    await page.getByRole('option', { name: 'Middle East' }).click();
    await list.getByText('Broad 50').waitFor({ state: 'detached' });
    await list.getByText('Gulf Banks').click();
    await workspaceTab(page, 'GBNK');

    // Arranged before the rankings are opened, so that their requests fail and "Try again"
    // appears.
    await app.control('refuse', { type: COMMON_DATA, times: 2, reason: 'Closed' });
    await page.locator('.workspace-tabs').getByText('Market overview').click();
    await tab(page, 'Top stocks');
    const rankings = page.locator('app-top-stocks');
    await rankings.getByRole('combobox', { name: 'Exchange' }).click();
    await page.getByRole('option', { name: 'Sands Exchange' }).click();
    await rankings.getByRole('button', { name: 'Try again' }).first().click();
    await app.control('market', { rate: 0 }); // or another one is first when it is pressed
    const name = await rankings.locator('li button .sym').first().innerText();
    // Found by the name just read and not by its position, so the symbol that is pressed is the
    // one expected in the workspace.
    await rankings
      .locator('li button', { has: page.getByText(name, { exact: true }) })
      .first()
      .click();
    await workspaceTab(page, name);
    await page.keyboard.press('F4'); // for the symbol of the page, not for the one of the workspace
    await page.locator('.popup-window').getByText(name, { exact: true }).waitFor();
  },
);
