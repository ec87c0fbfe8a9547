import { Component, inject, signal, viewChild } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { CLOCK } from '@app/core/platform/browser';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { KeptTerms } from '../filter/kept-terms';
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
        <app-symbol-field [searched]="searchedSymbol" (opening)="keepTerms()" />
      </app-orders-filter>
      <app-found-orders [search]="orderSearch" (left)="keepTerms()" />
    </widget-holder>
  `,
})
export class OrderSearchComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly filter = viewChild.required(OrdersFilterComponent);
  private readonly firstPortfolio = firstPortfolio(selectedPortfolio => {
    this.search({ ...this.terms(), selectedPortfolio });
  });
  private readonly keptTerms = new KeptTerms<OrderSearchTerms>('orderSearchParams');
  protected readonly orderSearch = new OrderSearch();
  protected readonly terms = signal(this.keptTerms.take() ?? this.firstTerms());
  protected readonly searchedSymbol = new SearchedSymbol(this.terms());

  /** A phone has come back from its search page, and its fields are folded away. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.searchedSymbol.choose(symbol);
    if (this.isMobileDevice) this.search(this.terms());
  }

  protected override onInit(): void {
    this.listenForAppSearch();
    this.search(this.terms());
  }

  protected search(terms: OrderSearchTerms): void {
    this.terms.set({ ...terms, ...this.searchedSymbol.terms() });
    void this.orderSearch.search(this.terms());
  }

  /** On a phone the search follows with its own button. */
  protected resetFilter(): void {
    this.searchedSymbol.choose(undefined);
    this.terms.set(this.firstTerms());
    if (!this.isMobileDevice) this.search(this.terms());
  }

  protected keepTerms(): void {
    this.keptTerms.keep({ ...this.filter().chosen(), ...this.searchedSymbol.terms() });
  }

  private firstTerms(): OrderSearchTerms {
    return { ...firstTerms(this.clock.now()), selectedPortfolio: this.firstPortfolio() };
  }
}
