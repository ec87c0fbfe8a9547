import { Injectable, computed, signal } from '@angular/core';
import type { CandleType } from 'klinecharts';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { TimeFrame } from './time-frames';
import { usualScale } from './scales';
import { Study } from './studies';

export const DAYS = '1D';

/** The sizes of candles, as their buttons name them. */
export const chartSizes = [
  { size: '1', name: '1m' },
  { size: '5', name: '5m' },
  { size: '15', name: '15m' },
  { size: '30', name: '30m' },
  { size: '60', name: '1h' },
  { size: '1D', name: '1D' },
  { size: '1W', name: '1W' },
  { size: '1M', name: '1M' },
] as const;

/** How the customer has arranged a chart. */
@Injectable()
export class ChartArrangement {
  /** Label of the size of the candles. */
  readonly size = signal(DAYS);
  readonly form = signal<CandleType>('candle_solid');
  readonly scale = signal(usualScale);
  readonly studies = signal<readonly Study[]>([{ id: 'volume' }]);
  /** The span that shall be in sight next; the customer moves on from there. */
  readonly frame = signal<TimeFrame | undefined>(undefined);

  readonly resolution = computed(() => tradingViewResolutions[this.size()] ?? tradingViewResolutions[DAYS]);
  readonly sizeName = computed(() => chartSizes.find(({ size }) => size === this.size())?.name);
  /** Only today's candle follows the price. */
  readonly isLive = computed(() => this.size() === DAYS);

  /** Candles of another size, over as much time as they are made for. */
  showFrame(frame: TimeFrame): void {
    this.size.set(frame.resolution);
    this.frame.set(frame);
  }
}
