import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { DepthDisplayEntity } from '@app/stores/market-data/depth/depth-display-entity';
import { DepthRowEntity } from '@app/stores/market-data/depth/depth-row-entity';
import { ChartOptions, ChartSeriesOption } from '@app/widget-framework/charts/chart-options';

type Point = readonly [price: number, quantity: number];

/** A book as a chart shows it: what waits down to each price, by rising price. */
export interface DepthPoints {
  readonly bids: readonly Point[];
  readonly asks: readonly Point[];
  readonly lowest: number;
  readonly highest: number;
}

/** A book with a single price is drawn with this much beside it, as a share of the price. */
const MARGIN = 0.01;

export function depthPoints({ displayPoints }: DepthDisplayEntity): DepthPoints {
  const bids = displayPoints.flatMap(([bid]) => pointOf(bid)).reverse();
  const asks = displayPoints.flatMap(([, ask]) => pointOf(ask));
  const prices = [...bids, ...asks].map(([price]) => price);
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)];
  const margin = lowest === highest ? lowest * MARGIN : 0;
  return { bids, asks, lowest: lowest - margin, highest: highest + margin };
}

function pointOf({ depthValueRaw, depthQtyRaw, depthAccumulatedVolume }: DepthRowEntity): readonly Point[] {
  return depthQtyRaw > 0 ? [[depthValueRaw, depthAccumulatedVolume]] : [];
}

/** Where a price stands in the chart, in per cent from its left edge; undefined for one that lies beside it. */
export function placeOf(price: number, { lowest, highest }: DepthPoints): number | undefined {
  return price >= lowest && price <= highest ? (100 * (price - lowest)) / (highest - lowest) : undefined;
}

export interface DepthChart {
  readonly points: DepthPoints;
  readonly decimals: number;
  readonly texts: Readonly<Record<'BID' | 'ASK', string>>;
}

export function depthChart({ points, decimals, texts }: DepthChart): ChartOptions {
  const { bids, asks, lowest, highest } = points;
  const writePrice = (price: number | string) => formatPriceValue(price, decimals);
  const side = (name: string, data: readonly Point[], color: string, step: 'start' | 'end'): ChartSeriesOption => ({
    type: 'line',
    name,
    step,
    data: data.map(point => [...point]),
    showSymbol: data.length === 1,
    symbol: 'circle',
    lineStyle: { width: 1 },
    itemStyle: { color },
    areaStyle: { color, opacity: 0.3 },
    triggerEvent: true,
  });
  return colours => ({
    grid: { left: 0, right: 0, top: 8, bottom: 18 },
    tooltip: {
      trigger: 'axis',
      formatter: sides =>
        [sides]
          .flat()
          .map(({ seriesName, value }) => {
            const [price = 0, quantity = 0] = value as number[];
            return `${seriesName ?? ''}  ${writePrice(price)}  ${formatQtyValue(quantity)}`;
          })
          .join('\n'),
    },
    xAxis: {
      type: 'value',
      min: lowest,
      max: highest,
      splitLine: { show: false },
      axisLabel: {
        formatter: writePrice,
        alignMinLabel: 'left',
        alignMaxLabel: 'right',
        showMinLabel: true,
        showMaxLabel: true,
        hideOverlap: true,
      },
    },
    yAxis: { type: 'value', splitNumber: 2, axisLabel: { show: false } },
    // Between two prices waits what is known of the better one.
    series: [side(texts.BID, bids, colours.bid, 'start'), side(texts.ASK, asks, colours.ask, 'end')],
  });
}
