/*
 * These journeys open the gallery of controls instead of the application. They look for
 * accessibility barriers in each theme and both writing directions, work through a list by
 * keyboard, and check that arranged columns outlast a reload. The pages come from a `place` of
 * their own, opened once for the file, while the browser and `app` are those of the shipped
 * journey.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { GALLERY_FOLDER } from '../tools/build/client-build';
import { findBarriers } from './accessibility';
import { journey as shippedJourney } from './journey';
import { Place } from './place';

/**
 * Only `place` is replaced. The inherited `app` is built on whatever `place` gives, so `app.open`
 * leads to the gallery without further changes.
 */
const journey = shippedJourney.extend('place', { scope: 'file' }, async ({}, { onCleanup }) => {
  const place = await Place.open(GALLERY_FOLDER);
  onCleanup(() => place.close());
  return place;
});

const THEMES = ['dark', 'light', 'lady'];
const PAGES = ['/gallery', '/gallery/symbol', '/gallery/frame'];

/** The text of what has the focus, or its name. */
const focused = (page: Page): Promise<string> =>
  page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent.trim() ?? '');

async function press(page: Page, ...keys: readonly string[]): Promise<void> {
  for (const key of keys) await page.keyboard.press(key);
}

const gridOf = (page: Page, section: string): Locator => page.locator(`app-${section}-section app-grid`).first();
const pinnedHeaders = (grid: Locator): Locator => grid.locator('.ag-grid-pinned-left-cells .ag-header-cell');

/** In each theme. Chips have the colours that each state has everywhere, whatever their contrast. */
async function expectNoBarriers(page: Page): Promise<void> {
  // Setting `className` replaces all classes of the root element, so one theme is in force at a
  // time. The last one stays on the page afterwards.
  for (const theme of THEMES) {
    await page.evaluate(name => (document.documentElement.className = `theme-${name}`), theme);
    const barriers = await findBarriers(page, 'body', ['region']);
    // Only contrast reports that name a `.chip` are dropped. A chip with any other barrier still
    // fails.
    expect(barriers.filter(barrier => !/^color-contrast: .*\.chip/.test(barrier))).toEqual([]);
  }
}

journey.for(['ltr', 'rtl'])('everybody can use every control (%s)', async (dir, { app }) => {
  for (const path of PAGES) {
    const page = await app.open(`${path}?dir=${dir}`, { reducedMotion: 'reduce' });
    await page.locator('.ag-row, .widget-body').first().waitFor();
    await expectNoBarriers(page);
    // The first page is searched a second time with a popup and a menu open, as these aren't there
    // before.
    if (path !== '/gallery') continue;

    await page.locator('#open-popup').click();
    await gridOf(page, 'grid').locator('.ag-cell').first().click({ button: 'right' });
    await page.getByRole('menu').waitFor();
    await expectNoBarriers(page);
  }
});

journey('lists are used by keyboard alone', async ({ app }) => {
  const page = await app.open('/gallery');
  const grid = gridOf(page, 'grid');
  const header = grid.locator('.ag-header-cell').first();
  await grid.locator('.ag-row').first().waitFor();

  await header.focus();
  await press(page, 'Enter');
  await expect.poll(() => header.getAttribute('aria-sort')).toBe('ascending');
  // This opens the menu of the header. Choosing an entry closes it and gives the focus back to the
  // header, so the keyboard user goes on where he was.
  await press(page, 'Alt+ArrowDown');
  await expect.poll(() => focused(page)).toBe('Pin left');
  await press(page, 'Enter');
  await page.getByRole('menu').waitFor({ state: 'hidden' });
  await expect.poll(() => focused(page)).toMatch(/^Symbol/);
  await expect.poll(() => pinnedHeaders(grid).count()).toBe(1);

  // From the header, one step down reaches the first row, and Shift+F10 opens its menu as a right
  // click would.
  await press(page, 'ArrowDown', 'Shift+F10');
  await expect.poll(() => focused(page)).toBe('Trade');
  await press(page, 'Enter');
  await expect.poll(() => page.locator('app-grid-section [role=status]').innerText()).toBe('trade: AVRB');
  await expect.poll(() => focused(page)).toBe('AVRB');

  // The whole list is one stop for Tab: one press leaves it, and one press back returns to it.
  await press(page, 'Tab');
  expect(await grid.locator(':focus').count()).toBe(0);
  await press(page, 'Shift+Tab');
  expect(await grid.locator(':focus').count()).toBe(1);
});

journey('a list keeps the columns that its user has arranged', async ({ app }) => {
  const page = await app.open('/gallery');
  const pinned = pinnedHeaders(gridOf(page, 'grid'));
  await gridOf(page, 'grid').getByRole('columnheader', { name: 'Volume' }).click({ button: 'right' });
  await page.getByRole('menuitemradio', { name: 'Pin left' }).click();
  // The page may be loaded again only once the arrangement is stored, or there would be nothing to
  // restore.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('gallery-columns'))).toContain('left');
  await page.reload();
  await pinned.filter({ hasText: 'Volume' }).waitFor();
});
