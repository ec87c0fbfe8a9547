import { Injectable, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ChosenBank } from '../form/bank-choice';

/** Where the last withdrawal was to go: a look at another page doesn't cost the customer that. The amount he types anew. */
@Injectable({ providedIn: 'root' })
export class WithdrawalDraft {
  readonly account = signal<string | undefined>(undefined);
  readonly paymentMethod = signal(PaymentMethod.Bank);
  readonly bank = signal<ChosenBank | undefined>(undefined);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      for (const field of [this.account, this.bank]) field.set(undefined);
      this.paymentMethod.set(PaymentMethod.Bank);
    });
  }
}
