import { PriceAnswerStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { formatPercentageValue } from '@app/core/formatting/number-text';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';

/** How a trading strategy would have done, as texts to show. */
export interface TradingStrategyResult {
  readonly trades: string;
  readonly winningTrades: string;
  readonly loosingTrades: string;
  readonly commission: string;
  readonly grossProfit: string;
  readonly grossProfitCSS: string;
  readonly netProfit: string;
  readonly netProfitCSS: string;
  /** For the chart, as received. */
  readonly pointsArray: readonly unknown[];
  /** 0 before any result, 1 for a result, -1 for a failure. */
  readonly errorCode: 0 | 1 | -1;
}

interface ResultRecord {
  readonly trades?: number;
  readonly wins?: number;
  readonly losses?: number;
  readonly commission?: number;
  readonly grossPercentage?: number;
  readonly netPercentage?: number;
}

function withoutResult(text: string, errorCode: 0 | -1): TradingStrategyResult {
  return {
    trades: text,
    winningTrades: text,
    loosingTrades: text,
    commission: text,
    grossProfit: text,
    grossProfitCSS: '',
    netProfit: text,
    netProfitCSS: '',
    pointsArray: [],
    errorCode,
  };
}

export const noStrategyResult = withoutResult('', 0);
export const failedStrategy = withoutResult('--', -1);

/** Undefined when the back end could not test the strategy. */
export function readStrategyResult(answer: ParsedPriceAnswer): TradingStrategyResult | undefined {
  const [result] = recordsIn<ResultRecord>(answer['TRADE_STRATEGY_RESULTS']);
  if (answer.STC !== Number(PriceAnswerStatus.Good) || !result) return undefined;
  const { trades, wins, losses, commission, grossPercentage = 0, netPercentage = 0 } = result;
  return {
    trades: textOf(trades),
    winningTrades: textOf(wins),
    loosingTrades: textOf(losses),
    commission: textOf(commission),
    grossProfit: `${formatPercentageValue(grossPercentage)}%`,
    grossProfitCSS: colorOf(grossPercentage),
    netProfit: `${formatPercentageValue(netPercentage)}%`,
    netProfitCSS: colorOf(netPercentage),
    pointsArray: recordsIn(answer['TRADE_STRATEGY_CHARTS']),
    errorCode: 1,
  };
}

function textOf(value: number | undefined): string {
  return value === undefined ? '' : String(value);
}

function colorOf(percentage: number): string {
  if (percentage === 0) return 'blue-text';
  return percentage > 0 ? 'green-text' : 'red-text';
}
