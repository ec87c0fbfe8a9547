import { OptionStrategyType } from '@protocol/codes/options';
import { strangleOf } from '@app/stores/market-data/options/chain-strikes';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';

type Rows = readonly OptionChainRowEntity[];
type Price = 'bestBidPrice' | 'bestAskPrice' | 'lastTradePrice';

/** A strangle is the put of a strike with the call of the next higher one: the highest strike has none. */
export function rowsOf(strategy: OptionStrategyType, rows: Rows): Rows {
  if (strategy !== OptionStrategyType.LongStrangle) return rows;
  return rows.flatMap((row, place) => strangleOf(row, rows[place + 1]) ?? []);
}

/** Of a strangle the lower one. */
export function strikeOf({ putObject }: OptionChainRowEntity): number {
  return putObject.strikePrice;
}

/** As the contracts write it: 97.5 is not 98. */
export function strikeText({ callObject, putObject }: OptionChainRowEntity): string {
  const texts = [putObject, callObject].map(({ formattedStrikePrice, strikePrice }) =>
    isKnownText(formattedStrikePrice) ? formattedStrikePrice : String(strikePrice),
  );
  return putObject.strikePrice === callObject.strikePrice ? (texts[0] ?? '') : texts.join(' - ');
}

/** What both contracts cost together; nothing while one of them has no price. */
export function bothLegs({ callObject, putObject }: OptionChainRowEntity, price: Price): number | undefined {
  const [call, put] = [callObject[price], putObject[price]];
  return call > 0 && put > 0 ? call + put : undefined;
}

/** As many of the strategy as there can be. */
export function openInterestOf({ callObject, putObject }: OptionChainRowEntity): number {
  return Math.min(callObject.openInterest, putObject.openInterest);
}

/** A call is worth something now below the price of its share, a put above it. */
export function isInTheMoney(contract: StockEntity, isCall: boolean, price: number | undefined): boolean {
  if (price === undefined) return false;
  return isCall ? contract.strikePrice < price : contract.strikePrice > price;
}

/** The price that strikes are held against: the last one, before the first trade that of the day before. */
export function moneyPrice({ lastTradedPrice, previousClosePrice }: StockEntity): number | undefined {
  return [lastTradedPrice, previousClosePrice].find(price => price > 0);
}
