import { Signal, computed, inject } from '@angular/core';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WidgetOption } from '@app/widget-framework/workspace/area-bar';

const { Currency, Symbol: OfSymbol, One, Two, Three, Four, Five } = PortfolioDecimalOption;

/** Which positions are shown, in which currency and with how many decimals. */
export function portfolioOptions(): Signal<readonly WidgetOption[]> {
  const texts = injectTexts();
  const preferenceService = inject(PreferenceService);
  const { userEntity } = inject(TradeUserDataStore);
  return computed(() => {
    const user = userEntity.live();
    const start = AllOption.All;
    const portfolios = [{ value: start, viewValue: texts.ALL }, ...user.portfolioDropDownList()];
    const currencies = user.currencyList.map(code => ({ value: code, viewValue: code }));
    const decimals = [
      { value: Currency, viewValue: texts.DECIMALS_OF_CURRENCY },
      { value: OfSymbol, viewValue: texts.DECIMALS_OF_SYMBOL },
      ...[One, Two, Three, Four, Five].map(value => ({
        value,
        viewValue: texts.DECIMALS_OF_NUMBER.replace('|COUNT|', String(value)),
      })),
    ];
    const currency = preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
    const decimal = Number(preferenceService.getPrefAsString(Preferences.PortfolioDecimalPlaces)) || Currency;
    return [
      { name: 'selectedPortfolio', label: 'PORTFOLIO', items: portfolios, start },
      { name: 'selectedCurrency', label: 'CURRENCY', items: currencies, start: currency },
      { name: 'selectedDecimalPlaces', label: 'DECIMAL_PLACES', items: decimals, start: decimal },
    ];
  });
}
