/*
 * Takes one page through whole sessions: sign in, lose each kind of line on each channel, sit idle
 * until signed out, enter again, sign out, and let a second user in on the same page. A single
 * WireLog per form gathers the traffic of all these sessions, and later checks look at slices of
 * it cut at a length noted earlier. A counter raised before each call of expectNews makes every
 * price and text new, so that nothing which arrived before a loss can pass for news. The last
 * journey covers entry from a partner bank.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { journey } from './journey';
import { expectLines, losses } from './lost-lines';
import { signOut } from './sign-out';
import { storedTexts, WireLog } from './wire-log';

const READY = '[data-ready=true]';
const IDLE_MINUTES = 15;

const forms = [
  { name: 'socket', user: 'sara', userId: '700123', tradeRestApiEnabled: false, tradeLine: 'Trade' },
  { name: 'REST', user: 'rest', userId: '700128', tradeRestApiEnabled: true, tradeLine: 'TradePush' },
] as const;

/** Moves prices of the watchlist and sends news on the trade side: all of it must arrive. */
async function expectNews(app: App, page: Page, wire: WireLog, user: string, count: number): Promise<void> {
  // With a count of 3 the rows must show 102.50 and 253.0: the count moves both prices, and the
  // decimals are those that the row has to print.
  for (const [exchange, symbol, price, decimals] of [
    ['NSDQ', 'ACME', 101 + count / 2, 2],
    ['GLF', '1010', 250 + count, 1],
  ] as const) {
    await app.control('price', { symbol: `${exchange}~${symbol}`, price });
    const row = page.locator('.area').first().locator('.ag-row', { hasText: symbol });
    await row.getByText(price.toFixed(decimals), { exact: true }).first().waitFor();
  }
  const text = `Campaign ${count}`;
  await app.control('push', { user, kind: 'campaign', text });
  // The count has to go up: "Campaign 12" contains "Campaign 1", so a lower number after a higher
  // one would be found at once in an old message.
  await expect.poll(() => wire.received.some(message => message.includes(text))).toBe(true);
}

async function enter(page: Page, user: string): Promise<void> {
  await signIn(page, user);
  await page.locator(READY).waitFor();
}

async function userName(page: Page): Promise<string> {
  // The name is what follows the first colon and space of the title. Without one the result is
  // empty, and the later check that the former name is gone would then fail, as every text
  // contains the empty one.
  const menu = await page.locator('header [title][aria-haspopup=menu]').last().getAttribute('title');
  return menu?.split(': ')[1] ?? '';
}

for (const { name, user, userId, tradeRestApiEnabled, tradeLine } of forms) {
  journey(`a session in the ${name} form survives lost lines and leaves nothing behind`, async ({ app }) => {
    app.watch.allow(/WebSocket|Idle|Logout/);
    app.institutionParams = { tradeRestApiEnabled };
    app.hasOwnClock = true;
    await app.control('market', { rate: 0 });
    const page = await app.open();
    // Made before the first login, so that the tokens of that login are among the secrets looked
    // for at the end.
    const wire = new WireLog(page);
    await enter(page, user);

    let count = 0;
    for (const lose of Object.values(losses)) {
      for (const channel of [tradeLine, 'Price', 'PriceMeta']) {
        await lose(app, page, { user, channel });
        await expectLines(page, 'Online');
        await expectNews(app, page, wire, user, ++count);
      }
    }

    if (tradeRestApiEnabled) {
      // Only addresses requested after this point are searched, so a token refreshed earlier
      // cannot pass for the answer to the expiry.
      const requestsBefore = wire.addresses.length;
      await app.control('session', { user, expireToken: true });
      await app.passTime(page, 50);
      expect(wire.addresses.slice(requestsBefore).join()).toContain('refresh-auth-token');
      await losses['closed']?.(app, page, { user, channel: tradeLine }); // comes back only with a new token
      await expectLines(page, 'Online');
    }

    await app.passTime(page, IDLE_MINUTES * 60);
    await page.waitForURL('**/login');
    await page.getByText('no activity').waitFor();
    await enter(page, user);
    await expectNews(app, page, wire, user, ++count);
    const formerName = await userName(page);
    await signOut(page);
    await page.getByText('You have signed out').waitFor();
    // Taken between the sign-out and the next login: these are the tokens of the former user, and
    // whatever is sent from here on must hold none of them.
    const tokensBefore = wire.tokens();
    const sentBefore = wire.sent.length;

    await enter(page, 'huda');
    await app.passTime(page, 35);
    const shown = `${await userName(page)} ${await page.innerText('body')}`;
    const sentForHuda = wire.sent.slice(sentBefore).join('\n');
    expect(shown).toMatch(/Huda|هدى/);
    expect(shown).not.toContain(formerName);
    // Comparing the list of what was found with an empty one makes a failure show which text
    // leaked.
    expect([userId, ...tokensBefore].filter(text => sentForHuda.includes(text))).toEqual([]);

    const secrets = wire.secrets();
    // Without this lower bound an empty list of secrets would let the last check pass.
    expect(secrets.length).toBeGreaterThanOrEqual(7); // three sessions, three price tokens, the hash of the password
    const kept = [await storedTexts(page), page.url(), ...wire.addresses, ...wire.lines].join('\n');
    expect(secrets.filter(secret => kept.includes(secret))).toEqual([]);
  });
}

journey(
  'a customer of a partner bank enters without his login staying in the address, and goes back',
  async ({ app }) => {
    for (const [kind, end] of [
      ['sso', /\/login$/],
      ['civil', /\/redirector\/home$/],
    ] as const) {
      const page = await app.enterFromPartner('sara', kind);
      await page.locator(READY).waitFor();
      await page.goBack();
      // Looked at after going back, because an entry of the history is where the login would still
      // stand. Going forward again brings back the application, whose button signOut needs.
      expect(page.url()).not.toMatch(/SSO|CIVILID/);
      await page.goForward();
      await signOut(page);
      await page.waitForURL(end);
    }
  },
);
