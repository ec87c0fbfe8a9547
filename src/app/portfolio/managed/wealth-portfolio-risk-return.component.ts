/*
 * Sets the return of each managed product against its risk, in a chart, a grid of returns and a
 * grid of Sharpe ratios, for all holdings or for equities alone. One request goes out when the
 * widget comes into view, and the records are read from the wealth store. Both parts have their
 * records there, so choosing the other one only switches lists and sends nothing. The return rows
 * set names and colours, which the chart uses and the Sharpe rows match by key. A click on a row
 * leads to its menu or to a profile.
 */
import { IRowNode } from 'ag-grid-community';
import { Component, computed, inject, signal, untracked } from '@angular/core';
import { symbolKey } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { formatPriceValue, readNumber } from '@app/core/formatting/number-text';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { SharpeRatioRecord } from '@app/stores/trading/wealth/wealth-fields';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';
import { money, percent } from '@app/widget-framework/grid/columns';
import { Cell, signColours } from '@app/widget-framework/texts/cell-texts';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { seriesColour } from '@app/widget-framework/charts/series-colour';
import { NamedRow, riskMap } from '@app/widget-framework/charts/risk-map';
import { holdingRowMenu } from '../holdings/holding-row-menu';
import { shownAmounts } from '../shares/shown-amounts';
import {
  Measured,
  PORTFOLIO,
  PortfolioPart,
  RiskAndReturn,
  betterReturns,
  riskAndReturn,
  sharpeRatios,
} from './risk-and-return';

interface SavedChoice {
  /**
   * Saved choices are read back under this name, so another name would leave the earlier ones
   * unread.
   */
  readonly cachedRadioOption: PortfolioPart;
}

interface Named {
  readonly name: string;
  /** By which a row is found in the chart. */
  readonly colour: string;
}
type ReturnRow = NamedRow & RiskAndReturn & Named;
type SharpeRow = Measured<SharpeRatioRecord> & Named & { readonly sharp: number };

const USUAL_DECIMALS = 2;

/** What the products of the portfolio have returned for their risk, beside the portfolio itself. */
@Component({
  selector: 'app-wealth-portfolio-risk-return',
  imports: [AnalysisCardComponent, ChartComponent, ChoiceFieldComponent, GridComponent],
  templateUrl: './wealth-portfolio-risk-return.component.html',
  styleUrl: './wealth-portfolio-risk-return.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class WealthPortfolioRiskReturnComponent extends BaseWidgetComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly wealth = inject(WealthPortfolioDataStore);
  private readonly amounts = shownAmounts();
  private readonly header = portfolioHeader();
  private readonly inquiry = new LatestInquiry();

  protected readonly selectedRadioButton = signal<PortfolioPart>('ALL');
  protected readonly radioButtons = [
    { value: 'ALL' as const, viewValue: this.texts.ALL_HOLDINGS },
    { value: 'EQT' as const, viewValue: this.texts.EQUITY_ONLY },
  ];

  private readonly riskReturnRecords = computed(() =>
    this.selectedRadioButton() === 'ALL' ? this.wealth.allRiskReturnData : this.wealth.equityRiskReturnData,
  );
  /** In the language of the page. Prices, which change all the time, are no reason to draw anything anew. */
  private readonly names = computed(
    () => {
      const { allRiskReturnData, equityRiskReturnData } = this.wealth;
      // Products of both parts are named together, so the names do not depend on the chosen part.
      // One that occurs in both is listed twice here, but the map keeps a single entry for its
      // key.
      const products = [...allRiskReturnData, ...equityRiskReturnData].filter(isProduct);
      const named = products.map(({ exchangeCode, symbolCode }) => {
        const { shortDesc } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live();
        return [symbolKey(exchangeCode, symbolCode), shortDesc] as const;
      });
      // Unknown names are left out of the map, which lets nameOf fall back on the record.
      return new Map(named.filter(([, name]) => isKnownText(name)));
    },
    { equal: (one, other) => JSON.stringify([...one]) === JSON.stringify([...other]) },
  );
  /**
   * Colours go by the place in the list after the other part's row is gone, so the same product
   * may have another colour in the other part.
   */
  protected readonly betterReturnData = computed((): readonly ReturnRow[] =>
    riskAndReturn(this.riskReturnRecords(), this.selectedRadioButton()).map((row, index) => ({
      ...row,
      name: this.nameOf(row),
      colour: seriesColour(index),
    })),
  );
  protected readonly betterSharpRatioData = computed((): readonly SharpeRow[] => {
    const isAll = this.selectedRadioButton() === 'ALL';
    const records = isAll ? this.wealth.allSharpRatioData : this.wealth.equitySharpRatioData;
    // Matched by key and not by place, as the Sharpe records are a list of their own and need not
    // have the same order.
    const colours = new Map(this.betterReturnData().map(({ key, colour }) => [key, colour]));
    return sharpeRatios(records, this.selectedRadioButton()).map(row => ({
      ...row,
      name: this.nameOf(row),
      colour: colours.get(row.key) ?? '',
      sharp: row.record.sharpRatio,
    }));
  });
  /**
   * An answer that brings only the portfolio itself, without a product to compare, counts as
   * 'none'. The list for all holdings decides this, whichever part is chosen.
   */
  protected readonly state = computed((): DataState => {
    const state = this.inquiry.state();
    const hasProducts = this.wealth.allRiskReturnData.some(isProduct);
    return shownState(state) === 'there' && !hasProducts ? 'none' : state;
  });

  protected readonly chart = computed(() => {
    const { RISK_PERCENTAGE: risk, RETURN_PERCENTAGE } = this.texts;
    // Needs the records as they came: the rows have already lost the one of the other part, which
    // still counts for the height of the region.
    const better = betterReturns(this.riskReturnRecords(), this.selectedRadioButton());
    return riskMap(this.betterReturnData(), better, { risk, return: RETURN_PERCENTAGE });
  });
  protected readonly returnColumns: readonly GridColumn<ReturnRow>[] = [
    this.nameColumn(),
    percent('return', 'RETURN_PERCENTAGE', { width: 66 }),
    percent('risk', 'RISK_PERCENTAGE', { width: 62 }),
  ];
  /**
   * Computed, unlike the return columns, because the decimals can change with the header and the
   * amounts shown.
   */
  protected readonly sharpeColumns = computed((): readonly GridColumn<SharpeRow>[] => {
    const decimals = this.header() ? this.amounts.decimals() : USUAL_DECIMALS;
    const shown = ({ value }: Cell) => formatPriceValue(value as number, decimals);
    // Colours go by the written text and not by the raw value: a ratio of 0.004 written as 0.00
    // reads back as zero and is marked as such, not as a gain.
    const cellClassRules = { ...signColours(shown), 'blue-text': (cell: Cell) => readNumber(shown(cell)) === 0 };
    return [this.nameColumn(), money('sharp', 'SHARPE_RATIO', { width: 80, decimals, cellClassRules })];
  });
  /**
   * These rows are measurements and not holdings, so the menu gets a function that looks up the
   * holding behind a row.
   */
  private readonly rowMenu = holdingRowMenu<Measured>(row => this.holdingOf(row));
  protected readonly returnOptions: OwnerOptions<ReturnRow> = { context: { componentParent: this.rowMenu } };
  protected readonly sharpeOptions: OwnerOptions<SharpeRow> = { context: { componentParent: this.rowMenu } };
  protected readonly rowKey = ({ key }: Measured): string => key;

  constructor() {
    super();
    whileInView(() => {
      // Untracked, so that signals read while loading, such as the state of the inquiry itself,
      // cannot send the request again.
      untracked(() => {
        this.load();
      });
    });
  }

  protected override onInit(): void {
    void this.loadState<SavedChoice>(CacheKeys.wealthPortfolioRiskReturnComponent);
  }

  protected override onLayoutUpdate(saved?: SavedChoice): void {
    // Only 'EQT' needs to be set, as the signal starts with 'ALL'; a missing or unknown value
    // changes nothing.
    if (saved?.cachedRadioOption === 'EQT') this.selectedRadioButton.set('EQT');
  }

  protected load(): void {
    // Not awaited, because the outcome is read from the state of the inquiry.
    void this.inquiry.ask(TradeRequests.WealthGrowthChartData);
  }

  protected onRadioButtonClicked(part: PortfolioPart): void {
    // Chart and both grids follow from this signal alone; what comes after it is for the next
    // visit.
    this.selectedRadioButton.set(part);
    const values: SavedChoice = { cachedRadioOption: part };
    this.saveState({ component: CacheKeys.wealthPortfolioRiskReturnComponent, values });
  }

  /** Fingers get the menu of the row. */
  protected onRowClicked(event: { readonly node: Pick<IRowNode<Measured>, 'data'> }): void {
    this.rowMenu.onRowClicked(event);
    const { data } = event.node;
    // Phones and tablets stop at the menu, since one tap should not open a profile as well. A row
    // node without data opens nothing.
    if (data && !this.isMobileDevice && !this.isTabletDevice) this.openProfile(data);
  }

  private openProfile({ record, isPortfolio }: Measured): void {
    const stock = this.exchangeDataStore.getOrAddStock([record.exchangeCode, record.symbolCode]);
    // The order is the preference: the store profile is taken if it can be opened, otherwise the
    // stock profile.
    const profiles = [WidgetTypes.StoreProfile, WidgetTypes.StockProfile] as const;
    const view = profiles.find(profile => this.symbolPopups.canOpen(profile, stock));
    // The portfolio is no instrument and has no profile. A product for which neither view can be
    // opened leaves the click without effect.
    if (!isPortfolio && view) this.symbolPopups.openView(view, stock);
  }

  private nameColumn<Row extends Named>(): GridColumn<Row> {
    return {
      colId: 'name',
      lanKey: 'INSTRUMENT',
      // The grid may ask before a node has its row, hence the optional access here and below.
      valueGetter: ({ data }) => data?.name,
      tooltipValueGetter: ({ data }) => data?.name,
      cellClass: 'strong has-two-lines',
      // The logical side puts the colour where the line begins, so on the right in right-to-left
      // languages.
      cellStyle: ({ data }) => ({ borderInlineStart: `3px solid ${data?.colour ?? 'transparent'}` }),
      width: 80,
    };
  }

  private nameOf({ key, record, isPortfolio }: Measured): string {
    const { YOUR_ALL_PORTFOLIO, YOUR_EQUITY_PORTFOLIOS } = this.texts;
    if (isPortfolio) return this.selectedRadioButton() === 'ALL' ? YOUR_ALL_PORTFOLIO : YOUR_EQUITY_PORTFOLIOS;
    // First the name in the language of the page, then the description in the record, then the
    // bare symbol code. As this is called inside computed rows, a name that arrives later replaces
    // the fallback.
    return this.names().get(key) ?? record.description ?? record.symbolCode;
  }

  /** The back end measures what is held in whichever account; the menu is first that of the account on the page. */
  private holdingOf({ record, isPortfolio }: Measured): HoldingRow | undefined {
    // The portfolio as a whole is not a position, so its row has no holding for the menu.
    if (isPortfolio) return undefined;
    const find = (account: string) => {
      const { holdingList } = this.portfolioDataStore.getCashAccountHoldings(account, this.amounts.currency());
      // A master row of a covered call is passed over even if exchange and symbol agree.
      return holdingList?.find(
        ({ exchange, symbol, isCoveredCallMaster }) =>
          exchange === record.exchangeCode && symbol === record.symbolCode && !isCoveredCallMaster,
      );
    };
    // If the header shows account A and a fund is held only in B, the first search finds nothing
    // and the second, over all accounts, finds it. Without an account in the header the first
    // already covers all.
    return find(this.header()?.cashAccount ?? AllOption.All) ?? find(AllOption.All);
  }
}

/**
 * Needs the exchange code alone, so records of risk and of Sharpe ratios both fit.
 */
function isProduct({ exchangeCode }: Pick<SharpeRatioRecord, 'exchangeCode'>): boolean {
  return exchangeCode !== PORTFOLIO;
}
