/*
 * Plays the screener from choosing rules to paging through results, on a desktop and on a phone.
 * Rules are set with choose, sent with screen, and the answer is read as the ids of its rows. Two
 * sets of ids taken at different times show whether the same results are there. The journeys check
 * that rules, page and results survive leaving the screener, and that refused, lost or late
 * answers don't spoil them.
 */
import { Locator, Page, devices } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';

const SCREENER = '45';

const results = (page: Page): Locator => page.locator('app-screener-results');
const rows = (page: Page): Locator => results(page).locator('.ag-row');
/**
 * Sorted because the grid needn't keep its rows in the document in the order they are seen; two
 * reads of one page then compare equal.
 */
const rowIds = (page: Page) => rows(page).evaluateAll(list => list.map(row => row.getAttribute('row-id')).sort());
/**
 * The exact name matters: "Screen" would otherwise match the "Screener" button too.
 */
const screen = (page: Page): Promise<void> => page.getByRole('button', { name: 'Screen', exact: true }).click();

async function openScreener(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Screener' }).first().click();
  await page.getByRole('combobox', { name: 'Price to earnings' }).waitFor();
}

/**
 * Both names are exact, so a criterion or condition that merely contains the text is not hit.
 */
async function choose(page: Page, criterion: string, condition: string): Promise<void> {
  await page.getByRole('combobox', { name: criterion, exact: true }).click();
  await page.getByRole('option', { name: condition, exact: true }).click();
}

async function chooseThree(page: Page): Promise<void> {
  await choose(page, 'Average volume', 'above 500,000');
  await choose(page, 'Market value', 'above 10 billion');
  await choose(page, 'Price to earnings', '10 to 20');
}

journey(
  'three rules, another sort, the next page and a result: the way back shows the same screen',
  async ({ app }) => {
    const page = await app.login('sara');
    await openScreener(page);
    await chooseThree(page);
    await page.getByRole('checkbox', { name: 'All' }).uncheck();
    const unitedStates = page.getByRole('checkbox', { name: 'United States' });
    // Clearing "All" clears the single countries, perhaps a moment later. Checking a box that
    // still counts as checked does nothing, and it would then end up empty.
    await expect.poll(() => unitedStates.isChecked()).toBe(false);
    await unitedStates.check();
    await screen(page);
    await results(page).getByRole('columnheader', { name: 'Symbol' }).click();
    // Takes the part of the first id after "~" and its first letter, so an id ending in "~ACME"
    // gives "A". Polled, since the sorted answer has to arrive before the next page is asked for.
    await expect.poll(() => rowIds(page).then(([first]) => first?.split('~')[1]?.[0])).toBe('A');
    await results(page).getByRole('button', { name: 'Next' }).click();
    await results(page).getByText(/^2 of/).waitFor();
    // The ids of page two, the reference for the return.
    const found = await rowIds(page);

    await rows(page).first().click();
    await page.locator('app-detail-quote').waitFor();
    await page.keyboard.press('Escape');
    // Leaves the screener for another page altogether; closing the details of a result alone would
    // prove little.
    await page.getByRole('button', { name: 'Watchlist' }).first().click();
    await page.locator('app-watchlist-page').waitFor();
    await openScreener(page);
    // The page number is awaited before the ids, so that the comparison is about page two.
    await results(page).getByText(/^2 of/).waitFor();
    await expect.poll(() => rowIds(page)).toEqual(found);
    await page.getByRole('combobox', { name: 'Price to earnings' }).getByText('10 to 20').waitFor();
    // Kuwait was cleared along with "All" and must not be selected again.
    expect(await page.getByRole('checkbox', { name: 'Kuwait' }).isChecked()).toBe(false);
  },
);

journey('a search that is refused, late or lost says so, and keeps what was chosen', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.login('sara');
  await openScreener(page);
  // No rule is chosen yet, so the answer is a hint and no results.
  await screen(page);
  await page.getByText('Choose at least one condition').waitFor();
  await chooseThree(page);

  // The reason given here has to reach the user word for word.
  await app.control('refuse', { type: SCREENER, reason: 'The screener is closed' });
  await screen(page);
  await results(page).getByText('The screener is closed').waitFor();
  await app.control('lose', { type: SCREENER });
  await results(page).getByRole('button', { name: 'Try again' }).click();
  // Lets the limit for an answer pass, after which the search offers another try; the rules chosen
  // before are still in force.
  await app.passTime(page, 11);
  await results(page).getByRole('button', { name: 'Try again' }).click();
  await rows(page).first().waitFor();

  // The search for "below 10" is held back for 1.5 seconds, so the one for "above 20" is sent
  // while its answer is still out.
  await app.control('delay', { type: SCREENER, ms: 1500 });
  await choose(page, 'Price to earnings', 'below 10');
  await screen(page);
  await choose(page, 'Price to earnings', 'above 20');
  await screen(page);
  await rows(page).first().waitFor();
  const found = await rowIds(page);
  // Once the overtaken answer has come in, the rows must be the same; it may not replace the
  // results of the later search.
  await app.awaitLateAnswers(page);
  expect(await rowIds(page)).toEqual(found);
});

journey('on a phone the results are a page of their own, and the way back leads to the rules', async ({ app }) => {
  const page = await app.open('/secure/screener', devices['iPhone 13']);
  await signIn(page, 'sara');
  await chooseThree(page);
  await screen(page);
  await rows(page).first().waitFor();
  await results(page).getByRole('button', { name: 'Next' }).click();
  await results(page).getByText(/^2 of/).waitFor();
  await rows(page).first().click();
  await page.locator('app-phone-symbol-page').waitFor();
  const back = page.getByRole('button', { name: 'Back' });
  // Each step back undoes one step forward: first from the symbol to page two of the results, then
  // from there to the rules.
  await back.click();
  await results(page).getByText(/^2 of/).waitFor();
  await back.click();
  await page.getByRole('combobox', { name: 'Price to earnings' }).getByText('10 to 20').waitFor();
});
