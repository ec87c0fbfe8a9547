import { formatQtyValue } from '@app/core/formatting/number-text';

const tokens = {
  text: '--text-1',
  label: '--text-3',
  gridLine: '--line-1',
  axisLine: '--line-2',
  ground: '--surface-1',
  raised: '--surface-3',
  accent: '--accent',
  onAccent: '--on-accent',
  up: '--up',
  down: '--down',
  unchanged: '--unchanged',
  yellow: '--link-yellow',
  purple: '--link-purple',
  orange: '--link-orange',
  cyan: '--link-cyan',
  gain: '--ch-gain',
  loss: '--ch-loss',
  portfolio: '--ch-portfolio',
  benchmark: '--ch-benchmark',
  candleUp: '--ch-candle-up',
  candleDown: '--ch-candle-down',
  wickUp: '--ch-wick-up',
  wickDown: '--ch-wick-down',
  barUp: '--ch-volume-up',
  barDown: '--ch-volume-down',
  bid: '--ch-bid',
  ask: '--ch-ask',
} as const;

const SERIES_COUNT = 30;
const LEVEL_COUNT = 5;

export interface ChartColours extends Readonly<Record<keyof typeof tokens, string>> {
  /** Of what has no meaning of its own, in their order; legends beside a chart write `var(--ch-1)` and so on. */
  readonly series: readonly string[];
  /** From the worst of five levels to the best. */
  readonly scale: readonly string[];
  /** Of what stands beside a chart, too: the colour behind `var(--ch-1)`. */
  readonly of: (style: string) => string;
}

/** The colours of the theme that the element stands in. */
export function readColours(element: Element): ChartColours {
  const style = getComputedStyle(element);
  const read = (token: string) => style.getPropertyValue(token).trim();
  const named = Object.fromEntries(Object.entries(tokens).map(([name, token]) => [name, read(token)]));
  const list = (token: string, length: number) => Array.from({ length }, (_, index) => read(`${token}-${index + 1}`));
  const [series, scale] = [list('--ch', SERIES_COUNT), list('--scale', LEVEL_COUNT)];
  const of = (colour: string) => read(colour.slice('var('.length, -1));
  return { ...(named as Record<keyof typeof tokens, string>), series, scale, of };
}

/** What all charts have in common, whatever they show. */
export function chartTheme(colours: ChartColours, fontFamily: string): object {
  const { text, label, gridLine, axisLine, raised, up, down } = colours;
  const axis = {
    axisLine: { lineStyle: { color: axisLine } },
    axisTick: { show: false },
    axisLabel: { color: label, fontSize: 10 },
    nameTextStyle: { color: label, fontSize: 11 },
    splitLine: { lineStyle: { color: gridLine } },
  };
  return {
    animation: false,
    useUTC: true, // as days come from the back ends
    color: colours.series,
    textStyle: { fontFamily, fontSize: 12, color: text },
    categoryAxis: { ...axis, splitLine: { show: false } },
    valueAxis: {
      ...axis,
      axisLine: { show: false },
      axisLabel: { ...axis.axisLabel, formatter: (value: number) => formatQtyValue(value) },
    },
    timeAxis: { ...axis, splitLine: { show: false } },
    logAxis: axis,
    legend: { textStyle: { color: label }, itemWidth: 10, itemHeight: 10, icon: 'rect' },
    tooltip: { backgroundColor: raised, borderColor: axisLine, textStyle: { color: text, fontSize: 12 } },
    candlestick: { itemStyle: { color: up, color0: down, borderColor: up, borderColor0: down } },
  };
}
