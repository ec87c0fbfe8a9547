import { Translations } from '@app/core/localization/translations';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

export function sideText({ side }: Pick<OrderTicketEntity, 'side'>, language: Translations): string {
  return language[`${LocalizationKeyPrefix.OrderSide}${getLocalizationKeySuffix(side)}`] ?? '';
}

/** Names an order in a message: "Buy 500 AVRB". The parts keep their own direction within Arabic text. */
export function describeOrder(order: OrderTicketEntity, language: Translations): string {
  const { orderQuantity, symbolCode, stockEntity } = order;
  const symbol = isKnownText(stockEntity?.dispCode) ? stockEntity.dispCode : symbolCode;
  return [sideText(order, language), formatQtyValue(orderQuantity), symbol].map(isolate).join(' ');
}

/** Direction marks: first strong isolate, and its end. */
function isolate(text: string): string {
  return `\u2068${text}\u2069`;
}
