/*
 * Exercises the list of research reports and the view beside or above it: paging, opening,
 * filtering, going back and failing. The helpers at the top read rows, titles and the headline of
 * the open report, and the journeys compare these with each other. Titles are read at once without
 * waiting, so a journey first waits for a row or polls. The last journey runs on its own clock to
 * get past the limit for an answer.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { goTo } from './go-to';
import { journey } from './journey';
import { PHONE } from './phone';

const REPORT_LIST = '99/0';

const rows = (page: Page): Locator => page.locator('app-research-list .article-row');
const shown = (page: Page): Locator => page.locator('app-report-view h2');
const titles = (page: Page): Promise<string[]> => rows(page).locator('.title').allInnerTexts();
const search = (page: Page): Promise<void> => page.getByRole('button', { name: 'Search', exact: true }).click();

async function openReports(page: Page): Promise<void> {
  await page.locator('.ribbon-tabs').getByRole('button', { name: 'Research' }).click();
  await page.locator('.ribbon').getByRole('button', { name: 'Research reports' }).click();
}

/** The next page comes as soon as the end of the list is in sight. */
async function scrollOn(page: Page): Promise<void> {
  // Counted before scrolling, since the end of the list may trigger the next page at once and a
  // later count would already include it.
  const count = await rows(page).count();
  await rows(page).last().scrollIntoViewIfNeeded();
  await page.locator('app-research-list .more').scrollIntoViewIfNeeded();
  await expect.poll(() => rows(page).count()).toBeGreaterThan(count);
}

journey('a report stays open while the list goes on, until something else is searched', async ({ app }) => {
  // The missing PDF further down is provoked, so its messages are announced as expected.
  app.watch.allow(/404|can not be shown/);
  const page = await app.login('sara');
  await openReports(page);
  // Waiting for index 2, the third row, ensures that there are three titles to take apart.
  const [, , third = ''] = await rows(page)
    .nth(2)
    .waitFor()
    .then(() => titles(page));
  await rows(page).nth(2).click();
  await scrollOn(page);
  // The list has grown by a page meanwhile; the headline must still be that of the third report.
  expect(await shown(page).innerText()).toBe(third);
  await page.getByRole('button', { name: 'Buy', exact: true }).nth(1).click(); // of an advisory
  await page.getByRole('dialog').getByRole('textbox', { name: 'Quantity' }).waitFor();
  await page.keyboard.press('Escape');

  // Catches every PDF requested from here on, so it has to stand before the click that opens the
  // next report.
  await page.context().route('**/reports/*.pdf', route => route.fulfill({ status: 404 }));
  await rows(page).first().click();
  await page.getByText("This report isn't available any more.").waitFor();

  await page.getByRole('combobox', { name: 'Categories' }).click();
  // The list of categories stays open between the clicks, as several can be chosen; Escape closes
  // it afterwards.
  for (const name of ['Strategy and economy', 'Daily reports', 'Real-time advisories']) {
    await page.getByRole('option', { name }).click();
  }
  await page.keyboard.press('Escape');
  await page.locator('app-research-filter').getByPlaceholder('Symbol or company').fill('ACME');
  await page.getByRole('option', { name: /^ACME/ }).first().click();
  await search(page);
  // Keeps the titles that don't fit and waits until none is left, so a failure names the
  // offenders.
  await expect.poll(async () => (await titles(page)).filter(title => !title.startsWith('Acme'))).toEqual([]);
  // A new search ends the stay of the old report: the first hit is open now.
  expect(await shown(page).innerText()).toBe((await titles(page))[0]);
});

journey('on phones a report fills the page, and the way back leads to its place in the list', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await goTo(page, '/secure/my-alerts/research');
  await rows(page).first().waitFor();
  await scrollOn(page);
  // The thirteenth row, as the index counts from zero; far enough down that a list starting again
  // at the top would be noticed.
  const report = rows(page).nth(12);
  // Functions, so that each way back is taken in its own round: first the browser's, then the
  // button's.
  const leave = [() => page.goBack(), () => page.getByRole('button', { name: 'Back', exact: true }).click()];
  for (const goBack of leave) {
    await report.scrollIntoViewIfNeeded();
    // The box is measured from the edge of the window, so an equal box after the return means an
    // equal scroll position.
    const place = await report.boundingBox();
    await report.click();
    await page.locator('app-report-view').waitFor();
    await goBack();
    await expect.poll(() => report.boundingBox()).toEqual(place);
    // Keyboard users go on where they left, so the row must also have the focus again.
    await expect.poll(() => report.evaluate(row => row === document.activeElement)).toBe(true);
  }
});

journey('reports that are refused, lost or late', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.login('sara');
  await app.control('refuse', { type: REPORT_LIST, times: 1 });
  await openReports(page);
  const retry = page.locator('app-research-list').getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  await app.control('lose', { type: REPORT_LIST });
  await retry.click();
  // The button has to disappear first: it shows that the second request is on its way before the
  // clock moves, and that the next click meets a new button.
  await expect.poll(() => retry.count()).toBe(0);
  // Just over the ten seconds that the journey of preferences counts as the limit for an answer.
  await app.passTime(page, 11);
  await retry.click();
  await rows(page).first().waitFor();
});
