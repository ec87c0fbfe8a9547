import type { AxisCreateTicksParams, AxisTick, Bounding, FormatDateParams, Period } from 'klinecharts';
import { ChartResolution } from '@app/config/chart-resolutions';
import { TimeIntervals } from '@app/config/time-intervals';
import { writeDate } from '@app/core/formatting/date-pattern';
import { TranslationKey, Translations } from '@app/core/localization/translations';

type TickParameters = Pick<AxisCreateTicksParams, 'defaultTicks'> & { readonly bounding: Pick<Bounding, 'width'> };

const HALF_LETTER_PIXELS = 2.8;
const MONTH = /[A-Z][a-z]{2}/;
/** A text that begins with the number of a day would be written from the left. */
const RIGHT_TO_LEFT = '\u200f';

/** Minutes between UTC and the clocks of the exchange on the day of a moment. */
export type OffsetAt = (timeMs: number) => number;

/** The size as the library counts it; it finds by it the moments after the last candle. */
export function toPeriod({ tradingViewLabel, timeMills, isHistory }: ChartResolution): Period {
  if (!isHistory) return { type: 'minute', span: timeMills / TimeIntervals.OneMinute };
  return { type: ({ '1W': 'week', '1M': 'month' } as const)[tradingViewLabel] ?? 'day', span: 1 };
}

/** Writes the moments of a chart: days as they are, minutes by the clocks of the exchange. */
export class TimeTexts {
  constructor(
    private readonly isHistory: () => boolean,
    private readonly offsetAt: OffsetAt,
    private readonly texts: Translations,
  ) {}

  readonly formatDate = ({ timestamp }: Pick<FormatDateParams, 'timestamp'>): string =>
    this.write(timestamp, this.isHistory() ? 'DD MMM YYYY' : 'DD MMM YYYY HH:mm');

  /** A mark names the day, or year, where a new one has begun; those that the edge would cut are left out. */
  readonly createTicks = ({ defaultTicks, bounding }: TickParameters): AxisTick[] => {
    const [longer, shorter] = this.isHistory() ? ['YYYY', 'DD MMM'] : ['DD MMM', 'HH:mm'];
    let former = '';
    const ticks = defaultTicks.map(tick => {
      const time = Number(tick.value);
      const span = this.write(time, longer);
      const isNew = former !== '' && span !== former;
      former = span;
      return { ...tick, text: this.write(time, isNew ? longer : shorter) };
    });
    return ticks.filter(({ coord, text }) => {
      const half = text.length * HALF_LETTER_PIXELS;
      return coord >= half && coord <= bounding.width - half;
    });
  };

  private write(timeMs: number, pattern: string): string {
    const offsetMin = this.isHistory() ? 0 : this.offsetAt(timeMs);
    const text = writeDate(timeMs + offsetMin * TimeIntervals.OneMinute, pattern);
    const translated = text.replace(MONTH, month => this.texts[month.toUpperCase() as TranslationKey]);
    return translated === text ? text : `${RIGHT_TO_LEFT}${translated}`;
  }
}
