import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { ClosedPositionRecord } from '@protocol/trade/history-records';
import { isClosedPositionRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { writeDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { WIRE_DATE } from '../filter/day-span';
import { firstPortfolio, offeredPortfolios, portfolioHeader } from '../filter/portfolio-header';
import { SearchedSymbol } from '../filter/searched-symbol';
import { SymbolFieldComponent } from '../filter/symbol-field.component';
import { tradedRows } from '../history/traded-rows';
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
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly inquiry = new LatestInquiry();
  protected readonly searchedSymbol = new SearchedSymbol();

  private readonly header = portfolioHeader();
  protected readonly portfolios = offeredPortfolios();
  private readonly firstPortfolio = firstPortfolio();

  protected readonly search = signal(firstClosedPositionSearch(this.clock.now()));
  protected readonly records = signal<readonly ClosedPositionRecord[]>([]);
  private readonly rows = tradedRows(this.records);
  readonly closedTradersList = computed((): readonly ClosedPositionRow[] =>
    this.rows().map(row => {
      const { longDesc } = this.exchangeDataStore.getOrAddStock([row.exchangeCode, row.symbolCode]);
      return { ...row, description: longDesc };
    }),
  );
  readonly closedTradersListCols = computed(() => {
    const { decimalPlaces = PortfolioDecimalOption.Currency } = this.header() ?? {};
    return closedPositionColumns(decimalPlaces < PortfolioDecimalOption.Currency ? decimalPlaces : undefined);
  });
  protected readonly gridOptions: OwnerOptions<ClosedPositionRow> = { context: { componentParent: this } };

  constructor() {
    super();
    // At first, and whenever the page around chooses another cash account.
    effect(() => {
      this.firstPortfolio();
      untracked(() => this.resetFilterValues());
    });
  }

  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.searchedSymbol.choose(symbol);
  }

  getClosedTradersList(search: ClosedPositionSearch): void {
    this.search.set({ ...search, ...this.searchedSymbol.terms() });
    void this.getClosedTraders();
  }

  async getClosedTraders(): Promise<void> {
    const { fromDate, toDate, selectedExchangeCode, ...search } = this.search();
    this.records.set([]);
    const answer = await this.inquiry.ask(
      this.isEgyptian ? TradeRequests.EgyClosedPositions : TradeRequests.ClosedPositions,
      this.tradeUserDataStore.userEntity.userId,
      search.selectedPortfolio,
      writeDate(fromDate.getTime(), WIRE_DATE),
      writeDate(toDate.getTime(), WIRE_DATE),
      search.selectedSymbolCode,
      search.selectedPLType,
      search.selectedOEType,
    );
    if (!answer) return;
    const records = recordsOf(answer['closedPositionList'], isClosedPositionRecord);
    // The request has no field for the exchange, and the same code may be traded on two.
    this.records.set(records.filter(({ exchange }) => !selectedExchangeCode || exchange === selectedExchangeCode));
  }

  protected resetFilterValues(): void {
    this.searchedSymbol.choose(undefined);
    const selectedPortfolio = this.firstPortfolio();
    this.getClosedTradersList({ ...firstClosedPositionSearch(this.clock.now()), selectedPortfolio });
  }

  /** Brokerages in Egypt answer another request. */
  private get isEgyptian(): boolean {
    return this.userState.customisation.split('.').slice(0, 2).join('.') === 'CVP.EGY';
  }
}
