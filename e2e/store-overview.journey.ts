import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { PHONE } from './phone';

const OVERVIEW = '/secure/store/overview';
const COMPARISON = 'app-store-overview-comparison';

async function openOverview(app: App, user: string, phone?: typeof PHONE): Promise<Page> {
  const page = await app.login(user, phone);
  await goTo(page, OVERVIEW);
  return page;
}

async function compareWith(page: Page, code: string): Promise<void> {
  await page.getByPlaceholder('Add a product to compare').fill(code);
  await page.getByRole('option', { name: code }).first().click();
}

const colours = (page: Page): Promise<string[]> =>
  page.locator(`${COMPARISON} tbody i`).evaluateAll(marks => marks.map(mark => getComputedStyle(mark).backgroundColor));

journey('who compares products adds others, and each keeps its colour', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openOverview(app, 'sara');
  const rows = page.locator(`${COMPARISON} tbody tr`);
  await rows.first().waitFor();
  const before = await colours(page);
  await compareWith(page, 'BNDX');
  await expect.poll(() => rows.count()).toBe(before.length + 1);
  await app.control('refuse', { type: '99/11', times: 1, reason: 'Busy' });
  await compareWith(page, 'ACME');
  await page.locator(COMPARISON).getByRole('button', { name: 'Try again' }).click();
  await expect.poll(() => rows.count()).toBe(before.length + 2);
  const after = await colours(page);
  expect(after.slice(0, before.length)).toEqual(before);
  expect(new Set(after).size).toBe(after.length);
  expect(await findBarriers(page, 'app-store-overview')).toEqual([]);
});

journey('figures that were refused are asked for again', async ({ app }) => {
  const refuse = (times: number) => app.control('refuse', { type: '99/11', times, reason: 'Busy' });
  await refuse(1000);
  const page = await openOverview(app, 'sara');
  const card = page.locator('app-store-overview-summary').first();
  const retry = card.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  expect(await card.getByText('Best over one year').count()).toBe(0);
  await refuse(1);
  const tryAgain = async () => {
    await retry.click({ timeout: 1000 }).catch(() => undefined); // it goes while the answer is awaited
    return card.getByText('Best over one year').count();
  };
  await expect.poll(tryAgain).toBe(1);
});

journey('a product is found by its risk alone', async ({ app }) => {
  const page = await openOverview(app, 'sara');
  const filter = page.locator('app-store-search-filter');
  await filter.getByRole('combobox', { name: 'Risk' }).click();
  await page.getByRole('option', { name: 'Moderate low' }).click();
  await filter.getByRole('button', { name: 'Find a product' }).click();
  await page.locator('app-search .symbol').first().click();
  await page.locator('app-layout-store-profile').getByAltText('Moderate low').waitFor();
});

journey('who has no class of risk yet is led to the questions', async ({ app }) => {
  const page = await openOverview(app, 'rest', PHONE);
  await page.getByText('You haven’t answered').or(page.getByText("You haven't answered")).waitFor();
  await page.getByRole('button', { name: 'Answer the questions' }).click();
  await page.locator('app-questionnaire').waitFor();
});

journey('who has not activated the store reads who can change that', async ({ app }) => {
  const page = await openOverview(app, 'omar');
  await page.getByText('Customer service can activate it').waitFor();
  expect(await page.locator('app-store-overview').count()).toBe(0);
});
