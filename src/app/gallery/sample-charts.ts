import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { DayLine } from '@app/widget-framework/charts/day-lines';

const DAY_MS = 86_400_000;
const START_MS = Date.UTC(2026, 0, 4);
const closes = [412, 415, 411, 418, 424, 421, 427, 433, 430, 436, 434, 441, 447, 443, 450, 456, 452, 459, 463, 461];
const days = closes.map((_, index) => new Date(START_MS + index * DAY_MS).toISOString().slice(5, 10));
const grid = { left: 48, right: 12, top: 12, bottom: 24 };

/** The index began later, and one of its days is missing. */
export const returns: readonly DayLine[] = [
  {
    name: 'Portfolio <b>A</b>',
    colour: 'var(--ch-portfolio)',
    points: closes.map((close, index) => [START_MS + index * DAY_MS, (close / 412 - 1) * 100]),
  },
  {
    name: 'Index',
    colour: 'var(--ch-benchmark)',
    points: closes
      .slice(4)
      .map((close, index) => [START_MS + (index + 4) * DAY_MS, index === 7 ? null : (424 / close - 1) * 40]),
  },
];

export const allocation: ChartOptions = ({ ground }) => ({
  tooltip: { trigger: 'item' },
  legend: { orient: 'vertical', right: 12, top: 'center' },
  series: {
    type: 'pie',
    radius: ['50%', '80%'],
    center: ['32%', '50%'],
    label: { show: false },
    itemStyle: { borderColor: ground, borderWidth: 2 },
    data: [
      { name: 'Banks', value: 41 },
      { name: 'Energy', value: 23 },
      { name: 'Telecoms', value: 17 },
      { name: 'Cash', value: 19 },
    ],
  },
});

export const prices: ChartOptions = () => ({
  grid,
  tooltip: { trigger: 'axis' },
  xAxis: { type: 'category', data: days },
  yAxis: { type: 'value', scale: true },
  series: {
    type: 'candlestick',
    data: closes.map((close, index) => {
      const open = closes[index - 1] ?? close - 2;
      return [open, close, Math.min(open, close) - 2, Math.max(open, close) + 3];
    }),
  },
});

/** What a bought call with strike 450 earns when it runs out. */
export const payoff: ChartOptions = ({ up, down, label }) => {
  const earned = (price: number) => Math.max(price - 450, 0) - 12;
  const spots = Array.from({ length: 21 }, (_, index) => 400 + index * 5);
  const line = (color: string, isShown: (value: number) => boolean) => ({
    type: 'line' as const,
    showSymbol: false,
    itemStyle: { color },
    areaStyle: { color, opacity: 0.12 },
    data: [...spots, 462]
      .toSorted((one, other) => one - other)
      .flatMap(spot => (isShown(earned(spot)) ? [[spot, earned(spot)]] : [])),
  });
  return {
    grid,
    xAxis: { type: 'value', min: 400, max: 500 },
    yAxis: { type: 'value' },
    series: [
      line(down, value => value <= 0),
      {
        ...line(up, value => value >= 0),
        markLine: {
          symbol: 'none',
          label: { color: label, textBorderWidth: 0, position: 'insideEndTop' },
          lineStyle: { color: label },
          data: [{ xAxis: 462 }],
        },
      },
    ],
  };
};

export const consensus: ChartOptions = ({ accent, axisLine, text }) => ({
  series: {
    type: 'gauge',
    startAngle: 180,
    endAngle: 0,
    center: ['50%', '75%'],
    radius: '110%',
    min: 1,
    max: 5,
    pointer: { show: false },
    progress: { show: true, width: 12, itemStyle: { color: accent } },
    axisLine: { lineStyle: { width: 12, color: [[1, axisLine]] } },
    axisTick: { show: false },
    splitLine: { show: false },
    axisLabel: { show: false },
    detail: { offsetCenter: [0, -8], fontSize: 22, color: text },
    data: [{ value: 3.8 }],
  },
});

export const volumes: ChartOptions = ({ up, down }) => ({
  grid,
  tooltip: { trigger: 'axis' },
  xAxis: { type: 'category', data: days },
  yAxis: { type: 'value' },
  series: {
    type: 'bar',
    data: closes.map((close, index) => ({
      value: 80 + ((close * 37) % 90),
      itemStyle: { color: close < (closes[index - 1] ?? 0) ? down : up },
    })),
  },
});
