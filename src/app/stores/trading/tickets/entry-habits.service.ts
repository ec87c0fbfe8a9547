import { Injectable, inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { SessionEndService } from '@app/core/events/session-end.service';
import { orderKind } from '../rules/order-kind';
import { OrderDraft } from './order-draft';

/**
 * By value or by quantity: who has bought for 250 USD, and types 250 again, doesn't mean shares, whichever ticket or symbol
 * he has turned to. It says nothing about his sales, which begin with all that is held, nor about contracts.
 */
@Injectable({ providedIn: 'root' })
export class EntryHabits {
  private readonly byQuantity = new Map<string, boolean>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.byQuantity.clear();
    });
  }

  /** To be called when the order is to be confirmed. What is amended was entered before. */
  note(draft: OrderDraft): void {
    const { byOrderQuantity, isAmendOrder } = draft.order;
    if (!isAmendOrder) this.byQuantity.set(habitFor(draft), byOrderQuantity);
  }

  /** How the last order like this one was entered; undefined: there was none. */
  isByQuantity(draft: OrderDraft): boolean | undefined {
    return this.byQuantity.get(habitFor(draft));
  }
}

function habitFor({ order, stock }: OrderDraft): string {
  return generateKey(orderKind(stock), stock.isCFD, isPurchase(order.side));
}
