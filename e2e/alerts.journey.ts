/*
 * Takes a customer's alerts from setting to hearing, changing and deleting, and ends with a
 * trading signal on a phone. Playwright drives the pages while `app.control` steers the simulated
 * brokerage, which moves prices, refuses, delays or loses an answer, and pushes an alert.
 * `typeValue` fills in the window of an alert in the first two journeys, and `rowOf` finds the
 * result among the active alerts. Within a journey each step builds on the ones before, so their
 * order counts.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { PHONE } from './phone';

const ACME = 'NSDQ~ACME';
const ALERTS = '99';

/** A value with its unit keeps its own direction, by a mark before it. */
const heard = (page: Page) => page.locator('app-alert-panel').getByText(/Your alert: Last at or above .?105/);

/**
 * Nothing closes the pattern after the number: "901" would match a row at 9010 as well, so the
 * values of a journey must not begin alike.
 */
const rowOf = (list: Locator, value: string) =>
  list.locator('.ag-row', { hasText: new RegExp(`at or above .?${value}`) });
/**
 * A name given as a string matches any part of a name in either case, "Active alerts" too; `first`
 * takes the earliest in the page.
 */
const openAlerts = (page: Page) => page.getByRole('button', { name: 'Alerts' }).first().click();

/** The price of now stands there selected, and gives way to what is typed. */
async function typeValue(page: Page, text: string): Promise<void> {
  const value = page.getByLabel('Value', { exact: true });
  // Both waits come before the typing. A price that arrived later could mix with the typed text,
  // and keys go to whatever has the focus, not to `value`.
  await expect.poll(() => value.evaluate(field => (field as HTMLInputElement).value)).toMatch(/\d/);
  await expect.poll(() => value.evaluate(field => field === field.ownerDocument.activeElement)).toBe(true);
  await page.keyboard.type(text);
}

journey('an alert set on a row is heard in every browser of the customer at its price', async ({ app }) => {
  // The market stands still, so that the price moves by the commands below.
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  // Each login has a browser profile of its own, so this is a second browser, not a second tab.
  const elsewhere = await app.login('sara');
  await page.locator(`app-watchlist-page .ag-row[row-id="${ACME}"]`).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Set an alert' }).click();
  await typeValue(page, '105');
  expect(await findBarriers(page, 'mat-dialog-container')).toEqual([]);

  // Only the first Enter is refused. The window has to stay open with its 105, because the second
  // Enter sends that without typing it again.
  await app.control('refuse', { type: ALERTS, times: 1, reason: 'Too many alerts' });
  await page.keyboard.press('Enter');
  await page.getByText('Too many alerts').waitFor();
  await app.control('delay', { type: ALERTS, times: 1, ms: 500 });
  await page.keyboard.press('Enter'); // what was typed is still there
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  // First below the limit, then exactly on it: 105 itself has to set off "at or above 105".
  await app.control('price', { symbol: ACME, price: 104 });
  await app.control('price', { symbol: ACME, price: 105 });
  await Promise.all([heard(page).waitFor(), heard(elsewhere).waitFor()]);
  expect(await heard(page).count()).toBe(1);
  // `toMatchObject` compares the length of an array too, so two browsers that hear the alert still
  // make a single mail.
  expect(await app.control('read', { user: 'sara' })).toMatchObject({ codes: [{ text: `${ACME}: 105` }] }); // by mail
  await page.locator('app-alert-panel').getByRole('button', { name: 'Close' }).press('Enter');
  // Once the panel is closed, the keyboard is back in the row where the alert was set.
  await page.locator(`app-watchlist-page .ag-row[row-id="${ACME}"] .ag-cell:focus`).waitFor();

  await page.getByRole('button', { name: 'Alerts' }).first().click();
  const list = page.locator('app-alerts-notifications');
  const entry = list.getByRole('button', { name: /Last at or above .?105/ });
  await list.getByText('Seen (0)').waitFor();
  await entry.dblclick(); // it counts once
  await list.getByText('Seen (1)').waitFor();
  expect(await findBarriers(page, 'app-alerts-page')).toEqual([]);
  await list.getByText('Seen (1)').click();
  await entry.waitFor();
});

journey('the customer reads that an alert may exist, finds it, changes it and deletes it', async ({ app }) => {
  // Has to be set before the login, since `open` installs the clock when it creates the profile;
  // `runFor` below needs it.
  app.hasOwnClock = true;
  const page = await app.login('sara');
  await openAlerts(page);
  await page.getByRole('button', { name: 'New alert' }).click();
  await typeValue(page, '901');
  await app.control('lose', { type: ALERTS, times: 1 });
  await page.keyboard.press('Enter');
  // Eleven seconds of the page's own time pass at once, in which it has to give up waiting for the
  // answer.
  await page.clock.runFor(11_000);
  await page.clock.resume();
  await page.getByText('it is not known whether').waitFor();
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'Active alerts' }).click();
  const list = page.locator('app-active-alerts');
  // The row at 901 shows that the alert was set although its answer got lost.
  await rowOf(list, '901').getByRole('button', { name: 'Change alert' }).click();
  await typeValue(page, '902');
  await page.keyboard.press('Enter');
  await rowOf(list, '902').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await rowOf(list, '902').waitFor({ state: 'detached' });
});

journey('on a phone a signal among the alerts opens its chart', async ({ app }) => {
  // The address is opened before the login, which has to lead back to it. `PHONE` must bring touch
  // with it, or `tap` throws.
  const page = await app.open('/secure/my-alerts/signals', PHONE);
  await signIn(page, 'sara');
  await page.getByRole('button', { name: 'New alert' }).tap();
  const alert = page.getByRole('dialog');
  await alert.getByText('Symbol or company').tap();
  // Two windows are open now, one above the other, so this one is told apart by its text.
  const search = page.locator('mat-dialog-container', { hasText: 'Find a symbol' });
  await search.locator('input').first().fill('ACME');
  await search.getByText('Acme CFD').waitFor();
  await page.keyboard.press('Enter');
  await alert.getByRole('combobox').first().tap();
  await page.getByRole('option', { name: 'Trading signals' }).tap();
  await alert.getByLabel('1 day').check();
  await alert.getByRole('button', { name: 'Create alert' }).tap();
  await alert.waitFor({ state: 'detached' });

  await app.control('push', { user: 'sara', kind: 'alert', type: 'TRADING_SIGNALS' });
  await page.locator('app-alerts-notifications').getByRole('button', { name: 'Trading signals: Acme' }).tap();
  await page.getByRole('dialog').locator('canvas').first().waitFor();
});
