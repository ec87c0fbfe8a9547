import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { instrumentTypes } from '@app/config/instrument-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { generateKey } from '@app/core/formatting/keys';
import { SymbolSearchParameters } from '@app/core/price/search-services/velta-search.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { UserState } from '@auth/user-state';

/** What the opener of a search needs. */
export interface SearchLimits {
  readonly exchangeList?: readonly string[] | null;
  readonly types?: readonly InstrumentTypeKey[] | null;
  readonly assetClass?: number | null;
}

/** Where a search looks, and for what. */
export type SearchArea = Omit<SymbolSearchParameters, 'query' | 'pageCount'>;

/** One choice of the kinds to look for. */
export interface SearchChip {
  readonly key: InstrumentTypeKey | typeof ALL_TYPES;
  /** Translation key. */
  readonly label: string;
  /** Last part of the name of its picture; none for all kinds. */
  readonly icon?: string;
  /** Classification keys. */
  readonly TCLS: readonly string[];
}

export const ALL_TYPES = 'all';

/** The settings offer no market of indices, so their first save would hide all of them. */
const US_INDICES = 'US';
const OVERNIGHT_EXCHANGE = 'USON';

const { Equity, Index, Options, ETF, InvestmentStrategy, Commodity, Futures, MutualFund, Forex } = AssetClassTypes;
const { FixedIncome, MoneyMarket, Warrent, Crypto } = AssetClassTypes;
const assetClasses: Readonly<Partial<Record<InstrumentTypeKey, readonly AssetClassTypes[]>>> = {
  [InstrumentTypeKey.Stock]: [Equity],
  [InstrumentTypeKey.Index]: [Index],
  [InstrumentTypeKey.EquityOptions]: [Options],
  [InstrumentTypeKey.TradedProducts]: [ETF, InvestmentStrategy],
  [InstrumentTypeKey.Commodities]: [Commodity],
  [InstrumentTypeKey.Futures]: [Futures],
  [InstrumentTypeKey.Funds]: [MutualFund],
  [InstrumentTypeKey.Currencies]: [Forex],
  [InstrumentTypeKey.FixedIncome]: [FixedIncome],
  [InstrumentTypeKey.MoneyMarket]: [MoneyMarket],
  [InstrumentTypeKey.Warrants]: [Warrent],
  [InstrumentTypeKey.Crypto]: [Crypto],
};

/**
 * What a search covers: what its opener needs, without the markets and kinds that the customer has switched off. Where
 * that would leave nothing, the needs of the opener hold alone.
 */
@Injectable({ providedIn: 'root' })
export class SearchScope {
  private readonly instConfigService = inject(InstConfigService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  markets({ exchangeList }: SearchLimits): readonly string[] {
    const needed = exchangeList?.filter(code => code !== OVERNIGHT_EXCHANGE) ?? this.userState.searchableExchangeList;
    const chosen = this.preferenceService.getPrefAsStringArray(Preferences.SearchSelectedExchanges);
    if (!Array.isArray(chosen) || !needed.some(code => chosen.includes(code))) return needed;
    return needed.filter(code => chosen.includes(code) || code === US_INDICES);
  }

  /** The kinds to choose from. The first one stands for all of them, where there are several. */
  chips(limits: SearchLimits): readonly SearchChip[] {
    const chips = this.typesWithin(limits).flatMap(toChip);
    if (chips.length < 2) return chips;
    return [{ key: ALL_TYPES, label: 'ALL', TCLS: chips.flatMap(({ TCLS }) => TCLS) }, ...chips];
  }

  /** `exchangeList` and `chip` are what the customer has chosen within the limits. */
  area(
    limits: SearchLimits,
    exchangeList = this.markets(limits),
    chip: SearchChip | undefined = this.chips(limits)[0],
  ): SearchArea {
    const { assetClass } = limits;
    const isOneKind = !!chip && chip.key !== ALL_TYPES && chip.key !== InstrumentTypeKey.Others;
    return {
      exchangeList,
      TCLS: chip?.TCLS,
      ignoreOthers: isOneKind,
      ...(assetClass && { assetClasses: [assetClass] }),
    };
  }

  private typesWithin({ types, assetClass }: SearchLimits): readonly InstrumentTypeKey[] {
    const needed = types?.length ? types : typesOf(assetClass);
    const offered = Object.entries(this.instConfigService.getSearchSettingDefaultConfig())
      .filter(([, isOffered]) => isOffered)
      .map(([key]) => key as InstrumentTypeKey);
    const switchedOn = offered.filter(key => !this.isSwitchedOff(key));
    const both = needed?.filter(key => switchedOn.includes(key)) ?? switchedOn;
    return both.length ? both : (needed ?? offered);
  }

  private isSwitchedOff(key: InstrumentTypeKey): boolean {
    return this.preferenceService.getPrefAsString(`${Preferences.TCLSearchSettingOptions}.${key}`) === 'false';
  }
}

function typesOf(assetClass: number | null | undefined): readonly InstrumentTypeKey[] | undefined {
  if (!assetClass) return undefined;
  const types = Object.values(InstrumentTypeKey).filter(key => getAssetClass(key).includes(assetClass));
  return types.length ? types : undefined;
}

function getAssetClass(key: InstrumentTypeKey): readonly number[] {
  return assetClasses[key] ?? [];
}

function toChip(wanted: InstrumentTypeKey): SearchChip[] {
  return instrumentTypes
    .filter(({ key }) => key === wanted)
    .map(({ key, label, icon, tclValues }) => ({
      key,
      label,
      icon,
      TCLS: tclValues.map(({ tcl1, tcl2 = 0, tcl3 = 0 }) => generateKey(tcl1, tcl2, tcl3)),
    }));
}
