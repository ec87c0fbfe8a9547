import { Locator, Page, devices } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { expectLines } from './lost-lines';

const GULF_BANK = 'GLF~1010';

const list = (page: Page): Locator => page.locator('app-watchlist-page');
const rowOf = (page: Page, symbol: string): Locator => list(page).locator(`.ag-row[row-id="${symbol}"]`);
/** Not in their order on screen: the grid moves rows without moving their elements. */
const symbols = async (page: Page): Promise<string[]> =>
  (await list(page).locator('.ag-row [col-id=dispCode]').allInnerTexts()).sort();
const lastPrice = (page: Page, symbol: string): Promise<string> =>
  rowOf(page, symbol).locator('[col-id=updatedLastTradePrice]').innerText();

async function openList(page: Page, name: string | RegExp): Promise<void> {
  await page.getByTitle('Choose a watchlist').click();
  await page.getByRole('menuitemradio', { name }).click();
  await page.locator('.mat-mdc-menu-panel').waitFor({ state: 'detached' }); // it keeps the page from the hand until then
}

async function addSymbol(page: Page, text: string): Promise<void> {
  await page.getByPlaceholder('Add a symbol').fill(text);
  await page.getByRole('option', { name: text }).click();
}

interface Point {
  readonly x: number;
  readonly y: number;
}

async function centreOf(place: Locator): Promise<Point> {
  const box = await place.boundingBox();
  if (!box) throw new Error(`${place.toString()} is not on screen`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** Draws a finger from one place to another. */
async function draw(page: Page, from: Point, to: Point): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', from);
  for (const share of [0.3, 0.6, 1]) {
    await touch('touchMove', { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share });
  }
  await touch('touchEnd');
}

async function swipe(page: Page, symbol: string, byPx: number): Promise<void> {
  const { x, y } = await centreOf(rowOf(page, symbol));
  await draw(page, { x, y }, { x: x + byPx, y });
}

async function closeMessage(page: Page, text: RegExp): Promise<void> {
  await page.getByText(text).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByText(text).waitFor({ state: 'detached' });
}

journey('the watchlist is live, also after a lost line, and leads what is linked with it', async ({ app }) => {
  app.watch.allow(/WebSocket/);
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  for (const [key, name] of [
    ['NSDQ~ACME', 'ACME'],
    ['GLF~1011', '1011'],
    [GULF_BANK, '1010'],
  ] as const) {
    await rowOf(page, key).click();
    await page.getByRole('button', { name: `Buy ${name}` }).waitFor();
    await expect.poll(() => page.locator('app-chart-layout input').inputValue()).toBe(name);
  }

  await app.control('price', { symbol: GULF_BANK, price: 251 });
  await expect.poll(() => lastPrice(page, GULF_BANK)).toBe('251.0');
  await app.control('drop', { user: 'sara', channel: 'Price', seconds: 0 });
  await expectLines(page, 'Offline');
  await expectLines(page, 'Online');
  await app.control('price', { symbol: GULF_BANK, price: 252 });
  await expect.poll(() => lastPrice(page, GULF_BANK)).toBe('252.0');
});

journey('lists keep what the customer adds and removes; a market is narrowed by its sectors', async ({ app }) => {
  const page = await app.login('sara');
  await openList(page, 'Around the clock');
  await expect.poll(() => symbols(page)).toContain('TEC1');
  await rowOf(page, 'US~TEC1').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await addSymbol(page, '1021');
  await closeMessage(page, /has been added/);
  await addSymbol(page, '1021');
  await closeMessage(page, /already/);
  const kept = await symbols(page);
  expect(kept).not.toContain('TEC1');
  expect(kept).toContain('1021');

  const elsewhere = await app.open();
  await signIn(elsewhere, 'sara');
  await rowOf(elsewhere, 'GLF~1021').waitFor();
  await expect.poll(() => symbols(elsewhere)).toEqual(kept);

  await openList(page, /Gulf Exchange/);
  await expect.poll(async () => (await symbols(page)).length).toBeGreaterThan(10);
  expect(await findBarriers(page, 'app-watchlist-page')).toEqual([]);
  await page.getByLabel('Sector').fill('ener');
  await page.getByRole('option', { name: 'Energy' }).click();
  await expect.poll(async () => (await symbols(page)).length).toBeLessThan(10);
});

journey('customers put their rows in order with the mouse, and trade or remove them with a finger', async ({ app }) => {
  const page = await app.login('sara');
  await openList(page, 'My watchlist');
  const order = async (shown: Page) => {
    const places = await list(shown)
      .locator('.ag-row')
      .evaluateAll(rows =>
        rows.map(row => [Number(row.getAttribute('row-index')), row.getAttribute('row-id')] as const),
      );
    return places.toSorted(([one], [other]) => one - other).map(([, symbol]) => symbol);
  };
  await rowOf(page, 'NSDQ~ACME').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Change the order' }).click();
  const handle = (symbol: string) => rowOf(page, symbol).locator('.ag-drag-handle');
  await handle('NSDQ~ACME').dragTo(handle(GULF_BANK), { steps: 10 });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await handle(GULF_BANK).waitFor({ state: 'detached' });
  expect((await order(page)).slice(0, 2)).toEqual(['NSDQ~ACME', GULF_BANK]);

  const phone = await app.login('sara', devices['iPhone 13']);
  await expect.poll(async () => (await order(phone)).slice(0, 2)).toEqual(['NSDQ~ACME', GULF_BANK]);
  await swipe(phone, 'NSDQ~ACME', -120);
  await rowOf(phone, 'NSDQ~ACME').getByRole('button', { name: 'Remove' }).click();
  await rowOf(phone, 'NSDQ~ACME').waitFor({ state: 'detached' });
  await swipe(phone, GULF_BANK, 120);
  await rowOf(phone, GULF_BANK).getByRole('button', { name: 'Sell' }).click();
  await phone.getByRole('button', { name: 'Sell 1010' }).waitFor();
});

journey('a list is seen as a grid, in two lines or as tiles, each with the same menu of a row', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  const see = async (way: string) => {
    const preferences = page.getByRole('button', { name: 'Watchlist preferences' }).first();
    await preferences.click();
    await page.getByRole('button', { name: way }).click();
    await page.keyboard.press('Escape');
    await expect.poll(() => preferences.evaluate(button => button === document.activeElement)).toBe(true);
  };
  await openList(page, /^Bonds$/);
  await expect.poll(() => rowOf(page, 'BOND~B1').innerText()).toMatch(/4.50%/);
  await openList(page, 'My watchlist');
  await see('Two lines');
  await expect.poll(async () => (await rowOf(page, GULF_BANK).boundingBox())?.height).toBe(51);
  await see('Tiles');
  const tile = (name: string) => list(page).getByRole('button', { name });
  await tile('World ETF').focus();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Buy BNDX' }).waitFor();
  expect(await findBarriers(page, 'app-watchlist-page')).toEqual([]);

  await tile('World ETF').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Set an alert' }).click();
  await expect.poll(() => page.getByRole('dialog').locator('input').first().inputValue()).toBe('WRLD');
  await page.keyboard.press('Escape');
  await tile('World ETF').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await tile('World ETF').waitFor({ state: 'detached' });

  const again = await app.open();
  await signIn(again, 'sara');
  await list(again).locator('.tile').first().waitFor();
  await see('Grid');
  await rowOf(page, GULF_BANK).waitFor();
});

journey('on a phone a long press begins to pick the symbols that shall go', async ({ app }) => {
  const phone = await app.login('sara', devices['iPhone 13']);
  await openList(phone, 'My watchlist');
  const box = await rowOf(phone, 'NYSE~AMB').boundingBox();
  if (!box) throw new Error('The row is not on screen');
  const finger = await phone.context().newCDPSession(phone);
  const touchPoints = [{ x: box.x + 60, y: box.y + 20 }];
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await phone.getByRole('button', { name: 'Remove', exact: true }).waitFor();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await rowOf(phone, 'GLF~1021').tap();
  const before = await symbols(phone);
  await phone.getByRole('button', { name: 'Remove', exact: true }).click();
  await rowOf(phone, 'NYSE~AMB').waitFor({ state: 'detached' });
  expect(before.length - (await symbols(phone)).length).toBe(2);
  await rowOf(phone, GULF_BANK).waitFor();
});

journey('on a tablet a finger removes a symbol, moves another one, and opens a quote and an order', async ({ app }) => {
  const tablet = await app.login('sara', devices['Galaxy Tab S4 landscape']);
  await openList(tablet, 'My watchlist');
  await tablet.getByRole('button', { name: 'Remove symbols' }).tap();
  await rowOf(tablet, 'GLF~1041').tap();
  await tablet.getByRole('button', { name: 'Remove', exact: true }).tap();
  await rowOf(tablet, 'GLF~1041').waitFor({ state: 'detached' });

  await tablet.getByRole('button', { name: 'Remove symbols' }).tap();
  await tablet.getByRole('button', { name: 'Change the order of the rows' }).tap();
  const handle = rowOf(tablet, 'GLF~1011').locator('.ag-drag-handle');
  await handle.waitFor();
  await draw(tablet, await centreOf(handle), await centreOf(rowOf(tablet, GULF_BANK).locator('.ag-drag-handle')));
  await tablet.getByRole('button', { name: 'Save', exact: true }).tap();
  await handle.waitFor({ state: 'detached' });
  await rowOf(tablet, 'GLF~1011').and(tablet.locator('[row-index="0"]')).waitFor();

  await rowOf(tablet, 'GLF~1011').tap();
  await tablet.getByRole('dialog').getByText('Olive Wall').first().waitFor();
  await tablet.keyboard.press('Escape');
  await tablet.getByRole('dialog').waitFor({ state: 'detached' });
  await tablet.getByRole('button', { name: 'Orders', exact: true }).tap();
  await tablet.locator('app-order-list .ag-row', { hasText: 'Queued' }).first().tap();
  await tablet.getByRole('dialog').getByRole('button', { name: 'Cancel order' }).waitFor();
});
