import { Injectable, inject } from '@angular/core';
import { toNumber } from '../money/amounts';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

type Amendment = Pick<OrderTicketEntity, 'clientOrderId' | 'filledQty' | 'isAmendOrder'>;

/** What has become of an order since its amendment has begun: it goes on trading all the while. */
@Injectable({ providedIn: 'root' })
export class AmendedOrders {
  private readonly orderListDataStore = inject(OrderListDataStore);

  /** As it stands in the market; 0 for new orders. */
  quantityOf(order: Amendment): number {
    return toNumber(this.find(order)?.orderQuantity);
  }

  /** Part of the quantity that the amendment names, so that only the rest is still traded. */
  filledOf(order: Amendment): number {
    return order.isAmendOrder ? toNumber(this.find(order)?.filledQty ?? order.filledQty) : 0;
  }

  private find({ clientOrderId, isAmendOrder }: Amendment) {
    return isAmendOrder ? this.orderListDataStore.orderDetailList.get(clientOrderId ?? '')?.live() : undefined;
  }
}
