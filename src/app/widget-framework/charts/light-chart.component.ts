import { Component, Input, computed, inject, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { Observable, Subscription, timer } from 'rxjs';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ChartResolution, tradingViewResolutions } from '@app/config/chart-resolutions';
import { ViewPart } from '@app/config/views/view-parts';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ChartContainerId, ChartTimeWindowMode } from '@app/constants/charts';
import { generateKey } from '@app/core/formatting/keys';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { defineSignalFields } from '@app/core/platform/signal-fields';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { stateOfCandles } from '@app/stores/market-data/charts/chart-series';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { DataStateComponent } from '../data-state/data-state.component';
import { retryWithLine } from '../data-state/retry-with-line';
import { MenuEntry } from '../grid/grid-owner';
import { MenuPanelComponent } from '../grid/menu/menu-panel.component';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { SymbolPopups } from '../symbol-popups/symbol-popups.service';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { followSymbol } from '../widget/follow-symbol';
import { WIDGET_FRAME } from '../widget/frame-pieces';
import { givenFields } from '../widget/widget-fields';
import { ChartComponent, ChartPoints } from './chart.component';
import { ShownPrices, describeCandle, priceChart } from './shown-prices';
import { PriceLevel } from './price-levels';
import { PriceForm } from './price-series';
import { spanName } from './span-name';

const { LightUsStockOverviewChart, LightOVChart, LightOVCAChart, LightUsStockPriceTargetChart, LightPriceHChart } =
  ChartContainerId;

const LONG_DELAY_MS = 1100;

/** Pages with much else on them show that first. By the id of the chart. */
const loadingDelays: Readonly<Record<string, number>> = {
  [LightUsStockOverviewChart]: LONG_DELAY_MS,
  [LightOVChart]: LONG_DELAY_MS,
  [LightOVCAChart]: LONG_DELAY_MS,
  [LightUsStockPriceTargetChart]: LONG_DELAY_MS,
  [LightPriceHChart]: 300,
};

const formTexts = { candle: 'CANDLES', bar: 'BARS', line: 'LINE', mountain: 'AREA' } as const satisfies Record<
  PriceForm,
  TranslationKey
>;

type Resolutions = Readonly<Record<string, ChartResolution>>;

/** What hosts write, as inputs or as the data of a dialog. */
const lightChartFields = () => ({
  /** Which chart of the application this is. */
  chartID: ChartContainerId.LightChart as string,
  chartType: 'candle' as PriceForm,
  showHeader: true,
  maximiseMode: false,
  canMaximise: false,
  /** The span that is shown, by its name in `tradingViewResolutions`, and how long it is. */
  periodicity: '',
  period: undefined as ChartPeriod | undefined,
  customChartLoadingDelay: undefined as number | undefined,
  levels: [] as readonly PriceLevel[],
  tradingViewResolutions: {} as Resolutions,
});

/**
 * The prices of one symbol over a few spans of time. What charts something else extends it: `setChartParameters` says
 * which spans there are, `sendChartRequest` where the candles come from.
 */
@Component({
  selector: 'app-light-chart',
  imports: [
    ChartComponent,
    DataStateComponent,
    IconButtonComponent,
    IconComponent,
    MatMenuModule,
    MenuPanelComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './light-chart.component.html',
  styleUrl: './light-chart.component.scss',
})
export class LightChartComponent extends BaseWidgetComponent {
  @Input() declare chartID: string;
  @Input() declare chartType: PriceForm;
  @Input() declare showHeader: boolean;
  @Input() declare periodicity: string;
  @Input() declare period: ChartPeriod | undefined;
  @Input() declare customChartLoadingDelay: number | undefined;
  /** Drawn beside the prices. */
  @Input() declare levels: readonly PriceLevel[];
  /** A button opens the same chart in a window. */
  @Input() declare canMaximise: boolean;
  declare maximiseMode: boolean;
  /** The spans to choose from. */
  declare tradingViewResolutions: Resolutions;

  protected readonly chartDataStore = inject(ChartDataStore);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly exchangeHold = new PriceHold(inject(PriceService));
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly views = inject(VIEW_LOADERS);
  private request = Subscription.EMPTY;

  protected readonly stockObj = followSymbol();
  protected readonly state = signal<AnswerState>('awaited');
  /** What is drawn, up to the last trade. */
  protected readonly series = signal<readonly Candle[]>([]);

  /** By which its window finds it. */
  protected readonly view: ViewPart = 'lightChart';
  protected readonly hasLargeChart = computed(() => WidgetTypes.Chart in this.views && !this.maximiseMode);
  protected readonly resolutions = computed(() => Object.values(this.tradingViewResolutions));
  protected readonly formName = computed(() => this.texts[formTexts[this.chartType]]);
  protected readonly forms = computed(() =>
    (Object.keys(formTexts) as PriceForm[]).map((form): MenuEntry => ({
      name: this.texts[formTexts[form]],
      checked: form === this.chartType,
      action: () => {
        this.changeChartSeriesForChartType(form);
      },
    })),
  );
  private readonly decimals = computed(() => {
    const [stock, last] = [this.stockObj()?.live(), this.series().at(-1)];
    return this.priceHelperService.getTicksDecimalsFromSymbol(stock, last?.close ?? 0);
  });
  protected readonly label = computed(() => {
    const stock = this.stockObj()?.live();
    const last = formatPriceValue(this.series().at(-1)?.close, this.decimals());
    return `${this.texts.CHART}: ${stock ? symbolName(stock) : ''}, ${this.texts.LAST} ${last}`;
  });
  private readonly isHistory = computed(() => !!this.tradingViewResolutions[this.periodicity]?.isHistory);
  private readonly shown = computed((): ShownPrices => ({
    candles: this.series(),
    form: this.chartType,
    decimals: this.decimals(),
    isHistory: this.isHistory(),
    zone: this.exgSym ? this.pageClock.zoneOf(this.exgSym[0]) : '',
    subject: generateKey(this.exgSym, this.periodicity, this.period),
    texts: this.texts,
    levels: this.levels,
  }));
  protected readonly options = computed(() => priceChart(this.shown()));
  protected readonly points = computed((): ChartPoints => {
    const shown = this.shown();
    return {
      count: shown.candles.length,
      textOf: index => {
        const candle = shown.candles[index];
        return candle ? describeCandle(candle, shown) : '';
      },
    };
  });

  constructor() {
    super();
    const fields = lightChartFields();
    defineSignalFields(this, { ...fields, ...givenFields(this.popupData, Object.keys(fields)) });
    retryWithLine(this.state, () => {
      if (this.exgSym) this.getDataAndDrawChart(this.exgSym);
    });
  }

  protected nameOf({ optionProfilePeriod, basicChartPeriod }: ChartResolution): string {
    return spanName(optionProfilePeriod ?? basicChartPeriod, this.localizationService.activeLanguageCode);
  }

  /** The symbol that is shown. */
  get exgSym(): SymbolPair | undefined {
    return this.exgStock;
  }

  /** Id of the element that holds the chart. */
  get containerId(): string {
    return `${this.chartID}${this.widgetId ?? ''}`;
  }

  /** No answer yet. */
  get dataNotLoaded(): boolean {
    return this.state() === 'awaited';
  }

  /** The last answer had no candles. */
  get dataNotAvailable(): boolean {
    return this.state() !== 'there';
  }

  protected override onInit(): void {
    this.setChartParameters();
  }

  protected override onSymbolChange(previous: SymbolPair | undefined, current: SymbolPair): void {
    this.forget();
    this.untilNextSymbol(
      timer(previous ? 0 : this.chartLoadingDelay).subscribe(() => {
        this.getDataAndDrawChart(current);
      }),
    );
    this.untilNextSymbol(() => {
      this.request.unsubscribe();
      this.sendPriceSubscription(current, false);
    });
  }

  /** Shows another span. */
  onChartPeriodChange(label: string): void {
    const resolution = this.tradingViewResolutions[label];
    if (!resolution || !this.exgSym) return;
    const { showMidPriceChart, midPriceChartPeriod, basicChartPeriod } = resolution;
    this.period = (showMidPriceChart ? midPriceChartPeriod : undefined) ?? basicChartPeriod;
    this.periodicity = label;
    this.getDataAndDrawChart(this.exgSym);
  }

  changeChartSeriesForChartType(form: PriceForm): void {
    this.chartType = form;
  }

  /** The large chart takes the symbol over. */
  goToAdvancedChart(): void {
    if (!this.exgSym) return;
    const [exchangeCode, symbolCode] = this.exgSym;
    const symbol = { exchangeCode, symbolCode };
    this.userState.defaultSymbol = symbol;
    if (this.enableFaceLift && !this.isMobileDevice) this.symbolPopups.openView(WidgetTypes.Chart, symbol);
    else void this.navigationService.navigateToChildView(WidgetTypes.Chart, symbol);
    this.closeDialog();
  }

  /** The same chart in a window, as it is now. */
  openMaximisedChartPopup(): void {
    const { chartType, exgSym, period, periodicity, view } = this;
    const place = { mainTitle: 'CHART', secondaryTitle: symbolName(this.stockObj()), exgStock: exgSym };
    const shown = { chartType, period, periodicity, maximiseMode: true, ...this.ownChoices() };
    this.dialog.open(view, { ...place, ...shown }, 'chart');
  }

  /** Which prices there are to choose from, where there are several. */
  protected get sources(): readonly MenuEntry[] {
    return [];
  }

  /** What a chart of another kind hands to its window. */
  protected ownChoices(): object {
    return {};
  }

  /** Whose trades move the last candle. */
  protected tradedSymbol(symbol: SymbolPair): SymbolPair | undefined {
    return symbol;
  }

  /** The short spans, with the one that the host asks for. */
  protected setChartParameters(): void {
    const { periodicity, period } = this;
    const all = Object.entries(tradingViewResolutions);
    const offered = Object.fromEntries(all.filter(([, { showOnBasicMode }]) => showOnBasicMode));
    const asked = tradingViewResolutions[periodicity];
    if (asked && period && !offered[periodicity]) offered[periodicity] = withPeriod(asked, period);
    this.tradingViewResolutions = offered;
    this.periodicity = periodicity in offered ? periodicity : (Object.keys(offered)[0] ?? '');
    this.period = offered[this.periodicity]?.basicChartPeriod;
  }

  protected getDataAndDrawChart(symbol: SymbolPair): void {
    this.forget();
    this.sendPriceSubscription(symbol, true);
    this.request = this.sendChartRequest(symbol).subscribe(candles => {
      this.series.set(candles);
      this.state.set(stateOfCandles(candles));
    });
    this.request.add(this.followTrades(symbol));
  }

  /** Asks for the candles; each answer is the whole series. */
  protected sendChartRequest(symbol: SymbolPair): Observable<readonly Candle[]> {
    const { period = '', frequency } = this;
    return this.chartDataStore.getChartData(symbol, period, frequency, ChartTimeWindowMode.TimeWindow);
  }

  /** The day of an exchange comes with its own feed, which few screens take. */
  protected sendPriceSubscription(symbol: SymbolPair, isWanted: boolean): void {
    const { constituentsExchange, exchangeCode } = this.exchangeDataStore.getOrAddStock(symbol);
    const isMissing = !isKnownText(this.exchangeDataStore.getOrAddExchange(exchangeCode).marketDate);
    const exchange = isKnownText(constituentsExchange) ? constituentsExchange : exchangeCode;
    this.exchangeHold.setExchanges(PriceMessageTypes.Exchange, isWanted && isMissing ? [exchange] : []);
  }

  private get frequency(): string {
    return this.tradingViewResolutions[this.periodicity]?.frequency ?? '';
  }

  private get chartLoadingDelay(): number {
    const isOfMarket = this.chartID.includes(ChartContainerId.LightGMSChart);
    return this.customChartLoadingDelay ?? (isOfMarket ? LONG_DELAY_MS : (loadingDelays[this.chartID] ?? 0));
  }

  private forget(): void {
    this.request.unsubscribe();
    this.series.set([]);
    this.state.set('awaited');
  }

  private followTrades(symbol: SymbolPair): Subscription {
    const traded = this.tradedSymbol(symbol);
    if (!traded) return Subscription.EMPTY;
    const stock = this.exchangeDataStore.getOrAddStock(traded);
    return stock.getUpdatedValues().subscribe(() => {
      this.series.update(candles => this.chartDataStore.addLastTrade(candles, stock, this.frequency));
    });
  }
}

function withPeriod(resolution: ChartResolution, period: ChartPeriod): ChartResolution {
  const { frequency, isHistory, tradingViewLabel, serverLabel, timeMills } = resolution;
  return {
    frequency,
    isHistory,
    tradingViewLabel,
    serverLabel,
    timeMills,
    advanceChartPeriod: period,
    basicChartPeriod: period,
    showOnBasicMode: true,
    showOnCorporateActions: false,
  };
}
