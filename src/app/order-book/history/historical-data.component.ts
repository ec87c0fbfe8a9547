/*
 * Asks for one kind of history over a span of days and shows it in a grid. The chosen entry of
 * `historyTypes` decides everything that differs between the kinds: the request, the field of the
 * answer that has the list, the guard for its records, the columns and the heading. `onSubmit`
 * fills `records`, from which the rows are computed. It runs at the start, on a change of kind and
 * when a search is asked for.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { recordsOf } from '@protocol/trade/record-guards';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { orderName } from '@app/stores/trading/orders/order-records';
import { BUILT_PORTFOLIOS, OrderSymbolNames } from '@app/stores/trading/orders/order-symbol-names';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { AveragePrices } from '@app/stores/trading/tickets/average-prices.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { DaySpan, lastDays, spanText, wireDay } from '@app/widget-framework/shared-controls/day-span';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { tradedRows } from '@app/widget-framework/widget/traded-rows';
import { isNarrowPhone, stackedColumns } from '../order-list/narrow-columns';
import { HistoryRecord, HistoryRow } from './history-columns';
import { historyTypes } from './history-types';

/**
 * Used for the first span and again by `reset`, so both begin alike.
 */
const FIRST_DAYS = 30;

/** What is older than the orders of today: filled orders, executed trades and the movements of cash. */
@Component({
  selector: 'app-historical-data',
  imports: [GridComponent, SearchFormComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './historical-data.component.html',
})
export class HistoricalDataComponent extends BaseWidgetComponent {
  private readonly averagePrices = inject(AveragePrices);
  private readonly clock = inject(PageClock);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderSymbolNames = inject(OrderSymbolNames);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly inquiry = new LatestInquiry();

  protected readonly historyTypesList = computed(() =>
    historyTypes.map(({ val: value, label }) => ({ value, viewValue: this.texts[label] })),
  );
  protected readonly type = signal(historyTypes[0]);
  /**
   * Depends on the kind alone for its columns; a narrow phone gets the same ones stacked.
   */
  protected readonly columns = computed(() => {
    const { columns } = this.type();
    return isNarrowPhone(this.deviceInformationService) ? stackedColumns(columns) : columns;
  });
  protected readonly span = signal(lastDays(FIRST_DAYS, this.clock.today()));
  /** Of the list; the fields may say something else already. */
  private readonly askedSpan = signal(this.span());
  protected readonly heading = computed(() => `${this.texts[this.type().label]} · ${spanText(this.askedSpan())}`);
  private readonly records = signal<readonly HistoryRecord[]>([]);
  private readonly rows = tradedRows(this.records);
  /**
   * An option strategy is named by `orderName` from the row and its stock, other rows keep their
   * symbol. The average price is added here too, as the columns read both from the row.
   */
  readonly historicalDataList = computed(() =>
    this.rows().map((row): HistoryRow => {
      const displaySymbol = row.optionStrategy ? orderName(row, row.stockEntity) : row.displaySymbol;
      return { ...row, displaySymbol, averagePrice: this.averagePrices.of(row) };
    }),
  );
  protected readonly gridOptions: OwnerOptions<HistoryRow> = { context: { componentParent: this } };

  protected override onInit(): void {
    void this.onSubmit();
  }

  onOptionChange(chosen: string): void {
    // A value that no kind has leaves the current one, but the search below runs all the same.
    this.type.update(type => historyTypes.find(({ val }) => val === chosen) ?? type);
    void this.onSubmit();
  }

  /**
   * Kind and span are read before the wait, so the answer is unpacked with the list name and guard
   * of its own request, even if another kind is chosen meanwhile.
   */
  async onSubmit(): Promise<void> {
    const { request, list, isRecord } = this.type();
    const { fromDate, toDate } = this.span();
    const days = [fromDate, toDate].map(wireDay);
    this.askedSpan.set(this.span());
    // Emptied before asking: records of the former kind would otherwise stand under the columns of
    // the new one. If no answer comes, the list stays empty.
    this.records.set([]);
    const answer = await this.inquiry.ask(request, this.tradeUserDataStore.userEntity.userId, ...days);
    if (!answer) return;
    const records = recordsOf<HistoryRecord>(answer[list], isRecord);
    // Symbols of built portfolios get their names by a request of their own. Records without a
    // symbol are passed over, as there is no stock to ask for.
    for (const { exchange, symbol } of records) {
      // No market knows their names.
      if (exchange === BUILT_PORTFOLIOS && symbol) {
        this.orderSymbolNames.request(this.exchangeDataStore.getOrAddStock([exchange, symbol]));
      }
    }
    this.records.set(records);
  }

  /**
   * Changes only the fields. Heading and list follow with the next `onSubmit`.
   */
  protected choose(change: Partial<DaySpan>): void {
    this.span.update(span => ({ ...span, ...change }));
  }

  /**
   * Phones get the first days back in the fields but don't search yet; elsewhere the list is asked
   * for again at once. The kind stays as chosen.
   */
  protected reset(): void {
    this.span.set(lastDays(FIRST_DAYS, this.clock.today()));
    if (!this.isMobileDevice) void this.onSubmit();
  }
}
