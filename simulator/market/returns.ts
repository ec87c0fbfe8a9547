import { monthsLater } from '@protocol/months';
import { couponTermsOf, interestBetween } from './coupon-schedule';
import type { SymbolKey } from './instrument';
import type { Bar, Market } from './market';
import { rounded } from './rounded';

const TRADING_DAYS_A_YEAR = 252;
/** In months. */
export const YEAR = 12;
/** Yearly return without risk. */
const SAFE_RETURN = 0.04;

export type DayValue = Pick<Bar, 'time' | 'close'>;

/** Both as fractions: 0.01 is 1 %. */
export interface YearFigures {
  readonly return: number;
  readonly risk: number;
}

/** Change from each close to the next: 0.01 is 1 %. */
export function changesOf(closes: readonly number[]): readonly number[] {
  return closes.slice(1).map((close, index) => close / (closes[index] ?? close) - 1);
}

/** All changes after one another. */
export function growthOf(changes: readonly number[]): number {
  return changes.reduce((growth, change) => growth * (1 + change), 1) - 1;
}

/** Deviation of daily changes, scaled to a year. */
export function yearlyRisk(changes: readonly number[]): number {
  if (changes.length === 0) return 0;
  const mean = changes.reduce((sum, change) => sum + change, 0) / changes.length;
  const variance = changes.reduce((sum, change) => sum + (change - mean) ** 2, 0) / changes.length;
  return Math.sqrt(variance * TRADING_DAYS_A_YEAR);
}

export function yearBefore(day: number): number {
  return monthsLater(day, -YEAR);
}

/**
 * What one unit was worth on the last close up to a day and on each day since, with the dividends and the interest that it
 * has brought from then on. `startOf` finds that day from the last one.
 */
export function valuesSince(market: Market, key: SymbolKey, startOf = yearBefore): readonly DayValue[] {
  return withIncome(market, key, market.dayBars(key), startOf);
}

/** How a product, or holdings, have done from the first to the last of these days. */
export function figuresOf(values: readonly DayValue[]): YearFigures {
  const changes = changesOf(values.map(({ close }) => close));
  return { return: rounded(growthOf(changes), 4), risk: rounded(yearlyRisk(changes), 4) };
}

interface Known {
  readonly day: string;
  readonly price: number;
  readonly figures: YearFigures;
}

/** Lists are filtered and sorted by these figures, which only change with the day and the price. */
const knownFigures = new WeakMap<Market, Map<string, Known>>();

/** Today's price against the last close some months ago, with dividends and interest. */
export function figuresOver(market: Market, key: SymbolKey, months: number): YearFigures {
  const { marketDate: day = '', lastTradePrice: price = 0 } = market.quote(key) ?? {};
  const all = knownFigures.get(market) ?? new Map<string, Known>();
  knownFigures.set(market, all);
  const name = `${key} ${months}`;
  const known = all.get(name);
  if (known?.day === day && known.price === price) return known.figures;
  const figures = figuresOf(valuesSince(market, key, today => monthsLater(today, -months)));
  all.set(name, { day, price, figures });
  return figures;
}

/** Every answer about the return and the risk of a year tells these figures. */
export function yearFigures(market: Market, key: SymbolKey): YearFigures {
  return figuresOver(market, key, YEAR);
}

/** The same for the year before the market began. */
export function figuresAtStart(market: Market, key: SymbolKey): YearFigures {
  const bars = market.dayBars(key).filter(({ time }) => time < market.startedAt);
  return figuresOf(withIncome(market, key, bars, yearBefore));
}

/** Return above that of safe money for the risk taken. */
export function sharpeRatio({ return: earned, risk }: YearFigures): number {
  return risk > 0 ? rounded((earned - SAFE_RETURN) / risk, 2) : 0;
}

function withIncome(
  market: Market,
  key: SymbolKey,
  bars: readonly Bar[],
  startOf: (today: number) => number,
): readonly DayValue[] {
  const last = bars.at(-1);
  if (!last) return [];
  const start = startOf(last.time);
  const first = bars.findLastIndex(({ time }) => time <= start);
  const days = bars.slice(Math.max(0, first));
  const income = incomeSince(market, key, days[0]?.time ?? start);
  return days.map(({ time, close }) => ({ time, close: close + income(time) }));
}

/** Paid or earned on one unit from a day on, in its quoted unit. */
function incomeSince(market: Market, key: SymbolKey, start: number): (day: number) => number {
  const instrument = market.instruments.get(key);
  const coupons = instrument && couponTermsOf(instrument);
  if (coupons) return day => interestBetween(coupons, start, day);
  const dividends = market
    .corporateActions(key)
    .filter(({ dividendAmount, effective }) => dividendAmount && effective > start);
  return day =>
    dividends.reduce((sum, action) => sum + (action.effective <= day ? (action.dividendAmount ?? 0) : 0), 0);
}
