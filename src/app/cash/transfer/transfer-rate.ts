import { computed, effect, inject, signal, untracked } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { generateKey } from '@app/core/formatting/keys';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';

/** What the first of two currencies is worth in the second, asked for again whenever the brokerage has new rates. */
export class TransferRate {
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly inquiry = new LatestInquiry(true);
  private readonly answered = signal<number | undefined>(undefined);

  /** Unknown until the brokerage has told it. */
  readonly currencyRate = computed(() => {
    const [from, to] = this.currencies();
    if (!from || !to) return undefined;
    if (from === to) return 1;
    return this.answered() ?? this.exchangeRateDataStore.exchangeRateMap.get(generateKey(from, to))?.buyRate;
  });

  constructor(private readonly currencies: () => readonly [from: string | undefined, to: string | undefined]) {
    const pair = computed(() => generateKey(...this.currencies()));
    effect(() => {
      pair();
      void this.exchangeRateDataStore.exchangeRateMap;
      untracked(() => {
        void this.requestExchangeRate(...this.currencies());
      });
    });
  }

  private async requestExchangeRate(from: string | undefined, to: string | undefined): Promise<void> {
    this.answered.set(undefined); // it may be that of other currencies
    if (!from || !to) return;
    const answer = await this.inquiry.ask(TradeRequests.CashTransferRate, from, to);
    const rate = Number(answer?.['conversionRate']);
    if (rate > 0) this.answered.set(rate);
  }
}
