import { Injectable, computed, inject } from '@angular/core';
import { readSymbolKey, readSymbolKeys } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { countryName } from '@app/stores/market-data/price-helper/describe-code';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { LIQUID_CASH } from './invest/breakdown-shares';

/** What the codes of the advisory back end are called. */
@Injectable({ providedIn: 'root' })
export class AdvisoryNames {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly texts = injectTexts();

  /** Of a symbol by its key; its code until the name is there. */
  symbol(key: string): string {
    if (key === LIQUID_CASH) return this.texts.LIQUID_CASH;
    const pair = readSymbolKey(key);
    const { shortDesc } = pair ? this.exchangeDataStore.getOrAddStock(pair).live() : {};
    return isKnownText(shortDesc) ? shortDesc : (pair?.[1] ?? key);
  }

  sector(code: string): string {
    if (code === LIQUID_CASH) return this.texts.LIQUID_CASH;
    if (code === '0') return this.texts.ALL;
    return (this.masterDataStore.getGicsL1Data(code)?.shortDesc ?? code) || this.texts.OTHERS; // funds belong to none
  }

  country(code: string): string {
    if (code === LIQUID_CASH) return this.texts.LIQUID_CASH;
    return code === 'ALL' ? this.texts.ALL : countryName(code, this.masterDataStore);
  }
}

/** Has the names of symbols loaded that are known by their keys. To be called in a constructor. */
export function followNames(keys: () => readonly string[]): void {
  const known = computed(() => [...new Set(keys())], { equal: (one, other) => one.join() === other.join() });
  followSymbols(() => readSymbolKeys(known()), { feeds: () => [] });
}
