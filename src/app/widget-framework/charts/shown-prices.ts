import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartOptions } from './chart-options';
import { PriceLevel, levelSeries } from './price-levels';
import { PriceForm, priceSeries } from './price-series';
import { timeLabels } from './time-labels';

export interface ShownPrices {
  readonly candles: readonly Candle[];
  readonly form: PriceForm;
  readonly decimals: number;
  /** Made of days, not of the trades of a day. */
  readonly isHistory: boolean;
  /** Names the clock of the times, where it is not that of the page. */
  readonly zone: string;
  /** What is drawn: a chart of something else begins with all of its candles in sight. */
  readonly subject: string;
  readonly levels: readonly PriceLevel[];
  readonly texts: Readonly<Record<'OPEN' | 'HIGH' | 'LOW' | 'CLOSE_PRICE' | 'VOLUME', string>>;
}

const LABEL_FONT = 10;
/** Of the height of the axis; within it a label would run into that of the last price. */
const ROOM_OF_LABEL = 0.1;

/** The prices of a symbol over time, with the last one marked at the axis. */
export function priceChart(chart: ShownPrices): ChartOptions {
  const { candles, form, decimals, isHistory, levels, zone, subject } = chart;
  const write = (price: number | string) => formatPriceValue(price, decimals);
  const writeTime = ({ Date }: Candle) => timeText(Date, isHistory ? '' : zone);
  const labels = timeLabels(candles, isHistory);
  const last = candles.at(-1);
  const longest = Math.max(...candles.map(({ high }) => write(high).length), 0);
  /** Between the lowest and the highest price in sight, which changes when the customer zooms. */
  let range = 0;
  const isBesideLast = (price: number) => !!last && Math.abs(price - last.close) < range * ROOM_OF_LABEL;

  return colours => {
    const axisPointer = { label: { fontSize: LABEL_FONT, color: colours.text, backgroundColor: colours.raised } };
    const label = {
      ...axisPointer.label,
      formatter: () => write(last?.close ?? 0),
      color: colours.onAccent,
      backgroundColor: colours.accent,
      lineHeight: 12,
      padding: [2, 4],
      distance: 2,
    };
    const lastPrice = {
      silent: true,
      symbol: 'none',
      data: last && [{ yAxis: last.close }],
      lineStyle: { color: colours.accent, type: 'dotted' as const },
      label,
    };
    return {
      grid: { left: 8, top: 8, right: 16 + longest * 6, bottom: 20 },
      tooltip: {
        trigger: 'axis',
        axisPointer: { type: 'cross' },
        formatter: points => {
          const [point] = [points].flat();
          const candle = point && candles[point.dataIndex];
          return candle ? describeCandle(candle, chart) : '';
        },
      },
      xAxis: {
        type: 'category',
        data: candles.map(writeTime),
        axisLabel: {
          interval: index => labels.has(index),
          formatter: (_, index) => labels.get(index) ?? '',
          hideOverlap: true,
          alignMaxLabel: 'right', // at the end it would run into the lowest price
        },
        axisPointer,
      },
      yAxis: {
        type: 'value',
        scale: true,
        position: 'right',
        min: ({ min, max }) => {
          range = max - min;
          return null; // as the library chooses
        },
        axisLabel: { formatter: (price: number) => (isBesideLast(price) ? '' : write(price)) },
        axisPointer: { label: { ...axisPointer.label, formatter: ({ value }) => write(Number(value)) } },
      },
      // A finger that moves up or down scrolls the page.
      dataZoom: { id: subject, type: 'inside', preventDefaultMouseMove: false },
      series: [
        { ...priceSeries(form, candles, colours), markLine: lastPrice },
        ...levelSeries(levels, candles.length, colours),
      ],
    };
  };
}

/** What a candle says when it is pointed at. */
export function describeCandle(
  { Date, open, high, low, close, volume }: Candle,
  { decimals, isHistory, texts, zone }: Omit<ShownPrices, 'candles'>,
): string {
  const prices = [
    [texts.OPEN, open],
    [texts.HIGH, high],
    [texts.LOW, low],
    [texts.CLOSE_PRICE, close],
  ] as const;
  const lines = prices.map(([name, price]) => `${name}  ${formatPriceValue(price, decimals)}`);
  return [timeText(Date, isHistory ? '' : zone), ...lines, `${texts.VOLUME}  ${formatQtyValue(volume)}`].join('\n');
}

function timeText(date: string, zone: string): string {
  const [year, month, day] = date.slice(0, 10).split('-');
  return [`${day}-${month}-${year}`, date.slice(11, 16), zone].filter(Boolean).join(' ');
}
