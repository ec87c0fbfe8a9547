/*
 * Checks that workspaces belong to the customer and not to the browser: they follow him to another
 * login, stay hidden from the next customer on the same page, and survive changes from two pages.
 * The journeys arrange workspaces through the menus, then compare the names of tabs with what a
 * fresh login shows. `app.login` supplies that second device, while `signIn` reuses a page that is
 * already open.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { signOut } from './sign-out';

/**
 * Reads what stands there at this moment, without waiting. Callers therefore wait for some part of
 * the page first, or poll.
 */
const tabNames = (page: Page): Promise<string[]> => page.locator('.workspace-tabs .tab__name').allInnerTexts();
const areaTabs = (page: Page): Promise<string[]> => page.locator('.area-tab').allInnerTexts();

/**
 * Relies on the new workspace being the active one and still bearing a name with `Workspace` in
 * it; the tab to rename is found by that. It returns right after Enter, without waiting for the
 * new name to appear.
 */
async function makeWorkspace(page: Page, layout: string, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Open a workspace' }).click();
  await page.getByRole('button', { name: layout, exact: true }).click();
  await page.locator('.active .tab__name', { hasText: 'Workspace' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  await page.getByLabel('Name of the workspace').fill(name);
  await page.keyboard.press('Enter');
}

journey('a customer finds his workspaces on another device, and nobody else does', async ({ app }) => {
  const page = await app.login('omar');
  await page.locator('.area-tab').first().waitFor();
  const [first] = await tabNames(page);
  // One area fewer than delivered gives this customer an arrangement that can be told from an
  // untouched one.
  await page
    .locator('.area-tab', { hasText: 'Orders' })
    .getByRole('button', { name: /^Close/ })
    .click();
  await makeWorkspace(page, 'Layout 4', 'Morning');
  await makeWorkspace(page, 'Layout 2', 'Evening');
  // The workspace made last is the active one, and `areaTabs` reads only what is on the page, so
  // the first must be shown again before its areas are noted.
  await page.locator('.workspace-tabs .tab__name').first().click();
  await page.locator('.area-tab').first().waitFor();
  const arranged = await areaTabs(page);
  await signOut(page);
  await page.getByText('You have signed out').waitFor();

  const otherDevice = await app.login('omar');
  await otherDevice.locator('.area-tab').first().waitFor();
  expect(await tabNames(otherDevice)).toEqual([first, 'Morning', 'Evening']);
  expect(await areaTabs(otherDevice)).toEqual(arranged);

  // The same page that Omar has just left: nothing of his may remain for Sara.
  await signIn(page, 'sara');
  await page.locator('.area-tab').first().waitFor();
  expect(await tabNames(page)).toEqual([first]);
  // Omar closed one area, Sara none. If his workspace shows four areas, hers must show five.
  expect((await areaTabs(page)).length).toBe(arranged.length + 1);
});

journey('a workspace that was closed and opened again is linked as it was delivered', async ({ app }) => {
  const page = await app.login('sara');
  // Proves the link between areas: a click on a symbol in the first area must change the symbol on
  // the button for buying.
  const buttonAfter = async (symbol: string) => {
    await page.locator('.area-tab').first().waitFor();
    await page.locator('.area').first().getByText(symbol, { exact: true }).click();
    await page.getByRole('button', { name: `Buy ${symbol}`, exact: true }).waitFor();
  };
  await buttonAfter('1021');
  // Both locators are looked up anew at each use, so they can be named before the workspace is
  // closed or the question is on the page.
  const close = page.locator('.workspace-tabs').getByRole('button', { name: 'Close: Day trading' });
  const question = page.locator('.mat-mdc-dialog-container', { hasText: 'will be lost' });

  // A change of the delivered linking, which must be gone once the workspace has been closed and
  // opened again.
  await page.getByRole('button', { name: 'Link colour: Watchlist' }).click();
  await page.getByRole('menuitemradio', { name: 'Cyan' }).click();
  await makeWorkspace(page, 'Layout 1', 'Spare');
  // First the refusal: after Cancel both workspaces must still be there. Only the second attempt
  // goes through with it.
  await close.click();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await question.waitFor({ state: 'detached' });
  expect(await tabNames(page)).toEqual(['Day trading', 'Spare']);
  await close.click();
  await question.getByRole('button', { name: 'Close workspace' }).click();
  await expect.poll(() => tabNames(page)).toEqual(['Spare']);

  await page.getByRole('button', { name: 'Open a workspace' }).click();
  await page.locator('.mat-mdc-dialog-container').getByRole('button', { name: 'Day trading' }).click();
  await buttonAfter('1021');
  // A second symbol shows that the button follows the click, and did not merely keep 1021 from the
  // step before.
  await buttonAfter('1010');
  // The restored linking must also reach a new login, not just the page that opened the workspace
  // again.
  const otherDevice = await app.login('sara');
  await otherDevice.locator('.area').first().getByText('1021', { exact: true }).click();
  await otherDevice.getByRole('button', { name: 'Buy 1021', exact: true }).waitFor();
});

journey('a customer who arranges his work in two pages at once loses none of it', async ({ app }) => {
  const page = await app.login('omar');
  await page.locator('.area-tab').first().waitFor();
  const before = await tabNames(page);
  // A second page in the same browser, while the first stays open with the workspaces it loaded
  // before.
  const second = await page.context().newPage();
  await second.goto('/');
  await signIn(second, 'omar');
  await second.locator('.area-tab').first().waitFor();
  await makeWorkspace(second, 'Layout 2', 'From the second page');
  await second.locator('.choice', { hasText: 'Orders' }).first().click();
  await expect.poll(() => areaTabs(second)).toEqual(['Orders']);

  // The first page adds its workspace after the second has added one. Neither may overwrite the
  // other, so the expected list holds both, in the order in which they were made.
  await makeWorkspace(page, 'Layout 4', 'From the first page');
  const all = [...before, 'From the second page', 'From the first page'];
  // The second page is not loaded again: the other's workspace has to reach it while it is open.
  await expect.poll(() => tabNames(second)).toEqual(all);
  await page.locator('.tab__name', { hasText: 'From the second page' }).click();
  // Not only the name has to arrive in the first page, but also the area that the second page put
  // into the workspace.
  await expect.poll(() => areaTabs(page)).toEqual(['Orders']);

  const otherDevice = await app.login('omar');
  await otherDevice.locator('.area-tab').first().waitFor();
  expect(await tabNames(otherDevice)).toEqual(all);
  expect(await areaTabs(otherDevice)).toEqual(['Orders']);
});
