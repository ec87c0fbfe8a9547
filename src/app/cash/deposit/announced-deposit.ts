import { Injectable, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { SessionEndService } from '@app/core/events/session-end.service';
import { CashRequestList, isUndecided } from '../requests/cash-request-list';

/** What the customer needs to know at his own bank. */
export interface AnnouncedDeposit {
  /** With its currency. */
  readonly amount: string;
  readonly paymentMethod: PaymentMethod;
  readonly bankName: string;
  readonly accountNumber: string;
  readonly reference?: string;
}

/**
 * The deposit that was announced last: its money is still to be sent, also after a look at other pages. Once it has come,
 * or the deposit was called off, nobody is asked for it any more.
 */
@Injectable({ providedIn: 'root' })
export class LastAnnouncedDeposit {
  private readonly requests = new CashRequestList();
  readonly deposit = signal<AnnouncedDeposit | undefined>(undefined);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.deposit.set(undefined);
      this.requests.records.set([]);
    });
    this.requests.changes.subscribe(() => void this.lookForIt());
  }

  async lookForIt(): Promise<void> {
    if (!this.deposit()?.reference) return;
    await this.requests.load();
    const reference = this.deposit()?.reference;
    const request = this.requests.records().find(({ requestId }) => requestId === reference);
    if (request && !isUndecided(request)) this.deposit.set(undefined);
  }
}
