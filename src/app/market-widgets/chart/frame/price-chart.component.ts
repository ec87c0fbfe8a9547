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
import { writeDate } from '@app/core/formatting/date-pattern';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BarRequest, ChartDataFeed } from '../feed/chart-data-feed';
import { BarLoader } from './bar-loader';
import { ChartArrangement } from './chart-arrangement';
import { ChartLibrary, PriceChart } from './price-chart';
import { TimeTexts } from './time-texts';

export const PRICE_CHART_LIBRARY = new InjectionToken('Loads the library that draws large charts', {
  providedIn: 'root',
  factory: () => () => import('./chart-library'),
});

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
  private readonly chart = signal<PriceChart | undefined>(undefined);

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
    const { arrangement } = this;
    effect(onCleanup => {
      if (!this.library.hasValue()) return;
      const chart = this.draw(this.library.value());
      this.chart.set(chart);
      onCleanup(() => {
        this.loader.end();
        chart.end();
      });
    });
    effect(() => {
      this.themeService.activeTheme; // eslint-disable-line @typescript-eslint/no-unused-expressions -- other colours
      this.chart()?.dress({ form: arrangement.form(), isLive: arrangement.isLive() });
    });
    effect(() => this.chart()?.write(this.texts));
    effect(() => this.chart()?.studies.show(arrangement.studies()));
    effect(() => this.chart()?.setScale(arrangement.scale()));
    effect(() => {
      const [chart, stock, size] = [this.chart(), this.stock(), arrangement.resolution()];
      if (!chart || !size) return;
      untracked(() => {
        const decimals = this.priceHelperService.getTicksDecimalsFromSymbol(stock, stock.lastTradePrice);
        chart.show(stock, size, decimals);
      });
    });
    effect(() => {
      const frame = arrangement.frame();
      if (!frame || this.loader.state() !== 'there') return;
      this.chart()?.fit(frame);
      arrangement.frame.set(undefined);
    });
  }

  reload(): void {
    if (this.library.error()) this.library.reload();
    else this.chart()?.reload();
  }

  private draw(library: ChartLibrary): PriceChart {
    const { loader, times, texts } = this;
    return new PriceChart(library, this.place().nativeElement, { loader, times, texts });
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
