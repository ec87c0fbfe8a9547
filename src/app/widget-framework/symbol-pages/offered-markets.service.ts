/*
 * Answers by text key whether a market is offered, combining what the price master data lists with
 * the features switched on for the customisation. Each condition is a function, so every call asks
 * the stores anew.
 */
import { Injectable, inject } from '@angular/core';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { FeatureConfig } from '@app/config/feature-config';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';

/** Tells which of the world's markets the customer gets, by the text keys under which they are offered. */
@Injectable({ providedIn: 'root' })
export class OfferedMarkets {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  /**
   * A new market needs an entry here, or isOffered lets it through unchecked. Currencies depend on
   * the listing alone.
   */
  private readonly conditions: Readonly<Partial<Record<string, () => boolean>>> = {
    CRYPTO: () => this.isListed(MarketOverviewTab.Crypto) && this.hasFeature(FeatureConfig.CryptoTab),
    COMMODITIES: () => this.isListed(MarketOverviewTab.Commodities) && this.hasFeature(FeatureConfig.CommoditiesTab),
    CURRENCIES: () => this.isListed(MarketOverviewTab.Currencies),
  };

  /** True for whatever is no such market. */
  isOffered(label: string): boolean {
    return this.conditions[label]?.() ?? true;
  }

  private hasFeature(feature: FeatureConfig): boolean {
    return !this.commonHelperService.isFeatureDisabledForCustomisation(feature);
  }

  private isListed(market: MarketOverviewTab): boolean {
    // A market without data counts as not listed, and so does one whose groups are all empty: { 1:
    // [], 2: [x] } is listed, { 1: [] } is not.
    const groups: Readonly<Record<number, readonly unknown[]>> = this.priceMasterDataStore.getGMSData()[market] ?? {};
    return Object.values(groups).some(symbols => symbols.length > 0);
  }
}
