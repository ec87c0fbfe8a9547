/*
 * Turns executed orders into mails: the constructor subscribes to fills, and each fill passes
 * through send, which checks the customer's preferences before it reaches the outbox.
 */
import { isRecord } from '@protocol/json';
import { NotificationKind, waysAtFirst } from '@protocol/codes/notifications';
import type { Environment } from '../server/environment';
import type { PreferenceStore } from './preferences/preference-store';

/** Mails for those customers who have asked for them. */
export class NotificationMails {
  constructor(
    private readonly environment: Pick<Environment, 'access' | 'orders'>,
    private readonly preferences: PreferenceStore,
  ) {
    environment.orders.on('fill', ({ userId, key, execution: { quantity, price } }) => {
      const text = `${key}: ${quantity} at ${price}`;
      this.send(userId, NotificationKind.TradeTransactions, 'Your order was executed', text);
    });
  }

  send(userId: string, kind: NotificationKind, subject: string, text: string): void {
    const settings = this.preferences.node(userId, 'sharedPreferences')?.['notifications'];
    const ways = isRecord(settings) ? settings[kind] : undefined;
    // A saved choice wins, even false; the default of the kind steps in only when nothing is
    // saved.
    const isWanted = (isRecord(ways) ? ways['email'] : undefined) ?? waysAtFirst[kind].email;
    // Preferences hold whatever a client stored, so only a real true counts and the text "true"
    // sends nothing.
    if (isWanted === true) this.environment.access.outbox.send(userId, subject, text);
  }
}
