/*
 * Checks the product lists of the store by their counts: complete, filtered, disturbed by bad
 * answers, and after a return on a phone. The helpers all start from the list that is visible, so
 * the same calls work whichever kind of product is open. Faults are set on the request for
 * products just before the action that sends it. A check after late answers repeats the one before
 * them, since an overtaken answer would change the list only then.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { goTo } from './go-to';
import { journey } from './journey';
import { PHONE } from './phone';
import { signIn } from '../tools/browser/sign-in';

/** Requests for a page of products. */
const PRODUCTS = '99/12';

/**
 * The keys are also the last part of the addresses. The first list holds all the others: 40 + 15 +
 * 30 + 60 = 145.
 */
const counts = { list: 145, etfs: 40, strategies: 15, funds: 30, 'fixed-income': 60 };

/**
 * A list that is in the document but hidden is left out; otherwise one locator could match two
 * pages.
 */
const list = (page: Page): Locator => page.locator('app-store-watchlist-page').filter({ visible: true });
const cards = (page: Page): Locator => list(page).locator('app-store-item-card');
const open = (page: Page, name: keyof typeof counts): Promise<void> => goTo(page, `/secure/store/${name}`);
/**
 * The match is exact because "2 products" is also part of "12 products".
 */
const expectCount = (page: Page, count: number): Promise<void> =>
  list(page).getByText(`${count} products`, { exact: true }).waitFor();

journey('every product stands in the lists, and a return from 0 % leaves none that has lost', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  for (const [name, count] of Object.entries(counts)) {
    await open(page, name as keyof typeof counts);
    await expectCount(page, count);
  }
  await open(page, 'etfs');
  await list(page).getByRole('button', { name: 'Filter' }).click();
  await list(page).getByRole('textbox', { name: 'Return in 1 year Lower limit' }).fill('0');
  // A limit of 0 must count as a filter, although zero is easily taken for an empty field.
  await list(page).getByRole('button', { name: 'Filter (1)' }).waitFor();
  // The old count has to vanish before the new one is read below, which needs at least one fund
  // with a loss among the 40.
  await expect.poll(() => list(page).getByText('40 products').count()).toBe(0);
  const found = parseInt(
    (await list(page)
      .getByText(/^\d+ products$/)
      .textContent()) ?? '',
  );
  // Each call brings the last card into view, which makes the list load more, and gives the number
  // of cards so far. Polling it therefore scrolls on until all that were announced are there.
  const showMore = async () => {
    await cards(page).last().scrollIntoViewIfNeeded();
    return cards(page).count();
  };
  await expect.poll(showMore).toBe(found);
  const returns = await cards(page).locator('.figure b').allTextContents();
  // Losses are looked for by the true minus sign, not the hyphen of the keyboard. The cards are
  // all loaded by now, so none further down is missed.
  expect(returns.filter(text => text.startsWith('\u2212'))).toEqual([]);

  await list(page).getByRole('button', { name: 'Reset filters' }).click();
  await expectCount(page, counts.etfs);
});

journey(
  'quick changes with answers that are late, refused and lost leave only what was asked for last',
  async ({ app }) => {
    app.hasOwnClock = true;
    const page = await app.login('sara');
    // Only the first three requests are slow, so their answers arrive after those of lists opened
    // later.
    await app.control('delay', { type: PRODUCTS, times: 3, ms: 1500 });
    for (const name of ['etfs', 'funds', 'fixed-income', 'list', 'strategies', 'etfs', 'fixed-income'] as const) {
      await open(page, name);
      await list(page).waitFor();
    }
    await expectCount(page, counts['fixed-income']);
    await app.awaitLateAnswers(page);
    // The same count again, now that the slow answers have come: none of them may replace the list
    // opened last.
    await expectCount(page, counts['fixed-income']);
    // Each card must have its line about the yield, so a product of another kind among them would
    // make the two counts differ.
    expect(
      await cards(page)
        .getByText(/^Yield to /)
        .count(),
    ).toBe(await cards(page).count());

    await list(page).getByRole('button', { name: 'Filter' }).click();
    await app.control('refuse', { type: PRODUCTS, times: 1, reason: 'The store is closed' });
    await list(page).getByRole('checkbox', { name: 'Governments' }).click();
    await app.passTime(page, 1);
    const retry = list(page).getByRole('button', { name: 'Try again' });
    await retry.waitFor();
    // The cards from before the filter must not stay beside the failure, where they would pass for
    // its result.
    expect(await cards(page).count()).toBe(0);
    await app.control('lose', { type: PRODUCTS, times: 1 });
    await retry.click();
    // The lost request gets no answer, so the button comes back only after time has passed; the
    // next click waits for it.
    await app.passTime(page, 11);
    await retry.click();
    // The filter chosen before the refusal still holds after two failures: 18 of the 60 are left.
    await expectCount(page, 18);
  },
);

journey(
  'on a phone the filters are a page, and the way back from a product finds the list as it was',
  async ({ app }) => {
    const page = await app.open('/secure/store/funds', PHONE);
    await signIn(page, 'sara');
    await expectCount(page, counts.funds);
    await list(page).getByRole('button', { name: 'Filter' }).click();
    await list(page).getByRole('checkbox', { name: 'Sharia-compliant' }).click();
    // The button already tells how many products the filter leaves, before the page of filters is
    // closed.
    await list(page).getByRole('button', { name: 'Show 2 products' }).click();
    await cards(page).first().click();
    await page.getByRole('button', { name: 'Back' }).first().click();
    // Both the count and the mark on the filter button are checked, so neither the rows nor the
    // choice may be lost on the way back.
    await expectCount(page, 2);
    await list(page).getByRole('button', { name: 'Filter (1)' }).waitFor();
  },
);
