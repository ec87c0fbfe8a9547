import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { Translations } from '@app/core/localization/translations';
import { NO_VALUE_TEXT } from '../orders/order-fields';

/** When an order ends, as its fields tell it. */
export interface OrderExpiry {
  readonly tifType?: TifTypes | null;
  readonly conditionField?: ConditionalOrderFields;
  readonly goodTillDate?: Date | null;
  readonly conditionExpiryDate?: Date | null;
  /** From the back end. */
  readonly expireTime?: string | null;
}

export interface DateWriter {
  /** The day on the user's calendar. */
  readonly writeDay: (date: Date) => string;
  /** A text of the back end, as it stands. */
  readonly writeTime: (text: string) => string;
}

export function orderExpiryText(expiry: OrderExpiry, { writeDay, writeTime }: DateWriter): string {
  const { tifType, conditionField, goodTillDate, conditionExpiryDate, expireTime } = expiry;
  if (tifType === TifTypes.GOOD_TILL_DATE && goodTillDate) return writeDay(goodTillDate);
  if (conditionField && conditionExpiryDate) return writeDay(conditionExpiryDate);
  return expireTime ? writeTime(expireTime) : NO_VALUE_TEXT;
}

export interface SubmittedOrder {
  readonly side?: OrderSides | null;
  readonly price?: number | string | null;
  readonly isAmendment?: boolean;
  readonly orderType?: OrderTypes | null;
}

/** What the button does that sends the order: "Buy @ 10.5". */
export function submitText(language: Translations, { side, price, isAmendment, orderType }: SubmittedOrder): string {
  const shownSide = side === OrderSides.Default ? OrderSides.Buy : (side ?? OrderSides.Buy);
  const action = language[`${LocalizationKeyPrefix.OrderSide}${getLocalizationKeySuffix(shownSide)}`] ?? '';
  // A stop that follows the market has no price of its own.
  const hasPrice = !!price && price !== '0' && orderType !== OrderTypes.TrailingStop;
  if (!hasPrice) return isAmendment ? language.AMEND : action;
  return `${isAmendment ? language.AMEND_AT : `${action} @ `}${priceText(language, price, orderType)}`;
}

function priceText(language: Translations, price: number | string, orderType: OrderTypes | null | undefined): string {
  switch (orderType) {
    case OrderTypes.Market:
    case OrderTypes.MarketToLimit:
      return language.MARKET_SHORTEN_TXT;
    case OrderTypes.Stop:
    case OrderTypes.StopLimit:
      return language.STOP_AT;
    default:
      return String(price);
  }
}
