import { OptionStrategyType, OptionType, readStrategyId, strategyTerms } from '@protocol/codes/options';
import { contractOf, nearestRow, strangleAt, strangleOf } from '../../market-data/options/chain-strikes';
import { OptionChainRowEntity } from '../../market-data/quotes/option-chain-row-entity';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { sumOf } from '../money/amounts';

/** Those of a call and a put that are ordered together may differ. */
export type Strikes = Readonly<Record<OptionType, number>>;

/** The contracts of a strategy in a row of the chain, in the order in which they are ordered. */
export function contractsIn(row: OptionChainRowEntity, strategy: OptionStrategyType): readonly StockEntity[] {
  return strategyTerms[strategy].contracts.map(type => contractOf(row, type));
}

/** Of a held or ordered strategy with two contracts. */
export function strikesOfId(id: string | null | undefined): Strikes | undefined {
  const [low, high = low] = (readStrategyId(id)?.strikes ?? []).map(Number);
  return low === undefined || high === undefined ? undefined : { [OptionType.Put]: low, [OptionType.Call]: high };
}

/** Where the strategy stands in a series, as near as possible to the strikes. Nothing where it can't be had. */
export function strategyRow(
  rows: readonly OptionChainRowEntity[],
  strategy: OptionStrategyType,
  strikes: Strikes,
): OptionChainRowEntity | undefined {
  const listed = rows.filter(row => contractsIn(row, strategy).every(({ symbolCode }) => symbolCode));
  const [first = OptionType.Call] = strategyTerms[strategy].contracts;
  if (strategy !== OptionStrategyType.LongStrangle) return nearestRow(listed, strikes[first]);
  const put = nearestRow(listed, strikes[OptionType.Put]);
  const call = nearestRow(listed, strikes[OptionType.Call]);
  if (!put || !call) return undefined;
  return put.putObject.strikePrice < call.callObject.strikePrice ? strangleOf(put, call) : strangleAt(listed, put);
}

/** Those that can be chosen for one contract of the strategy: of a strangle the put lies below the call. */
export function strikesFor(
  rows: readonly OptionChainRowEntity[],
  { strategy, row, type }: { strategy: OptionStrategyType; row: OptionChainRowEntity; type: OptionType },
): readonly StockEntity[] {
  const listed = rows.map(other => contractOf(other, type)).filter(({ symbolCode }) => symbolCode);
  if (strategy !== OptionStrategyType.LongStrangle) return listed;
  const { callObject, putObject } = row;
  return listed.filter(({ strikePrice }) =>
    type === OptionType.Put ? strikePrice < callObject.strikePrice : strikePrice > putObject.strikePrice,
  );
}

type Price = 'bestAskPrice' | 'bestBidPrice' | 'lastTradePrice';

/** Of all contracts together; 0, which is none, as long as one of them has no price. */
export function strategyPrice(contracts: readonly Pick<StockEntity, Price>[], name: Price): number {
  const prices = contracts.map(contract => contract[name]);
  return prices.every(price => price > 0) ? sumOf(prices) : 0;
}
