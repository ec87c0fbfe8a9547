import { Component, computed, inject, input } from '@angular/core';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';

/** Says since when no prices arrive, by the clock of the page: they stop everywhere at once. Nothing while they do. */
@Component({
  selector: 'app-prices-stopped',
  template: `{{ text() }}`,
  styles: ':host { color: var(--warn); }',
  host: { role: 'status', '[hidden]': '!text()' },
})
export class PricesStoppedComponent {
  readonly exchange = input.required<string>();
  /** For who is about to order by these prices. */
  readonly isWarning = input(false);

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly pageClock = inject(PageClock);
  private readonly priceFlow = inject(PriceFlow);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  protected readonly text = computed(() => {
    if (!this.priceFlow.hasStopped()) return '';
    const { PRICES_STOPPED_AT, PRICES_STOPPED_ORDER } = this.texts;
    const { marketTime } = this.exchangeDataStore.getOrAddExchange(this.exchange()).live();
    const time = this.priceHelperService.formatTimeByExchange(marketTime, this.pageClock.exchangeCode);
    const notice = PRICES_STOPPED_AT.replace('|TIME|', time);
    return this.isWarning() ? `${notice}. ${PRICES_STOPPED_ORDER}` : notice;
  });
}
