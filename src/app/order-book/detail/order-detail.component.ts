/*
 * Shows one order with its facts, executions and menu, and moves on to the successor when the
 * order is replaced. `opened` finds the order that the view was opened for, and `order` decides
 * whether that one or its latest successor is shown. The heading, the menu, the rows, the
 * executions and the followed symbol all hang on `order`, and read its current values through
 * live(). As `opened` reads the popup data and `executions` is given `order`, the order of the
 * fields counts.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { OrderTypes } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { codeText } from '@app/core/formatting/code-text';
import { StatusCellStyleHelper } from '@app/widget-framework/cells/status-cell-style-helper';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { OrderActions } from '../actions/order-actions';
import { OpenedOrder } from '../facts/opened-order';
import { detailFacts } from '../facts/order-facts';
import { OrderFactsComponent } from '../facts/order-facts.component';
import { ExecutionRow, executionColumns, phoneExecutionColumns } from './execution-columns';
import { OrderExecutions } from './order-executions';

/**
 * Caps the height of the grid, with the header counted on top: no executions give 1 + 2 = 3 rows,
 * four give 5, and ten give 1 + 6 = 7.
 */
const MOST_ROWS = 6;

/** One order in full, with its executions and all that can be done with it. */
@Component({
  selector: 'app-order-detail',
  imports: [DataStateComponent, FactComponent, GridComponent, IconComponent, MatButton, OrderFactsComponent],
  templateUrl: './order-detail.component.html',
  styleUrl: './order-detail.component.scss',
  host: { class: 'window-view' },
})
export class OrderDetailComponent extends BaseWidgetComponent {
  /**
   * With `declare` this narrows the inherited type alone. A plain field could set the value again
   * and lose what the base class holds.
   */
  declare readonly popupData: { readonly order: ReportedOrderEntity } | undefined;

  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly pageClock = inject(PageClock);

  protected readonly actions = new OrderActions();
  /**
   * The component itself serves as the view, since it has both popupData and queryParams.
   */
  protected readonly opened = new OpenedOrder(this);
  /** Who opens an order that was replaced before reads what it said; one that is replaced later is followed. */
  private readonly isFormer = computed(() => {
    const opened = this.opened.order();
    return !!opened && this.orderListDataStore.isFormer(opened);
  });
  /**
   * Opened with 17 and replaced by 18 while it lives, the window goes on with 18. A former order
   * is returned as it is, and undefined stays undefined until one is found.
   */
  protected readonly order = computed(() => {
    const opened = this.opened.order();
    return opened && !this.isFormer() ? this.orderListDataStore.latestOf(opened) : opened;
  });
  protected readonly executions = new OrderExecutions(this.order);

  protected readonly facts = detailFacts;
  protected readonly head = computed(() => {
    const order = this.order()?.live();
    if (!order) return undefined;
    const { clientOrderId, displaySymbol, exchangeCode, orderDate = '', orderStatus, responseText } = order;
    // Written by the clock of the order's own market, not that of the page.
    const date = this.pageClock.writeTime(orderDate, exchangeCode);
    const status = codeText(LocalizationKeyPrefix.OrderStatus, orderStatus, this.texts);
    // The helper is made for grid cells, so the order is handed over in the shape of one.
    const colours = StatusCellStyleHelper.orderStatusStyle({ data: order, value: status, context: {} });
    return { clientOrderId, displaySymbol, responseText, status, colours, date };
  });
  protected readonly menu = computed(() => {
    const order = this.order()?.live();
    // Empty until the order is there. One entry is left out by its exact id.
    return order ? this.actions.menuOf(order).filter(({ id }) => id !== 'OrderDetaials') : [];
  });

  /**
   * Chosen once, when the component is created.
   */
  protected readonly columns = this.isMobileDevice ? phoneExecutionColumns : executionColumns;
  protected readonly gridOptions = { context: { componentParent: this } };
  protected readonly rows = computed((): readonly ExecutionRow[] => {
    const { exchangeCode = '', currency, stockEntity } = this.order()?.live() ?? {};
    // The result is dropped: the call is there to be tracked, so that the rows are built anew when
    // the stock changes.
    stockEntity?.live();
    return this.executions.list().map(execution => ({ ...execution, exchangeCode, currency, stockEntity }));
  });
  /** In rows, the header included; without executions there is room to say so. */
  protected readonly gridRows = computed(() => 1 + Math.min(MOST_ROWS, Math.max(2, this.rows().length)));

  constructor() {
    super();
    // Runs again when another order takes the place, not when values of the same one change, as
    // live() isn't read here.
    effect(() => {
      const order = this.order();
      // Untracked, so that signals read while preparing don't start the effect again.
      if (order) untracked(() => this.actions.prepare(order));
    });
    followSymbols(() => {
      const order = this.order()?.live();
      // Just a trailing stop follows its symbol. A missing order fails this test as well, so
      // `order` is certain to exist in the next line.
      if (order?.orderType !== OrderTypes.TrailingStop) return [];
      return [[order.exchangeCode, order.symbolCode] satisfies SymbolPair];
    });
  }
}
