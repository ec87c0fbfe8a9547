/*
 * Two browser journeys over lists of news: one follows the news of single symbols through a
 * delayed and a refused answer, the other reads, filters and scrolls the news page and ends on a
 * phone. Both find their rows through `headlines`, which takes a page or a part of it, so the same
 * rows can be sought everywhere or in one component alone. The first steers the answers with
 * `app.control`, where an order counts for one time, so it has to stand just before the step that
 * it is meant for.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { PHONE } from './phone';

const NEWS_LIST = '99/15';

const headlines = (page: Page | Locator): Locator => page.locator('app-news-announcements .article-row');
const choose = (page: Page, symbol: string): Promise<void> =>
  page.locator('app-watchlist-page').getByText(symbol, { exact: true }).click();

journey('the news of a symbol stand under its name only, also when they come late or not at all', async ({ app }) => {
  const page = await app.login('sara');
  await choose(page, 'ACME');
  const tabs = page.locator('.area-tab');
  await tabs.filter({ hasText: 'News' }).click();
  await headlines(page).filter({ hasText: 'Acme' }).first().waitFor();
  await headlines(page).first().click();
  const window = page.getByRole('dialog');
  await window.getByRole('button', { name: 'Next', exact: true }).click();
  // Waiting begins before the click and is awaited after it; a popup that opens during the click
  // would be missed otherwise.
  const opened = page.waitForEvent('popup');
  await window.getByText('Read the whole article').click();
  // Read after "Next", so the article that opened must be about the second headline, not the
  // first.
  const headline = await window.locator('article h2').innerText();
  const article = await opened;
  await article.getByRole('heading', { name: headline }).waitFor();
  await article.close(); // behind it the page would draw once a second
  await page.keyboard.press('Escape');

  await app.control('delay', { type: NEWS_LIST, times: 1, ms: 5000 });
  const search = page.getByPlaceholder('Symbol or company').first();
  const find = async (symbol: string) => {
    await search.fill(symbol);
    const option = page.getByRole('option', { name: new RegExp(`^${symbol}`) }).first();
    const text = await option.innerText();
    await option.click();
    return text;
  };
  // The second line of the option's text is kept as the words by which late headlines would be
  // recognised.
  const [, late = ''] = (await find('1516')).split('\n');
  // The delay must have caught this answer before another symbol is chosen, or it could fall on
  // the news of 1011.
  await expect.poll(() => app.lateAnswers()).toBe(1);
  await find('1011');
  const widget = page.locator('app-news-announcements');
  await widget.getByText('1011.GLF').waitFor();
  // A count of zero proves nothing while the late answer is still on its way.
  await app.awaitLateAnswers(page);
  expect(await headlines(page).filter({ hasText: late }).count()).toBe(0);

  await app.control('refuse', { type: NEWS_LIST, times: 1, reason: 'Closed' });
  await find('WRLD');
  await widget.getByRole('button', { name: 'Try again' }).click();
  // Either outcome shows that the second attempt was answered.
  await headlines(page).first().or(widget.getByText('Nothing suits your filters')).waitFor();
});

journey('news are found by country, page after page, and read beside the list', async ({ app }) => {
  const page = await app.login('sara');
  await page.getByRole('button', { name: 'News' }).first().click();
  const news = page.locator('app-news-page'); // the workspace, which may show news too, stays until this page is there
  await headlines(news).first().waitFor();
  const text = page.locator('app-live-content-detail h2');
  const titles = await headlines(news).locator('.title').allInnerTexts();
  // One page holds 20 headlines; reaching the last one below must bring more.
  expect(titles).toHaveLength(20);
  expect(await text.innerText()).toBe(titles[0]);
  await headlines(news).first().press('ArrowDown');
  await expect.poll(() => text.innerText()).toBe(titles[1]);
  await headlines(news).last().scrollIntoViewIfNeeded();
  await expect.poll(() => headlines(news).count()).toBeGreaterThan(20);

  await page.getByRole('button', { name: 'More filters' }).click();
  for (const country of ['Kuwait', 'Saudi Arabia']) await page.getByRole('checkbox', { name: country }).check();
  expect(await findBarriers(page, 'app-news-page')).toEqual([]);
  await page.getByRole('button', { name: 'Search', exact: true }).press('Enter');
  await page.locator('button:focus[aria-expanded=false]').waitFor(); // not at the beginning of the page
  await expect.poll(() => headlines(news).filter({ hasText: 'Acme' }).count()).toBe(0);
  // An empty list would also pass the check above, so a headline has to be there as well.
  await headlines(news).first().waitFor();

  const phone = await app.open('/secure/news-ann/news', PHONE);
  await signIn(phone, 'sara');
  // The second row, so that there is a previous one to go back to.
  await headlines(phone).nth(1).tap();
  await phone.getByRole('button', { name: 'Previous' }).tap();
  await phone.getByText('Read the whole article').waitFor();
});
