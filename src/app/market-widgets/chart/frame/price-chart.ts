import type { Chart, Locales } from 'klinecharts';
import { ChartResolution } from '@app/config/chart-resolutions';
import { Translations } from '@app/core/localization/translations';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BarLoader } from './bar-loader';
import { BandLayer } from './band-layer';
import { ChartLook, chartStyles, lineColour, readColour, volumeColours } from './chart-styles';
import { ComparisonLayer, ComparisonSources } from './comparison-layer';
import { DrawingLayer } from './drawing-layer';
import { Drawing } from './drawings';
import { MarkLayer } from './mark-layer';
import { PRICE_PANE } from './panes';
import { ChartScale, createRange } from './scales';
import { StrategyLayer } from './strategy-layer';
import { StudyLayer } from './study-layer';
import { BAR_SPACE, TimeFrame, fitFrame } from './time-frames';
import { TimeTexts, toPeriod } from './time-texts';

export type ChartLibrary = typeof import('./chart-library');

/** The name under which the library knows the texts of the page. */
const LOCALE = 'page';

/** In pixels, above the highest price in sight, whose mark would stand in the legend else. */
const LEGEND_SPACE = 50;

const STEP_PIXELS: Readonly<Record<string, number>> = { ArrowLeft: 40, ArrowRight: -40 };
const ZOOMS: Readonly<Record<string, number>> = { '+': 1.25, '-': 0.8 };

interface Surroundings {
  readonly loader: BarLoader;
  readonly times: TimeTexts;
  readonly texts: Translations;
  readonly comparisons: Omit<ComparisonSources, 'colourOf'>;
  /** The customer has drawn, moved or deleted something. */
  readonly drawn: (drawings: readonly Drawing[]) => void;
}

/** Everything that the page asks of the library that draws. */
export class PriceChart {
  readonly bands: BandLayer;
  readonly comparisons: ComparisonLayer;
  readonly drawings: DrawingLayer;
  readonly marks: MarkLayer;
  readonly strategy: StrategyLayer;
  readonly studies: StudyLayer;

  private readonly chart: Chart;
  private readonly priceScale: string | undefined;
  private readonly observer = new ResizeObserver(() => {
    this.chart.resize();
    this.studies.shareHeight();
  });

  constructor(
    private readonly library: ChartLibrary,
    private readonly place: HTMLElement,
    { loader, times, texts, comparisons, drawn }: Surroundings,
  ) {
    const chart = library.init(place, {
      formatter: { formatDate: times.formatDate },
      hotkey: { enabled: false }, // it listens to the whole page
      layout: { barSpaceLimit: BAR_SPACE },
    });
    if (!chart) throw new Error('The chart has no place to stand');
    this.chart = chart;
    chart.getDom()?.removeAttribute('tabindex'); // it would come first on the whole page
    this.priceScale = chart.getYAxes({ paneId: PRICE_PANE })[0]?.id;
    this.studies = new StudyLayer(chart, texts, () => volumeColours(place));
    this.bands = new BandLayer(chart, colour => readColour(place, colour));
    this.comparisons = new ComparisonLayer(chart, { ...comparisons, colourOf: index => lineColour(place, index) });
    this.drawings = new DrawingLayer(chart, number => readColour(place, `ch-${number}`), drawn);
    this.marks = new MarkLayer(chart);
    this.strategy = new StrategyLayer(chart);
    chart.overrideXAxis({ createTicks: times.createTicks });
    chart.setDataLoader(loader);
    this.observer.observe(place);
  }

  show(stock: StockEntity, size: ChartResolution, pricePrecision: number): void {
    this.chart.setPeriod(toPeriod(size));
    this.chart.setSymbol({ ticker: stock.exgStock, pricePrecision, volumePrecision: 0 });
    this.comparisons.renew();
  }

  dress(look: ChartLook): void {
    this.chart.setStyles(chartStyles(this.place, look));
  }

  write({ TIME, OPEN, HIGH, LOW, CLOSE_PRICE, VOLUME }: Translations): void {
    const named = { time: TIME, open: OPEN, high: HIGH, low: LOW, close: CLOSE_PRICE, volume: VOLUME };
    const legend = Object.entries(named).map(([name, text]) => [name, `${text} `]);
    this.library.registerLocale(LOCALE, Object.fromEntries(legend) as Locales); // no other text of it is shown
    this.chart.setLocale(LOCALE);
  }

  setScale(scale: ChartScale): void {
    this.chart.overrideYAxis({
      id: this.priceScale,
      paneId: PRICE_PANE,
      name: scale.kind,
      reverse: scale.isInverted,
      position: scale.isAtLeft ? 'left' : 'right',
      gap: { top: LEGEND_SPACE },
      createRange: createRange(scale),
    });
  }

  fit(frame: TimeFrame): void {
    fitFrame(this.chart, frame);
  }

  /** By the keyboard; false for a key that means nothing here. */
  move(key: string): boolean {
    const step = STEP_PIXELS[key];
    const zoom = ZOOMS[key];
    if (step) this.chart.scrollByDistance(step);
    else if (zoom) this.chart.zoomAtCoordinate(zoom);
    return !!step || !!zoom;
  }

  reload(): void {
    this.chart.resetData();
  }

  end(): void {
    this.comparisons.end();
    this.observer.disconnect();
    this.library.dispose(this.place);
  }
}
