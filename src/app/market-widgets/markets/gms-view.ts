import { MarketOverviewTab } from '@protocol/codes/market-data';
import { TranslationKey } from '@app/core/localization/translations';

/** What the list of the world's markets shows. Stored sortings name these numbers. */
export enum GmsView {
  SummaryView = 1,
  IndicesView = 2,
  CommoditiesView = 3,
  CurrenciesView = 4,
  CryptoView = 5,
}

/** Where the reference data keep the symbols of a list, and what it is called. */
export const marketKinds: Readonly<
  Record<Exclude<GmsView, GmsView.SummaryView>, { readonly tab: MarketOverviewTab; readonly label: TranslationKey }>
> = {
  [GmsView.IndicesView]: { tab: MarketOverviewTab.Indices, label: 'INDICES' },
  [GmsView.CommoditiesView]: { tab: MarketOverviewTab.Commodities, label: 'COMMODITIES' },
  [GmsView.CurrenciesView]: { tab: MarketOverviewTab.Currencies, label: 'CURRENCIES' },
  [GmsView.CryptoView]: { tab: MarketOverviewTab.Crypto, label: 'CRYPTO' },
};

export const regionNames: Readonly<Partial<Record<MarketOverviewTab, TranslationKey>>> = {
  [MarketOverviewTab.Asia]: 'ASIA',
  [MarketOverviewTab.MiddleEast]: 'MIDDLE_EAST',
  [MarketOverviewTab.Europe]: 'EUROPE',
  [MarketOverviewTab.US]: 'UNITED_STATES',
};
