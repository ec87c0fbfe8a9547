/*
 * Works out the vertical range of the chart for each kind of scale. `createRange` turns a scale
 * into a callback that picks the lowest and highest price, puts both through `placings`, and
 * returns them as raw, real and display bounds. `indexedScale` then converts single values between
 * raw and real by those same bounds, so the two have to agree.
 */
import type { AxisCreateRangeCallback, AxisRange, Chart, YAxisTemplate } from 'klinecharts';

export type ScaleKind = 'normal' | 'percentage' | 'indexed' | 'logarithm';

/** The scale of the prices. */
export interface ChartScale {
  readonly kind: ScaleKind;
  readonly isInverted: boolean;
  readonly isAtLeft: boolean;
  /** Fits the candles alone, whatever studies are drawn on them. */
  readonly isPriceOnly: boolean;
}

export const usualScale: ChartScale = { kind: 'normal', isInverted: false, isAtLeft: false, isPriceOnly: false };

/** From a price to where it lies on the scale; `base` is the first close in sight. */
const placings: Readonly<Record<ScaleKind, (price: number, base: number) => number>> = {
  normal: price => price,
  // The logarithm of zero is minus infinity and that of a negative price is NaN; the floor keeps
  // the bounds finite.
  logarithm: price => Math.log10(Math.max(price, Number.MIN_VALUE)),
  percentage: (price, base) => (price / base - 1) * 100,
  indexed: (price, base) => (price / base) * 100,
};

/** The scale that the library lacks: the first close in sight counts as 100. */
export const indexedScale: YAxisTemplate = {
  name: 'indexed',
  minSpan: () => 0.01,
  displayValueToText: value => value.toFixed(2),
  // Linear between the bounds. With prices from 45 to 60 and a base of 50, the real bounds are 90
  // and 120, so a price of 50 gives 5 / 15 * 30 + 90 = 100. A flat range would divide by zero,
  // hence the check.
  valueToRealValue: (price, { range }) =>
    range.range === 0 ? range.realFrom : ((price - range.from) / range.range) * range.realRange + range.realFrom,
  realValueToValue: (value, { range }) =>
    range.realRange === 0 ? range.from : ((value - range.realFrom) / range.realRange) * range.range + range.from,
};

export function isScaleKind(kind: unknown): kind is ScaleKind {
  return typeof kind === 'string' && Object.hasOwn(placings, kind);
}

export function createRange({ kind, isPriceOnly }: ChartScale): AxisCreateRangeCallback {
  return ({ chart, defaultRange }) => {
    const prices = isPriceOnly ? pricesInSight(chart) : undefined;
    const [from, to] = prices ?? [defaultRange.from, defaultRange.to];
    const base = chart.getDataList()[chart.getVisibleRange().from]?.close;
    // A base that is absent or zero can't be divided by, so the prices then stay as they are,
    // whatever the kind.
    const place = base ? placings[kind] : placings.normal;
    const [realFrom, realTo] = [place(from, base ?? 1), place(to, base ?? 1)];
    const isRebased = kind === 'percentage' || kind === 'indexed';
    const [displayFrom, displayTo] = isRebased ? [realFrom, realTo] : [from, to];
    return {
      ...defaultRange,
      from,
      to,
      range: to - from,
      realFrom,
      realTo,
      realRange: realTo - realFrom,
      displayFrom,
      displayTo,
      displayRange: displayTo - displayFrom,
    } satisfies AxisRange;
  };
}

function pricesInSight(chart: Chart): readonly [number, number] | undefined {
  const { from, to } = chart.getVisibleRange();
  const bars = chart.getDataList().slice(from, to);
  // Without bars, `Math.min` would give Infinity; undefined makes `createRange` fall back to the
  // default range.
  return bars.length ? [Math.min(...bars.map(({ low }) => low)), Math.max(...bars.map(({ high }) => high))] : undefined;
}
