import { computed, linkedSignal, signal, untracked } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OptionDraft } from './option-draft';

const { Ask, Bid, Last, Max, Min } = ConditionalOrderFields;

const watched: Readonly<Partial<Record<ConditionalOrderFields, (contract: StockEntity) => number>>> = {
  [Last]: contract => contract.lastTradePrice,
  [Bid]: contract => contract.bestBidPrice,
  [Ask]: contract => contract.bestAskPrice,
  [Min]: contract => contract.lowPrice,
  [Max]: contract => contract.highPrice,
};

/**
 * How the price for which an order waits is compared. Hardly any is ever met to the last digit, so until the customer
 * chooses, it is to be reached from where the contract stands when he names it.
 */
export class AwaitedPrice {
  private readonly isChosen = signal(false);
  private readonly price = computed(() => {
    const [contract] = this.draft.contracts();
    return (contract && watched[this.draft.order.condOrderField]?.(contract.live())) ?? 0;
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

  takeOver(other: AwaitedPrice): void {
    this.draft.order.condOrderOpperator = other.operator();
    this.isChosen.set(other.isChosen());
  }

  choose(operator: ConditionOperator): void {
    this.isChosen.set(true);
    this.draft.order.condOrderOpperator = operator;
  }
}

function operatorTowards(value: number, price: number): ConditionOperator {
  if (!(value > 0 && price > 0) || value === price) return ConditionOperator.Equal;
  return value > price ? ConditionOperator.GreatOrEqual : ConditionOperator.LessOrEqual;
}
