import type { Indicator, IndicatorTooltipData, TooltipLegend } from 'klinecharts';
import { autoFormatToLongScaleNumber } from '@app/core/formatting/long-scale';
import { NO_NUMBER, formatPriceValue } from '@app/core/formatting/number-text';

/** What a line of the chart is, or a figure of it. */
export interface LegendEntry {
  readonly name?: string;
  readonly text: string;
  /** Of the line that it belongs to. */
  readonly colour?: string;
}

interface NamedLine {
  /** It may come after the line. */
  readonly name: () => string;
  readonly colour: string | undefined;
}

export const emptyLegend: IndicatorTooltipData = { name: '', calcParamsText: '', features: [], legends: [] };

/** Says in its colour which line a text belongs to; the text itself has to be read on every ground. */
const MARK = '\u25cf';

/** In the direction in which the page is read: canvases write from left to right only. */
export function toLegends(entries: readonly LegendEntry[], isRtl: boolean): TooltipLegend[] {
  const legends = entries.map(({ name, text, colour }): TooltipLegend => {
    const [before, gap] = colour ? [{ text: MARK, color: colour }, ' '] : [name ?? '', name ? ' ' : ''];
    return isRtl ? { title: text + gap, value: before } : { title: before, value: gap + text };
  });
  return isRtl ? legends.reverse() : legends;
}

/** What a study says of a candle: a figure for each of its lines, in the colour of the line. */
export function figuresOf(
  { figures, result, precision, shouldFormatBigNumber }: Indicator,
  dataIndex: number | undefined,
  colourOf: (line: number) => string,
): readonly LegendEntry[] {
  const values = (result[dataIndex ?? -1] ?? {}) as Readonly<Record<string, number | undefined>>;
  const lines = figures.filter(({ type }) => type === 'line');
  return figures.map(figure => {
    const value = values[figure.key];
    const line = lines.indexOf(figure);
    const text = shouldFormatBigNumber ? writeLarge(value) : formatPriceValue(value, precision);
    return { text, colour: line < 0 ? undefined : colourOf(line) };
  });
}

export function writeLarge(value: number | undefined): string {
  return value === undefined ? NO_NUMBER : autoFormatToLongScaleNumber(value);
}

/** Names the lines that lie among the candles: each in a row with its figures, or all in one where rows would hide them. */
export class LineLegend {
  private readonly lines = new Map<string, NamedLine>();

  constructor(
    private readonly isLow: () => boolean,
    private readonly isRtl: () => boolean,
  ) {}

  get rows(): number {
    return this.isLow() ? Math.min(1, this.lines.size) : this.lines.size;
  }

  add(id: string, line: NamedLine): void {
    this.lines.set(id, line);
  }

  delete(id: string): void {
    this.lines.delete(id);
  }

  /** The row that belongs to a line; in a low chart that of the first one holds all names. */
  rowOf(id: string, figures: () => readonly LegendEntry[]): IndicatorTooltipData {
    if (!this.isLow()) return this.row([{ text: this.lines.get(id)?.name() ?? '' }, ...figures()]);
    const [first] = this.lines.keys();
    const lines = first === id ? [...this.lines.values()] : [];
    return this.row(lines.map(({ name, colour }) => ({ text: name(), colour })));
  }

  row(entries: readonly LegendEntry[]): IndicatorTooltipData {
    return { ...emptyLegend, legends: toLegends(entries, this.isRtl()) };
  }
}
