import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { GALLERY_FOLDER } from '../tools/build/client-build';
import { journey as shippedJourney } from './journey';
import { Place } from './place';

const journey = shippedJourney.extend('place', { scope: 'file' }, async ({}, { onCleanup }) => {
  const place = await Place.open(GALLERY_FOLDER);
  onCleanup(() => place.close());
  return place;
});

const SIX_AREAS = '/gallery/workspaces/layout-11~11';
const FOUR_AREAS = 'Workspace 9';

const area = (page: Page, number: number): Locator => page.locator('.area').nth(number - 1);
const tab = (place: Locator, name: string): Locator => place.getByRole('button', { name, exact: true });
const quote = (place: Locator): Locator => place.locator('app-sample-quote .sym');

async function add(page: Page, number: number, name: string): Promise<void> {
  await area(page, number).getByTitle('Add a widget').click();
  await choose(page.getByRole('menuitem', { name, exact: true }));
}

async function link(page: Page, number: number, name: string, colour: string): Promise<void> {
  await tab(area(page, number), name).click({ button: 'right' });
  await choose(page.getByRole('menuitemradio', { name: colour }));
}

async function choose(item: Locator): Promise<void> {
  await item.click();
  await item.waitFor({ state: 'detached' });
}

/** Waits until each area holds its widget. */
async function settle(page: Page, areas: number): Promise<void> {
  for (let number = 1; number <= areas; number++) await area(page, number).locator('.widget').nth(1).waitFor();
}

/** What a user sees of his arrangement: tabs with their colours, the one in front, the widgets, and the columns. */
async function arrangement(page: Page, areas: number): Promise<unknown> {
  await settle(page, areas);
  await page.locator('.ag-header-cell').first().waitFor();
  return page.locator('.area').evaluateAll(places =>
    places.map(place => ({
      tabs: [...place.querySelectorAll('.area-tab__name')].map(name => `${name.textContent.trim()} ${name.className}`),
      active: place.querySelector('.area-tab.active')?.textContent.trim(),
      widget: place.querySelector('router-outlet + *')?.localName,
      columns: [...place.querySelectorAll<HTMLElement>('.ag-header-cell')]
        .map(({ offsetLeft, offsetWidth, textContent }) => ({ offsetLeft, offsetWidth, name: textContent.trim() }))
        .sort((a, b) => a.offsetLeft - b.offsetLeft),
    })),
  );
}

async function widenFirstColumn(page: Page): Promise<void> {
  const handle = await area(page, 1).locator('.ag-header-cell-resize').first().boundingBox();
  if (!handle) throw new Error('The column has no edge to pull');
  const [x, y] = [handle.x + handle.width / 2, handle.y + handle.height / 2];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + 45, y, { steps: 4 });
  await page.mouse.up();
}

journey('a workspace of six areas comes back as it was left', async ({ app }) => {
  const page = await app.open(SIX_AREAS);
  await settle(page, 6);
  await add(page, 5, 'Detail quote');
  await add(page, 5, 'Watchlist');
  await tab(area(page, 3), 'Detail quote').click();
  await link(page, 1, 'Watchlist', 'Yellow');
  await link(page, 2, 'Detail quote', 'Yellow');
  await link(page, 3, 'Detail quote', 'Purple');
  await widenFirstColumn(page);
  const left = await arrangement(page, 6);

  await page.reload();
  expect(await arrangement(page, 6)).toEqual(left);

  await area(page, 1).getByText('DVRS').click();
  await expect.poll(() => quote(area(page, 2)).textContent()).toBe('DVRS');
  expect(await quote(area(page, 3)).textContent()).toBe('AVRB');
});

journey('two workspaces with the same widgets have nothing in common', async ({ app }) => {
  const page = await app.open(SIX_AREAS);
  await settle(page, 6);
  await link(page, 1, 'Watchlist', 'Cyan');
  await widenFirstColumn(page);
  const six = await arrangement(page, 6);

  await page.getByRole('link', { name: FOUR_AREAS }).click();
  await expect.poll(() => page.locator('.area').count()).toBe(4);
  const four = await arrangement(page, 4);
  await tab(area(page, 1), 'Time and sales').click();
  await area(page, 3).getByRole('button', { name: 'Close: Time and sales' }).click();
  await area(page, 3).locator('app-sample-quote').waitFor();

  await page.goBack();
  await expect.poll(() => page.locator('.area').count()).toBe(6);
  expect(await arrangement(page, 6)).toEqual(six);
  expect(JSON.stringify(four)).not.toContain('cyan');

  await page.goForward();
  await expect.poll(() => page.locator('.area').count()).toBe(4);
  await settle(page, 4);
  expect(await area(page, 1).locator('.area-tab.active').textContent()).toContain('Time and sales');
  expect(await area(page, 3).locator('.area-tab').count()).toBe(1);
});
