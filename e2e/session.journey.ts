import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { journey } from './journey';
import { storedTexts, WireLog } from './wire-log';

const READY = '[data-ready=true]';
const LIMIT_MS = 60_000;

const forms = [
  { name: 'socket', user: 'sara', userId: '700123', tradeRestApiEnabled: false, tradeLine: 'Trade' },
  { name: 'REST', user: 'rest', userId: '700128', tradeRestApiEnabled: true, tradeLine: 'TradePush' },
] as const;

/** Waits until the page says by its icon whether all lines are up. */
async function expectLines(page: Page, state: 'Online' | 'Offline'): Promise<void> {
  await page.locator(`header [title=${state}]`).waitFor();
}

/** Moves the price on the exchange and expects it on the page, whose subscriptions must have survived. */
async function expectPrice(app: App, page: Page, price: number): Promise<void> {
  await app.control('price', { symbol: 'NSDQ~ACME', price });
  await page.locator('[data-symbol="NSDQ~ACME"]', { hasText: price.toFixed(2) }).waitFor();
}

for (const { name, user, userId, tradeRestApiEnabled, tradeLine } of forms) {
  journey(
    `a session in the ${name} form survives lost lines and leaves nothing behind`,
    { timeout: LIMIT_MS },
    async ({ app }) => {
      app.watch.allow(/WebSocket|Idle|Logout/);
      app.institutionParams = { tradeRestApiEnabled };
      const page = await app.open();
      const wire = new WireLog(page);
      await page.clock.install();
      await signIn(page, user);
      await page.locator(READY).waitFor();

      let price = 101;
      for (const channel of [tradeLine, 'Price', 'PriceMeta']) {
        await app.control('drop', { user, channel });
        await expectLines(page, 'Offline');
        await page.clock.runFor(3000);
        await expectLines(page, 'Online');
        await expectPrice(app, page, (price += 0.5));
      }

      // The idle time of the session; one jump at a time, so that pulses are answered.
      for (let minute = 0; minute < 15; minute++) {
        await page.clock.fastForward('01:00');
        await page.waitForTimeout(30);
      }
      await page.waitForURL('**/login');
      await page.getByText('no activity').waitFor();
      const sentBefore = wire.sent.length;

      await signIn(page, 'huda');
      await page.locator(READY).waitFor();
      await page.clock.runFor(35_000);
      const secrets = wire.secrets();
      const sentForHuda = wire.sent.slice(sentBefore).join('\n');
      expect(await page.innerText('body')).toContain('Huda');
      expect(sentForHuda).not.toContain(userId);
      expect(secrets.length).toBeGreaterThanOrEqual(5); // two sessions, two price tokens, the hash of the password
      const kept = [await storedTexts(page), page.url(), ...wire.lines].join('\n');
      expect(secrets.filter(secret => kept.includes(secret))).toEqual([]);
    },
  );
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
      expect(page.url()).not.toMatch(/SSO|CIVILID/);
      await page.goForward();
      await page.getByRole('button', { name: 'Sign out' }).click();
      await page.waitForURL(end);
    }
  },
);
