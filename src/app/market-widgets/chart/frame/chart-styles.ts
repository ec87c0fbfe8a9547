/*
 * Translates the custom properties and the font of the page into the styles of klinecharts. A
 * canvas can't resolve var(), so each token is read from the computed style of an element and
 * handed over as a plain value. The results are therefore snapshots: after a change of theme they
 * have to be read again.
 */
import type { CandleTooltipLegendsCustomCallback, CandleType, ChangeColor, DeepPartial, Styles } from 'klinecharts';

const GRID_DASH = [1, 3];
const CROSSHAIR_DASH = [4, 3];
const AXIS_TEXT = 10;
const LEGEND_TEXT = 11;
/**
 * The tokens run from ch-1 to ch-10; chartStyles reads them all, and lineColour wraps around after
 * the last.
 */
const LINES = 10;
const FIRST_COMPARED = 3;
const STUDY_COLOURS = [1, 2, 3, 9, 10] as const;

/**
 * The form picks how candles are drawn; isLive only decides whether the last price is marked.
 */
export interface ChartLook {
  readonly form: CandleType;
  /** The last candle follows the price. */
  readonly isLive: boolean;
}

/** Of a study among others; the colours of compared symbols are left out. */
export function studyColour(place: Element, index: number): string {
  // Starts again after five studies: index 3 gives ch-9, index 5 is ch-1 again.
  return readColour(place, `ch-${STUDY_COLOURS[index % STUDY_COLOURS.length]}`);
}

/** Compared symbols come after the colours that studies take first. */
export function lineColour(place: Element, index: number): string {
  // Index 0 gives ch-4, index 6 gives ch-10, and index 7 wraps around to ch-1. From index 5 on, at
  // ch-9, the colours are ones that studies use too.
  return readColour(place, `ch-${((index + FIRST_COMPARED) % LINES) + 1}`);
}

export function volumeColours(place: Element): ChangeColor {
  const [upColor, downColor] = [readColour(place, 'ch-volume-up'), readColour(place, 'ch-volume-down')];
  // There is no third colour for volume: unchanged bars look like rising ones.
  return { upColor, downColor, noChangeColor: upColor };
}

/**
 * Trimmed because the value of a custom property may keep the white space of its declaration. A
 * token that isn't set gives an empty string.
 */
export function readColour(place: Element, token: string): string {
  return getComputedStyle(place).getPropertyValue(`--${token}`).trim();
}

/** The chart in the colours and the type of the page around it. */
export function chartStyles(
  place: Element,
  { form, isLive }: ChartLook,
  legend: CandleTooltipLegendsCustomCallback,
): DeepPartial<Styles> {
  // Read once for all tokens, where readColour would ask for the computed style each time.
  const page = getComputedStyle(place);
  const colour = (token: string) => page.getPropertyValue(`--${token}`).trim();
  // The base for the texts below; those that differ spread it first and then override size or
  // colour, so the order within the objects matters.
  const text = { family: page.fontFamily, size: LEGEND_TEXT, color: colour('text-2') };
  const axis = {
    axisLine: { color: colour('line-2') },
    tickLine: { show: false },
    tickText: { ...text, size: AXIS_TEXT, color: colour('text-3') },
  };
  const gridLine = { color: colour('ch-grid'), dashedValue: GRID_DASH };
  const crosshair = {
    line: { color: colour('text-3'), dashedValue: CROSSHAIR_DASH },
    text: { ...text, color: colour('text-1'), backgroundColor: colour('surface-3'), borderColor: colour('line-2') },
  };
  const [up, down] = [colour('ch-candle-up'), colour('ch-candle-down')];
  // Shared by the candle bodies, the mark of the last price and the studies, so that up and down
  // look the same in all of them.
  const colours = { upColor: up, downColor: down, noChangeColor: colour('unchanged') };
  const accent = colour('accent');
  return {
    grid: { horizontal: gridLine, vertical: gridLine },
    candle: {
      type: form,
      bar: {
        ...colours,
        upBorderColor: up,
        downBorderColor: down,
        upWickColor: colour('ch-wick-up'),
        downWickColor: colour('ch-wick-down'),
      },
      area: {
        lineColor: accent,
        lineSize: 1,
        backgroundColor: [
          { offset: 0, color: `color-mix(in srgb, ${accent} 2%, transparent)` },
          { offset: 1, color: `color-mix(in srgb, ${accent} 25%, transparent)` },
        ],
        point: { show: false },
      },
      priceMark: {
        high: { color: colour('text-3'), textFamily: page.fontFamily },
        low: { color: colour('text-3'), textFamily: page.fontFamily },
        last: { ...colours, show: isLive, text: { ...text, color: colour('on-accent') } },
      },
      tooltip: {
        title: { show: false },
        legend: { ...text, marginLeft: 6, template: legend },
      },
    },
    indicator: {
      ohlc: colours,
      bars: [colours],
      circles: [colours],
      lines: Array.from({ length: LINES }, (_, index) => ({ color: colour(`ch-${index + 1}`), size: 1 })),
      tooltip: { legend: { ...text, marginLeft: 6 } },
    },
    overlay: { text: { ...text, color: colour('on-accent') } },
    xAxis: axis,
    yAxis: axis,
    separator: { color: colour('line-2'), activeBackgroundColor: colour('accent-soft') },
    crosshair: { horizontal: crosshair, vertical: crosshair },
  };
}
