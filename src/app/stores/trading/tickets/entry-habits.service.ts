import { Injectable, inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { SessionEndService } from '@app/core/events/session-end.service';
import { orderKind } from '../rules/order-kind';
import { OrderDraft } from './order-draft';

/**
 * By value or by quantity: who has bought for 250 USD, and types 250 again, doesn't mean shares, whichever ticket or symbol
 * he has turned to. Purchases, sales and contracts have habits of their own.
 */
@Injectable({ providedIn: 'root' })
export class EntryHabits {
  /** Whether the last order was entered by quantity. */
  private readonly ways = new Map<string, boolean>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.ways.clear();
    });
  }

  /** To be called when the customer is done with an order. What is amended was entered before. */
  note(draft: OrderDraft): void {
    const { byOrderQuantity, isAmendOrder, isWayChosen } = draft.order;
    if (isAmendOrder || (byOrderQuantity && !isWayChosen)) return; // another screen may have prepared it by quantity
    this.ways.set(habitFor(draft), byOrderQuantity);
  }

  /** How an order like this one begins; undefined before the first. */
  isByQuantity(draft: OrderDraft): boolean | undefined {
    return this.ways.get(habitFor(draft));
  }
}

function habitFor({ order, stock }: OrderDraft): string {
  return generateKey(orderKind(stock), stock.isCFD, isPurchase(order.side));
}
