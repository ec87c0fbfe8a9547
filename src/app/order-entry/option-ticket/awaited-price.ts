import { computed, linkedSignal, signal, untracked } from '@angular/core';
import { ConditionOperator } from '@protocol/codes/order-conditions';
import { operatorTowards, watchedPrice } from '@app/stores/trading/tickets/watched-price';
import { OptionDraft } from './option-draft';

/**
 * How the price for which an order waits is compared. Hardly any is ever met to the last digit, so until the customer
 * chooses, it is to be reached from where the contract stands when he names it.
 */
export class AwaitedPrice {
  private readonly isChosen = signal(false);
  private readonly price = computed(() => {
    const [contract] = this.draft.contracts();
    return contract ? watchedPrice(contract.live(), this.draft.order.condOrderField) : 0;
  });
  private readonly terms = computed(() => {
    const { condOrderField, condOrderValue } = this.draft.order;
    return [this.draft.contracts()[0]?.symbolCode, condOrderField, condOrderValue, this.price() > 0].join();
  });
  private readonly proposed = linkedSignal({
    source: this.terms,
    computation: () => untracked(() => operatorTowards(this.draft.order.condOrderValue ?? 0, this.price())),
  });
  readonly operator = computed(() => {
    const { condOrderOpperator, isAmendOrder } = this.draft.order;
    return this.isChosen() || isAmendOrder ? condOrderOpperator : this.proposed();
  });

  constructor(private readonly draft: OptionDraft) {}

  begin(): void {
    this.isChosen.set(false);
  }

  /** The market may have passed the price since he named it there. */
  takeOver(other: AwaitedPrice): void {
    this.isChosen.set(other.isChosen());
    this.proposed.set(other.operator());
  }

  choose(operator: ConditionOperator): void {
    this.isChosen.set(true);
    this.draft.order.condOrderOpperator = operator;
  }
}
