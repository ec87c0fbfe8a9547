import { Injectable, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { SessionEndService } from '@app/core/events/session-end.service';

/** What the customer needs to know at his own bank. */
export interface AnnouncedDeposit {
  /** With its currency. */
  readonly amount: string;
  readonly paymentMethod: PaymentMethod;
  readonly bankName: string;
  readonly accountNumber: string;
  readonly reference?: string;
}

/** The deposit that was announced last: its money is still to be sent, also after a look at other pages. */
@Injectable({ providedIn: 'root' })
export class LastAnnouncedDeposit {
  readonly deposit = signal<AnnouncedDeposit | undefined>(undefined);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.deposit.set(undefined);
    });
  }
}
