const tokens = {
  text: '--text-1',
  label: '--text-3',
  gridLine: '--line-1',
  axisLine: '--line-2',
  ground: '--surface-1',
  raised: '--surface-3',
  accent: '--accent',
  up: '--up',
  down: '--down',
  unchanged: '--unchanged',
  yellow: '--link-yellow',
  purple: '--link-purple',
  orange: '--link-orange',
  cyan: '--link-cyan',
} as const;

export type ChartColours = Readonly<Record<keyof typeof tokens, string>>;

/** The colours of the theme that the element stands in. */
export function readColours(element: Element): ChartColours {
  const style = getComputedStyle(element);
  const entries = Object.entries(tokens).map(([name, token]) => [name, style.getPropertyValue(token).trim()]);
  return Object.fromEntries(entries) as ChartColours;
}

/** What all charts have in common, whatever they show. */
export function chartTheme(colours: ChartColours, fontFamily: string): object {
  const { accent, yellow, purple, orange, cyan, unchanged, text, label, gridLine, axisLine, raised, up, down } =
    colours;
  const axis = {
    axisLine: { lineStyle: { color: axisLine } },
    axisTick: { show: false },
    axisLabel: { color: label, fontSize: 10 },
    splitLine: { lineStyle: { color: gridLine } },
  };
  return {
    animation: false,
    color: [accent, yellow, purple, cyan, orange, unchanged],
    textStyle: { fontFamily, fontSize: 12, color: text },
    categoryAxis: { ...axis, splitLine: { show: false } },
    valueAxis: { ...axis, axisLine: { show: false } },
    timeAxis: { ...axis, splitLine: { show: false } },
    logAxis: axis,
    legend: { textStyle: { color: label }, itemWidth: 10, itemHeight: 10, icon: 'rect' },
    tooltip: { backgroundColor: raised, borderColor: axisLine, textStyle: { color: text, fontSize: 12 } },
    candlestick: { itemStyle: { color: up, color0: down, borderColor: up, borderColor0: down } },
  };
}
