/*
 * Compares products, the customer's holdings and an index in several charts. The records of the
 * overview and the points of the chart store are joined into entries, from which the bars, the
 * lines and the risk map are computed. A symbol that was searched for is kept in wanted and
 * requested; it counts as missing until a record with its key arrives. Choosing another index only
 * writes preferences, which followOverview watches and answers with a new request.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { AssetCategory } from '@protocol/codes/instruments';
import { StoreComparisonRecord } from '@protocol/price/store-records';
import { SymbolKey, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreChartDataStore } from '@app/stores/store-lists/store-chart-data-store';
import { StoreMasterDataStore } from '@app/stores/store-lists/store-master-data-store';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { regionAbove, riskMap } from '@app/widget-framework/charts/risk-map';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { SectionLinkComponent } from '@app/widget-framework/small-screens/section-link.component';
import { ComparedEntry, NamedEntry, OwnHoldings, comparedEntries, keyOf, levelsOf } from './compared-entries';
import { performanceForm, performanceLines, returnBars } from './comparison-charts';
import { followOverview } from './follow-overview';
import { StoreOverviewTopPicksComponent } from './store-overview-top-picks.component';

const { Stock, PreferredStock, TradedProducts, Funds, FixedIncome, Index } = InstrumentTypeKey;

/** Products of the store beside what the customer holds himself, an index, and whatever he adds. */
@Component({
  selector: 'app-store-overview-comparison',
  imports: [
    AnalysisCardComponent,
    ChartComponent,
    ChoiceFieldComponent,
    DataStateComponent,
    DayLinesComponent,
    SectionLinkComponent,
    StoreOverviewTopPicksComponent,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './store-overview-comparison.component.html',
  styleUrl: './store-overview-comparison.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class StoreOverviewComparisonComponent extends BaseWidgetComponent {
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly storeChartDataStore = inject(StoreChartDataStore);
  private readonly storeMasterDataStore = inject(StoreMasterDataStore);
  protected readonly overview = followOverview();

  protected readonly StoreList = WidgetTypes.StoreList;
  /** Indices only where one search serves both. */
  protected readonly searchedTypes = [
    ...[Stock, PreferredStock, TradedProducts, Funds, FixedIncome],
    ...(this.isMobileDevice ? [Index] : []),
  ];
  protected readonly selectedRadioButton = signal<OwnHoldings>('ALL_HOLDINGS');
  /**
   * Keys that were added, the latest last and none twice. A key stays here after its figures have
   * arrived; missing filters it out then.
   */
  private readonly wanted = signal<readonly SymbolKey[]>([]);

  private readonly records = computed(() => this.overview.data().comparison ?? []);
  protected readonly radioButtons = computed(() => {
    const choices = [
      { value: 'ALL_HOLDINGS' as const, viewValue: this.texts.ALL_YOUR_HOLDINGS },
      { value: 'EQUITY_ONLY' as const, viewValue: this.texts.EQUITY_ONLY },
    ];
    // A choice needs both kinds of holdings among the records. With only one of them the list is
    // empty, since there is nothing to choose.
    const offered = choices.filter(({ value }) => this.records().some(({ dispCode }) => dispCode === value));
    return offered.length > 1 ? offered : [];
  });
  /**
   * A single record is enough for 'there', even while a new request is running or after it has
   * failed. The state of the request counts only without records.
   */
  protected readonly state = computed((): DataState => (this.records().length ? 'there' : this.overview.state()));
  /**
   * Figures and chart points come from two stores, and comparedEntries brings them together. After
   * that, named adds the translated texts and the symbol to open.
   */
  protected readonly entries = computed((): readonly NamedEntry[] => {
    const { overviewPerfChartData: overview, overviewPerfChartDataSymbol: added } = this.storeChartDataStore;
    const entries = comparedEntries(this.records(), { overview, added }, this.selectedRadioButton());
    return entries.map(entry => this.named(entry));
  });
  /** What was added and has no figures: yet, or at all. */
  protected readonly missing = computed(() => {
    // A key leaves this list by itself once a record with the same key is there. Until then it
    // shows the state of its own request, which the store keeps under that key and apart from the
    // state of the overview.
    const known = new Set(this.records().map(keyOf));
    return this.wanted()
      .filter(key => !known.has(key))
      .map(key => ({ key, state: this.storeMasterDataStore.parts.stateOf(key), text: this.withoutFigures(key) }));
  });

  protected readonly riskAndReturn = computed(() => {
    const { RISK_PERCENTAGE: risk, RETURN_PERCENTAGE } = this.texts;
    const rows = this.entries().map(entry => ({ ...entry, isPortfolio: entry.kind === 'holdings' }));
    const returns = rows.map(row => row.return);
    // The first argument is undefined when no entry stands for the holdings. The returns are those
    // of all rows, the holdings included.
    const region = regionAbove(
      rows.find(({ isPortfolio }) => isPortfolio),
      returns,
    );
    return riskMap(rows, region, { risk, return: RETURN_PERCENTAGE });
  });
  protected readonly returns = computed(() => returnBars(this.entries()));
  protected readonly performance = computed(() => performanceLines(this.entries()));
  /**
   * Held as a field because a template reaches only members of its class.
   */
  protected readonly performanceForm = performanceForm;

  /** On phones: with what is compared. */
  protected readonly defaultBenchmark = computed(() => {
    // Stays undefined on a phone too as long as no index is among the entries.
    const index = this.entries().find(({ kind }) => kind === 'index');
    return this.isMobileDevice ? index?.name : undefined;
  });

  protected override onDestroy(): void {
    // The added symbols are kept in the store and not only in this widget, so they have to be
    // dropped there as well.
    this.storeMasterDataStore.forgetAdded();
  }

  /** The search page of a phone has found a symbol: an index becomes the one with which everything is compared. */
  handleSymbolNotification(symbol: SymbolReference & { readonly tcl1?: number }): void {
    // A symbol without tcl1 gives NaN, which equals nothing, and so it is added like a product.
    if (Number(symbol.tcl1) === Number(AssetCategory.Index)) this.compareWith(symbol);
    else this.onSymbolSearchSuccess(symbol);
  }

  /** The field above the charts has found a symbol. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    // Only symbols with a record count as compared already. One that is still missing can be
    // searched for again, and add then repeats its request.
    const key = symbolKey(exchangeCode, symbolCode);
    if (this.records().some(record => keyOf(record) === key))
      this.showSnackBar(this.texts.ALREADY_COMPARED, 'snack-info');
    else this.add(key);
  }

  protected add(key: SymbolKey): void {
    // The key is taken out before it is appended, so it can't occur twice: adding A to [A, B]
    // gives [B, A].
    this.wanted.update(keys => [...keys.filter(other => other !== key), key]);
    this.storeMasterDataStore.requestOverviewData(StoreOverviewDataKind.SymbolData, key);
  }

  private compareWith({ exchangeCode, symbolCode }: SymbolReference): void {
    // Exchange and symbol name the index together, so both are set before they are saved. No
    // request is needed here, because followOverview reacts to the two preferences.
    this.preferencesService.setStringPref(Preferences.PortfolioPerformanceBenchmarkExchange, exchangeCode);
    this.preferencesService.setStringPref(Preferences.PortfolioPerformanceBenchmarkSymbol, symbolCode);
    this.preferencesService.savePreferences(true);
  }

  private named(entry: ComparedEntry): NamedEntry {
    // The dispCode stands in for the description only when that is undefined; an empty description
    // stays empty.
    const { dispCode, description = dispCode, exchangeCode, symbolCode } = entry.record;
    const { HOLDINGS, INDEX, TOP_PICS_HOLDINGS_TOOLTIP } = this.texts;
    // Holdings are done here: they get a fixed name and no symbol, whatever codes the record has.
    if (entry.kind === 'holdings') return { ...entry, name: HOLDINGS, note: TOP_PICS_HOLDINGS_TOOLTIP, kindText: '' };
    const kindText = entry.kind === 'index' ? INDEX : this.kindText(entry.record);
    const names = { ...entry, name: description, note: description, kindText };
    // An entry without both codes gets no symbol, and the table then shows its name as plain text
    // instead of a button.
    if (!exchangeCode || !symbolCode) return names;
    const levels = levelsOf(entry.record, this.priceHelperService.isUnifiedFIExchange(exchangeCode));
    return { ...names, symbol: { exchangeCode, symbolCode, ...levels } };
  }

  private kindText({ tcl2 = 0, tcl3 = 0 }: Partial<StoreComparisonRecord>): string {
    // The third level is preferred to the second. Only null or undefined leads on to the next
    // choice, and a code that is absent is looked up as 0.
    const { priceMasterDataStore: masterData } = this;
    return masterData.getLevel3Desc(tcl3) ?? masterData.getLevel2Desc(tcl2) ?? '';
  }

  private withoutFigures(key: SymbolKey): string {
    // If the key can't be split into its parts, the whole key takes the place of the symbol with
    // an empty exchange, so the message still names what was added.
    const name = this.priceHelperService.getDisplaySymbolExchangeCode(...(readSymbolKey(key) ?? ['', key]));
    return this.texts.NOTHING_TO_COMPARE.replace('|SYMBOL|', name);
  }
}
