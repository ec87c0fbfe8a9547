/*
 * Turns a mix of weights into units and cash, and values the result at last trade prices. Buying
 * rounds units down and keeps the difference as cash; the later functions price the same holdings
 * again, so worth and weights follow the market while units and cash stay. Both breakdowns are
 * built from one list of rows, in which cash is a row of its own, so that the parts are measured
 * against the same total.
 */
import type { PortfolioDetailsAnswer, PortfolioPerformanceAnswer } from '@protocol/services/advisory-records';
import { amountOf, major } from '../accounts/money';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import type { Mix } from './models';

/** What the advisory service calls money that is not invested. */
export const LIQUID_CASH = '1001';
const CURRENCY = 'USD';

export interface Holdings {
  readonly units: Readonly<Record<SymbolKey, number>>;
  readonly cash: number;
}

/** Units for an amount, rounded down; what is left stays cash. */
export function buy(market: Market, { weights }: Mix, amount: number): Holdings {
  // With 1,000 to invest, a weight of 25 and a price of 30, 250 / 30 gives 8.3333 units. A symbol
  // without a price gets 0 units, and its share of the amount stays cash.
  const units = Object.fromEntries(
    Object.entries(weights).map(([key, weight]) => [key, unitsFor((amount * weight) / 100, priceOf(market, key))]),
  );
  const spent = Object.entries(units).reduce((sum, [key, count]) => sum + valueOf(market, key, count), 0);
  return { units, cash: cents(amount - spent) };
}

export function worthOfEach(market: Market, { units }: Holdings): Readonly<Record<SymbolKey, number>> {
  return Object.fromEntries(Object.entries(units).map(([key, count]) => [key, valueOf(market, key, count)]));
}

/**
 * The sum starts from the cash, so holdings without units are worth just that.
 */
export function worthOf(market: Market, holdings: Holdings): number {
  return cents(Object.values(worthOfEach(market, holdings)).reduce((sum, worth) => sum + worth, holdings.cash));
}

export function detailsOf(market: Market, holdings: Holdings): PortfolioDetailsAnswer {
  const rows = rowsOf(market, holdings);
  return {
    tickerBreakdowns: rows.map(({ key, value, weight, count }) => ({
      key,
      weight,
      quantity: count,
      allocation: value,
    })),
    industryBreakdown: sumBy(rows, ({ key }) => market.instruments.get(key)?.sectorCode ?? LIQUID_CASH),
    assetClassBreakdown: sumBy(rows, ({ key }) => String(market.instruments.get(key)?.assetClass ?? LIQUID_CASH)),
  };
}

/**
 * The same weights as in the details, but as lists of ID and PER, and by country instead of asset
 * class. The cash row has no instrument, so it falls under the code for cash; so does a symbol
 * that the market does not list.
 */
export function partsOf(
  market: Market,
  holdings: Holdings,
): Pick<PortfolioPerformanceAnswer, 'holdingData' | 'sectorData' | 'countryData'> {
  const rows = rowsOf(market, holdings);
  const shares = (parts: Readonly<Record<string, number>>) => Object.entries(parts).map(([ID, PER]) => ({ ID, PER }));
  return {
    holdingData: rows.map(({ key, value, weight, count }) => ({ ID: key, VAL: value, PER: weight, SHARES: count })),
    sectorData: shares(sumBy(rows, ({ key }) => market.instruments.get(key)?.sectorCode ?? LIQUID_CASH)),
    countryData: shares(sumBy(rows, ({ key }) => market.instruments.get(key)?.country ?? LIQUID_CASH)),
  };
}

interface Row {
  readonly key: string;
  readonly count: number;
  readonly value: number;
  /** Per cent of the whole. */
  readonly weight: number;
}

function rowsOf(market: Market, holdings: Holdings): readonly Row[] {
  // A total of 0 would make every weight NaN; dividing by 1 gives 0 instead.
  const total = worthOf(market, holdings) || 1;
  const row = (key: string, count: number, value: number): Row => ({
    key,
    count,
    value,
    weight: Number(((value / total) * 100).toFixed(4)),
  });
  return [
    ...Object.entries(holdings.units).map(([key, count]) => row(key, count, valueOf(market, key, count))),
    row(LIQUID_CASH, 0, holdings.cash),
  ];
}

function sumBy(rows: readonly Row[], codeOf: (row: Row) => string): Readonly<Record<string, number>> {
  const sums: Record<string, number> = {};
  // Rounded after each addition, so that floating point noise does not show: 0.1 and 0.2 give 0.3.
  for (const row of rows) sums[codeOf(row)] = Number(((sums[codeOf(row)] ?? 0) + row.weight).toFixed(4));
  return sums;
}

function unitsFor(amount: number, price: number): number {
  // Cut off at four decimals, never rounded up, so that the units do not cost more than their part
  // of the amount.
  return price > 0 ? Math.floor((amount / price) * 10_000) / 10_000 : 0;
}

/** To the cent as the books have it when these units are traded. */
function valueOf(market: Market, key: SymbolKey, count: number): number {
  return major(amountOf(CURRENCY, [count, priceOf(market, key)]), CURRENCY);
}

function priceOf(market: Market, key: SymbolKey): number {
  return market.quote(key)?.lastTradePrice ?? 0;
}

function cents(amount: number): number {
  return Number(amount.toFixed(2));
}
