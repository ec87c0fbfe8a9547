import type {
  BarSeriesOption,
  CandlestickSeriesOption,
  CustomSeriesOption,
  GaugeSeriesOption,
  LineSeriesOption,
  PieSeriesOption,
  ScatterSeriesOption,
} from 'echarts/charts';
import type {
  DataZoomComponentOption,
  GridComponentOption,
  LegendComponentOption,
  MarkAreaComponentOption,
  MarkLineComponentOption,
  TooltipComponentOption,
} from 'echarts/components';
import type { ComposeOption } from 'echarts/core';
import { ChartColours } from './chart-colours';

export type ChartSeriesOption =
  | BarSeriesOption
  | CandlestickSeriesOption
  | CustomSeriesOption
  | GaugeSeriesOption
  | LineSeriesOption
  | PieSeriesOption
  | ScatterSeriesOption;
type Parts =
  | DataZoomComponentOption
  | GridComponentOption
  | LegendComponentOption
  | MarkAreaComponentOption
  | MarkLineComponentOption
  | TooltipComponentOption;

export type ChartOption = ComposeOption<ChartSeriesOption | Parts>;

/** What a chart shows, in the colours of the theme: a plain function, which is tested without the library. */
export type ChartOptions = (colours: ChartColours) => ChartOption;

/** Names and texts in a tooltip come from back ends: drawn as text, none of them becomes markup. */
export function withSafeTooltip(option: ChartOption): ChartOption {
  const [tooltip] = [option.tooltip ?? []].flat();
  return { ...option, ...(tooltip && { tooltip: { ...tooltip, renderMode: 'richText', confine: true } }) };
}
