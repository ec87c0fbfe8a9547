import type { IndicatorTemplate } from 'klinecharts';
import { Bar } from '../feed/bars';

export interface ComparedPoint {
  /** Where the line lies among the candles. */
  readonly price?: number;
  /** By how much the symbol has changed since the first candle in sight, in per cent. */
  readonly change?: number;
}

/**
 * Another symbol on the scale of the candles: both begin at the first candle in sight. Markets have other holidays, so a
 * candle takes the last close that was known at its end.
 */
export function compare(
  candles: readonly Pick<Bar, 'timestamp' | 'close'>[],
  others: readonly Bar[],
  first: number,
): readonly ComparedPoint[] {
  let index = -1;
  const closes = candles.map((_, place) => {
    const end = candles[place + 1]?.timestamp ?? Infinity;
    while ((others[index + 1]?.timestamp ?? Infinity) < end) index++;
    return others[index]?.close;
  });
  const start = Math.max(
    first,
    closes.findIndex(close => close !== undefined),
  );
  const [base, price] = [closes[start], candles[start]?.close];
  if (!base || price === undefined) return candles.map(() => ({}));
  return closes.map(close =>
    close === undefined ? {} : { price: (price * close) / base, change: (close / base - 1) * 100 },
  );
}

export const comparisonLine: IndicatorTemplate<ComparedPoint> = {
  name: 'comparison',
  series: 'price',
  figures: [{ key: 'price', type: 'line' }],
  calc: () => [],
};
