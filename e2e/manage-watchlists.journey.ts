/*
 * Makes, renames, orders and deletes watchlists through the preferences panel, and checks the
 * result in the menu from which a list is chosen. The button of that menu tells which list is
 * shown, and its entries tell the order of all lists. Dialogs are closed before the menu is read,
 * as they would cover it. The last journey signs in a second time to see that the order belongs to
 * the customer and not to the open page.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';

/**
 * Its text holds the name of the list that is shown, so the journeys poll it to learn when a
 * change has arrived.
 */
const choice = (page: Page) => page.locator('app-list-choice button').first();

async function openPanel(page: Page, item?: string): Promise<void> {
  await page.getByRole('button', { name: 'Watchlist preferences' }).click();
  await page.locator('app-watchlist-preferences').waitFor();
  if (item) await page.locator('app-watchlist-preferences').getByRole('button', { name: item }).click();
}

/**
 * Opens the menu, reads it and closes it again, so the page is left as it was. An entry may have
 * further lines below its name; "Oil\n12" gives "Oil".
 */
async function listNames(page: Page): Promise<string[]> {
  await choice(page).click();
  const names = await page.getByRole('menuitemradio').allInnerTexts();
  await page.keyboard.press('Escape');
  return names.map(name => name.split('\n')[0] ?? '');
}

journey('a deleted list gives way to another one', async ({ app }) => {
  const page = await app.login('sara');
  await openPanel(page, 'New watchlist');
  await page.getByLabel('Name of the list').fill('Short-lived');
  await page.keyboard.press('Enter');
  await expect.poll(() => choice(page).innerText()).toContain('Short-lived');
  await openPanel(page, 'Manage watchlists');
  // The name stands in an input here, and the value of an input isn't text that a search would
  // find. So the row is recognised by the label of its field.
  await page
    .locator('li', { has: page.getByLabel('New name: Short-lived') })
    .getByTitle('Delete the watchlist')
    .click();
  await page.getByRole('button', { name: 'OK' }).click();
  // The deleted list was the one on display, so another must take its place.
  await expect.poll(() => choice(page).innerText()).not.toContain('Short-lived');
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  expect(await listNames(page)).not.toContain('Short-lived');
});

/** Last: the brokerage keeps the customer's language. */
journey('a customer makes, renames, orders and deletes a list, and finds the order in Arabic too', async ({ app }) => {
  const page = await app.login('sara');
  await openPanel(page, 'New watchlist');
  await page.getByLabel('Name of the list').fill('bonds');
  await page.keyboard.press('Enter');
  await page.getByText('Another watchlist has this name already.').waitFor();
  // The refusal leaves the dialog open, so the next name goes into the same field.
  await page.getByLabel('Name of the list').fill('Energy');
  await page.keyboard.press('Enter');
  await expect.poll(() => choice(page).innerText()).toContain('Energy');

  await openPanel(page, 'Manage watchlists');
  expect(await findBarriers(page, '.mat-mdc-dialog-container')).toEqual([]);
  await page.getByLabel('New name: Energy').fill('Oil');
  await page.keyboard.press('Enter');
  await expect.poll(() => choice(page).innerText()).toContain('Oil');
  await page.locator('app-manage-watchlists').getByRole('button', { name: 'Order' }).click();
  const row = page.locator('app-manage-watchlists li', { hasText: 'Oil' });
  // A row starts with its position, and each key press moves it up by one: "3\nOil" needs two. The
  // line break after the 1 keeps position 10 from ending the loop.
  while (!(await row.innerText()).startsWith('1\n')) await row.getByRole('button').press('Alt+ArrowUp');
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  expect((await listNames(page))[0]).toBe('Oil');

  const device = await app.open();
  await device.locator('app-language-menu button').click();
  await device.getByRole('menuitemradio', { name: 'العربية' }).click();
  await device.getByText('اسم المستخدم').waitFor();
  await signIn(device, 'sara');
  // The button appears only after the login, so this also waits for the application.
  await choice(device).waitFor();
  expect((await listNames(device))[0]).toBe('Oil');
});
