import { Injectable, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { FinanceRequestTypes } from '@protocol/trade/message-types';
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
  /** For who shows the deposit: the brokerage may have decided on it. */
  readonly changes = this.requests.changes;
  readonly deposit = signal<AnnouncedDeposit | undefined>(undefined);
  /** Has been awaited by the list of requests, which may know of it a little later. */
  private listed: AnnouncedDeposit | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.deposit.set(undefined);
      this.listed = undefined;
      this.requests.records.set([]);
    });
  }

  async lookForIt(): Promise<void> {
    if (!this.deposit()) return;
    await this.requests.load();
    const deposit = this.deposit();
    const records = this.requests.records();
    const named = records.filter(({ requestId }) => requestId === deposit?.reference);
    // Where it can't be told by its number, its money is asked for while that of any deposit is awaited.
    const own = named.length ? named : records.filter(({ type }) => type === Number(FinanceRequestTypes.Deposit));
    if (own.some(isUndecided)) this.listed = deposit;
    else if (named.length || this.listed === deposit) this.deposit.set(undefined);
  }
}
