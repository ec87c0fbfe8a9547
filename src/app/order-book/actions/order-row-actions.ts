import { inject } from '@angular/core';
import { CellContextMenuEvent, RowClickedEvent } from 'ag-grid-community';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';
import { OrderActions } from './order-actions';
import { OrderAction, OrderMenuItem } from './order-menu';

interface OrderRow {
  readonly clientOrderId?: string;
}

/** Menus and clicks in a grid of orders, which names this as its owner. */
export class OrderRowActions {
  private readonly actions = new OrderActions();
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly orderListDataStore = inject(OrderListDataStore);

  /** `leaving` is called before something is opened, which takes the place of the list on a phone. */
  constructor(private readonly leaving: () => void = () => undefined) {}

  /** The menu of the order under the pointer. */
  contextMenu({ data }: CellContextMenuEvent<OrderRow>): readonly ContextMenuItem[] {
    const order = this.orderOf(data);
    if (!order) return [];
    this.actions.prepare(order);
    return this.actions.menuOf(order).map(item => ({ ...item, callBackFn: 'onSelectMenuItem' }));
  }

  onSelectMenuItem({ id }: Pick<OrderMenuItem, 'id'>, row: OrderRow): void {
    const order = this.orderOf(row);
    if (order) this.run(id, order);
  }

  /** Upon a double click, the Enter key, which clicks without a pointer, or any tap on a phone or a tablet. */
  openDetail({ data, event }: Pick<RowClickedEvent<OrderRow>, 'data' | 'event'>): void {
    const clicks = event instanceof MouseEvent ? event.detail : 0;
    const order = this.orderOf(data);
    const isMeant = clicks !== 1 || this.deviceInformationService.isTouchDevice;
    if (order && isMeant) this.run('OrderDetaials', order);
  }

  private run(action: OrderAction, order: ReportedOrderEntity): void {
    this.leaving();
    void this.actions.run(action, order);
  }

  private orderOf(row: OrderRow | undefined): ReportedOrderEntity | undefined {
    return row?.clientOrderId ? this.orderListDataStore.getOrderDetail(row.clientOrderId) : undefined;
  }
}
