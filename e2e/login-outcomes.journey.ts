/*
 * Users who are refused, asked for a code, kept waiting or thrown out must read why on the login
 * page and be able to go on from there. The user name decides what the simulated brokerage
 * answers, and `app.control` brings about the failures that no name stands for. `tryToSignIn` only
 * sends the form, so each journey waits for the outcome itself. Where waiting matters, the clocks
 * of the page and the brokerage are moved on instead of letting time pass.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { LOGIN_PASSWORD } from '../tools/browser/development-users';
import { journey } from './journey';

const READY = '[data-ready=true]';
const CODE = '123456';

/** What the login page says to users who don't get in. */
const refusals = [
  ['locked', 'Your account is locked'],
  ['expired', 'Your account has expired'],
  ['ended', 'logged in on another device'],
  ['nocode', 'No code can be sent'],
  ['down', 'The trading system is not available'],
  ['activate', 'Activate your account'],
] as const;

/** Like `signIn`, for logins that may lead nowhere. */
async function tryToSignIn(page: Page, user: string, password = LOGIN_PASSWORD): Promise<void> {
  await page.locator('input[name=username]').fill(user);
  await page.locator('input[name=password]').fill(password);
  await page.keyboard.press('Enter');
}

/** The page tells the reason, and the next attempt can begin. */
async function expectRefusal(page: Page, reason: string): Promise<void> {
  await page.locator('.login_error_msg', { hasText: reason }).waitFor();
  // The field is looked at once, right after the reason has appeared: by then it must accept input
  // again.
  expect(await page.locator('input[name=username]').isEnabled()).toBe(true);
}

journey('a refused user reads why and can try again', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.open();
  await tryToSignIn(page, 'sara', 'wrong');
  await expectRefusal(page, 'Wrong user name or password');
  // All attempts are made on the same page, so each one also shows that the refusal before it left
  // the form usable.
  for (const [user, reason] of refusals) {
    await tryToSignIn(page, user);
    await expectRefusal(page, reason);
  }
  await tryToSignIn(page, 'silent');
  await page.getByText('Signing in', { exact: true }).waitFor();
  // This user gets no answer at all, so the page itself has to give up. Its clock jumps over the
  // 15 seconds.
  await page.clock.runFor(15_000);
  await expectRefusal(page, 'Signing in took too long');
  await tryToSignIn(page, 'sara');
  await page.locator(READY).waitFor();
});

for (const tradeRestApiEnabled of [false, true]) {
  journey(`a code opens the session (trade REST: ${tradeRestApiEnabled})`, async ({ app }) => {
    // Set before the pages of this journey are opened.
    app.institutionParams = { tradeRestApiEnabled };
    // The second one types as an Arabic keyboard writes.
    for (const [user, code] of [
      ['otp', CODE],
      ['twofactor', '١٢٣٤٥٦'],
    ] as const) {
      const page = await app.open();
      await tryToSignIn(page, user);
      await page.waitForURL('**/login/oneTimePassword');
      // A wrong code comes first, to show that the same field takes another attempt.
      await page.locator('input[name=code]').fill('000000');
      await page.keyboard.press('Enter');
      await page.getByText('Wrong code').waitFor();
      await page.locator('input[name=code]').fill(code);
      await page.getByRole('button', { name: 'Confirm' }).dblclick(); // the code is good for once
      await page.locator(READY).waitFor();
    }
  });
}

journey('a full server is tried again after a while, unless the user gives up', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.open();
  await tryToSignIn(page, 'full');
  await page.getByText('All connections are in use').waitFor();
  await page.clock.runFor(2000);
  // The wait is 5 seconds, of which 2 have passed.
  await page.getByText('Trying again in 3 seconds').waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.locator('[role=status]').waitFor({ state: 'detached' });

  await tryToSignIn(page, 'full');
  await page.getByText('All connections are in use').waitFor();
  // The brokerage and the page have separate clocks, and both must get past the 5 seconds: one to
  // have room again, the other to try again.
  await app.control('clock', { shift: 5000 });
  await page.clock.runFor(5000);
  await page.locator(READY).waitFor();
});

journey('a session that the server ends or cannot complete leads back to the login page', async ({ app }) => {
  // These errors are brought about on purpose below. Without this, each of them would fail the
  // journey at its end.
  app.watch.allow(/Meta information not received|Trade Web Socket|trade response|503/);
  const page = await app.open();
  await app.control('clock', { stop: true }); // his session ends soon, however long the page takes
  await tryToSignIn(page, 'leaving');
  await page.locator(READY).waitFor();
  // The clock stood still until the page was ready. Now it jumps 30 seconds, which ends the
  // session, and runs on at its usual speed.
  await app.control('clock', { shift: 30_000, speed: 1 });
  await expectRefusal(page, 'Your session has ended');

  await app.control('segment', { code: 'EXG', omit: true, raiseVersion: true });
  await tryToSignIn(page, 'sara');
  await expectRefusal(page, 'EXG');

  // A new page is opened after this, as the one before was loaded without the setting.
  app.institutionParams = { tradeRestApiEnabled: true };
  await app.control('refuse', { type: '5/25' });
  const restPage = await app.open();
  await tryToSignIn(restPage, 'rest');
  await expectRefusal(restPage, "Order updates can't be received");
  await app.control('refuse', { type: '/trade-api/user-login' });
  await tryToSignIn(restPage, 'rest');
  await expectRefusal(restPage, "The trading service can't be reached");
});
