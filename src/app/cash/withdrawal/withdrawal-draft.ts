import { Injectable, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ChosenBank } from '../form/bank-choice';
import { MoneyDraft } from '../form/money-form';

/** What the customer has typed of a withdrawal: a look at another page doesn't cost him that, nor does a refusal. */
@Injectable({ providedIn: 'root' })
export class WithdrawalDraft implements MoneyDraft {
  readonly account = signal<string | undefined>(undefined);
  readonly amount = signal<number | undefined>(undefined);
  readonly paymentMethod = signal(PaymentMethod.Bank);
  readonly bank = signal<ChosenBank | undefined>(undefined);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      for (const field of [this.account, this.amount, this.bank]) field.set(undefined);
      this.paymentMethod.set(PaymentMethod.Bank);
    });
  }
}
