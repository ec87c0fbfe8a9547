import { Injectable, computed, signal } from '@angular/core';
import { SymbolKey } from '@protocol/price/symbol-key';
import { ChartResolution, tradingViewResolutions } from '@app/config/chart-resolutions';
import { ArrangementData, DAYS, usualArrangement } from './arrangement-data';
import { Drawing } from './drawings';
import { TimeFrame } from './time-frames';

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
  readonly size = signal(usualArrangement.size);
  readonly form = signal(usualArrangement.form);
  readonly scale = signal(usualArrangement.scale);
  readonly studies = signal(usualArrangement.studies);
  readonly comparisons = signal(usualArrangement.comparisons);
  readonly drawings = signal(usualArrangement.drawings);
  /** The span that shall be in sight next; the customer moves on from there. */
  readonly frame = signal<TimeFrame | undefined>(undefined);

  readonly resolution = computed(() => resolutionOf(this.size()));
  /** Only today's candle follows the price. */
  readonly isLive = computed(() => this.size() === DAYS);
  readonly isComparing = computed(() => this.comparisons().length > 0);
  /** Symbols with other prices can only be compared by how much they change. */
  readonly shownScale = computed(() => {
    const scale = this.scale();
    return this.isComparing() && scale.kind === 'normal' ? ({ ...scale, kind: 'percentage' } as const) : scale;
  });

  get data(): ArrangementData {
    const { size, form, scale, studies, comparisons, drawings } = this;
    return {
      size: size(),
      form: form(),
      scale: scale(),
      studies: studies(),
      comparisons: comparisons(),
      drawings: drawings(),
    };
  }

  set data({ size, form, scale, studies, comparisons, drawings }: ArrangementData) {
    this.size.set(size);
    this.form.set(form);
    this.scale.set(scale);
    this.studies.set(studies);
    this.comparisons.set(comparisons);
    this.drawings.set(drawings);
  }

  /** Candles of another size, over as much time as they are made for. */
  showFrame(frame: TimeFrame): void {
    this.size.set(frame.resolution);
    this.frame.set(frame);
  }

  draw(symbol: SymbolKey, drawings: readonly Drawing[]): void {
    this.drawings.update(all => ({ ...all, [symbol]: drawings }));
  }
}

function resolutionOf(size: string): ChartResolution {
  const resolution = tradingViewResolutions[size];
  if (!resolution) throw new Error(`No candles are as long as "${size}"`);
  return resolution;
}
