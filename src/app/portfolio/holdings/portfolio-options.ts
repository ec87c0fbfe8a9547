import { Signal, computed, inject } from '@angular/core';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Translations } from '@app/core/localization/translations';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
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
    // Managed portfolios have a list of their own
    const own = user.portfolioDropDownList(true).map(({ value, viewValue, currency }) => ({
      value,
      viewValue,
      brings: currency ? { selectedCurrency: currency } : undefined,
    }));
    const portfolios = [{ value: start, viewValue: texts.ALL }, ...own];
    const currencies = user.currencyOptions;
    const currency = preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
    const decimal = Number(preferenceService.getPrefAsString(Preferences.PortfolioDecimalPlaces)) || Currency;
    return [
      { name: 'selectedPortfolio', label: 'PORTFOLIO', items: portfolios, start },
      { name: 'selectedCurrency', label: 'CURRENCY', items: currencies, start: currency },
      { name: 'selectedDecimalPlaces', label: 'DECIMAL_PLACES', items: decimalOptions(texts), start: decimal },
    ];
  });
}

export function decimalOptions({
  DECIMALS_OF_CURRENCY,
  DECIMALS_OF_SYMBOL,
  DECIMALS_OF_NUMBER,
}: Translations): readonly SelectOption<PortfolioDecimalOption>[] {
  return [
    { value: Currency, viewValue: DECIMALS_OF_CURRENCY },
    { value: OfSymbol, viewValue: DECIMALS_OF_SYMBOL },
    ...[One, Two, Three, Four, Five].map(value => ({
      value,
      viewValue: DECIMALS_OF_NUMBER.replace('|COUNT|', String(value)),
    })),
  ];
}
