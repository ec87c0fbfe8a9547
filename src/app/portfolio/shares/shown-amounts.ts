import { Signal, computed, inject } from '@angular/core';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';

export interface ShownAmounts {
  readonly currency: Signal<string>;
  readonly decimals: Signal<number>;
}

/** How the list of the portfolio page shows amounts: its cards do the same. To be called in a field initialiser. */
export function shownAmounts(): ShownAmounts {
  const portfolioDataStore = inject(PortfolioDataStore);
  const preferenceService = inject(PreferenceService);
  const priceHelperService = inject(PriceHelperService);
  const preferred = (key: Preferences) => {
    preferenceService.revision();
    return preferenceService.getPrefAsString(key);
  };
  const currency = computed(
    () => portfolioDataStore.selectedCurrencyInFilter || preferred(Preferences.PortfolioDefaultCurrency),
  );
  const decimals = computed(() => {
    const choice = portfolioDataStore.selectedDecimalPlacesInFilter || preferred(Preferences.PortfolioDecimalPlaces);
    return priceHelperService.getAmountDecimals(Number(choice) || PortfolioDecimalOption.Currency, currency());
  });
  return { currency, decimals };
}
