import {
  Component,
  ElementRef,
  InjectionToken,
  computed,
  effect,
  inject,
  input,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { Chart, Locales } from 'klinecharts';
import { writeDate } from '@app/core/formatting/date-pattern';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Translations } from '@app/core/localization/translations';
import { LoggerService } from '@app/core/logging/logger.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BarRequest, ChartDataFeed } from '../feed/chart-data-feed';
import { BarLoader } from './bar-loader';
import { ChartArrangement } from './chart-arrangement';
import { chartStyles } from './chart-styles';
import { TimeTexts, toPeriod } from './time-texts';

export const PRICE_CHART_LIBRARY = new InjectionToken('Loads the library that draws large charts', {
  providedIn: 'root',
  factory: () => () => import('./chart-library'),
});

type ChartLibrary = typeof import('./chart-library');

/** The name under which the library knows the texts of the page. */
const LOCALE = 'page';
/** Half-year charts of hours have more candles than an area has pixels. */
const LEAST_BAR_SPACE = 0.5;

/** The candles of a symbol, as the arrangement says. */
@Component({
  selector: 'app-price-chart',
  imports: [DataStateComponent],
  template: `
    <div
      #place
      class="place"
      role="img"
      dir="ltr"
      [class.is-empty]="state() !== 'there'"
      [attr.aria-label]="label()"
    ></div>
    @if (state() !== 'there') {
      <app-data-state [state]="state()" (retry)="reload()" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      min-width: 0;
      height: 100%;
    }
    .place,
    app-data-state {
      position: absolute;
      inset: 0;
    }
    /* The candles of another symbol are gone at once. */
    .place.is-empty {
      visibility: hidden;
    }
  `,
})
export class PriceChartComponent {
  readonly stock = input.required<StockEntity>();
  /** Prices are adjusted for splits, and corporate actions are known. */
  readonly isAdjusted = input(true);

  private readonly arrangement = inject(ChartArrangement);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly loadLibrary = inject(PRICE_CHART_LIBRARY);
  private readonly logger = inject(LoggerService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly themeService = inject(ThemeService);
  private readonly texts = injectTexts();
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly chart = signal<Chart | undefined>(undefined);

  private readonly loader = new BarLoader(inject(ChartDataFeed), () => this.request());
  private readonly times = new TimeTexts(
    () => !!untracked(this.arrangement.resolution)?.isHistory,
    timeMs => this.offsetAt(timeMs),
  );
  private readonly library = resource({
    loader: () =>
      this.loadLibrary().catch((error: unknown) => {
        this.logger.logError('The library for large charts can’t be loaded', 'PriceChartComponent', error);
        throw error;
      }),
  });
  protected readonly state = computed(() => (this.library.error() ? 'failed' : this.loader.state()));
  protected readonly label = computed(() => `${this.texts.CHART} ${this.stock().live().dispCode}`);

  constructor() {
    effect(onCleanup => {
      if (!this.library.hasValue()) return;
      const library = this.library.value();
      const place = this.place().nativeElement;
      const chart = this.createChart(place, library);
      const observer = new ResizeObserver(() => chart?.resize());
      observer.observe(place);
      this.chart.set(chart);
      onCleanup(() => {
        observer.disconnect();
        this.loader.end();
        library.dispose(place);
      });
    });
    effect(() => {
      if (!this.library.hasValue()) return;
      this.library.value().registerLocale(LOCALE, legendTexts(this.texts));
      this.chart()?.setLocale(LOCALE);
    });
    effect(() => {
      this.themeService.activeTheme; // eslint-disable-line @typescript-eslint/no-unused-expressions -- other colours
      const look = { form: this.arrangement.form(), isLive: this.arrangement.isLive() };
      this.chart()?.setStyles(chartStyles(this.place().nativeElement, look));
    });
    effect(() => {
      const [chart, stock, size] = [this.chart(), this.stock(), this.arrangement.resolution()];
      if (!chart || !size) return;
      untracked(() => {
        const pricePrecision = this.priceHelperService.getTicksDecimalsFromSymbol(stock, stock.lastTradePrice);
        chart.setPeriod(toPeriod(size));
        chart.setSymbol({ ticker: stock.exgStock, pricePrecision, volumePrecision: 0 });
      });
    });
  }

  reload(): void {
    if (this.library.error()) this.library.reload();
    else this.chart()?.resetData();
  }

  private createChart(place: HTMLElement, { init }: ChartLibrary): Chart | undefined {
    const { formatDate, createTicks } = this.times;
    const chart = init(place, {
      formatter: { formatDate },
      hotkey: { enabled: false }, // it listens to the whole page
      layout: { barSpaceLimit: { min: LEAST_BAR_SPACE } },
    });
    chart?.overrideXAxis({ createTicks });
    chart?.setDataLoader(this.loader);
    return chart ?? undefined;
  }

  private request(): BarRequest | undefined {
    const size = untracked(this.arrangement.resolution);
    return size && { stock: untracked(this.stock), size, isAdjusted: untracked(this.isAdjusted) };
  }

  private offsetAt(timeMs: number): number {
    const exchange = this.exchangeDataStore.getExchange(untracked(this.stock).exchangeCode);
    return this.priceHelperService.getTimeZoneOffSetByExchange(writeDate(timeMs, 'YYYYMMDD'), exchange);
  }
}

/** What stands before each figure of a candle. */
function legendTexts({ TIME, OPEN, HIGH, LOW, CLOSE, VOLUME }: Translations): Locales {
  const [time, open, high, low, close, volume] = [TIME, OPEN, HIGH, LOW, CLOSE, VOLUME].map(text => `${text} `);
  return { time, open, high, low, close, volume } as Locales; // the chart shows no others
}
