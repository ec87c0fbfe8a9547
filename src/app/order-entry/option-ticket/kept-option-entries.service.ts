import { Injectable, inject } from '@angular/core';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OptionEntry } from './option-entry';

/** What customers have begun in tickets beside a chain that went away with their page, by what they had chosen there. */
@Injectable({ providedIn: 'root' })
export class KeptOptionEntries {
  private readonly entries = new WeakMap<OptionTicketOrder, OptionEntry>();
  private readonly orderSubmissions = inject(OrderSubmissions);

  /** An order on its way, in a window of its own, or looked for in the list is no draft any more. */
  keep(chosen: OptionTicketOrder, entry: OptionEntry): void {
    const { step } = entry.draft.order;
    const mayBeSent = step === 'sending' || step === 'checked' || entry.isElsewhere();
    if (!mayBeSent && !this.orderSubmissions.awaitsOrderList()) this.entries.set(chosen, entry);
  }

  /** Gives it out once. */
  take(chosen: OptionTicketOrder): OptionEntry | undefined {
    const entry = this.entries.get(chosen);
    this.entries.delete(chosen);
    return entry;
  }
}
