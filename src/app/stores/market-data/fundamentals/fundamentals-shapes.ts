/*
 * Turns raw records of fundamental data into the forms that charts and tables take. The functions
 * keep no state and leave their input untouched. Amounts pass through a few helpers at the end,
 * which scale and round them and turn a missing figure into null, so that a chart shows a gap and
 * not a zero. Series for charts run from the oldest period on, while the table of statements keeps
 * the order of the records.
 */
import {
  BalanceSheetRecord,
  EarningsRecord,
  FinancialStatementRecord,
  IncomeStatementRecord,
  KeyStatisticsRecord,
  RealTimeAdvisoryRecord,
} from '@protocol/price/fundamentals-records';
import { NumberScale } from '@app/constants/number-display';
import { ScaleRow, formatToLongScaleNumber } from '@app/core/formatting/long-scale';
import { formatNumber, roundNumber } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';

/** Null where the company has not published the figure. */
type Series = readonly (number | null)[];

/** Parallel lists, oldest first; amounts in billions. */
export interface BalanceSheetSeries {
  readonly labels: readonly string[];
  readonly totalAssets: Series;
  readonly totalLiabilities: Series;
  /**
   * A plain ratio, neither scaled nor rounded; 0 is shown as a gap.
   */
  readonly debtToAssets: Series;
}

/**
 * Built like the balance sheet: one index means the same quarter in each list, and amounts are in
 * billions.
 */
export interface IncomeSeries {
  readonly labels: readonly string[];
  readonly revenue: Series;
  readonly netIncome: Series;
  /**
   * Taken over as received, except that 0 becomes a gap.
   */
  readonly profitMargin: Series;
}

/** One list a quarter, each with a value a year, in millions. */
export interface EarningsColumns {
  /**
   * As the records bring them, number or text.
   */
  readonly years: readonly (number | string)[];
  /**
   * The outer index is the quarter, from 0 for the first; the inner one matches the years.
   */
  readonly qData: readonly Series[];
}

/** A line of the table; its columns are "v0", "v1" and so on, the newest period first. */
export type StatementRow = Readonly<Record<`v${number}`, string>> & { readonly lanKey: TranslationKey };

/** Amounts and quantities in millions. */
export interface KeyStatistics {
  readonly avgMarketCap: number | null;
  /**
   * The change and the FFPE ratio are not scaled, just rounded to two decimals.
   */
  readonly percentageChange1Year: number | null;
  readonly volume20Days: number | null;
  readonly share: number | null;
  readonly FFPERatio: number | null;
}

/** Not each has all prices. */
export interface RealTimeAdvice {
  readonly title: string;
  readonly action: string;
  /**
   * A price of 0 counts as not given, here and for both limits.
   */
  readonly entryPrice: number | undefined;
  readonly takeProfit: number | undefined;
  readonly stopLoss: number | undefined;
  /** What is won or lost at the limits, in per cent of the entry price: losses are negative. */
  readonly takeProfitPercentage: number | undefined;
  readonly stopLossPercentage: number | undefined;
  readonly date: string;
  readonly report: string;
}

const { billion, million } = NumberScale;
/** With fewer a small company would have no profit at all. */
const DECIMALS_OF_BILLIONS = 5;

/** Records come newest first, series run from the oldest on. */
export function balanceSheetSeries(records: readonly BalanceSheetRecord[]): BalanceSheetSeries {
  // Copied first, because reversing works in place and would turn the caller's list around.
  const periods = [...records].reverse();
  return {
    labels: periods.map(periodLabel),
    totalAssets: periods.map(({ totalAssets }) => inBillions(totalAssets)),
    totalLiabilities: periods.map(({ totalLiabilities }) => inBillions(totalLiabilities)),
    debtToAssets: periods.map(({ debtToAsset }) => ratio(debtToAsset)),
  };
}

export function incomeSeries(records: readonly IncomeStatementRecord[]): IncomeSeries {
  const periods = [...records].reverse();
  return {
    labels: periods.map(periodLabel),
    revenue: periods.map(({ revenue }) => inBillions(revenue)),
    netIncome: periods.map(({ netIncome }) => inBillions(netIncome)),
    profitMargin: periods.map(({ profitMargin }) => ratio(profitMargin)),
  };
}

export function earningsColumns(records: readonly EarningsRecord[]): EarningsColumns {
  // Keyed by text, so that 2023 and "2023" are one year; of two records for a year the later one
  // wins.
  const byYear = new Map(records.map(record => [String(record.year), record]));
  // Sorting as text gives the right order as long as years have four digits.
  const years = [...byYear.keys()].sort().flatMap(year => byYear.get(year) ?? []);
  const quarters = ['q1', 'q2', 'q3', 'q4'] as const;
  return {
    years: years.map(({ year }) => year),
    qData: quarters.map(quarter => years.map(record => inUnits(record[quarter], million, 2))),
  };
}

export function statementRows(
  records: readonly FinancialStatementRecord[],
  decimalsOf: (currency: string) => number,
): readonly StatementRow[] {
  // A missing amount becomes NaN, which the formatter writes as "--". With no decimals, 20,500,000
  // appears as 21.
  const inMillions = (value: number | undefined) => formatNumber((value ?? NaN) / million.divisor, 0);
  // Each entry pairs the key of a line with the function that writes its cell for one record. EPS
  // is an amount per share, so it is not put in millions and takes the decimals of its currency.
  const lines: readonly (readonly [TranslationKey, (record: FinancialStatementRecord) => string])[] = [
    ['PERIOD', ({ year, quater }) => `${year} Q${quater}`],
    ['NET_INCOME', ({ netIncome }) => inMillions(netIncome)],
    ['EPS', ({ eps, currency = '' }) => formatNumber(eps, decimalsOf(currency))],
    ['ASSETS', ({ assets }) => inMillions(assets)],
    ['LIABILITIES', ({ liabilities }) => inMillions(liabilities)],
    ['SHAREHOLDERS_EQUITY', ({ equity }) => inMillions(equity)],
  ];
  // Turns the records into columns: the first gives v0, the second v1. Without records the lines
  // remain, with their keys alone.
  return lines.map(([lanKey, write]) => ({
    lanKey,
    ...Object.fromEntries(records.map((record, index) => [`v${index}`, write(record)])),
  }));
}

/**
 * Scaled figures keep one decimal.
 */
export function keyStatistics(record: KeyStatisticsRecord): KeyStatistics {
  return {
    avgMarketCap: inUnits(record.avgMarketCap, million, 1),
    percentageChange1Year: rounded(record.percentageChange1Year),
    volume20Days: inUnits(record.volume20Days, million, 1),
    share: inUnits(record.share, million, 1),
    FFPERatio: rounded(record.FFPERatio),
  };
}

export function realTimeAdvice(record: RealTimeAdvisoryRecord, date: string): RealTimeAdvice {
  const { title = '', action = '', report = '' } = record;
  // Without this a limit of 0 would be shown as a price.
  const known = (price?: number) => (price === 0 ? undefined : price);
  const [entryPrice, takeProfit, stopLoss] = [record.entryPrice, record.takeProfit, record.stopLoss].map(known);
  // A sale wins when the price falls, so the sign turns. Any other action counts as a purchase.
  // The conversion to text is needed because null gets past the default above.
  const gainFrom = String(action).toUpperCase() === 'SELL' ? -100 : 100;
  // Undefined unless both the limit and the entry price are known, which also rules out dividing
  // by 0. Bought at 200 with a limit of 250: (250 / 200 - 1) * 100 = 25.
  const gainAt = (price: number | undefined) =>
    price && entryPrice ? (rounded((price / entryPrice - 1) * gainFrom) ?? undefined) : undefined;
  const percentages = { takeProfitPercentage: gainAt(takeProfit), stopLossPercentage: gainAt(stopLoss) };
  return { title, action, report, entryPrice, takeProfit, stopLoss, ...percentages, date };
}

function periodLabel({ year, quater }: { readonly year: number; readonly quater: number }): string {
  return `${year}-Q${quater}`;
}

/**
 * Five decimals keep steps of 10,000: -1,240,000 becomes -0.00124.
 */
function inBillions(value: number | undefined): number | null {
  return inUnits(value, billion, DECIMALS_OF_BILLIONS);
}

/**
 * Only a missing value becomes null; 0 stays 0. The formatter's result is turned back into a
 * number for the charts.
 */
function inUnits(value: number | undefined, scale: ScaleRow, decimals: number): number | null {
  return value === undefined ? null : Number(formatToLongScaleNumber(value, scale, decimals, true));
}

function rounded(value: number | undefined): number | null {
  return value === undefined ? null : Number(roundNumber(value, 2));
}

/** A ratio of 0 has not been worked out. */
function ratio(value: number | undefined): number | null {
  // The gap keeps a chart line from dropping to zero in that period.
  return value === undefined || value === 0 ? null : value;
}
