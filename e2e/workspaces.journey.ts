import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { signOut } from './sign-out';

const area = (page: Page, number: number): Locator => page.locator('.area').nth(number - 1);
const tab = (place: Locator, name: string): Locator => place.getByRole('button', { name, exact: true });
const workspace = (page: Page, name: string): Locator => page.locator('.workspace-tabs .tab__name', { hasText: name });
const quote = (place: Locator): Promise<string> => place.locator('app-widget-symbol-search input').inputValue();

/** Opens a new workspace with a widget in each of its areas. */
async function open(page: Page, layout: string, widgets: readonly string[]): Promise<void> {
  await page.getByRole('button', { name: 'Open a workspace' }).click();
  await page.getByRole('button', { name: layout, exact: true }).click();
  await expect.poll(() => page.locator('.area').count()).toBe(widgets.length);
  for (const [index, name] of widgets.entries()) {
    await area(page, index + 1)
      .locator('.choice', { hasText: name })
      .click();
  }
  await settle(page, widgets.length);
}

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

/** What a user sees of his arrangement: tabs with their colours, the one in front, widgets, and how wide lists begin. */
async function arrangement(page: Page, areas: number): Promise<unknown> {
  await settle(page, areas);
  await page.locator('.ag-header-cell').first().waitFor();
  return page.locator('.area').evaluateAll(places =>
    places.map(place => ({
      tabs: [...place.querySelectorAll('.area-tab__name')].map(name => `${name.textContent.trim()} ${name.className}`),
      active: place.querySelector('.area-tab.active')?.textContent.trim(),
      widget: place.querySelector('router-outlet + *')?.localName,
      firstColumn: place.querySelector<HTMLElement>('.ag-header-cell')?.offsetWidth,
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

const SIX = ['Watchlist', 'Detail quote', 'Detail quote', 'Time and sales', 'Orders', 'Time and sales'];
const FOUR = ['Watchlist', 'Detail quote', 'Time and sales', 'Orders'];

journey('a workspace of six areas comes back as it was left', async ({ app }) => {
  const page = await app.login('omar');
  await open(page, 'Layout 11', SIX);
  await add(page, 5, 'Detail quote');
  await add(page, 5, 'Watchlist');
  await tab(area(page, 5), 'Detail quote').click();
  await link(page, 1, 'Watchlist', 'Yellow');
  await link(page, 2, 'Detail quote', 'Yellow');
  await link(page, 3, 'Detail quote', 'Purple');
  await widenFirstColumn(page);
  const left = await arrangement(page, 6);

  await signOut(page);
  await page.getByText('You have signed out').waitFor();
  await signIn(page, 'omar');
  await workspace(page, 'Workspace 1').click();
  await expect.poll(() => page.locator('.area').count()).toBe(6);
  expect(await arrangement(page, 6)).toEqual(left);

  await area(page, 1).getByText('ACME', { exact: true }).click();
  await expect.poll(() => quote(area(page, 2))).toBe('ACME');
  expect(await quote(area(page, 3))).toBe('1010');
});

journey('two workspaces with the same widgets have nothing in common', async ({ app }) => {
  const page = await app.login('sara');
  await open(page, 'Layout 11', SIX);
  await link(page, 1, 'Watchlist', 'Cyan');
  const six = await arrangement(page, 6);

  await open(page, 'Layout 9', FOUR);
  const four = await arrangement(page, 4);
  await add(page, 1, 'Time and sales');
  await area(page, 3).getByRole('button', { name: 'Close: Time and sales' }).click();

  await workspace(page, 'Workspace 1').click();
  await expect.poll(() => page.locator('.area').count()).toBe(6);
  expect(await arrangement(page, 6)).toEqual(six);
  expect(JSON.stringify(four)).not.toContain('cyan');

  await workspace(page, 'Workspace 2').click();
  await expect.poll(() => page.locator('.area').count()).toBe(4);
  expect(await area(page, 1).locator('.area-tab.active').textContent()).toContain('Time and sales');
  expect(await area(page, 3).locator('.area-tab').count()).toBe(0);
});
