import { isRecord } from '@protocol/json';
import { NotificationKind } from '@protocol/codes/notifications';
import type { Environment } from '../server/environment';
import type { PreferenceStore } from './preferences/preference-store';

/** Mails for those customers who have asked for them. */
export class NotificationMails {
  private readonly filled = new Map<string, number>();

  constructor(
    private readonly environment: Pick<Environment, 'access' | 'orders'>,
    private readonly preferences: PreferenceStore,
  ) {
    environment.orders.on('change', ({ userId, order }) => {
      const [id, quantity] = [String(order['clientOrderId']), Number(order['filledQty']) || 0];
      if (quantity <= (this.filled.get(id) ?? 0)) return;
      this.filled.set(id, quantity);
      const text = `${String(order['symbol'])}: ${quantity} of ${String(order['orderQuantity'])}`;
      this.send(userId, NotificationKind.TradeTransactions, 'Your order was executed', text);
    });
  }

  send(userId: string, kind: NotificationKind, subject: string, text: string): void {
    const settings = this.preferences.node(userId, 'sharedPreferences')?.['notifications'];
    const ways = isRecord(settings) ? settings[kind] : undefined;
    if (isRecord(ways) && ways['email'] === true) this.environment.access.outbox.send(userId, subject, text);
  }
}
