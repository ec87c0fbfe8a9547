import type { Instrument } from './instrument';
import type { Market } from './market';
import { DayValue, valuesSince } from './returns';

/** Amounts of several currencies are added up in this one. */
const COMMON_CURRENCY = 'USD';

export interface Holding {
  readonly instrument: Instrument;
  readonly quantity: number;
}

/**
 * What holdings of today were worth together over a year. It begins when everything has a price; where nothing was traded
 * that day, the price of the day before stands.
 */
export function valuesTogether(market: Market, holdings: readonly Holding[]): readonly DayValue[] {
  const days = new Map<number, Map<Holding, number>>();
  for (const holding of holdings) {
    for (const { time, close } of valuesSince(market, holding.instrument.key)) {
      days.set(time, (days.get(time) ?? new Map<Holding, number>()).set(holding, close));
    }
  }
  const latest = new Map<Holding, number>();
  return [...days]
    .sort(([one], [other]) => one - other)
    .flatMap(([time, closes]) => {
      for (const [holding, close] of closes) latest.set(holding, close);
      return latest.size === holdings.length ? [{ time, close: worth(market, latest) }] : [];
    });
}

function worth(market: Market, closes: ReadonlyMap<Holding, number>): number {
  return [...closes].reduce((sum, [{ instrument, quantity }, close]) => {
    const { multiplier, priceFactor, settlementCurrency } = instrument;
    return sum + (close * quantity * multiplier * market.rate(settlementCurrency, COMMON_CURRENCY)) / priceFactor;
  }, 0);
}
