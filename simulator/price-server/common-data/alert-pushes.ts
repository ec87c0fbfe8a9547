/*
 * Turns a triggered alert into a message for the customer who owns it. The returned callback takes
 * the notification and the symbol's key, shapes them into one record and sends that under the
 * notification's user id.
 */
import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind, ContentProvider } from '@protocol/codes/common-data';
import type { AlertPushRecord } from '@protocol/price/alert-records';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKey } from '@protocol/price/symbol-key';
import type { AlertNotification } from '../../content/alerts/alert';
import type { Triggered } from '../../content/alerts/alert-watch';
import type { SymbolKey } from '../../market/instrument';
import type { MetaPushes } from '../meta/meta-pushes';

/** Tells a customer at once that one of his alerts triggered. */
export function alertPushes(pushes: MetaPushes): Triggered {
  return (notification, key) => {
    pushes.send(notification.userId, PriceMessageTypes.CommonDataRequest, {
      TKN: AlertOperation.Notification,
      PID: ContentProvider.AlertsPush,
      TYP: CommonDataRequestKind.Alerts,
      STC: PriceAnswerStatus.Good,
      CONTENT: [pushRecord(notification, key)],
    });
  };
}

/** Those of prices have a time of their own name and no id. */
function pushRecord(notification: AlertNotification, key: SymbolKey): AlertPushRecord {
  const { type, alertUniverse, active, values, notificationId, notificationBody: message, created } = notification;
  // A key that cannot be read leaves both codes undefined, and the message is sent all the same.
  const [exchangeCode, symbolCode] = readSymbolKey(key) ?? [];
  const isPrice = type === AlertTypeCode.StocksPrices;
  // The spread adds either one set of keys or the other, so a price record lacks `created` and
  // `notificationId` altogether instead of carrying them as undefined.
  return {
    type,
    exchangeCode,
    symbolCode,
    alertUniverse,
    active,
    values,
    message,
    ...(isPrice ? { lastTriggeredTime: created } : { notificationId, created }),
  };
}
