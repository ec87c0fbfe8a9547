import { Injectable, inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { SessionEndService } from '@app/core/events/session-end.service';
import { orderKind } from '../rules/order-kind';
import { OrderDraft } from './order-draft';

/**
 * By value or by quantity: who has ordered for 250 USD, and types 250 again, doesn't mean shares, whichever side, ticket or
 * symbol he has turned to. Once he orders by quantity there, the other side goes by value only if he has done so himself.
 * Contracts have habits of their own.
 */
@Injectable({ providedIn: 'root' })
export class EntryHabits {
  /** The sides that begin by value, and whether he has ordered so on that side. */
  private readonly byValue = new Map<string, boolean>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.byValue.clear();
    });
  }

  /** To be called when the customer is done with an order. What is amended was entered before. */
  note(draft: OrderDraft): void {
    const { byOrderQuantity, isAmendOrder, isWayChosen } = draft.order;
    if (isAmendOrder || (byOrderQuantity && !isWayChosen)) return; // another screen may have prepared it by quantity
    const [own, other] = [habitFor(draft), habitFor(draft, !isPurchase(draft.order.side))];
    const isOtherOwn = !!this.byValue.get(other);
    if (!byOrderQuantity) this.byValue.set(own, true).set(other, isOtherOwn);
    else for (const side of isOtherOwn ? [own] : [own, other]) this.byValue.delete(side);
  }

  /** How an order like this one begins. */
  isByQuantity(draft: OrderDraft): boolean {
    return !this.byValue.has(habitFor(draft));
  }
}

function habitFor({ order, stock }: OrderDraft, isBought = isPurchase(order.side)): string {
  return generateKey(orderKind(stock), stock.isCFD, isBought);
}
