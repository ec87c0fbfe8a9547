import { Injectable, inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { SessionEndService } from '@app/core/events/session-end.service';
import { orderKind } from '../rules/order-kind';
import { OrderDraft } from './order-draft';

/**
 * By value or by quantity: who has ordered for 250 USD, and types 250 again, doesn't mean shares, whichever side, ticket or
 * symbol he has turned to. That he has ordered by quantity counts for the same side alone. Contracts have habits of their own.
 */
@Injectable({ providedIn: 'root' })
export class EntryHabits {
  private readonly byValue = new Set<string>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.byValue.clear();
    });
  }

  /** To be called when the customer is done with an order. What is amended was entered before. */
  note(draft: OrderDraft): void {
    const { byOrderQuantity, isAmendOrder, isWayChosen } = draft.order;
    if (isAmendOrder) return;
    if (!byOrderQuantity) for (const isBought of [true, false]) this.byValue.add(habitFor(draft, isBought));
    else if (isWayChosen) this.byValue.delete(habitFor(draft)); // else another screen has prepared it so
  }

  /** How an order like this one begins. */
  isByQuantity(draft: OrderDraft): boolean {
    return !this.byValue.has(habitFor(draft));
  }
}

function habitFor({ order, stock }: OrderDraft, isBought = isPurchase(order.side)): string {
  return generateKey(orderKind(stock), stock.isCFD, isBought);
}
