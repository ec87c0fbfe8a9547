import { getNumberOfDecimalPlaces } from '@app/core/formatting/number-text';
import { TickBand, bandHolds } from '../../market-data/quotes/price-ticks';

export interface TickCheck {
  /** The price lies between two steps: the user must be warned. */
  readonly validateRequired: boolean;
  readonly tickValue?: number;
}

/** The step in which prices of this height move; undefined when the exchange names none. */
export function tickAt(bands: readonly TickBand[] | undefined, price: number): number | undefined {
  const tick = bands?.find(band => bandHolds(band, price))?.tickValue;
  return tick !== undefined && tick > 0 ? tick : undefined;
}

/** Counts in whole numbers: 10.15 is no multiple of 0.05 for a computer. */
export function checkTick(tick: number | undefined, price: number): TickCheck {
  if (tick === undefined || !Number.isFinite(price)) return { validateRequired: false };
  const scale = 10 ** Math.max(getNumberOfDecimalPlaces(tick), getNumberOfDecimalPlaces(price));
  const rest = Math.round(price * scale) % Math.round(tick * scale);
  return rest === 0 ? { validateRequired: false } : { validateRequired: true, tickValue: tick };
}

export function nearestTick(tick: number | undefined, price: number): number {
  if (tick === undefined) return price;
  const scale = 10 ** getNumberOfDecimalPlaces(tick);
  const step = Math.round(tick * scale);
  return (Math.round((price * scale) / step) * step) / scale;
}
