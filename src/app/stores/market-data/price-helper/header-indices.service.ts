/*
 * Puts together the indices for the header. The user's saved list comes first, or else the
 * proposal from the configuration, which is then saved as a preference. The main indices of the
 * markets follow. Both lists consist of stock entities.
 */
import { Injectable, inject } from '@angular/core';
import { readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { ConfigService } from '@app/core/configuration/config.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from './price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';
import { UserState } from '@auth/user-state';

/** The indices that the user follows in the header. */
@Injectable({ providedIn: 'root' })
export class HeaderIndices {
  private readonly configService = inject(ConfigService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userState = UserState.getInstance();

  /** What the user has chosen; before that what the institution proposes, which counts as chosen from then on. */
  async getPrefSavedIndicesList(): Promise<readonly StockEntity[]> {
    // A missing list and an empty one are treated alike here, and both lead to the proposal.
    const saved = this.preferenceService.getPrefAsStringArray(Preferences.AppUSIndicesHeaderSelectedList) ?? [];
    if (saved.length) return this.stocks(saved);
    const proposed = (await this.configService.getConfigVal('topPanelHeaderConfig'))?.[PANEL_EXCHANGE];
    if (!proposed) return [];
    // Sorts a copy, so the configuration's own array keeps its order.
    const sorted = proposed.toSorted((one, other) => one.index - other.index);
    const keys = sorted.map(({ exchangeCode, symbolCode }) => symbolKey(exchangeCode, symbolCode));
    // Only a preference that was not set is written. In the other case the proposal is shown but
    // not saved.
    if (this.preferenceService.isUnset(Preferences.AppUSIndicesHeaderSelectedList)) {
      this.preferenceService.setStringPrefArray(Preferences.AppUSIndicesHeaderSelectedList, keys);
      this.preferenceService.savePreferences(true);
    }
    return this.stocks(keys);
  }

  /** Those of the user, then the main index of every other market. */
  async getAll(): Promise<readonly StockEntity[]> {
    const main = this.priceHelperService.getMainIndicesList();
    // The configuration is not asked for if US markets are off for the user.
    const hasPanel = this.userState.isUsEnabled() && (await this.configService.getConfigVal('topPanelHeaderConfig'));
    if (!hasPanel) return main;
    // The set compares entities by identity. An index that is the same entity in both lists
    // appears once, at the user's place.
    return [...new Set([...(await this.getPrefSavedIndicesList()), ...main])];
  }

  /**
   * Takes saved keys of the form that `symbolKey` writes and keeps their order.
   */
  private stocks(keys: readonly string[]): readonly StockEntity[] {
    return readSymbolKeys(keys).map(pair => this.exchangeDataStore.getOrAddStock(pair));
  }
}
