import { OptionStrategyType } from '@protocol/codes/options';
import { tidyAmount } from '../money/amounts';

export interface PayoffTerms {
  readonly strategy: OptionStrategyType;
  /** Of the contracts, the lower one first. */
  readonly strikes: readonly number[];
  /** Paid or taken for one share; of two contracts the sum. */
  readonly price: number;
  /** What the shares behind a covered call are worth now. */
  readonly sharePrice?: number;
}

/** The underlying's price at expiry, and what the order has brought for one share by then. */
export type PayoffPoint = readonly [sharePrice: number, result: number];

/** For one share, before charges. */
export interface Payoff {
  readonly maxLoss: number;
  /** Undefined: without a limit. */
  readonly maxProfit: number | undefined;
  readonly breakEvens: readonly number[];
  /** The corners of the line, with both ends of what is worth seeing. */
  readonly points: readonly PayoffPoint[];
}

/** Of what is seen around strikes and break-evens, as a part of their prices. */
const MARGIN = 0.15;

/** What an order that opens a strategy can lose and win. */
export function payoffOf(terms: PayoffTerms): Payoff {
  const corners = [0, ...terms.strikes].map(price => pointAt(terms, price));
  const highest = terms.strikes.at(-1) ?? 0;
  const beyond = pointAt(terms, highest * 2 + 1);
  const results = corners.map(([, result]) => result);
  const breakEvens = zerosOf([...corners, beyond]);
  return {
    maxLoss: Math.min(...results),
    maxProfit: beyond[1] > (results.at(-1) ?? 0) ? undefined : Math.max(...results),
    breakEvens,
    points: shownPoints(terms, breakEvens),
  };
}

function pointAt(terms: PayoffTerms, sharePrice: number): PayoffPoint {
  return [sharePrice, tidyAmount(resultAt(terms, sharePrice))];
}

function resultAt({ strategy, strikes, price, sharePrice = 0 }: PayoffTerms, atExpiry: number): number {
  const [low = 0, high = low] = strikes;
  const call = (strike: number) => Math.max(atExpiry - strike, 0);
  const put = (strike: number) => Math.max(strike - atExpiry, 0);
  switch (strategy) {
    case OptionStrategyType.LongCall:
      return call(low) - price;
    case OptionStrategyType.LongPut:
      return put(low) - price;
    case OptionStrategyType.LongStraddle:
    case OptionStrategyType.LongStrangle:
      return put(low) + call(high) - price;
    case OptionStrategyType.ShortPut:
      return price - put(low);
    case OptionStrategyType.CoveredCall:
      return Math.min(atExpiry, low) - sharePrice + price;
  }
}

/** Between two corners the line is straight; the last one leads on beyond its end. */
function zerosOf(points: readonly PayoffPoint[]): readonly number[] {
  return points.slice(1).flatMap(([end, after], index) => {
    const [start, before] = points[index] ?? [end, after];
    const isLast = index === points.length - 2;
    const at = start + (before * (end - start)) / (before - after);
    const isCrossed = before !== after && at >= start && (at < end || (isLast && at > start));
    return isCrossed && at > 0 ? [tidyAmount(at)] : [];
  });
}

function shownPoints(terms: PayoffTerms, breakEvens: readonly number[]): readonly PayoffPoint[] {
  const inside = [...new Set([...terms.strikes, ...breakEvens])].toSorted((one, other) => one - other);
  const [first = 0, last = first] = [inside[0], inside.at(-1)];
  const ends = [Math.max(0, first * (1 - MARGIN)), last * (1 + MARGIN)] as const;
  return [
    pointAt(terms, ends[0]),
    // Chart and reader look for exactly 0 there, whatever a sum of floating numbers says.
    ...inside.map(price => (breakEvens.includes(price) ? ([price, 0] as const) : pointAt(terms, price))),
    pointAt(terms, ends[1]),
  ];
}
