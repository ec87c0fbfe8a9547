import { Signal, computed, linkedSignal } from '@angular/core';
import { BankAccountRecord, BankRecord } from '@protocol/trade/master-data-records';

/**
 * A bank and one of its accounts. Until the customer chooses, and whenever the currency changes, it is an account in the
 * wanted currency, or the first one where there is none.
 */
export class BankChoice {
  private readonly proposedBank = computed(() => {
    const banks = this.banks();
    const hasCurrency = (bank: BankRecord) => accountsOf(bank).some(({ currency }) => currency === this.currency());
    return (banks.find(hasCurrency) ?? banks[0])?.bankCode;
  });
  readonly bankCode = linkedSignal({
    source: () => [this.currency(), this.proposedBank()].join(),
    computation: () => this.proposedBank(),
  });
  readonly bank = computed(() => this.banks().find(({ bankCode }) => bankCode === this.bankCode()));
  readonly accounts = computed(() => accountsOf(this.bank()));
  private readonly proposedAccount = computed(() => {
    const accounts = this.accounts();
    return (accounts.find(({ currency }) => currency === this.currency()) ?? accounts[0])?.bankAccNum;
  });
  readonly accountNumber = linkedSignal({
    source: () => [this.currency(), this.bankCode(), this.proposedAccount()].join(),
    computation: () => this.proposedAccount(),
  });
  readonly account = computed(() => this.accounts().find(({ bankAccNum }) => bankAccNum === this.accountNumber()));

  constructor(
    readonly banks: Signal<readonly BankRecord[]>,
    private readonly currency: () => string,
  ) {}
}

/** The customer's banks and those of the brokerage name their accounts differently. */
function accountsOf(bank: BankRecord | undefined): readonly BankAccountRecord[] {
  return bank?.bankAccountList ?? bank?.bankAccount ?? [];
}
