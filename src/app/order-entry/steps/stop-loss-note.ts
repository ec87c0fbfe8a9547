import { Translations } from '@app/core/localization/translations';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

/** The stop loss may lie below the price of its order and the market below both: the shares would be sold at once. */
export function stopLossNote(
  { stopLossVal }: Pick<OrderEntity, 'stopLossVal'>,
  { lastTradePrice = 0 }: Partial<Pick<StockEntity, 'lastTradePrice'>> = {},
  texts: Translations,
): string | undefined {
  return lastTradePrice > 0 && lastTradePrice <= toNumber(stopLossVal) ? texts.STOP_LOSS_REACHED : undefined;
}
