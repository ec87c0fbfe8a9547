import { Component, computed, inject, signal } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { CLOCK } from '@app/core/platform/browser';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OrderRowActions } from '../actions/order-row-actions';
import { OrderSearch, OrderSearchTerms } from '../filter/order-search';
import { OrdersFilterComponent } from '../filter/orders-filter.component';
import { SearchedSymbol } from '../filter/searched-symbol';
import { firstTerms } from '../filter/search-terms';
import { SymbolFieldComponent } from '../filter/symbol-field.component';
import { OrderRow, searchColumns } from '../order-list/order-columns';

/** Former orders, found by date, portfolio, type, state, symbol or number, page by page. */
@Component({
  selector: 'app-order-search',
  imports: [GridComponent, OrdersFilterComponent, PagerComponent, SymbolFieldComponent, WIDGET_FRAME],
  templateUrl: './order-search.component.html',
})
export class OrderSearchComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  protected readonly orderSearch = new OrderSearch();
  protected readonly searchedSymbol = new SearchedSymbol();
  protected readonly rowActions = new OrderRowActions();

  protected readonly terms = signal(firstTerms(this.clock.now()));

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
    this.searchedSymbol.choose(symbol);
  }

  protected override onInit(): void {
    this.search(this.terms());
  }

  protected search(terms: OrderSearchTerms): void {
    this.terms.set({ ...terms, ...this.searchedSymbol.terms() });
    void this.orderSearch.search(this.terms());
  }

  /** On a phone the search follows with its own button. */
  protected resetFilter(): void {
    this.searchedSymbol.choose(undefined);
    this.terms.set(firstTerms(this.clock.now()));
    if (!this.isMobileDevice) this.search(this.terms());
  }

  protected turnPage(step: 1 | -1): void {
    void this.orderSearch.show(this.orderSearch.pagination().currentPage + step);
  }
}
