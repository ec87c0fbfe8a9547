/*
 * Checks the chart options and the text of a day against one quiet base chart, to which the cases
 * add price, amount of news or both.
 */
import { ChartColours } from '@app/widget-framework/charts/chart-colours';
import { Candle } from '@app/stores/market-data/charts/candle';
import { SentimentChart, describeDay, sentimentChart } from './sentiment-chart';

const DAY = 86_400_000;
/**
 * Day 20000 after 1 January 1970 is 4 October 2024. The figures are fractions, so 0.4263 is
 * expected as 42.63%.
 */
const day = { date: 20000, company: 0.4263, sector: 0.6, buzz: 1.5, stories: 2 };
const candle = { utcDateMills: 20000 * DAY, open: 1, high: 3, low: 1, close: 2.5 } as Candle;
/**
 * The headline lies on the day of the record, so a dot is drawn for it in each case.
 */
const quiet: SentimentChart = {
  days: [day],
  candles: [],
  hasBuzz: false,
  decimals: 2,
  stories: new Map([[20000 * DAY, ['Acme builds']]]),
  names: { company: 'Acme', sector: 'Industry', buzz: 'Buzz', price: 'Price' },
};

describe('the chart of the tone of news', () => {
  it.each([
    { switched: {}, axes: [''], tops: ['5%'] },
    { switched: { candles: [candle] }, axes: ['', 'Price'], tops: ['5%', '52%'] },
    { switched: { hasBuzz: true }, axes: ['', 'Buzz'], tops: ['5%', '52%'] },
    { switched: { candles: [candle], hasBuzz: true }, axes: ['', 'Price', 'Buzz'], tops: ['5%', '36%', '67%'] },
  ])('has the axes $axes and no empty one', ({ switched, axes, tops }) => {
    // An empty list of series colours is enough, since the options only pass colours on and lineOf
    // has a default for a missing one.
    const { grid, series, xAxis, yAxis } = sentimentChart({ ...quiet, ...switched })({
      series: [],
    } as unknown as ChartColours);
    const lists = [grid, xAxis, yAxis].map(part => [part].flat());
    expect(lists.map(({ length }) => length)).toEqual([axes.length, axes.length, axes.length]);
    expect(lists[0]?.map(part => (part as { top: string }).top)).toEqual(tops);
    expect(lists[2]?.map(part => (part as { name: string }).name)).toEqual(axes);
    // A series without yAxisIndex draws on axis 0, as in ECharts. As many different indexes as
    // axes means that no panel stays empty.
    const used = [series].flat().map(each => (each as { yAxisIndex?: number }).yAxisIndex ?? 0);
    expect(new Set(used).size).toBe(axes.length);
  });

  it('tells all of a day, whichever line is pointed at', () => {
    expect(describeDay({ ...quiet, candles: [candle], hasBuzz: true }, 20000 * DAY).split('\n')).toEqual([
      '04-10-2024',
      'Acme  42.63%',
      'Industry  60.00%',
      'Price  2.50',
      'Buzz  150.00%',
      'Acme builds',
    ]);
  });
});
