import { Injectable, inject } from '@angular/core';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { sumOf, toNumber } from '../money/amounts';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

type Amendment = Pick<OrderTicketEntity, 'clientOrderId' | 'filledQty' | 'isAmendOrder'>;

/** What has become of an order since its amendment has begun: it goes on trading all the while. */
@Injectable({ providedIn: 'root' })
export class AmendedOrders {
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly texts = injectTexts();

  /** As it stands in the market; 0 for new orders. */
  quantityOf(order: Amendment): number {
    return toNumber(this.find(order)?.orderQuantity);
  }

  /** Part of the quantity that the amendment names, so that only the rest is still traded. */
  filledOf(order: Amendment): number {
    return order.isAmendOrder ? toNumber(this.find(order)?.filledQty ?? order.filledQty) : 0;
  }

  /** For the last step: who amends an order that was filled in part trades no more than the rest. */
  progressRows(order: Amendment, quantity: number): readonly { readonly name: string; readonly value: string }[] {
    const filled = this.filledOf(order);
    const { FILLED_QTY, OPEN_QTY } = this.texts;
    return filled
      ? [
          { name: FILLED_QTY, value: formatQtyValue(filled) },
          { name: OPEN_QTY, value: formatQtyValue(Math.max(sumOf([quantity, -filled]), 0)) },
        ]
      : [];
  }

  /** Why the order can't be changed to this quantity; empty where it can. */
  belowFilled(order: Amendment, quantity: number): string {
    const filled = this.filledOf(order);
    return quantity < filled ? this.texts.QTY_BELOW_FILLED.replace('|QUANTITY|', formatQtyValue(filled)) : '';
  }

  private find({ clientOrderId, isAmendOrder }: Amendment) {
    return isAmendOrder ? this.orderListDataStore.orderDetailList.get(clientOrderId ?? '')?.live() : undefined;
  }
}
