/*
 * Walks through the frame around the pages in its different forms: on a phone, with the classic
 * side menu, and in a window whose width changes. The names of the menu entries are read from the
 * running page, so a new entry is visited without a change here. Each page that is reached goes
 * through the same check of content, width and accessibility. Entries that open a window instead
 * of a page have to be left out of these rounds, because no page would appear for them.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers, focusedName } from './accessibility';
import { journey } from './journey';
import { PHONE } from './phone';

/**
 * The user agent stands after the spread, so it wins over one that the shared phone settings may
 * hold.
 */
const phone = {
  ...PHONE,
  userAgent: 'Mozilla/5.0 (Linux; Android 15; Phone) AppleWebKit/537.36 Chrome/140.0.0.0 Mobile Safari/537.36',
};

/**
 * Without "exact" a part of the name is enough and case is ignored, so a button called "Feedback"
 * would match too.
 */
const back = (page: Page) => page.getByRole('button', { name: 'Back', exact: true });
/** Entries that lead to no page. */
const WINDOWS = ['Partner payments', 'Sign out'];
const title = (page: Page) => page.locator('app-main-header h1');

/** Everybody can use the page, none is announced as not available yet, and none is wider than the screen. */
async function expectPage(page: Page, name: string): Promise<void> {
  // Angular places the component of a route right after its outlet, so one such element means that
  // the page has been created. It is polled because a page may load late; the name tells in a
  // failure which page was meant.
  await expect.poll(() => page.locator('main > router-outlet + *').count(), { message: name }).toBe(1);
  expect(await page.getByText('not available yet').count(), name).toBe(0);
  // Content that sticks out makes the document wider than the window: with 420 pixels on a screen
  // of 390 the two numbers differ and the check fails.
  const widths = await page.evaluate(() => [document.documentElement.scrollWidth, window.innerWidth]);
  expect(widths[0], name).toBe(widths[1]);
  expect(await findBarriers(page, 'body', ['color-contrast']), name).toEqual([]);
}

journey('a customer trades on a phone, and finds every page of its menu', async ({ app }) => {
  const page = await app.login('omar', phone);
  await page.locator('[data-ready=true]').waitFor();
  const row = page.locator('.ag-row').first();
  // Keeps what stands before the first dot, as the title shows only that: "ABC.X" becomes "ABC".
  // The fallback only serves the type, since split gives at least one part here.
  const symbol = (await row.locator('.sym').innerText()).split('.')[0] ?? '';
  await row.tap();
  await expect.poll(() => title(page).innerText()).toBe(symbol);
  for (const name of ['Time and sales', 'Overview']) {
    await page.locator('app-tab-bar').getByRole('button', { name }).tap();
    await expectPage(page, name);
  }
  await page.getByRole('button', { name: 'Sell', exact: true }).tap();
  await expect.poll(() => page.url()).toContain('order-ticket');
  await expectPage(page, 'ticket');
  await title(page).getByRole('combobox').tap();
  await page.getByRole('option', { name: 'Buy' }).tap();
  await page.getByRole('listbox').waitFor({ state: 'detached' }); // until then the way back leaves the list
  // The space after "Buy" asks for a longer name, so a button that says only "Buy" doesn't count.
  await page.getByRole('button', { name: /^Buy / }).waitFor();
  // The side is chosen in the title on a phone, so the ticket must not offer it a second time.
  expect(await page.getByRole('group', { name: 'Side' }).count()).toBe(0);
  await page.goBack();
  await expect.poll(() => title(page).innerText()).toBe(symbol);
  // One tap is enough to reach the watchlist, although two tabs were visited on the way.
  await back(page).tap();
  await expect.poll(() => title(page).innerText()).toBe('Watchlist');
  expect(await back(page).count()).toBe(0);

  const menu = page.getByRole('button', { name: 'Menu', exact: true });
  const entries = page.locator('app-more-panel .nav-entry');
  await menu.tap();
  await entries.first().waitFor();
  // Read while the menu is open, since its entries are gone once it closes. The check that follows
  // keeps the loop below from passing with nothing to visit.
  const names = (await entries.allInnerTexts()).filter(name => !WINDOWS.includes(name));
  expect(names.length).toBeGreaterThan(1);
  expect(await findBarriers(page, 'body')).toEqual([]);
  // Measures scrolling by the position of the first entry: when the list moves up, its y becomes
  // smaller.
  const top = async () => (await entries.first().boundingBox())?.y ?? 0;
  const start = await top();
  await page.keyboard.press('PageDown'); // what scrolls lies within what has the focus
  await expect.poll(top).toBeLessThan(start);
  await page.keyboard.press('Escape');
  await expect.poll(() => entries.count()).toBe(0);
  // Closing the menu must give the focus back to the button that opened it.
  expect(await focusedName(page)).toBe('Menu');
  for (const name of names) {
    await page.locator('app-mobile-footer').getByRole('button', { name: 'More' }).tap();
    await entries.getByText(name, { exact: true }).tap();
    await expect.poll(() => title(page).innerText()).toContain(name); // menus shorten the longest
    await expectPage(page, name);
    // Not every page has a way back, so the button is only used where it exists.
    if (await back(page).count()) await back(page).tap();
  }
});

journey(
  'the classic frame leads to every page of its menu, with the mark on the one that is shown, and answers its keys',
  async ({ app }) => {
    const page = await app.open('/?mode=0');
    await signIn(page, 'omar');
    await page.locator('[data-ready=true]').waitFor();
    const entries = page.locator('app-side-navigation .nav-entry');
    const names = (await entries.allInnerTexts()).filter(name => !WINDOWS.includes(name));
    expect(names.length).toBeGreaterThan(1);
    // "About us" opens a dialog and never becomes the current page; it is tried on its own after
    // the loop.
    for (const name of names.filter(name => name !== 'About us')) {
      await entries.getByText(name, { exact: true }).click();
      // The whole list is compared, so a mark left behind on the previous entry fails as well.
      await expect.poll(() => page.locator('.nav-entry[aria-current=page]').allInnerTexts()).toEqual([name]);
      await expectPage(page, name);
    }
    const popups = page.locator('.mat-mdc-dialog-container');
    await entries.getByText('About us', { exact: true }).click();
    await popups.getByText('Version').waitFor();
    expect(await findBarriers(page, 'body', ['color-contrast'])).toEqual([]);
    await page.keyboard.press('Escape');
    await popups.waitFor({ state: 'detached' });
    for (const key of ['F2', 'F3', 'F4', 'F6']) {
      await page.keyboard.press(key);
      await popups.waitFor();
      await page.keyboard.press('Escape');
      // The old window must be gone before the next key, or it would be taken for the new one.
      await popups.waitFor({ state: 'detached' });
    }
    // Here the first window stays open: index 0 waits for one window, index 1 for a second beside
    // it.
    for (const [index, key] of ['F4', 'F6'].entries()) {
      await page.keyboard.press(key);
      await popups.nth(index).waitFor();
    }
    for (const key of ['Escape', 'Escape']) await page.keyboard.press(key); // faster than a window fades away
    await expect.poll(() => popups.count()).toBe(0);
    await page.keyboard.press('F8');
    await page.waitForURL('**/secure/orders');
    await page.keyboard.press('Control+f');
    // The search must hold the focus already, because the text below is typed to the keyboard and
    // not into a certain element.
    await page.getByRole('combobox', { name: 'Symbol or company' }).and(page.locator(':focus')).waitFor();
    await page.keyboard.type('acme');
    await page.keyboard.press('Enter');
    await page.waitForURL('**/*symbolCode=ACME*');
  },
);

journey(
  'a window that becomes narrow turns into a phone, and back; the way back never ends at the login',
  async ({ app }) => {
    const page = await app.open('/?mode=0');
    await signIn(page, 'sara');
    const row = page.locator('.ag-row').first();
    const menu = page.locator('nav.side:not(.is-folded)');
    const heightOf = async () => (await row.boundingBox())?.height;
    await menu.waitFor();
    // Taken before the window shrinks, as the measure that the rows must return to; on the phone
    // they are 42 pixels high.
    const height = await heightOf();
    await page.setViewportSize(PHONE.viewport);
    await page.locator('app-mobile-footer').waitFor();
    await expect.poll(heightOf).toBe(42);
    await page.setViewportSize({ width: 1440, height: 900 });
    await menu.waitFor();
    await expect.poll(heightOf).toBe(height);
    const address = page.url();
    await page.goBack();
    await row.waitFor();
    // The step back must neither leave the page nor show the login, although the login came before
    // it in this session.
    expect(page.url()).toBe(address);
  },
);

journey('the keyboard stays in sight when the market is folded into a narrow header again', async ({ app }) => {
  const page = await app.login('sara');
  await page.setViewportSize({ width: 1100, height: 900 });
  const market = page.locator('.market');
  await market.getByRole('button', { name: 'More' }).waitFor();
  // The focus alone has to unfold the market; nothing is clicked.
  await market.getByRole('button', { name: 'Chart' }).focus();
  await market.and(page.locator('.is-unfolded')).waitFor();
  await page.keyboard.press('Escape');
  // Folding hides the button that had the focus, so the focus must move to "More", which stays
  // visible and reports itself as not expanded.
  await market.getByRole('button', { name: 'More', expanded: false }).and(page.locator(':focus')).waitFor();
});
