import { DestroyRef, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { hasPrice, isPurchase } from '@protocol/codes/orders';
import { symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { PRICE_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import {
  ConvertedPrice,
  PriceOrYield,
  StoreFixedIncomeProfileDataStore,
} from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { amountFault, toNumber } from '@app/stores/trading/money/amounts';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { roundAmount } from '@app/stores/trading/money/amounts';
import { faultOf, readEntry } from '@app/stores/trading/tickets/typed-number';

/** At which price a bond is ordered, and what it yields then. The one of both that was typed last decides. */
export class BondPrice {
  private readonly profiles = inject(StoreFixedIncomeProfileDataStore);
  /** Until something is typed, the price is that of the market when the ticket was opened. */
  private readonly typed = signal<'price' | 'yield' | undefined>(undefined);
  private readonly typedYield = signal<number | undefined>(undefined);
  private readonly foundYield = signal<number | undefined>(undefined);

  readonly hasLimit = computed(() => hasPrice(this.draft.order.orderType));
  private readonly marketPrice = computed(() => {
    const { bestAskPrice, bestBidPrice } = this.draft.stock.live();
    const profile = this.profiles.getOrAddItem([this.draft.order.exchangeCode, this.draft.order.symbolCode]).live();
    const [best, told] = isPurchase(this.draft.order.side)
      ? [bestAskPrice, profile.askPercentage]
      : [bestBidPrice, profile.bidPercentage];
    return [best, told].find(price => price > 0) ?? 0;
  });
  /** For what a price is proposed; it stays the same while the market moves. */
  private readonly occasion = computed(() => {
    const { exchangeCode, symbolCode, side } = this.draft.order;
    return [exchangeCode, symbolCode, side, this.marketPrice() > 0].join();
  });
  private readonly proposed = linkedSignal<string, number>({
    source: this.occasion,
    computation: () => roundAmount(untracked(this.marketPrice), PRICE_DECIMALS),
  });
  /** In the field; not a number for what is none. */
  readonly limit = computed(() => {
    const { isAmendOrder, orderPrice } = this.draft.order;
    if (!this.typed() && !isAmendOrder) return this.proposed() || undefined;
    return typeof orderPrice === 'number' ? orderPrice : undefined;
  });
  /** Why it can't leave, as the key of the text. One that was not typed stands in the market already. */
  readonly fault = computed(() => {
    if (!this.hasLimit()) return undefined;
    const limit = toNumber(this.limit());
    const figure = this.typed() === 'yield' ? this.typedYield() : this.limit();
    if (!(limit > 0)) return faultOf(figure, 'PRICE_ZERO_MSG');
    const fault = this.typed() ? amountFault(limit, PRICE_DECIMALS) : undefined;
    return fault === 'AMOUNT_TOO_FINE' ? 'PRICE_TOO_FINE' : fault;
  });
  /** At which the order is estimated: a limit, or what the other side of the market says; 0 while nobody knows. */
  readonly value = linkedSignal<{ readonly price: number; readonly isTyped: boolean }, number>({
    source: () => ({
      price: this.hasLimit() ? toNumber(this.limit()) : this.marketPrice(),
      isTyped: this.draft.order.step === 'form',
    }),
    // What is confirmed stands still.
    computation: ({ price, isTyped }, previous) => (previous && !isTyped ? previous.value : price),
  });
  readonly yield = computed(() =>
    this.typed() === 'yield' && this.hasLimit() ? this.typedYield() : this.foundYield(),
  );

  constructor(private readonly draft: OrderDraft) {
    const asked = computed(
      (): PriceOrYield => {
        const bond = symbolKey(draft.order.exchangeCode, draft.order.symbolCode);
        if (this.typed() === 'yield' && this.hasLimit()) return { bond, ytm: this.typedYield() };
        return { bond, price: this.value() || undefined };
      },
      { equal: isSame },
    );
    effect(onCleanup => {
      const question = asked();
      const isComplete = Number.isFinite(question.price ?? question.ytm);
      // Beside the price of the market, which moves by itself, the former one stays until there is another.
      if (this.hasLimit() || !isComplete) this.foundYield.set(undefined);
      if (!isComplete) return;
      const timer = setTimeout(() => {
        this.profiles.conversions.ask(question);
      }, TimeIntervals.ThreeHundredMSeconds);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
    this.profiles.priceAndYield$.pipe(takeUntilDestroyed(inject(DestroyRef))).subscribe(converted => {
      if (isSame(converted.asked, asked())) this.take(converted);
    });
  }

  /** For the next order. */
  begin(): void {
    this.typed.set(undefined);
    this.typedYield.set(undefined);
  }

  /** The one in the order counts as typed. */
  keepConfirmed(): void {
    if (!this.typed() && this.hasLimit()) this.typed.set('price');
  }

  typePrice(text: string): void {
    this.typed.set('price');
    this.draft.order.orderPrice = readEntry(text);
  }

  /** Until its price is known, there is none: nobody sends the former one. */
  typeYield(text: string): void {
    const ytm = readEntry(text, true);
    if (this.typed() === 'yield' && ytm === this.typedYield()) return; // 5.50 after 5.5: nobody would ask for its price again
    this.typed.set('yield');
    this.typedYield.set(ytm);
    this.draft.order.orderPrice = undefined;
  }

  private take({ asked, price, ytm }: ConvertedPrice): void {
    if (asked.ytm === undefined) this.foundYield.set(ytm);
    // Other screens ask the same of a bond: what is confirmed keeps its price.
    else if (!this.draft.order.isOrderSubmitted) this.draft.order.orderPrice = roundAmount(price, PRICE_DECIMALS);
  }
}

function isSame(one: PriceOrYield, other: PriceOrYield): boolean {
  return one.bond === other.bond && one.price === other.price && one.ytm === other.ytm;
}
