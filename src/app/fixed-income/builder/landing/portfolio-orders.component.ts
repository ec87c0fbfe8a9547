/*
 * Lists the orders of one built portfolio in a grid and keeps them current while some are
 * unfinished. The portfolio comes in as dialog data and decides which request is sent; the answer
 * feeds the rows and the state of the grid, whose retry asks again. The same answer also tells
 * `askWhile` whether there is still something to wait for.
 */
import { Component, computed, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { OrderStatus } from '@protocol/codes/orders';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { ManagedOrderRecord, ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { finished } from '@app/stores/trading/orders/order-progress';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { code, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { askWhile } from '../ask-while';

const columns: readonly GridColumn<ManagedOrderRecord>[] = [
  text('symbol', 'SYMBOL', { minWidth: 90, cellClass: 'strong sym' }),
  text('exchange', 'EXCHANGE', { minWidth: 80, fitsFrom: 480 }),
  quantity('quantity', 'QUANTITY', { minWidth: 100 }),
  quantity('filled', 'FILLED_QTY', { minWidth: 100 }),
  code('status', LocalizationKeyPrefix.OrderStatus, 'STATUS', { minWidth: 110 }),
];

/** What was bought for a built portfolio, and what is still to come. */
@Component({
  selector: 'app-portfolio-orders',
  imports: [GridComponent],
  template: `
    <app-grid
      height="320px"
      [columnDefs]="columns"
      [rowData]="orders.data()?.orderList"
      [state]="state()"
      (retry)="orders.ask()"
    />
  `,
})
export class PortfolioOrdersComponent extends BaseWidgetComponent {
  protected readonly portfolio = inject<ManagedPortfolioRecord>(MAT_DIALOG_DATA);
  protected readonly columns = columns;
  /**
   * Chosen once, when the component is created: only an `isVirtual` of exactly 1 asks for virtual
   * orders, and a missing value asks for real ones. It reads `portfolio`, so that field has to be
   * initialised first.
   */
  protected readonly orders = advisoryAnswer(
    this.portfolio.isVirtual === 1 ? RovoRequestTypes.VirtualMoneyOrderStatus : RovoRequestTypes.RealMoneyOrderStatus,
    () => ({ portfolioId: this.portfolio.portfolioId }),
  );
  protected readonly state = computed(() => emptyState(this.orders.state()));

  constructor() {
    super();
    // One unfinished order among many is enough. Before the first answer, and with an empty list,
    // this is false.
    const isUnderWay = computed(() => !!this.orders.data()?.orderList?.some(({ status }) => !isFinished(status)));
    askWhile(isUnderWay, this.orders.ask);
  }
}

/**
 * The lookup doesn't convert types, so a status of 2 would not match '2' unless it is made text
 * first.
 */
function isFinished(status: ManagedOrderRecord['status']): boolean {
  return finished.has(String(status) as OrderStatus);
}
