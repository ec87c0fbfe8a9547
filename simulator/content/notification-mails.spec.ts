import { NotificationKind } from '@protocol/codes/notifications';
import type { Environment } from '../server/environment';
import { NotificationMails } from './notification-mails';
import { PreferenceStore } from './preferences/preference-store';

it('tells customers of executed orders by mail when they have asked for it, and once for each execution', () => {
  const sent: string[] = [];
  let change: (event: object) => void = () => undefined;
  const preferences = new PreferenceStore();
  const environment = {
    access: { outbox: { send: (userId: string, _subject: string, text: string) => sent.push(`${userId} ${text}`) } },
    orders: { on: (_event: string, listener: typeof change) => (change = listener) },
  };
  new NotificationMails(environment as unknown as Environment, preferences);
  const notifications = { [NotificationKind.TradeTransactions]: { email: true } };
  preferences.save('1', { sharedPreferences: { notifications } });
  for (const userId of ['1', '2']) {
    for (const filledQty of [0, 5, 5, 8]) {
      change({ userId, order: { clientOrderId: userId, symbol: 'ACME', filledQty, orderQuantity: 10 } });
    }
  }
  expect(sent).toEqual(['1 ACME: 5 of 10', '1 ACME: 8 of 10']);
});
