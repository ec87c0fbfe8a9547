import { Component, effect, inject, signal, untracked } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { CLOCK } from '@app/core/platform/browser';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OrderSearch, OrderSearchTerms } from '../filter/order-search';
import { OrdersFilterComponent } from '../filter/orders-filter.component';
import { firstPortfolio } from '../filter/portfolio-header';
import { SearchedSymbol } from '../filter/searched-symbol';
import { firstTerms } from '../filter/search-terms';
import { SymbolFieldComponent } from '../filter/symbol-field.component';
import { FoundOrdersComponent } from '../order-list/found-orders.component';

/** Former orders, found by date, portfolio, type, state, symbol or number. */
@Component({
  selector: 'app-order-search',
  imports: [FoundOrdersComponent, OrdersFilterComponent, SymbolFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <app-orders-filter [terms]="terms()" (searchOrdersEmitter)="search($event)" (cleared)="resetFilter()">
        <app-symbol-field [searched]="searchedSymbol" />
      </app-orders-filter>
      <app-found-orders [search]="orderSearch" />
    </widget-holder>
  `,
})
export class OrderSearchComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly firstPortfolio = firstPortfolio();
  protected readonly orderSearch = new OrderSearch();
  protected readonly searchedSymbol = new SearchedSymbol();
  protected readonly terms = signal(firstTerms(this.clock.now()));

  constructor() {
    super();
    effect(() => {
      const selectedPortfolio = this.firstPortfolio();
      untracked(() => {
        this.search({ ...this.terms(), selectedPortfolio });
      });
    });
  }

  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.searchedSymbol.choose(symbol);
  }

  protected search(terms: OrderSearchTerms): void {
    this.terms.set({ ...terms, ...this.searchedSymbol.terms() });
    void this.orderSearch.search(this.terms());
  }

  /** On a phone the search follows with its own button. */
  protected resetFilter(): void {
    this.searchedSymbol.choose(undefined);
    this.terms.set({ ...firstTerms(this.clock.now()), selectedPortfolio: this.firstPortfolio() });
    if (!this.isMobileDevice) this.search(this.terms());
  }
}
