import { PriceResponseTags } from '@protocol/price/fields';
import { StockEntity } from './stock-entity';

/** Come with quotes too, but are the same for every user. */
const commonFields: ReadonlySet<string> = new Set<keyof StockEntity>([
  ...(['exchangeCode', 'symbolCode', 'marketID', 'marketStatus', 'marketDate', 'delayTime'] as const),
  ...(['isSuspended', 'isOverNightTradeSession'] as const),
]);
const derivedFields: readonly (keyof StockEntity)[] = ['bestBidPercentage', 'bestAskPercentage'];

/** What an entity has from its quotes. */
export function quoteOf(stock: StockEntity): object {
  const names = [...Object.values(PriceResponseTags).map(({ name }) => name), ...derivedFields];
  const own = Object.entries(stock).filter(([name]) => names.includes(name) && !commonFields.has(name));
  return Object.fromEntries(own);
}
