/*
 * Turns trades into the figures and the chart points of the trade analysis. Both exported
 * functions work on the list they are given and keep nothing between calls. The figures come from
 * splitting the results by sign; the points come from grouping trades under the start of their
 * period, ordering the groups by time and, where asked, adding them up.
 */
import { groupBy } from '@app/core/collections/group-by';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { TradeRow } from '@app/stores/trading/advanced-portfolio/trade-rows';
import { percentageOf, sumOf } from '@app/stores/trading/money/amounts';
import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { ShownTrade } from './trade-filters';

const { ChartPNL, FreqAccumilated, FreqMonthly, FreqWeekly } = PortfolioAnalysisOption;
const DAY_MS = 86_400_000;
const DAYS_OF_WEEK = 7;

export interface TradeStatistics {
  readonly totalTradeCount: number;
  readonly winTradeCount: number;
  readonly lossTradeCount: number;
  /** In per cent. */
  readonly hitRate: number;
  readonly grossProfit: number;
  /** Not above 0. */
  readonly grossLoss: number;
  readonly netProfit: number;
  /** 0 without losses. */
  readonly profitFactor: number;
  readonly weeklyTradeRate: number;
}

/** Counts the trades that have closed something, by their results; the others have none yet. */
export function tradeStatistics(
  trades: readonly Pick<ShownTrade, 'isClosed' | 'realizedPL'>[],
  days: number,
): TradeStatistics {
  // Taken from every trade, closed or not: a result of 0 falls into neither group, so a purchase
  // at 0 changes no sum.
  const results = trades.map(({ realizedPL }) => realizedPL);
  const [wins, losses] = [results.filter(result => result > 0), results.filter(result => result < 0)];
  const [grossProfit, grossLoss] = [sumOf(wins), sumOf(losses)];
  // Can be more than wins and losses together, as a closing at exactly 0 counts here alone.
  const totalTradeCount = trades.filter(({ isClosed }) => isClosed).length;
  // Fewer than one day counts as one, which keeps the weekly rate finite: 4 closings in 14 days
  // give 4 * 7 / 14 = 2.
  return {
    totalTradeCount,
    winTradeCount: wins.length,
    lossTradeCount: losses.length,
    hitRate: percentageOf(wins.length, wins.length + losses.length),
    grossProfit,
    grossLoss,
    netProfit: sumOf([grossProfit, grossLoss]),
    profitFactor: grossLoss === 0 ? 0 : grossProfit / -grossLoss,
    weeklyTradeRate: (totalTradeCount * DAYS_OF_WEEK) / Math.max(days, 1),
  };
}

/** Results or numbers of trades by day, week or month, or their sum from the beginning on. */
export function tradePoints(
  trades: readonly TradeRow[],
  content: PortfolioAnalysisOption,
  frequency: PortfolioAnalysisOption,
): readonly ChartPoint[] {
  const valueOf = (rows: readonly TradeRow[]) =>
    content === ChartPNL ? sumOf(rows.map(({ realizedPL }) => realizedPL)) : rows.length;
  // The sorting must come before the running total below, which adds the periods up in this order.
  const periods = [...groupBy(trades, ({ dateTime }) => startOf(Date.parse(dateTime), frequency))]
    .map(([time, rows]): ChartPoint => [time, valueOf(rows)])
    .sort(([one], [other]) => one - other);
  if (frequency !== FreqAccumilated) return periods;
  let total = 0;
  // Results of -5, 20, 0 and 20 become -5, 15, 15 and 35.
  return periods.map(([time, value]): ChartPoint => [time, (total = sumOf([total, value]))]);
}

/** Weeks begin on Sunday, as in the markets of the Gulf. */
function startOf(dayMs: number, frequency: PortfolioAnalysisOption): number {
  const day = new Date(dayMs);
  // Sunday is day 0 in UTC, so Friday 2026-12-04 goes back five days to 11-29.
  if (frequency === FreqWeekly) return dayMs - day.getUTCDay() * DAY_MS;
  return frequency === FreqMonthly ? Date.UTC(day.getUTCFullYear(), day.getUTCMonth(), 1) : dayMs;
}
