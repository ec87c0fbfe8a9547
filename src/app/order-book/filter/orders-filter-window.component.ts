/*
 * Shows the orders filter in a dialog, together with a field for the symbol. The terms come in
 * with `popupData`, go down to the filter and return through `search`, which closes the dialog
 * with them. The symbol is held apart in `searchedSymbol` and joins the terms only at that moment.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OrderSearchTerms } from './order-search';
import { OrdersFilterComponent } from './orders-filter.component';
import { SearchedSymbol } from './searched-symbol';
import { firstTerms } from './search-terms';
import { SymbolFieldComponent } from './symbol-field.component';

/** The filter of a list that has no room for it. Closes with what is to be searched, or with nothing. */
@Component({
  selector: 'app-orders-filter-window',
  imports: [OrdersFilterComponent, SymbolFieldComponent],
  template: `
    <app-orders-filter
      [isInWindow]="true"
      [orderListMode]="popupData.orderListMode"
      [terms]="terms()"
      (searchOrdersEmitter)="search($event)"
      (cleared)="resetFilterValues()"
    >
      <app-symbol-field [searched]="searchedSymbol" />
    </app-orders-filter>
  `,
})
export class OrdersFilterWindowComponent extends BaseWidgetComponent {
  /**
   * With `declare` this gives only a type and creates no field, which could cover a value already
   * set with undefined. The value must be there at construction, as `searchedSymbol` reads it
   * through `terms` below.
   */
  declare readonly popupData: { readonly orderListMode: boolean; readonly searchParams: OrderSearchTerms };

  private readonly clock = inject(PageClock);
  protected readonly terms = linkedSignal(() => this.popupData.searchParams);
  protected readonly searchedSymbol = new SearchedSymbol(this.terms());

  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.searchedSymbol.choose(symbol);
  }

  protected search(terms: OrderSearchTerms): void {
    // In the search for former orders the chosen symbol replaces exchange and symbol of the terms;
    // with none chosen the symbol code is emptied.
    this.closeDialog(this.popupData.orderListMode ? terms : this.searchedSymbol.narrow(terms));
  }

  /** What the bar of the area has stays as it is. */
  protected resetFilterValues(): void {
    const { selectedPortfolio, selectedOrderSide, selectedOrderType } = this.terms();
    this.searchedSymbol.choose(undefined);
    // The three kept fields must follow the spread, or the first terms would overwrite them. The
    // new object also makes the filter drop its unsent choices; the dialog stays open.
    this.terms.set({ ...firstTerms(this.clock.today()), selectedPortfolio, selectedOrderSide, selectedOrderType });
  }
}
