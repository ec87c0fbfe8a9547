import type { LineSeriesOption } from 'echarts/charts';
import type { GridComponentOption } from 'echarts/components';
import { isolate } from '@app/core/formatting/isolate';
import { percentText } from '@app/core/formatting/number-text';
import { ChartColours } from './chart-colours';
import { ChartOptions } from './chart-options';
import { dayAxis } from './day-axis';

export interface DayLine {
  readonly name: string;
  /** For lines that can be hidden: some have the same name. */
  readonly id?: string;
  /** The beginning of each day in UTC, oldest first; without a value the line has a gap. */
  readonly points: readonly (readonly [timeMs: number, value: number | null])[];
  /** As styles write it, such as `var(--ch-1)`. */
  readonly colour: string;
  readonly look?: 'dashed' | 'thick';
  readonly marks?: readonly DayMark[];
}

/** Something that has happened to what a line shows. */
export interface DayMark {
  readonly time: number;
  readonly text: string;
}

/** How values read, and what is special about the drawing. */
export interface LinesForm {
  readonly write: (value: number) => string;
  /** Beside the axis, where there is less room. */
  readonly writeAxis?: (value: number) => string;
  /** Where the axis ends, if nothing can be more. */
  readonly most?: number;
  readonly isSmooth?: boolean;
  readonly order?: 'valueDesc';
  readonly grid?: GridComponentOption;
  /** Below the chart: what each line has gained or lost, or what it has come to, with a button that hides it. */
  readonly legend?: 'gains' | 'switches';
}

/** What something has returned since a day, beside what it is measured by. */
export const returnsForm: LinesForm = {
  write: value => percentText(value),
  writeAxis: wholePercent,
  isSmooth: true,
  grid: { left: 36, bottom: 20, containLabel: false },
  legend: 'gains',
};

export function wholePercent(value: number): string {
  return percentText(value, -2);
}

export function dayLines(lines: readonly DayLine[], form: LinesForm): ChartOptions {
  const { write, writeAxis = write, most, isSmooth = false, order = 'seriesAsc', grid } = form;
  return colours => ({
    grid: { left: 4, right: 12, top: 8, bottom: 4, containLabel: true, ...grid },
    tooltip: { trigger: 'axis', order, valueFormatter: value => (typeof value === 'number' ? write(value) : '') },
    xAxis: dayAxis(lines.flatMap(({ points }) => [points.at(0), points.at(-1)].flatMap(point => point?.[0] ?? []))),
    yAxis: {
      type: 'value',
      scale: true,
      splitNumber: 4,
      ...(most !== undefined && { max: most }),
      axisLabel: { formatter: (value: number) => writeAxis(value) },
    },
    series: lines.map(({ name, points, colour, look, marks }) => ({
      type: 'line',
      name: isolate(name),
      data: points.map(([time, value]) => [time, value]),
      color: colours.of(colour),
      smooth: isSmooth,
      showSymbol: false,
      z: look === 'thick' ? 3 : 2,
      lineStyle: { width: look === 'thick' ? 2.5 : 1.5, type: look === 'dashed' ? 'dashed' : 'solid' },
      ...(marks && { markLine: markLine(marks, colours) }),
    })),
  });
}

function markLine(marks: readonly DayMark[], { axisLine, text: color }: ChartColours): LineSeriesOption['markLine'] {
  return {
    symbol: 'none',
    silent: true,
    lineStyle: { color: axisLine },
    label: { formatter: '{b}', position: 'insideEndBottom', color, textBorderWidth: 0 },
    data: marks.map(({ time, text }) => ({ xAxis: time, name: text })),
  };
}
