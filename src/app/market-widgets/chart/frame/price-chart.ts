import type { AxisTick, Chart, KLineData, TooltipLegend } from 'klinecharts';
import { SymbolKey } from '@protocol/price/symbol-key';
import { ChartResolution } from '@app/config/chart-resolutions';
import { MINUS, formatPriceValue } from '@app/core/formatting/number-text';
import { Translations } from '@app/core/localization/translations';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BarLoader } from './bar-loader';
import { BandLayer } from './band-layer';
import { CandleCursor } from './candle-cursor';
import { ChartLook, chartStyles, lineColour, readColour, studyColour, volumeColours } from './chart-styles';
import { ComparisonLayer, ComparisonSources } from './comparison-layer';
import { DrawingLayer } from './drawing-layer';
import { Drawing } from './drawings';
import { LegendEntry, LineLegend, toLegends, writeLarge } from './legend';
import { MarkLayer } from './mark-layer';
import { PRICE_PANE } from './panes';
import { ChartScale, createRange, usualScale } from './scales';
import { StrategyLayer } from './strategy-layer';
import { Study } from './studies';
import { StudyLayer } from './study-layer';
import { BAR_SPACE, TimeFrame, fitFrame } from './time-frames';
import { TimeTexts, toPeriod } from './time-texts';

export type ChartLibrary = typeof import('./chart-library');

/** In pixels; the mark of the highest price needs the rest. */
const LEGEND_ROW = 19;
const MARK_SPACE = 18;
/** Of the last price at the axis. */
const LABEL_HEIGHT = 18;
/** Of the height of the candles. */
const MOST_LEGEND_SPACE = 0.4;
/** In less, in pixels, a candle is told without its volume. */
const WIDTH_WITH_VOLUME = 420;

/** Of the library. */
const USUAL_BAR_SPACE = 10;
const ZOOMS: Readonly<Record<string, number>> = { '+': 1.25, '-': 0.8 };

interface Surroundings {
  readonly loader: BarLoader;
  readonly times: TimeTexts;
  readonly texts: Translations;
  readonly isRtl: () => boolean;
  readonly comparisons: Omit<ComparisonSources, 'colourOf'>;
  /** The customer has drawn, moved or deleted something. */
  readonly drawn: (drawings: readonly Drawing[]) => void;
}

/** Everything that the page asks of the library that draws. */
export class PriceChart {
  readonly bands: BandLayer;
  readonly drawings: DrawingLayer;
  readonly marks: MarkLayer;
  readonly strategy: StrategyLayer;

  private readonly chart: Chart;
  private readonly comparisons: ComparisonLayer;
  private readonly cursor: CandleCursor;
  private readonly studies: StudyLayer;
  private readonly times: TimeTexts;
  private readonly priceScale: string | undefined;
  /** Pixels a candle, by size. */
  private readonly zooms = new Map<string, number>();
  private size = '';
  private scale = usualScale;
  private readonly texts: Translations;
  private readonly isRtl: () => boolean;
  private readonly lineLegend = new LineLegend(
    () => this.studies.isLow,
    () => this.isRtl(),
  );
  private readonly observer = new ResizeObserver(() => {
    this.chart.resize();
    this.studies.shareHeight();
    this.placeCandles();
  });

  constructor(
    private readonly library: ChartLibrary,
    private readonly place: HTMLElement,
    { loader, times, texts, isRtl, comparisons, drawn }: Surroundings,
  ) {
    const chart = library.init(place, {
      formatter: { formatDate: times.formatDate, formatBigNumber: value => writeLarge(Number(value)) },
      decimalFold: { format: text => String(text).replace('-', MINUS) }, // every figure passes it
      hotkey: { enabled: false }, // it listens to the whole page
      layout: { barSpaceLimit: BAR_SPACE },
    });
    if (!chart) throw new Error('The chart has no place to stand');
    this.chart = chart;
    this.cursor = new CandleCursor(chart);
    this.times = times;
    this.texts = texts;
    this.isRtl = isRtl;
    chart.getDom()?.removeAttribute('tabindex'); // it would come first on the whole page
    this.priceScale = chart.getYAxes({ paneId: PRICE_PANE })[0]?.id;
    const valueOf = (colour: string) => readColour(place, colour);
    this.studies = new StudyLayer(chart, texts, this.lineLegend, {
      volume: () => volumeColours(place),
      line: index => valueOf(`ch-${index + 1}`),
      study: index => studyColour(place, index),
    });
    this.bands = new BandLayer(chart, valueOf);
    const colourOf = (index: number) => lineColour(place, index);
    this.comparisons = new ComparisonLayer(chart, this.lineLegend, { ...comparisons, colourOf });
    this.drawings = new DrawingLayer(chart, number => valueOf(`ch-${number}`), drawn);
    this.marks = new MarkLayer(chart, valueOf);
    this.strategy = new StrategyLayer(chart);
    chart.overrideXAxis({ createTicks: times.createTicks });
    chart.setDataLoader(loader);
    this.observer.observe(place);
  }

  show(stock: StockEntity, size: ChartResolution, pricePrecision: number): void {
    this.restoreZoom(size.tradingViewLabel);
    this.chart.setPeriod(toPeriod(size));
    this.chart.setSymbol({ ticker: stock.exgStock, pricePrecision, volumePrecision: 0 });
    this.comparisons.renew();
  }

  /** Each size is as wide as it was left: two years of days need other candles than a day of minutes. */
  private restoreZoom(size: string): void {
    if (size === this.size) return;
    if (this.size) {
      this.zooms.set(this.size, this.chart.getBarSpace().bar);
      this.chart.setBarSpace(this.zooms.get(size) ?? USUAL_BAR_SPACE);
    }
    this.size = size;
  }

  dress(look: ChartLook): void {
    this.chart.setStyles(chartStyles(this.place, look, ({ current }) => this.legendOf(current)));
  }

  showStudies(studies: readonly Study[]): void {
    this.studies.show(studies);
    this.placeCandles();
  }

  compare(symbols: readonly SymbolKey[]): void {
    this.comparisons.show(symbols);
    this.placeCandles();
  }

  setScale(scale: ChartScale): void {
    this.scale = scale;
    this.placeCandles();
  }

  fit(frame: TimeFrame): void {
    fitFrame(this.chart, frame);
  }

  /** False for a key that doesn't change how much is in sight. */
  zoom(key: string): boolean {
    const zoom = ZOOMS[key];
    if (zoom) this.chart.zoomAtCoordinate(zoom);
    return !!zoom;
  }

  /** What the legend says of the candle to which a key has led; undefined for another key. */
  describeNext(key: string): string | undefined {
    const candle = this.cursor.move(key);
    if (!candle) return undefined;
    const figures = this.figuresOf(candle).map(({ name, text }) => `${name} ${text}`);
    return [this.times.formatDate(candle), ...figures].join(', ');
  }

  leaveCandle(): void {
    this.cursor.leave();
  }

  reload(): void {
    this.chart.resetData();
  }

  end(): void {
    this.comparisons.end();
    this.observer.disconnect();
    this.library.dispose(this.place);
  }

  /** Below the legend, so far as there is room. */
  private placeCandles(): void {
    const { scale } = this;
    const { isLow, priceHeight } = this.studies;
    const legendSpace = (1 + this.lineLegend.rows) * LEGEND_ROW + (isLow ? 4 : MARK_SPACE);
    const share = Math.min(legendSpace / priceHeight, MOST_LEGEND_SPACE);
    const top = Math.round((priceHeight * share) / (1 - share)); // the library counts it beside the height of the prices
    this.chart.overrideYAxis({
      id: this.priceScale,
      paneId: PRICE_PANE,
      name: scale.kind,
      reverse: scale.isInverted,
      position: scale.isAtLeft ? 'left' : 'right',
      gap: { top },
      createRange: createRange(scale),
      createTicks: ({ defaultTicks }) => defaultTicks.map(tick => this.besideLastPrice(tick)),
    });
    const mark = { show: !isLow };
    this.chart.setStyles({ candle: { priceMark: { high: mark, low: mark } } });
  }

  /** A label is made for a range of prices, in which the last one moves on: where that stands, it says nothing. */
  private besideLastPrice(tick: AxisTick): AxisTick {
    const { chart } = this;
    return {
      ...tick,
      get text() {
        const value = chart.getDataList().at(-1)?.close;
        const [last] = [chart.convertToPixel({ value }, { paneId: PRICE_PANE })].flat();
        return Math.abs((last?.y ?? Infinity) - tick.coord) < LABEL_HEIGHT ? '' : tick.text;
      },
    };
  }

  /** Of the candle under the pointer, or the last one; the time stands at the axis already. */
  private legendOf(candle: KLineData | null): TooltipLegend[] {
    if (!candle) return [];
    const figures = this.figuresOf(candle);
    const hasRoom = this.place.clientWidth >= WIDTH_WITH_VOLUME;
    return toLegends(hasRoom ? figures : figures.slice(0, -1), this.isRtl());
  }

  /** The volume comes last. */
  private figuresOf(candle: KLineData): readonly LegendEntry[] {
    const { OPEN, HIGH, LOW, CLOSE_PRICE, VOLUME } = this.texts;
    const price = (value: number) => formatPriceValue(value, this.chart.getSymbol()?.pricePrecision);
    return [
      { name: OPEN, text: price(candle.open) },
      { name: HIGH, text: price(candle.high) },
      { name: LOW, text: price(candle.low) },
      { name: CLOSE_PRICE, text: price(candle.close) },
      { name: VOLUME, text: writeLarge(candle.volume) },
    ];
  }
}
