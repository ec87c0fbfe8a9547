/*
 * Sums up the trades of a period. The counts and average times come from the answer's own
 * statistics, while profit and loss are added up from the single trades. Both the first
 * calculation and a change of currency go through `profits()`, so the net result and the factor
 * fit the two sums they stand beside.
 */
import { TradeResultRecord } from '@protocol/trade/report-records';
import { convertAmount, sumOf, toNumber } from '../money/amounts';

/** What an answer tells of the trades of a period; times in milliseconds. */
export interface TradeStatisticsRecord {
  readonly lossTradeCount?: number;
  readonly winTradeCount?: number;
  readonly avgTradeTime?: number;
  readonly avgWinTradeTime?: number;
  readonly avgLossTradeTime?: number;
}

export interface TradeFigures {
  readonly lossTradeCount: number;
  readonly winTradeCount: number;
  readonly totalTradeCount: number;
  readonly weeklyTradeCount: number;
  /** In per cent. */
  readonly hitRate: number;
  readonly avgTradeTime: string;
  readonly avgWinTradeTime: string;
  readonly avgLossTradeTime: string;
  readonly grossProfit: number;
  /** Not above 0. */
  readonly grossLoss: number;
  readonly netProfit: number;
  /** 0 without losses. */
  readonly profitFactor: number;
  readonly tradeChart: readonly TradeResultRecord[];
}

/**
 * Three wins and one loss make 4 trades and a hit rate of 75. Without wins the rate is set to 0,
 * which also avoids dividing 0 by 0.
 */
export function tradeFigures(
  record: TradeStatisticsRecord,
  trades: readonly TradeResultRecord[],
  describeTime: (durationMs: number) => string,
): TradeFigures {
  const [winTradeCount, lossTradeCount] = [toNumber(record.winTradeCount), toNumber(record.lossTradeCount)];
  const totalTradeCount = winTradeCount + lossTradeCount;
  const results = trades.map(({ profitOrLoss }) => toNumber(profitOrLoss));
  return {
    lossTradeCount,
    winTradeCount,
    totalTradeCount,
    weeklyTradeCount: 7 * totalTradeCount,
    hitRate: winTradeCount ? (winTradeCount / totalTradeCount) * 100 : 0,
    avgTradeTime: describeTime(toNumber(record.avgTradeTime)),
    avgWinTradeTime: describeTime(toNumber(record.avgWinTradeTime)),
    avgLossTradeTime: describeTime(toNumber(record.avgLossTradeTime)),
    tradeChart: trades,
    ...profits(sumOf(results.filter(result => result > 0)), sumOf(results.filter(result => result < 0))),
  };
}

/** A copy of the figures in another currency, which is worth `rate` of theirs. */
export function convertTradeFigures(figures: TradeFigures, rate: number): TradeFigures {
  const { grossProfit, grossLoss } = figures;
  // Only money is converted; counts, times and the list of trades are carried over.
  return { ...figures, ...profits(convertAmount(grossProfit, rate), convertAmount(grossLoss, rate)) };
}

/**
 * Expects the loss with its minus sign: 300 and -100 give a net profit of 200 and a factor of 3.
 */
function profits(grossProfit: number, grossLoss: number) {
  const profitFactor = grossLoss === 0 ? 0 : grossProfit / Math.abs(grossLoss);
  return { grossProfit, grossLoss, netProfit: sumOf([grossProfit, grossLoss]), profitFactor };
}
