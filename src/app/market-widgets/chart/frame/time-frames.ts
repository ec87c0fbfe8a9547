import type { Chart } from 'klinecharts';
import { TimeIntervals } from '@app/config/time-intervals';
import { Translations } from '@app/core/localization/translations';
import { spanName } from '@app/widget-framework/charts/span-name';
import { PRICE_PANE } from './panes';

const { MilliSecondPerDay } = TimeIntervals;

/** A span of time, and the size of candles that suits it. */
export interface TimeFrame {
  readonly text: string;
  readonly resolution: string;
  readonly title: string;
  /** Calendar days back from the last candle. */
  readonly days: number;
}

export function getTimeFrames(texts: Translations, isPhone: boolean, languageCode: string): readonly TimeFrame[] {
  const shortName = (text: string) => (languageCode === 'AR' ? spanName(text.toUpperCase(), languageCode) : text);
  const frame = (text: string, resolution: string, days: number, onPhones: string): TimeFrame => {
    return { text, resolution, days, title: isPhone ? onPhones : shortName(text) };
  };
  return [
    frame('1d', '1', 0.9, texts.INTERVAL_DAY),
    frame('5d', '5', 6.9, `5 ${texts.DAYS}`),
    frame('1m', '15', 30, texts.PERIOD_1_MONTH),
    frame('3m', '30', 91, texts.PERIOD_3_MONTHS),
    frame('6m', '60', 182, texts.PERIOD_6_MONTHS),
    frame('1y', '1D', 365, texts.PERIOD_1_YEAR),
    frame('5y', '1W', 1826, texts.PERIOD_5_YEAR),
    frame('10y', '1M', 3652, texts.PERIOD_10_YEAR),
  ];
}

/** Brings the whole span into sight. */
export function fitFrame(chart: Chart, { days }: TimeFrame): void {
  const bars = chart.getDataList();
  const start = (bars.at(-1)?.timestamp ?? 0) - days * MilliSecondPerDay;
  const count = bars.filter(({ timestamp }) => timestamp >= start).length;
  const width = chart.getSize(PRICE_PANE, 'main')?.width;
  if (!width || !count) return;
  const { min, max } = BAR_SPACE;
  chart.setBarSpace(Math.min(max, Math.max(min, (width - FREE_PIXELS) / count)));
  chart.setOffsetRightDistance(FREE_PIXELS); // the library keeps it as a number of candles, so their width comes first
}

/** Half-year charts of hours have more candles than an area has pixels. */
export const BAR_SPACE = { min: 0.5, max: 50 };
/** Between the last candle and the scale. */
const FREE_PIXELS = 40;
