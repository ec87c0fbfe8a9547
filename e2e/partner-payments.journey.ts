/*
 * Follows money between a customer's account and the partner, through the pages of both. Each
 * journey links the accounts first, as deposits and withdrawals build on that, and notes the
 * balance before it moves anything. Later balances come from the brokerage's books by way of the
 * control command `read`, so they are checked independently of what the page claims. The
 * interruptions are the point: going back, closing the page, losing an answer.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';

interface Books {
  readonly summaries: readonly { readonly balance: number }[];
  readonly faults: readonly unknown[];
}

const partnerWindow = (page: Page) => page.locator('app-pravo-trade');

/** The balance in dinars; the books of the brokerage and of the partner must agree each time. */
async function balance(app: App, user: string): Promise<number> {
  const { summaries, faults } = (await app.control('read', { user })) as Books;
  expect(faults).toEqual([]);
  // Without a summary the balance is NaN, which `toBeCloseTo` does not accept even beside another
  // NaN.
  return summaries[0]?.balance ?? NaN;
}

async function openFromMenu(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Requests', exact: true }).click();
  await page.getByRole('button', { name: 'Partner payments' }).first().click();
}

/**
 * The way leads out to the partner's page and back to the login, so the customer signs in once
 * more before the message can greet him.
 */
async function linkAccounts(page: Page, user: string): Promise<void> {
  await openFromMenu(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'تأكيد' }).click();
  await signIn(page, user);
  await message(page).getByText('Your account is now linked').waitFor();
}

async function move(page: Page, direction: 'Deposit' | 'Withdraw', amount: string): Promise<void> {
  await openFromMenu(page);
  const form = partnerWindow(page);
  await form.getByRole('button', { name: direction, exact: true }).first().click();
  await form.locator('.field--num input').fill(amount);
  const password = form.getByLabel('Trading password');
  // The field is not there on every occasion. `isVisible` answers at once, where `fill` alone
  // would wait for a field that never comes.
  if (await password.isVisible()) await password.fill('Trade1234');
  // A double click, as an impatient customer makes it. It must still move the amount once: a
  // second deposit of 25 would show in the balance as 50.
  await form.locator('button[type=submit]').dblclick();
}

journey('money comes in by the partner and leaves by him, wherever the customer stops on the way', async ({ app }) => {
  const page = await app.login('sara');
  await linkAccounts(page, 'sara');
  const before = await balance(app, 'sara');

  await openFromMenu(page);
  await partnerWindow(page).waitFor();
  expect(await findBarriers(page, 'mat-dialog-container')).toEqual([]);
  await page.keyboard.press('Escape');
  await move(page, 'Deposit', '25');
  await page.getByRole('button', { name: 'تأكيد' }).waitFor();
  await page.goBack(); // too early
  // Going back has loaded the application anew, so he signs in again; the deposit he left open
  // must still be offered for confirmation.
  await signIn(page, 'sara');
  await openFromMenu(page);
  await page.getByRole('button', { name: 'Confirm the deposit' }).click();
  await page.getByRole('button', { name: 'تأكيد' }).click();
  await page.locator('input[name=password]').waitFor();
  // The partner has confirmed, but the customer leaves at the login page. The money may not be in
  // his balance yet; the next login has to bring it.
  await page.close();
  expect(await balance(app, 'sara')).toBe(before);

  const next = await app.login('sara'); // with another browser
  await message(next)
    .getByText(/25\.000 KWD.* has been credited/)
    .waitFor();
  expect(await balance(app, 'sara')).toBeCloseTo(before + 25, 3);

  await move(next, 'Withdraw', '10.5');
  await message(next)
    .getByText(/10\.500 KWD.* has arrived/)
    .waitFor();
  await partnerWindow(next).waitFor({ state: 'detached' });
  // 25 came in and 10.5 went out, which leaves 14.5 above the start.
  expect(await balance(app, 'sara')).toBeCloseTo(before + 14.5, 3);
});

journey('a withdrawal is not asked for again when the partner’s answer is lost', async ({ app }) => {
  // Problems that this journey provokes itself, and that would otherwise count against the page.
  app.watch.allow(/pravo|partner did not answer/);
  app.hasOwnClock = true;
  const page = await app.login('omar');
  await linkAccounts(page, 'omar');
  const before = await balance(app, 'omar');
  // Just one answer is lost. The message about it is expected only after time has been moved on;
  // until then the withdrawal counts as accepted.
  await app.control('lose', { type: '/pravo/disbursement', times: 1 });
  await move(page, 'Withdraw', '20');
  await message(page).getByText('Your withdrawal has been accepted').waitFor();
  await app.passTime(page, 22);
  await message(page)
    .getByText(/has not confirmed your withdrawal.*20\.000 KWD/)
    .waitFor();
  expect(await balance(app, 'omar')).toBeCloseTo(before, 3); // reserved, until the brokerage has settled it
});
