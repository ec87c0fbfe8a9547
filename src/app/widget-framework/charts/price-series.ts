import type { CustomSeriesOption, LineSeriesOption } from 'echarts/charts';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartColours } from './chart-colours';
import { ChartSeriesOption } from './chart-options';

/** The forms in which a price is drawn; "mountain" is a line with the area below it. */
export type PriceForm = 'bar' | 'line' | 'mountain' | 'candle';

type RenderItem = NonNullable<CustomSeriesOption['renderItem']>;

const WIDEST_BAR = 12;
const BODY_SHARE = 0.7;

export function priceSeries(form: PriceForm, candles: readonly Candle[], colours: ChartColours): ChartSeriesOption {
  const closes = candles.map(({ close }) => close);
  const line: LineSeriesOption = { type: 'line', showSymbol: false, lineStyle: { width: 1 }, data: closes };
  const eachBy = (renderItem: RenderItem): CustomSeriesOption => ({
    type: 'custom',
    renderItem,
    encode: { x: 0, y: [1, 2, 3, 4] },
    data: candles.map(({ open, high, low, close }, index) => [index, open, high, low, close]),
  });
  switch (form) {
    case 'line':
      return { ...line, step: 'end', symbolSize: 12 };
    case 'mountain':
      return { ...line, symbol: 'none', areaStyle: { color: colours.accent, opacity: 0.15 } };
    case 'candle':
      return eachBy(priceCandle(colours));
    case 'bar':
      return eachBy(priceBar(colours));
  }
}

/**
 * A wick from the lowest to the highest price, on it a body from the open to the close. The library's own candles have
 * a border, and from some hundreds on no body: then nothing is left of one whose price has not moved.
 */
function priceCandle({ candleUp, candleDown, wickUp, wickDown }: ChartColours): RenderItem {
  return (_, api) => {
    const { open, high, low, close, x, step, isFalling } = readItem(api);
    const width = Math.max(1, Math.round(Math.min(step * BODY_SHARE, WIDEST_BAR)));
    const plane = (wide: number, top: number, bottom: number, fill: string) => ({
      type: 'rect' as const,
      // Whole pixels: between them it would be blurred.
      shape: {
        x: Math.round(x - wide / 2),
        y: Math.round(top),
        width: wide,
        height: Math.max(1, Math.round(bottom - top)),
      },
      style: { fill },
    });
    const children = [
      plane(1, high, low, isFalling ? wickDown : wickUp),
      plane(width, Math.min(open, close), Math.max(open, close), isFalling ? candleDown : candleUp),
    ];
    return { type: 'group', children };
  };
}

/** From the lowest to the highest price, with a mark at its start for the open and one at its end for the close. */
function priceBar({ barUp, barDown }: ChartColours): RenderItem {
  return (_, api) => {
    const { open, high, low, close, x, step, isFalling } = readItem(api);
    const half = Math.min(step, WIDEST_BAR) / 2;
    const lines = [
      [x, high, x, low],
      [x - half, open, x, open],
      [x, close, x + half, close],
    ];
    const style = { stroke: isFalling ? barDown : barUp, lineWidth: Math.max(2, half / 2) };
    const children = lines.map(([x1, y1, x2, y2]) => ({ type: 'line' as const, shape: { x1, y1, x2, y2 }, style }));
    return { type: 'group', children };
  };
}

/** Where the prices of a candle stand, and how far it is to the next one. */
function readItem(api: Parameters<RenderItem>[1]) {
  const index = Number(api.value(0));
  const [open = 0, high = 0, low = 0, close = 0] = [1, 2, 3, 4].map(dimension => Number(api.value(dimension)));
  const [x = 0] = api.coord([index, close]);
  const [step = 0] = [api.size?.([1, 0]) ?? 0].flat();
  const heightOf = (price: number) => api.coord([index, price])[1] ?? 0;
  return {
    x,
    step,
    isFalling: close < open,
    open: heightOf(open),
    high: heightOf(high),
    low: heightOf(low),
    close: heightOf(close),
  };
}
