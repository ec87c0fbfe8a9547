/*
 * Shows one of four tabs under a tab bar. The signal activeTab decides which, and the template
 * creates only that tab's component; changing tabs destroys it, so whatever has to outlast the
 * change must be held elsewhere. The first tab depends on the search terms found in the order
 * store.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslationKey } from '@app/core/localization/translations';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { ClosedPositionsComponent } from '../closed-positions/closed-positions.component';
import { HistoricalDataComponent } from '../history/historical-data.component';
import { OrderListComponent } from '../order-list/order-list.component';
import { OrderSearchComponent } from './order-search.component';

interface OrdersTab {
  /**
   * The template's cases compare with these ids. A tab whose id has no case would leave the space
   * below the bar empty.
   */
  readonly id: 'closedPositions' | 'history' | 'search' | 'today';
  readonly label: TranslationKey;
}

const today: OrdersTab = { id: 'today', label: 'TODAY' };
const search: OrdersTab = { id: 'search', label: 'SEARCH' };
const closedPositions: OrdersTab = { id: 'closedPositions', label: 'CLOSED_POSITIONS' };
const history: OrdersTab = { id: 'history', label: 'HISTORY' };

/** The orders of today, the search for former ones, and what has become of them. */
@Component({
  selector: 'app-orders-page',
  imports: [
    ClosedPositionsComponent,
    HistoricalDataComponent,
    OrderListComponent,
    OrderSearchComponent,
    TabBarComponent,
  ],
  template: `
    <app-tab-bar [tabs]="tabs" [activeTab]="activeTab()" (selected)="activeTab.set($event)" />
    @switch (activeTab().id) {
      @case ('today') {
        <app-order-list class="tab" [isInPage]="true" />
      }
      @case ('search') {
        <app-order-search class="tab" />
      }
      @case ('closedPositions') {
        <app-closed-positions class="tab" />
      }
      @case ('history') {
        <app-historical-data class="tab" />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      height: 100%;
      min-height: 0;
    }
    .tab {
      flex: 1 1 auto;
      min-height: 0;
    }
  `,
})
export class OrdersPageComponent {
  protected readonly tabs = [today, search, closedPositions, history];
  /**
   * firstTab calls inject, which works here because field initialisers run in an injection
   * context; called later, from an event for instance, it would throw.
   */
  protected readonly activeTab = signal(this.firstTab());

  /** A phone comes back to the tab in which something was opened. */
  private firstTab(): OrdersTab {
    // Terms of the order search go before those of closed positions if both are there, and today's
    // orders come up when there are neither. The terms are only read here, not removed.
    const { orderSearchParams, closedPositionParams } = inject(OrderListDataStore).mobileSearchParams;
    if (orderSearchParams) return search;
    return closedPositionParams ? closedPositions : today;
  }
}
