import { computed, inject, linkedSignal } from '@angular/core';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';

/** Stands for all of them. */
const ALL = '';

/** The exchanges whose stocks are ranked, alone or together. To be made where injection is possible. */
export class TopStockExchanges {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly pageClock = inject(PageClock);
  private readonly texts = injectTexts();
  private readonly userState = UserState.getInstance();
  /** Here, until the customer goes on to another exchange elsewhere. */
  private readonly chosen = linkedSignal(() => this.pageClock.chosenExchange);

  private readonly ranked = computed(() => {
    const exchanges = this.userState.exchangeList.map(code => this.exchangeDataStore.getOrAddExchange(code).live());
    return exchanges
      .filter(
        exchange => !exchange.isVirtualExg && !exchange.isCFD && exchange.isFeatureEnabled(ExchangeFeature.TopStocks),
      )
      .map(({ exchangeCode, longDesc }) => ({ value: exchangeCode, viewValue: longDesc }))
      .sort((one, other) => one.viewValue.localeCompare(other.viewValue));
  });
  readonly exchangeList = computed(() => {
    const ranked = this.ranked();
    return ranked.length === 1 ? ranked : [{ value: ALL, viewValue: this.texts.ALL }, ...ranked];
  });
  /** The exchange that the customer works with, until he chooses another one here. */
  readonly topStockExchange = computed(() => {
    const wanted = this.chosen();
    return this.exchangeList().find(({ value }) => value === wanted)?.value ?? this.exchangeList()[0]?.value ?? ALL;
  });
  readonly codes = computed(() => {
    const chosen = this.topStockExchange();
    return chosen === ALL ? this.ranked().map(({ value }) => value) : [chosen];
  });

  choose(exchangeCode: string): void {
    this.chosen.set(exchangeCode);
  }
}
