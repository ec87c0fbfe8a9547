/*
 * Adds a volatility study to the chart library: calc takes the distance from high to low of each
 * candle, and volatilityOf smooths these and compares each with the one a period earlier.
 */
import type { IndicatorTemplate } from 'klinecharts';

interface Volatility {
  readonly volatility?: number;
}

/** By how much the smoothed distance between high and low has changed within a period, in per cent. */
export function volatilityOf(spans: readonly number[], period: number): readonly (number | undefined)[] {
  const weight = 2 / (period + 1);
  const smoothed: number[] = [];
  // The first span stands for its own past: with period 3 the weight is 0.5, and spans 2, 4 become
  // 2, 3.
  for (const span of spans) smoothed.push(span * weight + (smoothed.at(-1) ?? span) * (1 - weight));
  return smoothed.map((value, index) => {
    const former = smoothed[index - period];
    // Undefined for the first candles, which have no former value, and where that is zero and
    // can't divide.
    return former ? (value / former - 1) * 100 : undefined;
  });
}

export const chaikinVolatility: IndicatorTemplate<Volatility, number> = {
  name: 'CHV',
  shortName: 'CHV',
  precision: 2,
  calcParams: [10],
  figures: [{ key: 'volatility', title: 'CHV: ', type: 'line' }],
  calc: (bars, { calcParams: [period = 10] }) => {
    const spans = bars.map(({ high, low }) => high - low);
    return volatilityOf(spans, period).map(volatility => ({ volatility }));
  },
};
