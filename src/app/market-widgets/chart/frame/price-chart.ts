import type { Chart } from 'klinecharts';
import { ChartResolution } from '@app/config/chart-resolutions';
import { Translations } from '@app/core/localization/translations';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BarLoader } from './bar-loader';
import { ChartLook, chartStyles, volumeColours } from './chart-styles';
import { PRICE_PANE } from './panes';
import { ChartScale, createRange } from './scales';
import { StudyLayer } from './study-layer';
import { BAR_SPACE, TimeFrame, fitFrame } from './time-frames';
import { TimeTexts, toPeriod } from './time-texts';

export type ChartLibrary = typeof import('./chart-library');

/** The name under which the library knows the texts of the page. */
const LOCALE = 'page';

interface Surroundings {
  readonly loader: BarLoader;
  readonly times: TimeTexts;
  readonly texts: Translations;
}

/** Everything that the page asks of the library that draws. */
export class PriceChart {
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
    { loader, times, texts }: Surroundings,
  ) {
    const chart = library.init(place, {
      formatter: { formatDate: times.formatDate },
      hotkey: { enabled: false }, // it listens to the whole page
      layout: { barSpaceLimit: BAR_SPACE },
    });
    if (!chart) throw new Error('The chart has no place to stand');
    this.chart = chart;
    this.priceScale = chart.getYAxes({ paneId: PRICE_PANE })[0]?.id;
    this.studies = new StudyLayer(chart, texts, () => volumeColours(place));
    chart.overrideXAxis({ createTicks: times.createTicks });
    chart.setDataLoader(loader);
    this.observer.observe(place);
  }

  show(stock: StockEntity, size: ChartResolution, pricePrecision: number): void {
    this.chart.setPeriod(toPeriod(size));
    this.chart.setSymbol({ ticker: stock.exgStock, pricePrecision, volumePrecision: 0 });
  }

  dress(look: ChartLook): void {
    this.chart.setStyles(chartStyles(this.place, look));
  }

  write({ TIME, OPEN, HIGH, LOW, CLOSE, VOLUME }: Translations): void {
    const [time = '', open = '', high = '', low = '', close = '', volume = ''] = [
      ...[TIME, OPEN, HIGH, LOW, CLOSE, VOLUME].map(text => `${text} `),
    ];
    const unused = {
      change: '',
      turnover: '',
      second: '',
      minute: '',
      hour: '',
      day: '',
      week: '',
      month: '',
      year: '',
    };
    this.library.registerLocale(LOCALE, { ...unused, time, open, high, low, close, volume });
    this.chart.setLocale(LOCALE);
  }

  setScale(scale: ChartScale): void {
    this.chart.overrideYAxis({
      id: this.priceScale,
      paneId: PRICE_PANE,
      name: scale.kind,
      reverse: scale.isInverted,
      position: scale.isAtLeft ? 'left' : 'right',
      createRange: createRange(scale),
    });
  }

  fit(frame: TimeFrame): void {
    fitFrame(this.chart, frame);
  }

  reload(): void {
    this.chart.resetData();
  }

  end(): void {
    this.observer.disconnect();
    this.library.dispose(this.place);
  }
}
