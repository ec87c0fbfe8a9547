import type { CustomSeriesOption, LineSeriesOption } from 'echarts/charts';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartColours } from './chart-colours';
import { ChartSeriesOption } from './chart-options';

/** The forms in which a price is drawn; "mountain" is a line with the area below it. */
export type PriceForm = 'bar' | 'line' | 'mountain' | 'candle';

type RenderItem = NonNullable<CustomSeriesOption['renderItem']>;

const WIDEST_BAR = 12;
/** Narrower ones are rounded to nothing where a price has not moved. */
const NARROWEST_CANDLE = 2;

export function priceSeries(form: PriceForm, candles: readonly Candle[], colours: ChartColours): ChartSeriesOption {
  const closes = candles.map(({ close }) => close);
  const line: LineSeriesOption = { type: 'line', showSymbol: false, lineStyle: { width: 1 }, data: closes };
  switch (form) {
    case 'line':
      return { ...line, step: 'end', symbolSize: 12 };
    case 'mountain':
      return { ...line, symbol: 'none', areaStyle: { color: colours.accent, opacity: 0.15 } };
    case 'candle':
      return {
        type: 'candlestick',
        barMinWidth: NARROWEST_CANDLE,
        barMaxWidth: WIDEST_BAR,
        data: candles.map(({ open, high, low, close }) => {
          const wick = close < open ? colours.wickDown : colours.wickUp;
          return { value: [open, close, low, high], itemStyle: { borderColor: wick, borderColor0: wick } };
        }),
        itemStyle: { color: colours.candleUp, color0: colours.candleDown },
      };
    case 'bar':
      return {
        type: 'custom',
        renderItem: priceBar(colours),
        encode: { x: 0, y: [1, 2, 3, 4] },
        data: candles.map(({ open, high, low, close }, index) => [index, open, high, low, close]),
      };
  }
}

/** From the lowest to the highest price, with a mark at its start for the open and one at its end for the close. */
function priceBar({ barUp, barDown }: ChartColours): RenderItem {
  return (_, api) => {
    const [index, open, high, low, close] = [0, 1, 2, 3, 4].map(dimension => Number(api.value(dimension)));
    const place = (price = 0) => api.coord([index ?? 0, price]) as [number, number];
    const [x, top] = place(high);
    const [step = 0] = [api.size?.([1, 0]) ?? 0].flat();
    const half = Math.min(step, WIDEST_BAR) / 2;
    const lines = [
      [x, top, x, place(low)[1]],
      [x - half, place(open)[1], x, place(open)[1]],
      [x, place(close)[1], x + half, place(close)[1]],
    ];
    const style = { stroke: (close ?? 0) < (open ?? 0) ? barDown : barUp, lineWidth: Math.max(2, half / 2) };
    const children = lines.map(([x1, y1, x2, y2]) => ({ type: 'line' as const, shape: { x1, y1, x2, y2 }, style }));
    return { type: 'group', children };
  };
}
