import { setPlatformAPI, use } from 'echarts/core';
import { SVGRenderer } from 'echarts/renderers';
import { ChartColours } from './chart-colours';
import { init } from './chart-library';
import { priceChart } from './shown-prices';

describe('priceChart', () => {
  const colours = { candleUp: 'lime', series: [], scale: [] } as unknown as ChartColours;

  beforeAll(() => {
    use(SVGRenderer);
    setPlatformAPI({ measureText: text => ({ width: text.length * 6 }) });
  });

  /** The picture that the library makes of it, from a share of the candles on. */
  function draw(closes: readonly number[], start = 0): string {
    const candles = closes.map(close => ({ Date: '2025-06-04', open: close, high: close, low: close, close }));
    const given = { form: 'candle', decimals: 0, isHistory: true, levels: [], texts: {} };
    const chart = init(null, null, { renderer: 'svg', ssr: true, width: 400, height: 200 });
    chart.setOption(priceChart({ ...given, candles } as never)(colours));
    chart.dispatchAction({ type: 'dataZoom', start, end: 100 });
    return chart.renderToSVGString();
  }

  it('draws every candle, however many there are and whether or not their prices have moved', () => {
    const closes = Array.from({ length: 2000 }, (_, index) => index % 7);
    expect(draw(closes).match(/fill="lime"/g)).toHaveLength(closes.length);
  });

  it('leaves out prices at the axis that would run into the last one', () => {
    const closes = [0, 100, 100, 100, 50, 54, 52];
    const prices = (start?: number) => [...draw(closes, start).matchAll(/>(\d+)<\/text>/g)].map(([, price]) => price);
    expect(prices()).toEqual(['0', '20', '40', '80', '100', '52']);
    expect(prices(60)).toEqual(['50', '51', '53', '54', '52']);
  });
});
