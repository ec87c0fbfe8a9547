/*
 * Values the positions a customer has now at the closing prices of past days, in dollars. Holdings
 * are matched to instruments, then `totals` gathers the closes by day and walks the days in order,
 * and `worth` adds up each day. Quantities are today's throughout, so purchases and sales in
 * between do not show.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Accounts } from '../../accounts/accounts';
import type { Instrument } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';

export type DayValue = Pick<Bar, 'time' | 'close'>;

interface Position {
  readonly instrument: Instrument;
  readonly quantity: number;
}

const CURRENCY = 'USD';
/** Contracts end, and their days with them. */
const timeless: readonly number[] = [
  AssetClassTypes.Equity,
  AssetClassTypes.ETF,
  AssetClassTypes.MutualFund,
  AssetClassTypes.InvestmentStrategy,
  AssetClassTypes.FixedIncome,
];

export interface HoldingsHistory {
  readonly all: readonly DayValue[];
  readonly equity: readonly DayValue[];
}

/** What a customer's holdings of today were worth since a day. */
export function holdingsHistory(
  market: Market,
  accounts: Accounts,
  securityAccounts: readonly string[],
  start: number,
): HoldingsHistory {
  // The shares of a covered call have a row of their own already.
  const holdings = accounts.holdings(securityAccounts).filter(({ uniqueStrategyID }) => !uniqueStrategyID);
  // Holdings without a known instrument, without a quantity above zero or of a class not in
  // `timeless` drop out here; `totals` waits for a price of each position that stays.
  const positions = holdings.flatMap(({ exchange, symbol, qty }) => {
    const instrument = market.instruments.get(`${String(exchange)}~${String(symbol)}`);
    const quantity = Number(qty);
    return instrument && quantity > 0 && timeless.includes(instrument.assetClass) ? [{ instrument, quantity }] : [];
  });
  const shares = positions.filter(({ instrument }) => instrument.assetClass === Number(AssetClassTypes.Equity));
  return { all: totals(market, positions, start), equity: totals(market, shares, start) };
}

/** Begins when everything has a price; where nothing was traded that day, the price of the day before stands. */
function totals(market: Market, positions: readonly Position[], start: number): readonly DayValue[] {
  const closes = new Map<number, Map<Position, number>>();
  for (const position of positions) {
    for (const { time, close } of market.dayBars(position.instrument.key).filter(bar => bar.time >= start)) {
      closes.set(time, (closes.get(time) ?? new Map<Position, number>()).set(position, close));
    }
  }
  // Carries closes forward, which needs the days sorted oldest first. If A closes on days 1, 2 and
  // 3 and B on day 2 only, day 1 gives no row and day 3 uses B's close of day 2.
  const latest = new Map<Position, number>();
  return [...closes]
    .sort(([one], [other]) => one - other)
    .flatMap(([time, day]) => {
      for (const [position, close] of day) latest.set(position, close);
      return latest.size === positions.length ? [{ time, close: worth(market, latest) }] : [];
    });
}

function worth(market: Market, closes: ReadonlyMap<Position, number>): number {
  return [...closes].reduce((sum, [{ instrument, quantity }, close]) => {
    const { multiplier, priceFactor, settlementCurrency } = instrument;
    // A close of 250 with quantity 10, multiplier 1, rate 1 and price factor 100 is worth 25.
    return sum + (close * quantity * multiplier * market.rate(settlementCurrency, CURRENCY)) / priceFactor;
  }, 0);
}
