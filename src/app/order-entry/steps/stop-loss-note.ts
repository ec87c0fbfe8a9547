import { hasPrice, hasStopPrice, isPurchase } from '@protocol/codes/orders';
import { Translations } from '@app/core/localization/translations';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

type Market = Partial<Pick<StockEntity, 'lastTradePrice'>>;

/** The stop loss may lie below the price of its order and the market below both: the shares would be sold at once. */
export function stopLossNote(
  { stopLossVal }: Pick<OrderEntity, 'stopLossVal'>,
  { lastTradePrice = 0 }: Market = {},
  texts: Translations,
): string | undefined {
  return lastTradePrice > 0 && lastTradePrice <= toNumber(stopLossVal) ? texts.STOP_LOSS_REACHED : undefined;
}

/**
 * Who takes a stop for a limit sets it on the wrong side of the market, where it sells or buys at once. Who leaves the
 * limit on the near side of the stop price lets the market pass it before his order wakes up.
 */
export function stopPriceNote(
  { orderPrice, orderType, side, stopPrice }: Pick<OrderEntity, 'orderPrice' | 'orderType' | 'side' | 'stopPrice'>,
  { lastTradePrice = 0 }: Market = {},
  texts: Translations,
): string | undefined {
  const [limit, stop] = [toNumber(orderPrice), toNumber(stopPrice)];
  const isBeforeStop = (price: number) => (isPurchase(side) ? price < stop : price > stop);
  if (!hasStopPrice(orderType) || stop <= 0) return undefined;
  if (hasPrice(orderType) && limit > 0 && isBeforeStop(limit)) return texts.STOP_LIMIT_PASSED;
  return lastTradePrice > 0 && !isBeforeStop(lastTradePrice) ? texts.STOP_PRICE_REACHED : undefined;
}
