import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, percentText } from '@app/core/formatting/number-text';
import { CommonDataAnswer } from '@app/core/price/price-answer-handlers';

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
export const failedStrategy = withoutResult(NO_NUMBER, -1);

/** Undefined when the back end could not test the strategy. */
export function readStrategyResult(
  answer: CommonDataAnswer<CommonDataRequestKind.TradingStrategies>,
): TradingStrategyResult | undefined {
  const [result] = answer.TRADE_STRATEGY_RESULTS ?? [];
  if (answer.STC !== Number(PriceAnswerStatus.Good) || !result) return undefined;
  const { trades, wins, losses, commission, grossPercentage = 0, netPercentage = 0 } = result;
  return {
    trades: textOf(trades),
    winningTrades: textOf(wins),
    loosingTrades: textOf(losses),
    commission: textOf(commission),
    grossProfit: percentText(grossPercentage),
    grossProfitCSS: colorOf(grossPercentage),
    netProfit: percentText(netPercentage),
    netProfitCSS: colorOf(netPercentage),
    pointsArray: answer.TRADE_STRATEGY_CHARTS ?? [],
    errorCode: 1,
  };
}

function textOf(value: number | undefined): string {
  return value === undefined ? '' : String(value);
}

function colorOf(percentage: number): string {
  return conditionalClasses(percentage, 'green-text', 'red-text', 'blue-text');
}
