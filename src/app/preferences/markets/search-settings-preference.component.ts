/*
 * Holds a draft of the instrument kinds and exchanges for the symbol search until keep() stores
 * it. Switches for kinds go to a PreferenceChanges object, while ticks for markets live in a
 * signal holding a set of exchange codes. The rows and groups for the template are computed from
 * those two and from the institution's defaults. keep() checks the whole draft first and writes
 * afterwards, so a refused save stores neither part.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { instrumentTypes } from '@app/config/instrument-types';
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { ExchangeGroup, SearchedExchange, exchangesToKeep, groupExchanges } from './exchange-groups';

const FUNDS = 'CFSFUNDS';

/** The kinds of instruments and the markets in which the symbol search looks. */
@Component({
  selector: 'app-search-settings-preference',
  imports: [MatCheckbox, MatSlideToggle, PreferenceItemComponent],
  templateUrl: './search-settings-preference.component.html',
  styleUrl: './search-settings-preference.component.scss',
})
export class SearchSettingsPreferenceComponent extends PreferenceItemBase {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly instConfigService = inject(InstConfigService);
  private readonly priceHelperService = inject(PriceHelperService);

  private readonly changes = new PreferenceChanges();
  /** Every search finds the US indices. */
  private readonly codes = this.userState.searchableExchangeList.filter(code => code !== PANEL_EXCHANGE);
  /**
   * With no saved list, every searchable exchange starts ticked; a saved list is taken as it is,
   * even an empty one. The field must stay below codes, because class fields are initialised in
   * order.
   */
  private readonly ticked = signal<ReadonlySet<string>>(new Set(this.savedExchanges ?? this.codes));

  /** What the institution has switched off stays off, whatever the customer once chose. */
  protected readonly settingOptions = computed(() => {
    // A kind missing from the defaults gets no row at all. One that is present with a value other
    // than true keeps its row, but is off and can't be edited.
    const defaults = this.instConfigService.getSearchSettingDefaultConfig();
    return instrumentTypes
      .filter(({ key }) => key in defaults)
      .map(({ key, label, icon }) => {
        const allowEdit = defaults[key] === true;
        const preference = `${Preferences.TCLSearchSettingOptions}.${key}`;
        const enbled = allowEdit && this.changes.flag(preference, true);
        return { preference, label: this.texts[label] ?? label, icon, enbled, allowEdit };
      });
  });
  protected readonly groups = computed(() => groupExchanges(this.codes.map(code => this.describe(code))));
  /**
   * A group made of all the others, so that stateOf() and tick() serve the overall box just as
   * they serve a single group.
   */
  protected readonly all = computed((): ExchangeGroup => ({
    name: this.texts.ALL,
    exchanges: this.groups().flatMap(({ exchanges }) => exchanges),
  }));

  /**
   * Reads the preference anew on each call, so keep() compares with what is saved at that moment
   * and not with what was there when the page opened.
   */
  private get savedExchanges(): readonly string[] | undefined {
    return this.preferencesService.getPrefAsStringArray(Preferences.SearchSelectedExchanges);
  }

  /**
   * Returns false, after a message, when the search would be left without a kind or without a
   * market. An empty list of kinds or codes passes its check, since there is nothing to choose
   * from.
   */
  override keep(): boolean {
    const kinds = this.settingOptions();
    const isAnyKind = kinds.length === 0 || kinds.some(({ enbled }) => enbled);
    // Looks for ticks among the current codes. With codes A and B and X as the sole tick, left
    // from an older saved list, the save is refused.
    const isAnyMarket = this.codes.length === 0 || this.codes.some(code => this.ticked().has(code));
    if (!isAnyKind || !isAnyMarket) {
      this.showSnackBar(this.texts.SEARCH_PREF_SAVE_FAILED, 'snack-fail');
      return false;
    }
    this.changes.write();
    // Three results are possible: null clears the preference, an array is stored, and undefined
    // leaves the saved value alone.
    const kept = exchangesToKeep(this.codes, this.ticked(), this.savedExchanges);
    if (kept === null) this.preferencesService.setStringPref(Preferences.SearchSelectedExchanges, null);
    else if (kept) this.preferencesService.setStringPrefArray(Preferences.SearchSelectedExchanges, kept);
    return true;
  }

  protected switchKind(preference: string, isOn: boolean): void {
    this.changes.choose(preference, String(isOn));
  }

  protected isTicked({ code }: SearchedExchange): boolean {
    return this.ticked().has(code);
  }

  /** Undefined: some are ticked and some are not. */
  protected stateOf({ exchanges }: ExchangeGroup): boolean | undefined {
    // Of three exchanges, three ticks give true, one gives undefined and none gives false. An
    // empty group gives true, because 0 equals 0.
    const count = exchanges.filter(exchange => this.isTicked(exchange)).length;
    return count === exchanges.length || (count > 0 ? undefined : false);
  }

  protected tick(exchanges: readonly SearchedExchange[], isTicked: boolean): void {
    const codes = exchanges.map(({ code }) => code);
    // Takes the given codes out first and appends them again if they are to be ticked. From A and
    // B, ticking B and C gives A, B, C; unticking them gives A. A new Set is built because a
    // signal compares by identity and wouldn't notice a change inside the old one.
    this.ticked.update(ticked => {
      const others = [...ticked].filter(code => !codes.includes(code));
      return new Set(isTicked ? [...others, ...codes] : others);
    });
  }

  private describe(code: string): SearchedExchange {
    const { countryCode, longDesc } = this.exchangeDataStore.getOrAddExchange(code).live();
    const shown = this.priceHelperService.getDisplayExchangeCode(code);
    // These codes go under the global heading, whatever country their exchange data names.
    const isGlobal = code === FUNDS || this.userState.fixedIncomeExchangeList.includes(code);
    return {
      code,
      name: isKnownText(longDesc) ? `${shown} - ${longDesc}` : shown,
      groupName: isGlobal ? this.texts.GLOBAL : this.priceHelperService.getCountryName(countryCode),
    };
  }
}
