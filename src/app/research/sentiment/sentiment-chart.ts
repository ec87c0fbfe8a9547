/*
 * Turns days of news sentiment, candles and headlines into ECharts options with up to three
 * panels: tone, then price, then amount of news. sentimentChart settles the panels and the time
 * axis first and returns a function that adds the colours. Days, candles and headlines meet by one
 * key, the start of a UTC day in milliseconds, which timeOf and startOfDay make. describeDay
 * gathers the text of a day by the same key.
 */
import type { CandlestickSeriesOption, LineSeriesOption } from 'echarts/charts';
import { NewsSentimentDayRecord } from '@protocol/price/research-records';
import { TimeIntervals } from '@app/config/time-intervals';
import { writeDate } from '@app/core/formatting/date-pattern';
import { formatPriceValue, percentText } from '@app/core/formatting/number-text';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartColours } from '@app/widget-framework/charts/chart-colours';
import { ChartOptions, ChartSeriesOption } from '@app/widget-framework/charts/chart-options';
import { dayAxis } from '@app/widget-framework/charts/day-axis';

export interface SentimentChart {
  /**
   * The first one sets where the time axes begin, so the oldest has to come first.
   */
  readonly days: readonly NewsSentimentDayRecord[];
  /** Empty while the price is switched off. */
  readonly candles: readonly Candle[];
  readonly hasBuzz: boolean;
  readonly decimals: number;
  /** Headlines by the start of their day. */
  readonly stories: ReadonlyMap<number, readonly string[]>;
  /**
   * The price axis is recognised by its title, so price has to differ from the buzz name and from
   * an empty text, or another axis would get price labels.
   */
  readonly names: Readonly<Record<'company' | 'sector' | 'buzz' | 'price', string>>;
}

interface Panel {
  readonly top: string;
  readonly height: string;
}

/** Below each other, by how many there are. */
const panels: readonly (readonly Panel[])[] = [
  [{ top: '5%', height: '85%' }],
  [
    { top: '5%', height: '40%' },
    { top: '52%', height: '38%' },
  ],
  [
    { top: '5%', height: '25%' },
    { top: '36%', height: '25%' },
    { top: '67%', height: '25%' },
  ],
];

/** How the news speak of a company and of its sector; price and amount of news have axes of their own below. */
export function sentimentChart(chart: SentimentChart): ChartOptions {
  const { candles, days, hasBuzz, names } = chart;
  // One title for each panel: the tone has an empty one, and price, if present, comes before buzz.
  // The count picks the layout, so price and buzz together give three titles and panels[2].
  const titles = ['', ...(candles.length ? [names.price] : []), ...(hasBuzz ? [names.buzz] : [])];
  const axis = dayAxis(days.map(timeOf));
  const grid = (panels[titles.length - 1] ?? []).map(panel => ({ ...panel, left: 8, right: 56 }));
  return colours => ({
    grid,
    tooltip: { trigger: 'axis', formatter: points => describeDay(chart, timeOfPoint(points)) },
    xAxis: grid.map((_, gridIndex) => ({
      ...axis,
      gridIndex,
      min: days[0] && timeOf(days[0]),
      max: 'dataMax',
      axisLabel: { ...axis.axisLabel, show: gridIndex === grid.length - 1 },
    })),
    yAxis: titles.map((name, gridIndex) => ({
      type: 'value',
      gridIndex,
      name,
      nameTextStyle: { align: 'right', color: colours.text },
      position: 'right',
      scale: true,
      splitNumber: 3,
      axisLabel: { formatter: name === names.price ? priceLabel(chart) : shareLabel },
    })),
    series: [
      ...toneSeries(chart, colours),
      ...(candles.length ? [candleSeries(candles, colours)] : []),
      ...(hasBuzz ? [lineOf(chart, 'buzz', colours.series[2], titles.length - 1)] : []),
    ],
  });
}

/** The two lines, with a dot on each day that has headlines. */
function toneSeries(chart: SentimentChart, { series }: ChartColours): ChartSeriesOption[] {
  // Days without headlines get no dot, although the lines run through them.
  const told = chart.days.filter(day => chart.stories.has(timeOf(day)));
  const data = told.map(day => [timeOf(day), day.company * 100]);
  return [
    lineOf(chart, 'company', series[0]),
    lineOf(chart, 'sector', series[1]),
    { type: 'scatter', data, color: series[0], symbolSize: 7 },
  ];
}

function lineOf(
  { days, names }: SentimentChart,
  field: 'company' | 'sector' | 'buzz',
  color = '',
  place = 0,
): LineSeriesOption {
  // Fractions become per cent here, 0.4263 about 42.63, to suit shareLabel. The place is the index
  // of both axes, since each panel has one of each.
  return {
    type: 'line',
    name: names[field],
    data: days.map(day => [timeOf(day), day[field] * 100]),
    color,
    showSymbol: false,
    lineStyle: { width: 1.5 },
    xAxisIndex: place,
    yAxisIndex: place,
  };
}

function candleSeries(candles: readonly Candle[], colours: ChartColours): CandlestickSeriesOption {
  const { candleUp: color, candleDown: color0, wickUp: borderColor, wickDown: borderColor0 } = colours;
  // ECharts expects open, close, low, high after the time. The time is cut to the day so that a
  // candle stands level with the tone of that day. Index 1 holds with or without buzz, because
  // price comes directly after the tone.
  return {
    type: 'candlestick',
    data: candles.map(({ utcDateMills, open, close, low, high }) => [startOfDay(utcDateMills), open, close, low, high]),
    itemStyle: { color, color0, borderColor, borderColor0 },
    xAxisIndex: 1,
    yAxisIndex: 1,
  };
}

function priceLabel({ decimals }: SentimentChart): (value: number) => string {
  return value => formatPriceValue(value, decimals);
}

function shareLabel(value: number): string {
  return percentText(value, 0);
}

function timeOfPoint(points: unknown): number {
  // ECharts hands over one point or a list, and flat() makes a list of both. Each series here puts
  // the time first in its value; without a point the result is NaN.
  const [point] = [points].flat() as { readonly value?: unknown }[];
  return Number([point?.value].flat()[0]);
}

/** All that is shown of a day, whichever of its points is pointed at. */
export function describeDay(chart: SentimentChart, time: number): string {
  const { candles, days, decimals, hasBuzz, names, stories } = chart;
  // An exact match works because both sides are starts of a day. Day or candle may be missing, and
  // then its lines are left out of the text.
  const day = days.find(each => timeOf(each) === time);
  const candle = candles.find(({ utcDateMills }) => startOfDay(utcDateMills) === time);
  return [
    writeDate(time, 'DD-MM-YYYY'),
    ...(day ? [`${names.company}  ${fractionText(day.company)}`, `${names.sector}  ${fractionText(day.sector)}`] : []),
    ...(candle ? [`${names.price}  ${formatPriceValue(candle.close, decimals)}`] : []),
    ...(day && hasBuzz ? [`${names.buzz}  ${fractionText(day.buzz)}`] : []),
    ...(stories.get(time) ?? []),
  ].join('\n');
}

export function timeOf({ date }: NewsSentimentDayRecord): number {
  // The record counts days since 1970: 20000 gives 1,728,000,000,000 ms.
  return date * TimeIntervals.MilliSecondPerDay;
}

export function startOfDay(time: number): number {
  // The remainder is the time since midnight UTC, so 5 hours into day 20000 gives the same key as
  // timeOf does for 20000.
  return time - (time % TimeIntervals.MilliSecondPerDay);
}

function fractionText(value: number): string {
  return percentText(value * 100);
}
