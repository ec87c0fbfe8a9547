import { Signal, computed, inject } from '@angular/core';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';

export interface ShownAmounts {
  readonly currency: Signal<string>;
  readonly decimals: Signal<number>;
  /** What the customer has chosen for amounts in any currency; nothing while each has its own decimals. */
  readonly fixedDecimals: Signal<number | undefined>;
}

/**
 * How the page shows amounts: the header of the portfolio analysis says it, elsewhere the list of the holdings. To be
 * called in a field initialiser.
 */
export function shownAmounts(): ShownAmounts {
  const header = portfolioHeader();
  const portfolioDataStore = inject(PortfolioDataStore);
  const priceHelperService = inject(PriceHelperService);
  const preferredCurrency = livePreference(Preferences.PortfolioDefaultCurrency);
  const preferredDecimals = livePreference(Preferences.PortfolioDecimalPlaces);
  const currency = computed(
    () => header()?.newCurrency ?? (portfolioDataStore.selectedCurrencyInFilter || preferredCurrency()),
  );
  const choice = computed((): PortfolioDecimalOption => {
    const shown = header()?.decimalPlaces ?? portfolioDataStore.selectedDecimalPlacesInFilter;
    return Number(shown || preferredDecimals()) || PortfolioDecimalOption.Currency;
  });
  return {
    currency,
    decimals: computed(() => priceHelperService.getAmountDecimals(choice(), currency())),
    fixedDecimals: computed(() => (choice() < PortfolioDecimalOption.Currency ? choice() : undefined)),
  };
}
