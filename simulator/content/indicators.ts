/*
 * Derives buy, sell or neutral advice from a series of closing prices and sums that advice up as
 * one strength. All indicators but RSI go through trend, where only the sign of the value decides.
 */
import { rounded } from '../market/rounded';

/** What an indicator advises. */
export interface Indicator {
  readonly name: string;
  readonly value: number;
  readonly action: 'BUY' | 'SELL' | 'NEUTRAL';
}

const OVERSOLD = 30;
const OVERBOUGHT = 70;

/** Indicators over closing prices, oldest first. Names are those of the chart's studies. */
export function indicatorsOf(closes: readonly number[]): readonly Indicator[] {
  const last = closes.at(-1) ?? 0;
  // Fifteen closes give fourteen changes.
  const strength = relativeStrength(closes.slice(-15));
  return [
    {
      name: 'RSI',
      value: rounded(strength, 4),
      action: strength < OVERSOLD ? 'BUY' : strength > OVERBOUGHT ? 'SELL' : 'NEUTRAL',
    },
    trend('MACD', exponentialMean(closes, 12) - exponentialMean(closes, 26)),
    trend('SMA', last - mean(closes.slice(-20))),
    trend('EMA', last - exponentialMean(closes, 50)),
    trend('MOM', last - (closes.at(-11) ?? last)),
  ];
}

/** Strongly bearish -2 to strongly bullish 2. */
export function trendStrength(indicators: readonly Indicator[]): number {
  // Neutral indicators count for neither side: four BUY and one NEUTRAL make 4 and so 2, but four
  // BUY and one SELL make 3 and so only 1.
  const advice = count(indicators, 'BUY') - count(indicators, 'SELL');
  return Math.sign(advice) * (Math.abs(advice) > 3 ? 2 : Math.min(1, Math.abs(advice)));
}

export function count(indicators: readonly Indicator[], action: Indicator['action']): number {
  return indicators.filter(indicator => indicator.action === action).length;
}

function trend(name: string, value: number): Indicator {
  return { name, value: rounded(value, 4), action: value > 0 ? 'BUY' : value < 0 ? 'SELL' : 'NEUTRAL' };
}

function relativeStrength(closes: readonly number[]): number {
  // After slice(1) the index points at the previous close, so 10, 12, 11 become +2 and -1; the
  // gains are then 2 of 3, a strength of about 66.7.
  const changes = closes.slice(1).map((close, index) => close - (closes[index] ?? close));
  const gains = changes.filter(change => change > 0).reduce((sum, change) => sum + change, 0);
  const total = changes.reduce((sum, change) => sum + Math.abs(change), 0);
  return total === 0 ? 50 : (gains / total) * 100;
}

function exponentialMean(closes: readonly number[], length: number): number {
  // A length of 3 gives weight 0.5: starting from the first close, 10 and 12 average 11.
  const weight = 2 / (length + 1);
  return closes.reduce((average, close) => average + weight * (close - average), closes[0] ?? 0);
}

function mean(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
}
