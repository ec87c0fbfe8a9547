import { hasStopPrice, isPurchase } from '@protocol/codes/orders';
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

/** Who takes a stop for a limit sets it on the wrong side of the market, where it sells or buys at once. */
export function stopPriceNote(
  { orderType, side, stopPrice }: Pick<OrderEntity, 'orderType' | 'side' | 'stopPrice'>,
  { lastTradePrice = 0 }: Market = {},
  texts: Translations,
): string | undefined {
  const stop = toNumber(stopPrice);
  const isReached = isPurchase(side) ? lastTradePrice >= stop : lastTradePrice <= stop;
  return hasStopPrice(orderType) && lastTradePrice > 0 && stop > 0 && isReached ? texts.STOP_PRICE_REACHED : undefined;
}
