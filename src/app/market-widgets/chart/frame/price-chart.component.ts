/*
 * Draws the candles of one stock with a library that is fetched on demand. Once that has arrived,
 * an effect builds a PriceChart and puts it in the chart signal; smaller effects then hand it the
 * stock, styles, studies, scale, comparisons, drawings and marks, and each runs again when
 * something it has read changes. Bars of the stock come through the loader, whose state, together
 * with a failure of the library, decides between the candles and a message in their place. What
 * the customer draws goes back to the arrangement, from which an effect reads it again.
 */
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
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { writeDate } from '@app/core/formatting/date-pattern';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { ThemeService } from '@app/core/theme/theme.service';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { BarRequest, ChartDataFeed } from '../feed/chart-data-feed';
import { getTimescaleMarks } from '../feed/timescale-marks';
import { Band } from './band-layer';
import { BarLoader } from './bar-loader';
import { ChartArrangement } from './chart-arrangement';
import { NewDrawing } from './drawing-layer';
import { Drawing, DrawingLook } from './drawings';
import { ChartLibrary, PriceChart } from './price-chart';
import { StrategyLine, StrategyMark } from './strategy-layer';
import { TimeTexts } from './time-texts';

export const PRICE_CHART_LIBRARY = new InjectionToken('Loads the library that draws large charts', {
  providedIn: 'root',
  // The token gives a function, so injecting it loads nothing: the import starts when the resource
  // calls it.
  factory: () => () => import('./chart-library'),
});

/**
 * One array for all stocks without drawings. The drawing layer compares by identity, so a new
 * empty array on each run would make it clear the chart and let go of a tool just begun.
 */
const NO_DRAWINGS: readonly Drawing[] = [];

/** The candles of a symbol, as the arrangement says. */
@Component({
  selector: 'app-price-chart',
  imports: [DataStateComponent],
  template: `
    <div
      #place
      class="place"
      role="application"
      tabindex="0"
      dir="ltr"
      [class.is-empty]="state() !== 'there'"
      [attr.aria-label]="label()"
      (keydown)="onKey($event)"
      (blur)="chart()?.leaveCandle()"
    ></div>
    <div class="spoken" aria-live="polite">{{ candle() }}</div>
    @if (state() !== 'there') {
      <app-data-state [state]="state()" (retry)="reload()" />
    } @else if (pointed(); as pointed) {
      <div class="mark" role="tooltip" [style.left.px]="pointed.x">
        @for (line of pointed.mark.tooltip; track $index) {
          <div>{{ line }}</div>
        }
      </div>
    }
    @if (until(); as until) {
      <div class="until" dir="auto">{{ until }}</div>
    }
  `,
  styleUrl: './price-chart.component.scss',
})
export class PriceChartComponent {
  readonly stock = input.required<StockEntity>();
  /** Marks corporate actions, and adjusts the prices for splits. */
  readonly showCorporateActions = input(true);
  readonly bands = input<readonly Band[]>([]);
  readonly tsLineArray = input<readonly StrategyLine[]>([]);
  readonly tsMarkerArray = input<readonly StrategyMark[]>([]);

  private readonly arrangement = inject(ChartArrangement);
  private readonly chartDataStore = inject(ChartDataStore);
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly feed = inject(ChartDataFeed);
  private readonly loadLibrary = inject(PRICE_CHART_LIBRARY);
  private readonly localizationService = inject(LocalizationService);
  private readonly logger = inject(LoggerService);
  private readonly notificationService = inject(NotificationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly themeService = inject(ThemeService);
  private readonly texts = injectTexts();
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  /**
   * Undefined until the library is there, so every use has to allow for a chart that doesn't stand
   * yet.
   */
  protected readonly chart = signal<PriceChart | undefined>(undefined);
  /** The one to which the keys have led. */
  protected readonly candle = signal('');

  private readonly times = new TimeTexts(
    () => untracked(this.arrangement.resolution).isHistory,
    timeMs => this.offsetAt(timeMs),
    this.texts,
  );
  /**
   * The request is put together at each call, from the stock, size and adjustment of that moment.
   */
  private readonly loader = new BarLoader(this.feed, () => this.request());
  private readonly library = resource({
    // The error is thrown again after logging; if it were swallowed, the resource would count as
    // loaded with no value and the state would not become 'failed'.
    loader: () =>
      this.loadLibrary().catch((error: unknown) => {
        this.logger.logError('The library for large charts can’t be loaded', 'PriceChartComponent', error);
        throw error;
      }),
  });
  protected readonly state = computed(() => (this.library.error() ? 'failed' : this.loader.state()));
  protected readonly label = computed(() => {
    const stock = this.stock().live();
    const last = formatPriceValue(this.loader.lastClose(), stock.decimalPlaces);
    return `${this.texts.CHART}: ${symbolName(stock)}, ${this.texts.LAST} ${last}`;
  });
  /** Candles of minutes don't follow the price. */
  protected readonly until = computed(() => {
    const timestamp = this.loader.untilMs();
    if (timestamp === undefined || this.state() !== 'there') return '';
    // A function as replacement keeps signs such as $& in the formatted time from being read as
    // patterns.
    return this.texts.CANDLES_UNTIL.replace('|TIME|', () => this.times.formatDate({ timestamp }));
  });
  protected readonly pointed = computed(() => this.chart()?.marks.pointed());
  readonly placedTool = computed(() => this.chart()?.drawings.placing());
  readonly chosenDrawing = computed(() => this.chart()?.drawings.chosen());

  constructor() {
    const { arrangement } = this;
    retryWithLine(this.state, () => {
      this.reload();
    });
    // Runs again when the library has been loaded after a failure. Setting the signal wakes the
    // effects made by follow, so a new chart receives all settings without further calls. On
    // cleanup the loader is ended before the chart that it feeds.
    effect(onCleanup => {
      if (!this.library.hasValue()) return;
      const chart = this.create(this.library.value());
      this.chart.set(chart);
      onCleanup(() => {
        this.loader.end();
        chart.end();
      });
    });
    this.follow(chart => {
      this.themeService.activeTheme; // eslint-disable-line @typescript-eslint/no-unused-expressions -- other colours
      chart.dress({ form: arrangement.form(), isLive: arrangement.isLive() });
    });
    this.follow(chart => {
      chart.showStudies(arrangement.studies());
    });
    this.follow(chart => {
      chart.setScale(arrangement.shownScale());
    });
    this.follow(chart => {
      // Both are read outside untracked, since they alone are to cause another run. What show and
      // decimalsOf read, such as the last price, must not set period and symbol anew.
      const [stock, size] = [this.stock(), arrangement.resolution()];
      untracked(() => {
        chart.show(stock, size, this.decimalsOf(stock));
      });
    });
    this.follow(chart => {
      // The stock isn't compared with itself. It stays in the arrangement's list, so it is
      // compared again as soon as another stock is shown.
      const own = this.stock().exgStock;
      chart.compare(arrangement.comparisons().filter(symbol => symbol !== own));
    });
    this.follow(chart => {
      // Drawings go round in a circle: the layer reports them, the arrangement keeps them and this
      // effect hands them back. The layer ignores the very array that it reported last, which
      // keeps the chosen drawing chosen.
      chart.drawings.show(arrangement.drawings()[this.stock().exgStock] ?? NO_DRAWINGS);
    });
    this.follow(chart => {
      this.themeService.activeTheme; // eslint-disable-line @typescript-eslint/no-unused-expressions -- other colours
      chart.bands.drawSupportAndResistenceBands(this.bands());
    });
    this.follow(chart => {
      chart.strategy.plotTradingStrategyLines(this.tsLineArray());
    });
    this.follow(chart => {
      chart.strategy.plotTradingStrategyMarks(this.tsMarkerArray());
    });
    this.follow((chart, onCleanup) => {
      if (!this.showCorporateActions()) return;
      this.themeService.activeTheme; // eslint-disable-line @typescript-eslint/no-unused-expressions -- other colours
      const actions = this.chartDataStore.getCorporateActionDataSubscriber(this.stock().exgStock);
      const marks = actions.subscribe(({ corprateActions }) => {
        chart.marks.show(getTimescaleMarks(corprateActions, this.clock.now(), this.texts));
      });
      // Runs before each new pass as well as at the end. So marks vanish when corporate actions
      // are switched off, though that pass returns at once, and actions of the former stock no
      // longer reach the chart.
      onCleanup(() => {
        marks.unsubscribe();
        chart.marks.show([]);
      });
    });
    this.follow(chart => {
      // A frame is a request for one time. If it is set while bars are still loading, it waits, as
      // the state has been read and wakes the effect once it is 'there'. Clearing it afterwards
      // keeps later loads from moving the view, and lets the same frame be asked for again.
      const frame = arrangement.frame();
      if (!frame || this.loader.state() !== 'there') return;
      chart.fit(frame);
      arrangement.frame.set(undefined);
    });
  }

  reload(): void {
    // Without the library there is no chart that could ask for bars, so it is fetched first; its
    // arrival builds the chart.
    if (this.library.error()) this.library.reload();
    else this.chart()?.reload();
  }

  /** The next clicks on the candles place a drawing. */
  startDrawing(drawing: NewDrawing): void {
    this.chart()?.drawings.start(drawing);
  }

  /** False when none is begun. */
  giveUpDrawing(): boolean {
    // Also false while there is no chart, where the call gives undefined.
    return !!this.chart()?.drawings.giveUp();
  }

  changeChosen(look: DrawingLook): void {
    this.chart()?.drawings.changeChosen(look);
  }

  deleteChosen(): void {
    this.chart()?.drawings.deleteChosen();
  }

  /**
   * A key is offered first to the cursor, then to deletion, then to zoom. '+' leads to no candle
   * and deletes nothing, so it reaches zoom, which widens the candles by 1.25. A key that none of
   * them takes returns early and keeps its usual effect in the browser.
   */
  protected onKey(event: KeyboardEvent): void {
    const { key, ctrlKey, altKey, metaKey } = event;
    // Combinations belong to the browser, such as Ctrl and '-', which makes the whole page
    // smaller.
    if (ctrlKey || altKey || metaKey) return;
    const candle = this.chart()?.describeNext(key);
    if (candle) this.candle.set(candle);
    else if (['Delete', 'Backspace'].includes(key)) this.deleteChosen();
    else if (!this.chart()?.zoom(key)) return;
    event.preventDefault();
  }

  /** Renews one thing of the chart whenever that has changed. */
  private follow(renew: (chart: PriceChart, onCleanup: (end: () => void) => void) => void): void {
    // Signals that renew reads directly are tracked here along with the chart, so it must read
    // those it depends on outside untracked. Before the chart stands nothing happens, and its
    // arrival starts the first renewal.
    effect(onCleanup => {
      const chart = this.chart();
      if (chart) renew(chart, onCleanup);
    });
  }

  private create(library: ChartLibrary): PriceChart {
    return new PriceChart(library, this.place().nativeElement, {
      loader: this.loader,
      texts: this.texts,
      isRtl: () => this.localizationService.isRTLMode,
      times: this.times,
      comparisons: {
        // Size and adjustment are those of the main candles, so that both series can be compared
        // bar by bar; only stock and start differ.
        load: (symbol, fromMs) => this.feed.getBars({ ...this.requestFor(this.stockOf(symbol)), fromMs }),
        nameOf: symbol => symbolName(this.stockOf(symbol)),
        giveUp: symbol => {
          // Taking the symbol out of the arrangement makes the effect above call compare without
          // it, so the chart needs no separate call.
          this.arrangement.comparisons.update(symbols => symbols.filter(each => each !== symbol));
          const data = `${symbolName(this.stockOf(symbol))}: ${this.texts.DATA_NOT_LOADED}`;
          this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
        },
      },
      drawn: drawings => {
        // Drawings are kept by stock, under the key with which the effect looks them up.
        this.arrangement.draw(untracked(this.stock).exgStock, drawings);
      },
    });
  }

  private request(): BarRequest {
    return this.requestFor(untracked(this.stock));
  }

  /**
   * Untracked, so that an effect in which bars happen to be requested doesn't come to depend on
   * size or adjustment.
   */
  private requestFor(stock: StockEntity): BarRequest {
    return {
      stock,
      size: untracked(this.arrangement.resolution),
      isAdjusted: untracked(this.showCorporateActions),
    };
  }

  private stockOf(symbol: SymbolKey): StockEntity {
    return this.exchangeDataStore.getOrAddStock(readSymbolKey(symbol) ?? ['', '']);
  }

  /** A chart may stand before the first quote does. */
  private decimalsOf(stock: StockEntity): number {
    // A last price of 0 counts as none: with 3 decimal places known, the answer is 3. With a
    // price, or with negative decimal places, the helper decides.
    if (!stock.lastTradePrice && stock.decimalPlaces >= 0) return stock.decimalPlaces;
    return this.priceHelperService.getTicksDecimalsFromSymbol(stock, stock.lastTradePrice);
  }

  private offsetAt(timeMs: number): number {
    // The offset is asked for the date of the given time, not for today, as it can differ between
    // days of one chart where clocks change.
    const exchange = this.exchangeDataStore.getExchange(untracked(this.stock).exchangeCode);
    return this.priceHelperService.getTimeZoneOffSetByExchange(writeDate(timeMs, 'YYYYMMDD'), exchange);
  }
}
