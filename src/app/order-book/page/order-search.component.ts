/*
 * Searches for former orders with the terms of a filter form and shows the pages found. The form's
 * terms pass through searchedSymbol.narrow, which brings in the symbol held apart from them, then
 * go into the terms signal and on to orderSearch. Terms and page are kept when the customer goes
 * elsewhere, and a new instance starts from them.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { KeptTerms } from '../filter/kept-terms';
import { OrderSearch, OrderSearchTerms } from '../filter/order-search';
import { OrdersFilterComponent } from '../filter/orders-filter.component';
import { firstPortfolio } from '../filter/offered-portfolios';
import { SearchedSymbol } from '../filter/searched-symbol';
import { firstTerms } from '../filter/search-terms';
import { SymbolFieldComponent } from '../filter/symbol-field.component';
import { FoundOrdersComponent } from '../order-list/found-orders.component';

/** Where a phone goes on when the customer is back. */
interface KeptSearch {
  readonly terms: OrderSearchTerms;
  readonly currentPage: number;
}

/** Former orders, found by date, portfolio, type, state, symbol or number. */
@Component({
  selector: 'app-order-search',
  imports: [FoundOrdersComponent, OrdersFilterComponent, SymbolFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <app-orders-filter [terms]="terms()" (searchOrdersEmitter)="search($event)" (cleared)="resetFilter()">
        <app-symbol-field [searched]="searchedSymbol" (opening)="keepChoice()" />
      </app-orders-filter>
      <app-found-orders [search]="orderSearch" (left)="keepPage()" />
    </widget-holder>
  `,
})
export class OrderSearchComponent extends BaseWidgetComponent {
  private readonly clock = inject(PageClock);
  private readonly filter = viewChild.required(OrdersFilterComponent);
  private readonly firstPortfolio = firstPortfolio(selectedPortfolio => {
    this.search({ ...this.terms(), selectedPortfolio });
  });
  private readonly keptTerms = new KeptTerms<KeptSearch>('orderSearchParams');
  private readonly kept = this.keptTerms.take();
  protected readonly orderSearch = new OrderSearch();
  protected readonly terms = signal(this.kept?.terms ?? this.firstTerms());
  /**
   * Starts from the same terms as the form, so a kept symbol is known here too; terms must
   * therefore be initialised first.
   */
  protected readonly searchedSymbol = new SearchedSymbol(this.terms());

  /** A phone has come back from its search page, and its fields are folded away. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    // The symbol must be chosen before the search, which narrows by it. Elsewhere than on a phone
    // it waits for the next search.
    this.searchedSymbol.choose(symbol);
    if (this.isMobileDevice) this.search(this.terms());
  }

  protected override onInit(): void {
    this.listenForAppSearch();
    // Calls orderSearch directly because search() passes no page. Without kept terms the page is
    // undefined.
    void this.orderSearch.search(this.terms(), this.kept?.currentPage);
  }

  protected search(terms: OrderSearchTerms): void {
    this.terms.set(this.searchedSymbol.narrow(terms));
    void this.orderSearch.search(this.terms());
  }

  /** On a phone the search follows with its own button. */
  protected resetFilter(): void {
    // The symbol is dropped first: search() narrows by it and would otherwise bring it back into
    // the fresh terms.
    this.searchedSymbol.choose(undefined);
    this.terms.set(this.firstTerms());
    if (!this.isMobileDevice) this.search(this.terms());
  }

  /** What is chosen in the fields goes on with the symbol that is looked for. */
  protected keepChoice(): void {
    // Takes what stands in the fields, even if it hasn't been searched for yet, and so begins at
    // page 1. keepPage instead keeps the terms last set, with the page on show.
    this.keptTerms.keep({ terms: this.searchedSymbol.narrow(this.filter().chosen()), currentPage: 1 });
  }

  protected keepPage(): void {
    this.keptTerms.keep({ terms: this.terms(), currentPage: this.orderSearch.pagination().currentPage });
  }

  private firstTerms(): OrderSearchTerms {
    return { ...firstTerms(this.clock.today()), selectedPortfolio: this.firstPortfolio() };
  }
}
