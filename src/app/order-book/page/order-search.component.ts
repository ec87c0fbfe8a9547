import { Component, computed, inject, signal } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { CLOCK } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OrderRowActions } from '../actions/order-row-actions';
import { OrderSearch, OrderSearchTerms } from '../filter/order-search';
import { OrdersFilterComponent } from '../filter/orders-filter.component';
import { firstTerms } from '../filter/search-terms';
import { OrderRow, searchColumns } from '../order-list/order-columns';

/** Former orders, found by date, portfolio, type, state, symbol or number, page by page. */
@Component({
  selector: 'app-order-search',
  imports: [
    GridComponent,
    IconComponent,
    OrdersFilterComponent,
    PagerComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './order-search.component.html',
  styles: `
    .symbol {
      --h-control-small: var(--h-control);
    }
  `,
})
export class OrderSearchComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly orderSearch = new OrderSearch();
  protected readonly rowActions = new OrderRowActions();

  protected readonly terms = signal(firstTerms(this.clock.now()));
  private readonly symbol = signal<SymbolReference | undefined>(undefined);
  /** The symbol of the page is no choice of the customer's. */
  protected readonly stock = computed(() => {
    const symbol = this.symbol();
    return symbol && this.exchangeDataStore.getOrAddStock([symbol.exchangeCode, symbol.symbolCode]);
  });
  /** A phone shows the fields only when they are asked for. */
  protected readonly isFilterOpen = signal(!this.isMobileDevice);

  /** Figures are never cut. */
  private readonly quantityLength = computed(() =>
    Math.max(0, ...this.orderSearch.orders().map(({ orderQuantity }) => formatQtyValue(orderQuantity).length)),
  );
  protected readonly columns = computed(() => searchColumns(this.quantityLength()));
  protected readonly gridOptions: OwnerOptions<OrderRow> = { context: { componentParent: this.rowActions } };
  protected readonly orderId = ({ clientOrderId }: OrderRow) => clientOrderId ?? '';
  protected readonly countText = computed(() => {
    const { noOfRecords = 0 } = this.orderSearch.pagination();
    return this.texts.ORDER_COUNT.replace('|COUNT|', formatQtyValue(noOfRecords));
  });

  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.symbol.set(symbol);
  }

  protected override onInit(): void {
    this.search(this.terms());
  }

  protected search(terms: OrderSearchTerms): void {
    const { exchangeCode: selectedExchangeCode = '', symbolCode: selectedSymbolCode = '' } = this.symbol() ?? {};
    this.terms.set({ ...terms, selectedExchangeCode, selectedSymbolCode });
    if (this.isMobileDevice) this.isFilterOpen.set(false);
    void this.orderSearch.search(this.terms());
  }

  protected resetFilter(): void {
    this.symbol.set(undefined);
    this.search(firstTerms(this.clock.now()));
  }

  protected turnPage(step: 1 | -1): void {
    void this.orderSearch.show(this.orderSearch.pagination().currentPage + step);
  }
}
