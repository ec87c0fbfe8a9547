/*
 * Keeps one indicator, one legend row and one request for each compared symbol. show brings the
 * lines in step with the wanted symbols; load fetches candles back to the oldest one of the chart,
 * and draw gives the indicator a new calculation. Changes of the visible range drive the rest:
 * follow loads again when the chart reaches further back, and draws again when another candle
 * comes first, as that is where the comparison begins.
 */
import type { Chart, IndicatorCreate } from 'klinecharts';
import { Observable, Subscription } from 'rxjs';
import { SymbolKey } from '@protocol/price/symbol-key';
import { NO_NUMBER, signedPercentText } from '@app/core/formatting/number-text';
import { Bar } from '../feed/bars';
import { BarAnswer } from '../feed/chart-data-feed';
import { ComparedPoint, compare, comparisonLine } from './comparison';
import { LineLegend } from './legend';
import { PRICE_PANE } from './panes';

interface Line {
  readonly id: string;
  readonly colour: string;
  /**
   * Empty until the first answer.
   */
  bars: readonly Bar[];
  /** The time from which on candles have been asked for. */
  from: number;
  request: Subscription;
}

export interface ComparisonSources {
  readonly load: (symbol: SymbolKey, fromMs: number) => Observable<BarAnswer>;
  readonly nameOf: (symbol: SymbolKey) => string;
  /** Its candles can't be had. */
  readonly giveUp: (symbol: SymbolKey) => void;
  readonly colourOf: (index: number) => string;
}

/** Other symbols as lines among the candles. */
export class ComparisonLayer {
  private readonly lines = new Map<SymbolKey, Line>();
  /**
   * Index of the first candle in sight at the last change of range.
   */
  private first = -1;

  constructor(
    private readonly chart: Chart,
    private readonly legend: LineLegend,
    private readonly sources: ComparisonSources,
  ) {
    chart.subscribeAction('onVisibleRangeChange', () => {
      this.follow();
    });
  }

  show(symbols: readonly SymbolKey[]): void {
    // Deleting from a Map while going through it is allowed; the entries that remain are still
    // visited.
    for (const [symbol, line] of this.lines) if (!symbols.includes(symbol)) this.remove(symbol, line);
    for (const symbol of symbols) if (!this.lines.has(symbol)) this.add(symbol);
  }

  /** The candles have another size, or belong to another symbol. */
  renew(): void {
    // Copied first, since show([]) empties the map. Added again, the lines load anew and take
    // their colours from the start.
    const symbols = [...this.lines.keys()];
    this.show([]);
    this.show(symbols);
  }

  /**
   * Ends only the requests; indicators and legend rows stay as they are.
   */
  end(): void {
    for (const { request } of this.lines.values()) request.unsubscribe();
  }

  private add(symbol: SymbolKey): void {
    const colour = this.freeColour();
    // Infinity lets the first known candle count as older, so a line that was added before there
    // were candles is loaded by follow.
    const line: Line = { id: `comparison-${symbol}`, colour, bars: [], from: Infinity, request: Subscription.EMPTY };
    this.lines.set(symbol, line);
    this.legend.add(line.id, { name: () => this.sources.nameOf(symbol), colour });
    const indicator: IndicatorCreate = {
      id: line.id,
      name: comparisonLine.name,
      paneId: PRICE_PANE,
      styles: { lines: [{ color: colour }] },
      createTooltipDataSource: ({ indicator: { result }, crosshair }) =>
        this.legend.rowOf(line.id, () => {
          // Without a candle under the cross-hair the index is -1, which finds nothing and shows
          // NO_NUMBER.
          const change = (result as ComparedPoint[])[crosshair.dataIndex ?? -1]?.change;
          return [{ text: change === undefined ? NO_NUMBER : signedPercentText(change), colour }];
        }),
    };
    // The true stacks the line with the other indicators of the price pane instead of replacing
    // them.
    this.chart.createIndicator(indicator, true);
    this.load(symbol, line);
  }

  private remove(symbol: SymbolKey, { id, request }: Line): void {
    request.unsubscribe();
    this.chart.removeIndicator({ id });
    this.legend.delete(id);
    this.lines.delete(symbol);
  }

  /** Each line keeps its own while others come and go. */
  private freeColour(): string {
    const taken = new Set([...this.lines.values()].map(({ colour }) => colour));
    // One candidate more than is taken, so one is free as long as colourOf doesn't repeat itself:
    // with colours 0 and 2 taken, the three candidates yield 1.
    const colours = Array.from({ length: taken.size + 1 }, (_, index) => this.sources.colourOf(index));
    return colours.find(colour => !taken.has(colour)) ?? this.sources.colourOf(0);
  }

  /** The lines begin anew with each first candle, and reach back as far as the candles do. */
  private follow(): void {
    const { from } = this.chart.getVisibleRange();
    const oldest = this.chart.getDataList()[0]?.timestamp ?? Infinity;
    for (const [symbol, line] of this.lines) {
      if (oldest < line.from) this.load(symbol, line);
      else if (from !== this.first) this.draw(line);
    }
    this.first = from;
  }

  private load(symbol: SymbolKey, line: Line): void {
    const oldest = this.chart.getDataList()[0]?.timestamp;
    if (oldest === undefined) return; // asked for as soon as there are candles
    // Set before the answer is there, or each movement in the meantime would ask again.
    line.from = oldest;
    // A late answer to the former question would replace the longer history by a shorter one.
    line.request.unsubscribe();
    line.request = this.sources.load(symbol, oldest).subscribe(answer => {
      if (answer === 'failed') {
        // The line itself stays until show is called without this symbol.
        this.sources.giveUp(symbol);
        return;
      }
      line.bars = answer.bars;
      this.draw(line);
    });
  }

  private draw({ id, bars }: Line): void {
    // The visible range is read when the library calculates, not when this function is made.
    const calc = (candles: Parameters<typeof compare>[0]) => [
      ...compare(candles, bars, this.chart.getVisibleRange().from),
    ];
    this.chart.overrideIndicator({ id, name: comparisonLine.name, calc });
  }
}
