import { ChartPeriod } from '@protocol/codes/market-data';
import { TimeIntervals } from './time-intervals';

/** A size of candles, with the spans that charts show in it. */
export interface ChartResolution {
  /** Size of a candle. */
  readonly frequency: ChartPeriod;
  /** Made of daily bars, not of the trades of the day. */
  readonly isHistory: boolean;
  readonly tradingViewLabel: string;
  readonly serverLabel: string;
  /** Span that the full chart loads at a time. */
  readonly advanceChartPeriod: ChartPeriod;
  /** Span that the small charts show. */
  readonly basicChartPeriod: ChartPeriod;
  /** Length of a candle in milliseconds; that of a month follows the calendar. */
  timeMills: number;
  readonly showOnBasicMode: boolean;
  readonly showOnCorporateActions: boolean;
  readonly showMidPriceChart?: boolean;
  readonly midPriceChartPeriod?: ChartPeriod;
  /** Short name of the span, for buttons. */
  readonly optionProfilePeriod?: string;
}

const { OneMinute, MilliSecondPerDay, MiliSecondsPerWeek } = TimeIntervals;
const DAYS_OF_MONTH = 30;

type Row = readonly [
  label: string,
  frequency: ChartPeriod,
  timeMills: number,
  basicSpan: ChartPeriod,
  spanName: string,
  fullSpan: ChartPeriod,
];

const rows: readonly Row[] = [
  ['1', ChartPeriod.OneMinute, OneMinute, ChartPeriod.OneDay, '1D', ChartPeriod.FiveDays],
  ['5', ChartPeriod.FiveMinutes, 5 * OneMinute, ChartPeriod.OneDay, '1D', ChartPeriod.OneMonth],
  ['15', ChartPeriod.FifteeenMinutes, 15 * OneMinute, ChartPeriod.FiveDays, '5D', ChartPeriod.OneMonth],
  ['30', ChartPeriod.ThirtyMinutes, 30 * OneMinute, ChartPeriod.ThreeMonths, '3M', ChartPeriod.ThreeMonths],
  ['60', ChartPeriod.OneHour, 60 * OneMinute, ChartPeriod.OneMonth, '1M', ChartPeriod.SixMonths],
  ['1D', ChartPeriod.OneDay, MilliSecondPerDay, ChartPeriod.OneYear, '1Y', ChartPeriod.OneYear],
  ['1W', ChartPeriod.OneWeek, MiliSecondsPerWeek, ChartPeriod.FiveYears, '5Y', ChartPeriod.FiveYears],
  [
    '1M',
    ChartPeriod.OneMonth,
    DAYS_OF_MONTH * MilliSecondPerDay,
    ChartPeriod.TwentyYears,
    '10Y',
    ChartPeriod.TwentyYears,
  ],
];

/** Small charts choose among these only: smaller candles would be too many to tell one from the next. */
const basicLabels: ReadonlySet<string> = new Set(['5', '15', '60', '1D']);

function toResolution([label, frequency, timeMills, basicSpan, spanName, fullSpan]: Row): ChartResolution {
  const isHistory = timeMills >= MilliSecondPerDay;
  return {
    frequency,
    isHistory,
    tradingViewLabel: label,
    serverLabel: frequency,
    advanceChartPeriod: fullSpan,
    basicChartPeriod: basicSpan,
    timeMills,
    showOnBasicMode: basicLabels.has(label),
    showOnCorporateActions: isHistory,
    showMidPriceChart: basicLabels.has(label),
    optionProfilePeriod: spanName,
  };
}

/** By the label that the full chart gives each size. */
export const tradingViewResolutions: Readonly<Record<string, ChartResolution>> = Object.fromEntries(
  rows.map(row => [row[0], toResolution(row)]),
);

/** Spans that charts offer, by their short names. */
export const chartIQDurations: Readonly<Record<string, ChartPeriod>> = Object.fromEntries(
  rows.map(([, , , span, name]) => [name, span]),
);
