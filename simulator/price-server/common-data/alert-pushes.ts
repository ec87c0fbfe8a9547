import { AlertOperation } from '@protocol/codes/alerts';
import { CommonDataRequestKind, ContentProvider } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKey } from '@protocol/price/symbol-key';
import type { Triggered } from '../../content/alerts/alert-watch';
import type { MetaPushes } from '../meta/meta-pushes';

/** Tells a customer at once that one of his alerts triggered. */
export function alertPushes(pushes: MetaPushes): Triggered {
  return ({ userId, type, alertUniverse, active, values, created }, key, realValue) => {
    const [exchangeCode, symbolCode] = readSymbolKey(key) ?? [];
    const message = JSON.stringify([{ symbol: symbolCode, exchange: exchangeCode, realValue }]);
    const record = {
      type,
      exchangeCode,
      symbolCode,
      alertUniverse,
      active,
      values,
      message,
      lastTriggeredTime: created,
    };
    pushes.send(userId, PriceMessageTypes.CommonDataRequest, {
      TKN: AlertOperation.Notification,
      PID: ContentProvider.AlertsPush,
      TYP: CommonDataRequestKind.Alerts,
      STC: PriceAnswerStatus.Good,
      CONTENT: [record],
    });
  };
}
