/*
 * Shows closed positions as grid rows for the terms of a search. The terms come from the filter,
 * the symbol field and the first portfolio, and meet in the signal `search`. From there
 * loadPositions builds the request, puts the records that fit into `records`, and the computed
 * rows and columns follow by themselves. The fields are set up from top to bottom, so the clock,
 * the kept terms and the first portfolio have to stand above `search`, which reads them at once.
 */
import { Component, computed, inject, signal, untracked, viewChild } from '@angular/core';
import { ClosedPositionRecord } from '@protocol/trade/history-records';
import { isClosedPositionRecord, recordsOf } from '@protocol/trade/record-guards';
import { TimeIntervals } from '@app/config/time-intervals';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { closedPositionsRequest } from '@app/stores/trading/advanced-portfolio/closed-positions-request';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { wireDay } from '@app/widget-framework/shared-controls/day-span';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';
import { tradedRows } from '@app/widget-framework/widget/traded-rows';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { KeptTerms } from '../filter/kept-terms';
import { firstPortfolio, offeredPortfolios } from '../filter/offered-portfolios';
import { SearchedSymbol } from '../filter/searched-symbol';
import { SymbolFieldComponent } from '../filter/symbol-field.component';
import { ClosedPositionFilterComponent } from './closed-position-filter.component';
import { ClosedPositionRow, closedPositionColumns } from './closed-position-columns';
import { ClosedPositionSearch, firstClosedPositionSearch } from './closed-position-search';

/** What the customer has sold or bought back, with the result of each. */
@Component({
  selector: 'app-closed-positions',
  imports: [ClosedPositionFilterComponent, GridComponent, SymbolFieldComponent, WIDGET_FRAME],
  templateUrl: './closed-positions.component.html',
})
export class ClosedPositionsComponent extends BaseWidgetComponent {
  private readonly clock = inject(PageClock);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly inquiry = new LatestInquiry();

  private readonly header = portfolioHeader();
  protected readonly portfolios = offeredPortfolios();
  /**
   * The callback reads `search`, which is set up further down, so it must not run before the
   * constructor has got past that field. A portfolio that arrives replaces the one in the current
   * terms and leaves the others as they are.
   */
  private readonly firstPortfolio = firstPortfolio(selectedPortfolio => {
    this.getClosedTradersList({ ...this.search(), selectedPortfolio });
  });

  private readonly filter = viewChild.required(ClosedPositionFilterComponent);
  private readonly keptTerms = new KeptTerms<ClosedPositionSearch>('closedPositionParams');
  /**
   * Terms that were kept win over the defaults, and firstSearch runs here just when there are
   * none.
   */
  protected readonly search = signal(this.keptTerms.take() ?? this.firstSearch());
  protected readonly searchedSymbol = new SearchedSymbol(this.search());
  protected readonly records = signal<readonly ClosedPositionRecord[]>([]);
  private readonly rows = tradedRows(this.records);
  /**
   * The name from the quotes is laid over the row last, so it replaces a description that the row
   * already had, even when `longDesc` is still undefined.
   */
  readonly closedTradersList = computed((): readonly ClosedPositionRow[] =>
    this.rows().map(row => {
      const { longDesc } = this.exchangeDataStore.getOrAddStock([row.exchangeCode, row.symbolCode]);
      return { ...row, description: longDesc };
    }),
  );
  readonly closedTradersListCols = computed(() => {
    const { decimalPlaces = PortfolioDecimalOption.Currency } = this.header() ?? {};
    // Decimals are passed on just when the portfolio has fewer than the currency option. Without a
    // header, or with as many or more, undefined leaves the choice to closedPositionColumns.
    const decimals = decimalPlaces < PortfolioDecimalOption.Currency ? decimalPlaces : undefined;
    return closedPositionColumns(decimals, this.isMobileDevice);
  });
  protected readonly gridOptions: OwnerOptions<ClosedPositionRow> = { context: { componentParent: this } };

  constructor() {
    super();
    // Calls inject, so it has to stay within the constructor.
    this.followSales();
  }

  /** A phone has come back from its search page, and its fields are folded away. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.searchedSymbol.choose(symbol);
    // The old terms are enough here, since getClosedTradersList lays those of the chosen symbol
    // over them.
    if (this.isMobileDevice) this.getClosedTradersList(this.search());
  }

  protected override onInit(): void {
    this.listenForAppSearch();
    this.getClosedTradersList(this.search());
  }

  getClosedTradersList(search: ClosedPositionSearch): void {
    // The symbol's terms come last: what the symbol field holds wins over the symbol in the terms
    // handed in.
    this.search.set({ ...search, ...this.searchedSymbol.terms() });
    void this.getClosedTraders();
  }

  async getClosedTraders(): Promise<void> {
    // Emptied first, so that rows of the former search don't stand under the new terms while the
    // answer is awaited. Whoever wants the old rows to stay meanwhile calls loadPositions
    // directly, as followSales does.
    this.records.set([]);
    await this.loadPositions();
  }

  /** On a phone the search follows with its own button. */
  protected resetFilterValues(): void {
    // The symbol has to go before the search starts, or getClosedTradersList would merge it into
    // the fresh terms again.
    this.searchedSymbol.choose(undefined);
    this.search.set(this.firstSearch());
    if (!this.isMobileDevice) this.getClosedTradersList(this.search());
  }

  protected keepTerms(): void {
    // Takes what the filter holds now and not `search`, so choices that haven't been searched for
    // are kept too. The filter is a required view child and can't be read before the view exists.
    this.keptTerms.keep({ ...this.filter().chosen(), ...this.searchedSymbol.terms() });
  }

  private async loadPositions(): Promise<void> {
    // The exchange is taken out here because it is applied to the answer further down, not sent.
    const { fromDate, toDate, selectedExchangeCode, ...search } = this.search();
    const answer = await this.inquiry.ask(closedPositionsRequest(this.userState.customisation), {
      userId: this.tradeUserDataStore.userEntity.userId,
      portfolioID: search.selectedPortfolio,
      fromDate: wireDay(fromDate),
      toDate: wireDay(toDate),
      symbolCode: search.selectedSymbolCode,
      profitLossFilter: search.selectedPLType,
      orderOrExecution: search.selectedOEType,
    });
    // Without an answer the records stay as they are: empty after a new search, the former rows
    // after a refresh.
    if (!answer) return;
    const records = recordsOf(answer['closedPositionList'], isClosedPositionRecord);
    // The request has no field for the exchange, and the same code may be traded on two.
    this.records.set(records.filter(({ exchange }) => !selectedExchangeCode || exchange === selectedExchangeCode));
  }

  /** Another sale closes a position too. A trade changes holdings and cash one after the other. */
  private followSales(): void {
    const { owned } = inject(PortfolioReports);
    // Read untracked, as the starting point that later values are compared with by identity.
    let known = untracked(owned);
    whileInView(release => {
      if (owned() === known) return;
      const timer = setTimeout(() => {
        // Noted when the timer fires and not before. A change that cancels the timer thus still
        // differs from `known`, and the next run starts a new one. With a delay of 300 ms, two
        // changes 100 ms apart lead to one request.
        known = untracked(owned);
        void this.loadPositions();
      }, TimeIntervals.ThreeHundredMSeconds);
      release(() => {
        clearTimeout(timer);
      });
    });
  }

  /**
   * The day is read at each call, so a reset after midnight starts from the new day.
   */
  private firstSearch(): ClosedPositionSearch {
    return { ...firstClosedPositionSearch(this.clock.today()), selectedPortfolio: this.firstPortfolio() };
  }
}
