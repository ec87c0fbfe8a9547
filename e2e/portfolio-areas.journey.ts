/*
 * Puts the holdings of one customer into two areas of a workspace, switches the second to dollars,
 * and takes the two totals as a ratio that must hold while prices move. The other half signs the
 * same customer in on a second page, gathers the scripts that arrive there and searches them for
 * the code of chart libraries. The listener has to be in place before the sign-in, else the first
 * scripts would go uncounted.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { amountOf } from './amount-of';
import { journey } from './journey';

const USER = 'sara';
/** In the code of the libraries that draw charts. */
const CHART_CODE = /\[ECharts\]|klinecharts/i;

const areas = (page: Page) => page.locator('.area');
const worthIn = async (page: Page, area: number) =>
  amountOf(await areas(page).nth(area).locator('app-holdings-total dd').nth(1).innerText());

journey('two areas show holdings in two currencies, and need nothing that draws charts', async ({ app }) => {
  const page = await app.login(USER);
  await page.locator('.area-tab').first().waitFor();
  await page.getByRole('button', { name: 'Open a workspace' }).click();
  await page.getByRole('button', { name: 'Layout 2', exact: true }).click();
  for (const area of [0, 1]) {
    await areas(page).nth(area).getByRole('button', { name: 'Portfolio', exact: true }).click();
    await areas(page).nth(area).locator('.ag-row').first().waitFor();
  }
  await areas(page).nth(1).getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('menuitem', { name: 'Currency' }).click();
  await page.getByRole('menuitemradio', { name: 'USD' }).click();
  // The two amounts are read one after the other, and prices may move between the readings, so the
  // ratio is held against a bound and not an exact rate.
  const ratio = async () => (await worthIn(page, 1)) / (await worthIn(page, 0));
  await expect.poll(ratio).toBeGreaterThan(3); // a dinar buys more than three dollars
  const before = await worthIn(page, 1);
  await expect.poll(() => worthIn(page, 1)).not.toBe(before); // prices move on
  expect(await ratio()).toBeGreaterThan(3);

  await page.locator('.workspace-tabs').getByRole('button', { name: 'Close: Day trading' }).click();
  await expect.poll(() => page.locator('.workspace-tabs .tab').count()).toBe(1);
  const otherDevice = await app.open();
  const scripts: Promise<string>[] = [];
  // A listener can't hold up the page, so the bodies are kept as promises and awaited together at
  // the end. Comparing the pathname keeps a query after ".js" from hiding a script.
  otherDevice.on('response', response => {
    if (new URL(response.url()).pathname.endsWith('.js')) scripts.push(response.text());
  });
  await signIn(otherDevice, USER);
  await areas(otherDevice).nth(1).locator('.ag-row').first().waitFor();
  await otherDevice.waitForLoadState('networkidle');
  // With nothing gathered, the search below would pass on an empty list.
  expect(scripts.length).toBeGreaterThan(0);
  expect((await Promise.all(scripts)).filter(script => CHART_CODE.test(script))).toEqual([]);
});
