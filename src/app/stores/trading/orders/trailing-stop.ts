import { TrailType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes, isPurchase } from '@protocol/codes/orders';
import { formatPriceValue, getNumberOfDecimalPlaces, percentText } from '@app/core/formatting/number-text';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { NO_VALUE_TEXT } from './order-fields';

export interface TrailingOrder {
  readonly orderType?: OrderTypes | null;
  readonly side?: OrderSides;
  readonly trailType?: TrailType;
  /** In per cent of the price, or in the quoted unit. */
  readonly trailValue?: number;
}

/** How far the stop price trails, such as "2.00%" or "0.50". Orders may come before the decimals of their symbol. */
export function trailText({ orderType, trailType, trailValue }: TrailingOrder, decimals: number): string {
  if (orderType !== OrderTypes.TrailingStop || !trailValue) return NO_VALUE_TEXT;
  if (trailType === TrailType.ByPercent) return percentText(trailValue);
  return formatPriceValue(trailValue, Math.max(decimals, getNumberOfDecimalPlaces(trailValue)));
}

/** Where the order would trigger if the market turned now: below the last price for a sale, above it for a purchase. */
export function estimatedStopText(order: TrailingOrder, { lastTradePrice: price, decimalPlaces }: StockEntity): string {
  const { orderType, side, trailType, trailValue } = order;
  if (orderType !== OrderTypes.TrailingStop || !trailValue || !(price > 0)) return NO_VALUE_TEXT;
  const distance = trailType === TrailType.ByPercent ? (price * trailValue) / 100 : trailValue;
  return formatPriceValue(isPurchase(side) ? price + distance : price - distance, Math.max(decimalPlaces, 0));
}
