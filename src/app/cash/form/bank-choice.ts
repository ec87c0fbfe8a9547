import { Signal, WritableSignal, computed, signal } from '@angular/core';
import { BankAccountRecord, BankRecord } from '@protocol/trade/master-data-records';

/** Counts only for money in this currency. */
export interface ChosenBank {
  readonly currency: string;
  readonly bankCode: string;
  readonly accountNumber?: string;
}

/**
 * A bank and one of its accounts. Until the customer chooses, and whenever the currency changes, it is an account in the
 * wanted currency, or the first one where there is none.
 */
export class BankChoice {
  private readonly own = computed(() => {
    const chosen = this.chosen();
    return chosen?.currency === this.currency() ? chosen : undefined;
  });
  readonly bank = computed(() => {
    const banks = this.banks();
    const hasCurrency = (bank: BankRecord) => accountsOf(bank).some(({ currency }) => currency === this.currency());
    return banks.find(({ bankCode }) => bankCode === this.own()?.bankCode) ?? banks.find(hasCurrency) ?? banks[0];
  });
  readonly bankCode = computed(() => this.bank()?.bankCode);
  readonly accounts = computed(() => accountsOf(this.bank()));
  readonly account = computed(() => {
    const accounts = this.accounts();
    return (
      accounts.find(({ bankAccNum }) => bankAccNum === this.own()?.accountNumber) ??
      accounts.find(({ currency }) => currency === this.currency()) ??
      accounts[0]
    );
  });
  readonly accountNumber = computed(() => this.account()?.bankAccNum);

  constructor(
    readonly banks: Signal<readonly BankRecord[]>,
    private readonly currency: () => string,
    private readonly chosen: WritableSignal<ChosenBank | undefined> = signal(undefined),
  ) {}

  choose(bankCode: string, accountNumber?: string): void {
    this.chosen.set({ currency: this.currency(), bankCode, accountNumber });
  }
}

/** The customer's banks and those of the brokerage name their accounts differently. */
function accountsOf(bank: BankRecord | undefined): readonly BankAccountRecord[] {
  return bank?.bankAccountList ?? bank?.bankAccount ?? [];
}
