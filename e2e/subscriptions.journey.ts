import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { TRADING_PASSWORD } from '../tools/browser/development-users';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { signOut } from './sign-out';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

async function signAgreement(page: Page): Promise<void> {
  const form = page.locator('app-agreement-frame');
  await form.waitFor();
  for (const section of await form.getByRole('checkbox').all()) await section.check();
  await form.getByLabel('Your full name').fill('Omar Saleh');
  await form.getByLabel('Your address').fill('Main Street 5');
  await page.keyboard.press('Enter');
}

/** Another notice may come first. */
async function putOffContacts(page: Page): Promise<void> {
  await page.addLocatorHandler(button(page, 'Later'), later => later.click());
}

async function confirm(page: Page, command: string | RegExp = /Subscribe for/): Promise<void> {
  await page.locator('#subscriptionPassword').fill(TRADING_PASSWORD);
  await page.locator('app-exchange-subscriptions-confirm').getByRole('button', { name: command }).click();
}

journey(
  'a customer signs for an exchange, subscribes, and has its prices in real time after the next login',
  async ({ app }) => {
    const page = await app.open('/secure/preferences/subscriptions');
    await signIn(page, 'omar');
    const level = page.getByRole('combobox', { name: 'Level NSDQ' });
    await level.click();
    await page.getByRole('option', { name: 'Level 1' }).click();
    expect(await findBarriers(page, 'app-market-data-subscriptions')).toEqual([]);
    await button(page, 'Subscribe').click();
    await page.getByRole('alert').getByText('Please sign the agreements').waitFor();

    await button(page, 'Agree NSDQ').click();
    await app.control('refuse', { type: '11/24', times: 1, reason: 'Not today' });
    await signAgreement(page);
    await page.getByText(/NSDQ: .* Not today/).waitFor();
    expect(await findBarriers(page, 'app-agreement-frame')).toEqual([]);
    await button(page, 'Agree').click();
    await page.getByText('Signed', { exact: true }).waitFor();

    await button(page, 'Subscribe').click();
    expect(await findBarriers(page, 'app-exchange-subscriptions-confirm')).toEqual([]);
    await page.setViewportSize({ width: 1440, height: 240 }); // the window is longer than that
    await confirm(page);
    await page.setViewportSize({ width: 1440, height: 900 });
    await page.getByText('The new levels hold from your next login').waitFor();
    await button(page, 'Subscribe').click();
    await page.getByRole('alert').getByText('You have not changed any level').waitFor();

    const device = await app.open('/secure/preferences/subscriptions');
    await signIn(device, 'omar');
    await expect.poll(() => device.getByRole('combobox', { name: 'Level NSDQ' }).innerText()).toBe('Level 1');
  },
);

journey('a customer signs on the page of a market that keeps its agreement itself', async ({ app }) => {
  const page = await app.open('/secure/preferences/subscriptions');
  await signIn(page, 'omar');
  await page.getByRole('combobox', { name: 'Level ZURAVER' }).click();
  await page.getByRole('option', { name: 'Level 1' }).click();
  const opened = page.context().waitForEvent('page');
  await page.getByRole('link', { name: 'Agree ZURAVER' }).click();
  const terms = await opened;
  await button(terms, 'Agree').click();
  await terms.getByText('The agreement is signed').waitFor();
  await button(page, 'Subscribe').click();
  await confirm(page);
  await page.getByText('The new levels hold from your next login').waitFor();
});

journey('who has not signed gets out of the notice in each way', async ({ app }) => {
  const page = await app.login('empty');
  await putOffContacts(page);
  const notice = page.getByRole('dialog').locator('app-market-data-subscriptions');
  for (let attempt = 1; attempt < 3; attempt++) {
    await notice.locator('.preference-item-footer').getByRole('button', { name: 'Close' }).click();
    await notice.waitFor({ state: 'detached' });
    await signOut(page);
    await signIn(page, 'empty');
  }

  const close = notice.locator('.preference-item-footer').getByRole('button', { name: 'Close' });
  await button(page, 'Agree NSDQ').click({ trial: true });
  expect(await close.isDisabled()).toBe(true);
  await app.control('refuse', { type: '11/26', times: 1, reason: 'Not today' });
  await button(page, 'Agree NSDQ').click();
  await signAgreement(page);
  await page.getByText(/NSDQ: .* Not today/).waitFor();
  await button(page, 'Decline').click();
  await expect.poll(() => close.isEnabled()).toBe(true);

  const device = await app.login('empty');
  await putOffContacts(device);
  await button(device, 'Agree NSDQ').click();
  await signAgreement(device);
  await device.locator('app-market-data-subscriptions').waitFor({ state: 'detached' });

  await button(page, 'Change all to delayed').click();
  await confirm(page, 'Change all to delayed');
  await page.getByText('You receive delayed prices from your next login on').waitFor();
  await notice.waitFor({ state: 'detached' });
});
