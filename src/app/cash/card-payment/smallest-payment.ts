import { computed, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { generateKey } from '@app/core/formatting/keys';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';

/** The smallest card payment that the brokerage takes. */
export class SmallestPayment {
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly inquiry = new LatestInquiry();
  private readonly answer = signal<{ readonly deposits: number; readonly currency: string } | undefined>(undefined);

  /** As the brokerage names it; empty as long as it is not known. */
  readonly text = computed(() => {
    const answer = this.answer();
    return answer ? `${answer.currency} ${answer.deposits}` : '';
  });
  /** In the currency of the card; unknown without an exchange rate. */
  readonly amount = computed(() => {
    const { deposits = 0, currency = this.cardCurrency } = this.answer() ?? {};
    const rates = this.exchangeRateDataStore.exchangeRateMap;
    const rate = currency === this.cardCurrency ? 1 : rates.get(generateKey(currency, this.cardCurrency))?.buyRate;
    return rate && tidyAmount(deposits * rate);
  });

  constructor(private readonly cardCurrency: string) {}

  async request(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.MinKnetPayment);
    const [deposits, currency] = [Number(answer?.['deposits']), answer?.['currency']];
    if (deposits > 0 && typeof currency === 'string') this.answer.set({ deposits, currency });
  }
}
