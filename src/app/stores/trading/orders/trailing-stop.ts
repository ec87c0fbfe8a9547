import { TrailType } from '@protocol/codes/order-conditions';
import { OrderTypes } from '@protocol/codes/orders';
import { formatPriceValue, getNumberOfDecimalPlaces, percentText } from '@app/core/formatting/number-text';
import { NO_VALUE_TEXT, OrderFields } from './order-fields';
import { finished, invalidated } from './order-progress';

export interface TrailingOrder {
  readonly orderType?: OrderTypes | null;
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

/** Where the order will trigger. Only the back end knows: it counts from the best price that the order has seen. */
export function estimatedStopText(
  { orderStatus, orderType, stopPrice }: Pick<OrderFields, 'orderStatus' | 'orderType' | 'stopPrice'>,
  decimals: number,
): string {
  const isOver = finished.has(orderStatus) || invalidated.has(orderStatus);
  if (orderType !== OrderTypes.TrailingStop || !stopPrice || isOver) return NO_VALUE_TEXT;
  return formatPriceValue(stopPrice, Math.max(decimals, 0));
}
