/*
 * Runs NotificationMails against a fake outbox and a fake order source, with a real preference
 * store between them.
 */
import { NotificationKind } from '@protocol/codes/notifications';
import type { Environment } from '../server/environment';
import { NotificationMails } from './notification-mails';
import { PreferenceStore } from './preferences/preference-store';

it('tells customers of executed orders by mail when they have asked for it', () => {
  const sent: string[] = [];
  let fill: (event: object) => void = () => undefined;
  const preferences = new PreferenceStore();
  const environment = {
    access: { outbox: { send: (userId: string, _subject: string, text: string) => sent.push(`${userId} ${text}`) } },
    orders: { on: (_event: string, listener: typeof fill) => (fill = listener) },
  };
  // The constructor subscribes at once, which puts its listener into fill; without it the calls
  // below would do nothing.
  new NotificationMails(environment as unknown as Environment, preferences);
  const notifications = { [NotificationKind.TradeTransactions]: { email: true } };
  preferences.save('1', { sharedPreferences: { notifications } });
  // Customer 2 has saved nothing, so the default in waysAtFirst decides, and the single expected
  // mail requires that it is off.
  for (const userId of ['1', '2']) fill({ userId, key: 'NSDQ~ACME', execution: { quantity: 5, price: 101.5 } });
  expect(sent).toEqual(['1 NSDQ~ACME: 5 at 101.5']);
});
