import { Component, signal } from '@angular/core';
import { TranslationKey } from '@app/core/localization/translations';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { OrderListComponent } from '../order-list/order-list.component';
import { OrderSearchComponent } from './order-search.component';

interface OrdersTab {
  readonly id: 'search' | 'today';
  readonly label: TranslationKey;
}

const today: OrdersTab = { id: 'today', label: 'TODAY' };

/** The orders of today, and the search for former ones. */
@Component({
  selector: 'app-orders-page',
  imports: [OrderListComponent, OrderSearchComponent, TabBarComponent],
  template: `
    <app-tab-bar [tabs]="tabs" [activeTab]="activeTab()" (selected)="activeTab.set($event)" />
    @if (activeTab().id === 'today') {
      <app-order-list />
    } @else {
      <app-order-search />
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
    app-order-list,
    app-order-search {
      flex: 1 1 auto;
      min-height: 0;
    }
  `,
})
export class OrdersPageComponent {
  protected readonly tabs: readonly OrdersTab[] = [today, { id: 'search', label: 'SEARCH' }];
  protected readonly activeTab = signal(today);
}
