/*
 * Shows one symbol as a large chart, with panels for its tools, and keeps its arrangement between
 * visits. A change of the widget's symbol first sets `charted` to awaited; the reference data then
 * turn it into the symbol itself, a replacement or unsupported, and the name, the followed stock
 * and the price bands derive from that signal. Studies, size and comparisons live in the
 * `ChartArrangement` that the component provides for itself and the parts inside it. That is saved
 * by an effect, but not before `onLayoutUpdate` has run. A chart with another `chartID` neither
 * loads saved charts nor asks for its former state.
 */
import {
  Component,
  DOCUMENT,
  ElementRef,
  Input,
  SimpleChanges,
  afterRenderEffect,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceBand, PriceBandType } from '@protocol/price/store-records';
import { SymbolKey, SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ChartContainerId } from '@app/constants/charts';
import { ChartStudy } from '@app/constants/technical-indicator-study';
import { CLOCK } from '@app/core/platform/browser';
import { formatNumber } from '@app/core/formatting/number-text';
import { SupportAndResistanceDataStore } from '@app/stores/market-data/charts/support-and-resistance-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { chooseSymbol } from '@app/widget-framework/widget/found-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { DAYS, readArrangement } from './frame/arrangement-data';
import { Band } from './frame/band-layer';
import { ChartArrangement } from './frame/chart-arrangement';
import { PriceChartComponent } from './frame/price-chart.component';
import { StrategyLine, StrategyMark } from './frame/strategy-layer';
import { toStudy } from './frame/studies';
import { SavedCharts } from './saved/saved-charts.service';
import { ChartCommandsComponent } from './tools/chart-commands.component';
import { ChartFootComponent } from './tools/chart-foot.component';
import { ChartPanel, chartPanels } from './tools/chart-panel';
import { ChartSizesComponent } from './tools/chart-sizes.component';
import { ComparisonPanelComponent } from './tools/comparison-panel.component';
import { DrawingToolsComponent } from './tools/drawing-tools.component';
import { LayoutsPanelComponent } from './tools/layouts-panel.component';
import { StudiesPanelComponent } from './tools/studies-panel.component';
import { SymbolPanelComponent } from './tools/symbol-panel.component';

const { Equity, Options, Warrent, ETF, MutualFund, Crypto, Index, Forex, TradermadeCrypto, Commodity } =
  AssetClassTypes;
/**
 * Classes that get a chart of their own. One that is missing here, such as fixed income, leads to
 * `replacement`.
 */
const chartedClasses: ReadonlySet<number> = new Set([
  ...[Equity, Options, Warrent, ETF, MutualFund],
  ...[Crypto, Index, Forex, TradermadeCrypto, Commodity],
]);
const BAND_DECIMALS = 3;
const allPanels = Object.keys(chartPanels) as readonly ChartPanel[];
/** A chart that another page arranges isn't saved. */
const panelsOfHosts = allPanels.filter(panel => panel !== 'layouts');

/** The large chart of one symbol. */
@Component({
  selector: 'app-tradeing-view-advance-chart',
  imports: [
    ChartCommandsComponent,
    ChartFootComponent,
    ChartSizesComponent,
    ComparisonPanelComponent,
    DataStateComponent,
    DelayedChipComponent,
    DrawingToolsComponent,
    IconButtonComponent,
    LayoutsPanelComponent,
    NoDataAvailableComponent,
    PriceChartComponent,
    StudiesPanelComponent,
    SymbolPanelComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './tradeing-view-advance-chart.component.html',
  styleUrl: './tradeing-view-advance-chart.component.scss',
  providers: [ChartArrangement],
})
export class TradeingViewAdvanceChart extends WidgetModeComponent {
  /**
   * Decides by its value whether this is the customer's own chart, see `isOwnChart`: another id
   * takes away the layouts panel and the loading of state.
   */
  @Input() chartID: string = ChartContainerId.AdvancedChart;
  @Input() showHeader = true;
  @Input() showCorporateActions = true;
  /** Draws them at once; the customer's own chart has a button for it. */
  @Input() enableSupportAndResistance = false;
  /** "D", or a label of `tradingViewResolutions`. */
  @Input() resolution = 'D';
  @Input() populateStudies: readonly ChartStudy[] | undefined;
  /** The only exchanges whose symbols can be compared; all of the customer's without it. */
  @Input() customExchangeList: readonly string[] = [];
  @Input() tsLineArray: readonly StrategyLine[] = [];
  @Input() tsMarkerArray: readonly StrategyMark[] = [];

  private readonly arrangement = inject(ChartArrangement);
  private readonly bandStore = inject(SupportAndResistanceDataStore);
  private readonly clock = inject(CLOCK);
  private readonly document = inject(DOCUMENT);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly savedCharts = inject(SavedCharts);
  private readonly priceChart = viewChild(PriceChartComponent);
  private readonly sheet = viewChild<ElementRef<HTMLElement>>('sheet');
  /**
   * One signal for both the symbol and the reason why there is none, so the two can't contradict
   * each other. It may differ from the widget's own symbol when a replacement is shown.
   */
  private readonly charted = signal<SymbolPair | 'awaited' | 'unsupported'>('awaited');
  /**
   * Holds back the saving until `onLayoutUpdate` has run; the defaults would otherwise be written
   * over the stored arrangement before it has been read.
   */
  private readonly isRestored = signal(false);
  private hiddenSince: number | undefined;
  /** Of one place, as each area of each workspace has its own chart. */
  private stateKey = '';

  protected readonly chartPanels = chartPanels;
  protected readonly panel = signal<ChartPanel | undefined>(undefined);
  protected readonly overlayButtonClicked = signal(false);
  /**
   * Follows what is charted, not what was chosen: with a share in place of a bond, the stock and
   * its name are those of the share.
   */
  protected readonly stock = followSymbol({ symbol: () => pairIn(this.charted()) });
  protected readonly isUnsupported = computed(() => this.charted() === 'unsupported');
  /**
   * Empty both while no stock is there and when its description is a mere placeholder for an unset
   * value.
   */
  protected readonly name = computed(() => {
    const { shortDesc = '' } = this.stock()?.live() ?? {};
    return isKnownText(shortDesc) ? shortDesc : '';
  });
  /**
   * What to ask the store for; undefined while the button is off or no symbol is charted. The
   * frequency is part of it, so another candle size asks for other bands.
   */
  private readonly wantedBands = computed(() => {
    const exgSym = pairIn(this.charted());
    const { frequency } = this.arrangement.resolution();
    return exgSym && this.overlayButtonClicked() ? { exgSym, option: undefined, frequency } : undefined;
  });
  /**
   * Stays empty until the store reports the wanted set as there, so bands of a former symbol or
   * frequency don't linger over the new candles.
   */
  protected readonly bands = computed((): readonly Band[] => {
    const wanted = this.wantedBands();
    const isThere = wanted && this.bandStore.sets.stateOf(wanted) === 'there';
    return isThere ? this.drawnBands(this.bandStore.sets.find(wanted)?.dataArray ?? []) : [];
  });

  constructor() {
    super();
    // The request stands in an effect because a computed value such as `bands` should only read.
    effect(() => {
      const wanted = this.wantedBands();
      if (wanted) this.bandStore.sets.get(wanted);
    });
    effect(() => {
      const values = this.arrangement.data;
      if (this.isRestored()) this.saveState({ component: this.stateKey, values });
    });
    afterRenderEffect(() => {
      if (this.panel()) this.sheet()?.nativeElement.focus(); // else the keys pass all drawing tools on the way
    });
    afterRenderEffect(() => {
      const { arrangement, savedCharts } = this;
      // The lists are called only to make this effect depend on them; their values aren't needed.
      // When a study is removed, it thus runs again after the row has left the page.
      for (const list of [arrangement.studies, arrangement.comparisons, savedCharts.charts, savedCharts.studySets])
        list();
      // The control that was pressed may be gone with its row, and Escape wouldn't close the panel.
      if (this.document.activeElement === this.document.body) this.sheet()?.nativeElement.focus();
    });
  }

  /** The chart of its own page or area, not one that another page arranges. */
  protected get isOwnChart(): boolean {
    return this.chartID === ChartContainerId.AdvancedChart;
  }

  protected panels(): readonly ChartPanel[] {
    return this.isOwnChart ? allPanels : panelsOfHosts;
  }

  /**
   * Only inputs that have changed have an entry here, so a new resolution leaves the studies and
   * the button for the bands as the customer has set them.
   */
  protected override onChanges({ enableSupportAndResistance, resolution, populateStudies }: SimpleChanges): void {
    if (enableSupportAndResistance) this.overlayButtonClicked.set(this.enableSupportAndResistance);
    // A label that the table doesn't hold falls back to days instead of leaving the chart with a
    // size it can't look up.
    if (resolution) this.arrangement.size.set(this.resolution in tradingViewResolutions ? this.resolution : DAYS);
    if (populateStudies && this.populateStudies) {
      // Replaces the whole set of studies. One that `toStudy` can't translate becomes an empty
      // list, which `flatMap` drops.
      this.arrangement.studies.set(this.populateStudies.flatMap(study => toStudy(study) ?? []));
    }
  }

  protected override onInit(): void {
    if (!this.isOwnChart) return;
    // The key has to stand before the state is loaded, as saving uses it too. Workspace "w2" and
    // id "u7" give "AdvanceChart|w2|u7"; without a workspace the part is left out, which gives
    // "AdvanceChart|u7".
    this.stateKey = ['AdvanceChart', this.ownWorkspace, this.uniqueId].filter(Boolean).join('|');
    void this.savedCharts.load();
    if (!this.symbolOwner.popupData) void this.loadState(this.stateKey);
  }

  /** The chart stands as it was left. */
  protected override onLayoutUpdate(state?: unknown): void {
    // Without a stored state the present arrangement stays, yet the chart counts as restored, so
    // that later changes are saved from then on.
    if (state) this.arrangement.data = readArrangement(state);
    this.isRestored.set(true);
  }

  /** Only today's candle has gone on meanwhile. */
  protected override onViewAppear(): void {
    // Before the chart has been hidden for the first time, Infinity makes the difference negative
    // and nothing is reloaded. Hidden at 1,000 and shown at 91,000 it is 90,000 ms, more than a
    // minute, so the candles are fetched anew.
    const hiddenMs = this.clock.now() - (this.hiddenSince ?? Infinity);
    if (hiddenMs > TimeIntervals.OneMinute) this.priceChart()?.reload();
  }

  protected override onViewDisappear(): void {
    this.hiddenSince = this.clock.now();
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    // Takes the former symbol away at once; its candles and bands would otherwise stand under the
    // new choice until the reference data arrive.
    this.charted.set('awaited');
    this.untilNextSymbol(
      this.referenceDataService.whenLoaded(current, stock => {
        this.charted.set(chartedClasses.has(stock.assetClass) ? current : this.replacement());
      }),
    );
  }

  /**
   * A key that can't be read gives no codes and changes nothing. `charted` isn't set here: the
   * choice goes to the owner of the symbol, and the chart follows in `onSymbolChange`.
   */
  protected showSymbol(key: SymbolKey): void {
    const [exchangeCode, symbolCode] = readSymbolKey(key) ?? [];
    if (exchangeCode && symbolCode) chooseSymbol(this.symbolOwner, { exchangeCode, symbolCode });
  }

  /** Escape gives up a drawing, else it closes the panel. The focus goes back to the button that has opened that. */
  protected leave(event: Event): void {
    if ((event.target as Element).matches('[role=combobox][aria-expanded=true]')) return; // its list closes first
    // One press does one thing. With a drawing begun and a panel open, the first Escape ends the
    // drawing and the second closes the panel; with neither, the event travels on to whatever
    // surrounds the chart.
    const hasGivenUp = this.priceChart()?.giveUpDrawing();
    if (!hasGivenUp && !this.panel()) return;
    event.stopPropagation(); // a window around the chart stays open
    if (hasGivenUp) return;
    const frame = event.currentTarget as HTMLElement;
    // The button is recognised by being expanded, which it is only as long as the panel is open,
    // so it is looked up before the panel is cleared.
    frame.querySelector<HTMLElement>('app-chart-commands [aria-expanded=true]')?.focus();
    this.panel.set(undefined);
  }

  /** None for the first one: it keeps what was drawn when all workspaces still shared their charts. */
  private get ownWorkspace(): string | undefined {
    const id = this.outletId ? this.widgetLibraryService.getActiveWorkspaceConfig?.id : undefined;
    return id === (WidgetTypes.WorkspaceDefault as string) ? undefined : id;
  }

  /** In place of a symbol that has no chart, such as a bond. */
  private replacement(): SymbolPair | 'unsupported' {
    const { preferredSymbol } = this.userState;
    if (!preferredSymbol) return 'unsupported';
    // A side effect besides the answer: call this only for a symbol without a chart, or the
    // default symbol changes for no reason.
    if (!this.enableFaceLift) this.userState.defaultSymbol = preferredSymbol;
    return [preferredSymbol.exchangeCode, preferredSymbol.symbolCode];
  }

  private drawnBands(bands: readonly PriceBand[]): readonly Band[] {
    const { RESISTANCE_BAND, SUPPORT_BAND } = this.texts;
    // Whatever isn't resistance is written and coloured as support. The line stands at
    // `levelValue`, while `min` and `max` appear only in its text.
    return bands.map(({ type, min, max, levelValue }) => {
      const isResistance = type === PriceBandType.Resistance;
      const [from, to] = [min, max].map(price => formatNumber(price, BAND_DECIMALS));
      return {
        level: levelValue,
        text: `${isResistance ? RESISTANCE_BAND : SUPPORT_BAND}: ${from} ~ ${to}`,
        colour: isResistance ? 'ch-resistance' : 'ch-support',
      };
    });
  }
}

/**
 * The states of `charted` are strings and a pair is an array, so the type alone tells them apart.
 */
function pairIn(charted: SymbolPair | string): SymbolPair | undefined {
  return typeof charted === 'string' ? undefined : charted;
}
