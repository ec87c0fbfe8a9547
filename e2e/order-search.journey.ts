/*
 * Drives the search for former orders through a browser: as a page with filter and pager, as an
 * area of a workspace, and on a phone. Most journeys begin with a sign-in and a search, then step
 * through the pages, and the pager's text tells them when an answer has arrived. Commands given
 * through `app.control` change how the next answers come, so they precede the click that asks for
 * them. The grid fills after the pager or apart from it, and for that reason rows are polled
 * rather than read once.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { typedDay } from './day';
import { journey } from './journey';
import { PHONE } from './phone';

/**
 * A locator holds no rows; it looks them up again at each use. Calling this before or after a page
 * change therefore makes no difference.
 */
const rows = (page: Page) => page.locator('app-order-search .ag-row');
const pager = (page: Page) => page.locator('app-pager');
/**
 * Reads the ids in one call inside the page, so they belong to one moment of the grid. It does not
 * wait: an empty grid gives `[]`, and a row without the attribute gives null.
 */
const rowIds = (page: Page) => rows(page).evaluateAll(list => list.map(row => row.getAttribute('row-id')));

/** All orders of the last months, of which there are more than two pages. */
async function searchAll(app: App): Promise<Page> {
  const page = await app.open('/secure/orders');
  await signIn(page, 'sara');
  await page.locator('app-orders-page nav').getByRole('button', { name: 'Search' }).click();
  await page.getByRole('textbox', { name: 'From', exact: true }).fill(typedDay(-100));
  await page.getByRole('combobox', { name: 'Instrument type' }).click();
  await page.getByRole('option', { name: 'All', exact: true }).click();
  await page.locator('app-orders-filter').getByRole('button', { name: 'Search' }).click();
  // Three pages are a precondition for the callers, which go on to the second or third page.
  // Without this wait they could press Next before the first answer is there.
  await pager(page).getByText('1 of 3').waitFor();
  return page;
}

journey('former orders are found page by page, each under its own number', async ({ app }) => {
  const page = await searchAll(app);
  const found = new Set<string | null>();
  for (const place of ['1 of 3', '2 of 3', '3 of 3']) {
    await pager(page).getByText(place).waitFor();
    // The pager may name the new page while the grid still shows the former one. A page counts as
    // new when it has rows and none of their ids was met before; on the first page `found` is
    // empty, so rows alone suffice.
    const isNewPage = async () => {
      const ids = await rowIds(page);
      return ids.length > 0 && !ids.some(id => found.has(id));
    };
    await expect.poll(isNewPage).toBe(true);
    for (const id of await rowIds(page)) found.add(id);
    if (place !== '3 of 3') await page.getByRole('button', { name: 'Next' }).click();
  }
  // The set holds each id once, so its size equals the announced total only if no order is lost
  // between pages.
  await pager(page).getByText(`Orders: ${found.size}`).waitFor();

  await app.control('reorder', { type: '2/111' });
  // Nothing waits for this page: its request may still be under way when the search by number is
  // sent, and the list must end with the latter.
  await page.getByRole('button', { name: 'Previous' }).click();
  // A set keeps the order of insertion, so this is the first order of the first page.
  const orderId = [...found][0] ?? '';
  // Moves each digit to the Arabic-Indic ones that begin at 0x660: "7" becomes 0x667, "٧". The
  // search must find the order although its id is written with Latin digits.
  const inArabic = orderId.replace(/\d/g, digit => String.fromCharCode(0x660 + Number(digit)));
  await page.getByRole('textbox', { name: 'Order no.' }).fill(inArabic);
  await page.getByRole('textbox', { name: 'Order no.' }).press('Enter');
  await pager(page).getByText('1 of 1').waitFor();
  await expect.poll(() => rowIds(page)).toEqual([orderId]);
  await app.awaitLateAnswers(page);
  // Read once and not polled: after the late answers the list must still hold this one order, and
  // a poll would also accept a list that is only later replaced.
  expect(await rowIds(page)).toEqual([orderId]);
  await rows(page).first().locator('[col-id=side]').dblclick();
  await page.locator('app-order-detail').getByText(orderId).waitFor();
});

journey('a search that was refused says so, and can be tried again', async ({ app }) => {
  const page = await searchAll(app);
  await app.control('refuse', { type: '2/11', reason: 'The archive is closed' });
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByText('The archive is closed').waitFor();
  // The refused page is not entered, so the pager stays on the first. Trying again then asks for
  // the second page, not for the first.
  await pager(page).getByText('1 of 3').waitFor();
  await page.getByRole('button', { name: 'Try again' }).click();
  await pager(page).getByText('2 of 3').waitFor();
});

journey('an area of a workspace finds former orders too, and says by what they are narrowed', async ({ app }) => {
  const page = await app.login('sara');
  const area = page.locator('.area', { has: page.locator('app-order-list') });
  const filter = page.getByRole('dialog', { name: 'Filter' });
  await area.locator('.ag-row').first().waitFor();
  await area.getByRole('button', { name: 'Filter' }).click();
  await filter.getByRole('combobox', { name: 'Status' }).click();
  await page.getByRole('option', { name: 'Queued' }).click();
  await filter.getByRole('button', { name: 'Search' }).click();
  await area.getByText('for all portfolios · Queued').waitFor();
  await expect.poll(() => area.locator('.ag-row', { hasNotText: 'Queued' }).count()).toBe(0);

  await area.getByRole('button', { name: 'Search' }).click();
  // This text comes with the result of the search; the row id below must be read from that result
  // and not from the list before it.
  await area.getByText(/Orders: \d/).waitFor();
  const orderId = (await area.locator('.ag-row').first().getAttribute('row-id')) ?? '';
  await area.getByRole('button', { name: 'Filter' }).click();
  // Removes the status chosen above. Otherwise "Queued" would still stand between the portfolios
  // and the order number in the line awaited below.
  await filter.getByRole('button', { name: 'Reset' }).click();
  await filter.getByRole('textbox', { name: 'Order no.' }).fill(orderId);
  await filter.getByRole('textbox', { name: 'Order no.' }).press('Enter');
  await area.getByText(`for all portfolios · ${orderId}`).waitFor();
  await expect.poll(() => area.locator('.ag-row').count()).toBe(1);
});

journey('a phone comes back to the page of the order that was opened', async ({ app }) => {
  const page = await app.open('/secure/orders', PHONE);
  await signIn(page, 'sara');
  await page.locator('app-orders-page nav').getByRole('button', { name: 'Search' }).tap();
  await page.getByRole('button', { name: 'Filter' }).tap();
  await page.getByRole('textbox', { name: 'From', exact: true }).fill('01-01-2020');
  await page.getByRole('combobox', { name: 'Instrument type' }).tap();
  await page.getByRole('option', { name: 'All', exact: true }).tap();
  await page.locator('app-orders-filter').getByRole('button', { name: 'Search' }).tap();
  await pager(page).getByText('1 of 3').waitFor();
  await page.getByRole('button', { name: 'Next' }).tap();
  await pager(page).getByText('2 of 3').waitFor();
  await rows(page).first().locator('[col-id=side]').tap();
  await page.locator('app-order-detail').waitFor();
  await page.goBack();
  // The second page is expected, not the first: going back must restore the place in the result
  // along with the search.
  await pager(page).getByText('2 of 3').waitFor();
});

journey('a phone comes back to the search as it was left', async ({ app }) => {
  const page = await app.open('/secure/orders', PHONE);
  await signIn(page, 'sara');
  await page.locator('app-orders-page nav').getByRole('button', { name: 'Search' }).tap();
  await page.getByRole('button', { name: 'Filter' }).tap();
  await page.getByRole('combobox', { name: 'Status' }).tap();
  await page.getByRole('option', { name: 'Queued' }).tap();
  await page.locator('app-symbol-field button').tap();
  // The keys typed next go to whatever has the focus. Waiting until the orders page is gone keeps
  // them from reaching it instead of the symbol search.
  await page.locator('app-orders-page').waitFor({ state: 'detached' });
  await page.keyboard.type('1010');
  await page.getByText('Sample Bank').first().tap();
  await page
    .locator('app-order-search')
    .getByText(/Queued · 1010/)
    .waitFor();
  await expect.poll(() => rows(page).count()).toBe(2);
  await rows(page).first().locator('[col-id=side]').tap();
  await page.locator('app-order-detail').waitFor();
  await page.goBack();
  await page
    .locator('app-order-search')
    .getByText(/Queued · 1010/)
    .waitFor();
  // The same two rows as before the order was opened: the filter must still be applied, not merely
  // named.
  await expect.poll(() => rows(page).count()).toBe(2);
});
