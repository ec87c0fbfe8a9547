/*
 * Drives the login page in a real browser, from renewed, remembered and forgotten passwords to the
 * demo switch, the language, a lost network and addresses that lead nowhere. Each journey gets an
 * app, opens a page from it, fills inputs by their name attribute and then waits for what the page
 * shows next, mostly the mark that the application is ready. Settings of the institution are put
 * in place before the page is opened. Codes and passwords that a user would receive by message are
 * read back through the app's control calls.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { LOGIN_PASSWORD, TRADING_PASSWORD } from '../tools/browser/development-users';
import { App } from './app';
import { journey } from './journey';
import { WireLog } from './wire-log';

const READY = '[data-ready=true]';
/**
 * Nine characters, enough for the rule "At least 8 characters" that the page shows; the five of
 * 'short' are not.
 */
const NEW_PASSWORD = 'Fresh5678';
const NEW_TRADING_PASSWORD = 'Trade5678';

/**
 * Looks for the name attribute instead of the label, so it also finds the inputs when the page is
 * in Arabic.
 */
const field = (page: Page, name: string) => page.locator(`input[name=${name}]`);

/**
 * Enter works because filling the password leaves the focus in its box. Nothing is awaited after
 * it, since callers expect different outcomes: success, a refusal or a page for new passwords.
 */
async function signIn(page: Page, user: string, password = LOGIN_PASSWORD): Promise<void> {
  await field(page, 'username').fill(user);
  await field(page, 'password').fill(password);
  await page.keyboard.press('Enter');
}

/** Types into the boxes from this number on. */
async function typePasswords(page: Page, firstBox: number, ...passwords: readonly string[]): Promise<void> {
  // Box numbers run on from the first one: starting at 4 with three passwords fills password-4,
  // password-5 and password-6.
  for (const [index, password] of passwords.entries()) await field(page, `password-${firstBox + index}`).fill(password);
}

/** The last code or password that was sent to a user. */
async function lastNote(app: App, user: string): Promise<string> {
  // Notes are listed with the newest at the end. A user without any gets an empty text, so a
  // missing note shows up later, when the page refuses the empty box.
  const { codes } = (await app.control('read', { user })) as { readonly codes: readonly { readonly text: string }[] };
  return codes.at(-1)?.text ?? '';
}

/**
 * The two flags tell which passwords the user must renew. Login passwords use boxes 1 to 3 and
 * trading passwords boxes 4 to 6, each in the order old, new, new again.
 */
const renewals = [
  { user: 'first', path: 'firstTimePassword', isLogin: true, isTrading: true, tradeRestApiEnabled: false },
  { user: 'pwexpired', path: 'password-reset', isLogin: true, isTrading: true, tradeRestApiEnabled: true },
  { user: 'resetlogin', path: 'password-reset', isLogin: true, isTrading: false, tradeRestApiEnabled: false },
  { user: 'resettrade', path: 'password-reset', isLogin: false, isTrading: true, tradeRestApiEnabled: true },
];

for (const { user, path, isLogin, isTrading, tradeRestApiEnabled } of renewals) {
  journey(`"${user}" enters with new passwords (trade REST: ${tradeRestApiEnabled})`, async ({ app }) => {
    app.institutionParams = { tradeRestApiEnabled };
    const page = await app.open();
    await signIn(page, user);
    await page.waitForURL(`**/login/${path}*`);
    await page.getByText('At least 8 characters').first().waitFor();
    // Each kind of password has a fieldset of its own, and true counts as 1: "first" must see 1 +
    // 1 = 2 of them, "resettrade" 0 + 1 = 1.
    expect(await page.locator('fieldset').count()).toBe(Number(isLogin) + Number(isTrading));
    // Filled before the login boxes, so that the refusal provoked below can only come from the
    // short login password.
    if (isTrading) await typePasswords(page, 4, TRADING_PASSWORD, NEW_TRADING_PASSWORD, NEW_TRADING_PASSWORD);
    if (isLogin) {
      await typePasswords(page, 1, LOGIN_PASSWORD, 'short', 'short');
      await page.keyboard.press('Enter');
      await page.locator('.login_error_msg').waitFor();
      // Only the two new entries are corrected. The old password in box 1 and the trading boxes
      // must have kept their content through the refusal, or the next Enter fails.
      await typePasswords(page, 2, NEW_PASSWORD, NEW_PASSWORD);
    }
    await page.keyboard.press('Enter');
    await page.locator('.login_success_msg', { hasText: 'Your password has been changed' }).waitFor();
    // The login password has changed only for those who had to renew it; "resettrade" still signs
    // in with the old one.
    await signIn(page, user, isLogin ? NEW_PASSWORD : LOGIN_PASSWORD);
    await page.locator(READY).waitFor();
  });
}

journey('a login is remembered when it succeeds, and forgotten when the user wants it', async ({ app }) => {
  const page = await app.open();
  // A locator is looked up anew at each use, so this one stays valid after the page is loaded
  // again.
  const remember = page.getByRole('checkbox', { name: 'Remember me' });
  // Force skips the check that the element itself would receive the click.
  await remember.check({ force: true });
  await signIn(page, 'sara');
  await page.locator(READY).waitFor();

  await page.goto('/');
  // Polled, because the remembered name may be filled in some time after the page has loaded.
  await expect.poll(() => field(page, 'username').inputValue()).toBe('sara');
  await field(page, 'password').fill('wrong');
  await page.keyboard.press('Enter');
  await page.getByText('Wrong user name or password').waitFor();

  await page.goto('/');
  // The failed attempt must not have replaced what was remembered: the box holds the password that
  // succeeded, not 'wrong'.
  await expect.poll(() => field(page, 'password').inputValue()).toBe(LOGIN_PASSWORD);
  await remember.uncheck({ force: true });
  // Nothing is typed this time, so the remembered values alone have to be good enough to log in.
  await page.getByRole('button', { name: 'Log in' }).click();
  await page.locator(READY).waitFor();

  await page.goto('/');
  // An empty box proves nothing while the page is still loading, as a remembered name could yet
  // appear. Hence the wait before a single look.
  await page.waitForLoadState('networkidle');
  expect(await field(page, 'username').inputValue()).toBe('');
});

for (const tradeRestApiEnabled of [false, true]) {
  journey(`the demo environment has logins of its own (trade REST: ${tradeRestApiEnabled})`, async ({ app }) => {
    app.institutionParams = { tradeRestApiEnabled };
    const page = await app.open();
    const wire = new WireLog(page);
    await page.getByRole('switch', { name: 'Demo' }).check({ force: true }); // before the application is ready
    await signIn(page, 'sara');
    await page.locator(READY).waitFor();
    const tradeLines = wire.addresses.filter(address => /^ws.*trade/i.test(address));
    // Comparing the offending addresses with an empty list makes a failure print them.
    expect(tradeLines.filter(address => !address.includes('/demo'))).toEqual([]);
  });
}

// Without a reference the user identifies himself by user name and e-mail address.
for (const { user, reference } of [{ user: 'omar' }, { user: 'nina', reference: 'BANK-4104' }]) {
  const way = reference ? 'his external reference number' : 'his user name';
  journey(`a user who has forgotten his password chooses a new one, known by ${way}`, async ({ app }) => {
    const page = await app.open();
    await page.getByText('Forgot password').click();
    await page.waitForURL('**/login/forgot-password'); // the page before it has a field of the same name
    if (reference) {
      await page.getByRole('button', { name: 'external reference number' }).click();
      await field(page, 'reference').fill(reference);
    } else {
      await field(page, 'username').fill(user);
      await field(page, 'email').fill('somebody@example.com');
    }
    await page.keyboard.press('Enter');
    await page.getByText('we have sent you a code').waitFor();
    await page.reload(); // as phones do while the mail is read
    await field(page, 'code').fill(await lastNote(app, user));
    await page.keyboard.press('Enter');
    await page.waitForURL('**/login/password-reset*');
    // The same call gives another text than before: once the code is accepted, the newest note is
    // the password that was sent.
    await page.getByLabel('Password that you were sent').fill(await lastNote(app, user));
    await typePasswords(page, 2, NEW_PASSWORD, NEW_PASSWORD);
    if (reference) await page.getByLabel('User name').fill(user); // he has told none yet
    await page.keyboard.press('Enter');
    await page.getByText('Your password has been changed').waitFor();
    await signIn(page, user, NEW_PASSWORD);
    await page.locator(READY).waitFor();
  });
}

journey('the language that is chosen on the login page stays after the login', async ({ app }) => {
  const page = await app.open();
  await page.locator('app-language-menu button').click();
  await page.getByRole('menuitemradio', { name: 'العربية' }).click();
  // The Arabic label shows that the language has changed; signing in earlier could overtake the
  // change.
  await page.getByText('اسم المستخدم').waitFor();
  await signIn(page, 'sara');
  await page.locator(READY).waitFor();
  expect(await page.locator('html').getAttribute('dir')).toBe('rtl');
});

journey('a phone without a network says so until it has one again', async ({ app }) => {
  // The network is cut on purpose, so these browser errors are expected.
  app.watch.allow(/ERR_INTERNET_DISCONNECTED|Failed to fetch/);
  const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148';
  const page = await app.open('/', { isMobile: true, hasTouch: true, userAgent });
  // Lets the page finish loading first, so that only the running application meets the lost
  // network.
  await page.waitForLoadState('networkidle');
  await page.context().setOffline(true);
  await page.locator('app-disconnection-page').waitFor();
  await page.context().setOffline(false);
  // The journey doesn't reload the page; the login form has to come back by itself.
  await field(page, 'username').waitFor();
});

// An unknown word, a path in capitals with a query, and parentheses, which the Angular router
// reads as the syntax for a named outlet.
for (const address of ['/gibberish', '/LOGIN?mode=1', '/secure/(x:y)']) {
  journey(`the address "${address}", which leads nowhere, opens the login page`, async ({ app }) => {
    await field(await app.open(address), 'username').waitFor();
  });
}

journey('the frame for pages of others never holds the application itself', async ({ app }) => {
  const page = await app.open('/external-page-loader');
  await page.getByText('There is nothing to show here.').waitFor();
  // The main frame is counted too, so 1 means that no inner frame exists.
  expect(page.frames()).toHaveLength(1);
});
