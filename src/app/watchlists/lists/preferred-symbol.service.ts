import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';

/** What screens show that have nothing to say of the symbol in use, as company pages of a bond. */
@Injectable({ providedIn: 'root' })
export class PreferredSymbol {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** The first share of the customer's own market, once and for all. */
  settle(): void {
    // before the server's copy has come nobody knows whether he has one
    if (!this.preferenceService.isInitialPrefSet) return;
    if (this.preferenceService.getPrefAsString(Preferences.preferredSymbol)) return;
    const [market] = this.userState.defaultExchangeList;
    const stocks = market ? this.exchangeDataStore.getOrAddExchange(market).stockStore.values() : [];
    const ofShares = Number(AssetClassTypes.Equity);
    const share = [...stocks].find(({ isMetaLoaded, assetClass }) => isMetaLoaded && assetClass === ofShares);
    if (!share) return;
    const { exgStock, exchangeCode, symbolCode } = share;
    this.preferenceService.setStringPref(Preferences.preferredSymbol, exgStock);
    this.preferenceService.savePreferences(false);
    this.userState.preferredSymbol = { exchangeCode, symbolCode };
  }
}
