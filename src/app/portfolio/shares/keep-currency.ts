import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';

/** Whatever shows the portfolio opens in this currency from now on, also after the next login. */
export function keepCurrency(currency: string, preferenceService: PreferenceService): void {
  if (currency === preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency)) return;
  preferenceService.setStringPref(Preferences.PortfolioDefaultCurrency, currency);
  preferenceService.savePreferences(false);
}
