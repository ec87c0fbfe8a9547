import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Subscription } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { nameSymbol, symbolOf } from '../widget/symbol-of';
import { CarouselComponent } from './carousel.component';
import { isTabOffered } from './symbol-tab-rules';
import { TabBarComponent } from './tab-bar.component';
import { TabItem } from './tab-item';
import { TabLead } from './tab-lead';
import { TabPageComponent } from './tab-page.component';

/** The page of a symbol, with the tabs that its exchange and its kind have something for. */
@Component({
  selector: 'app-symbol-tabs',
  imports: [CarouselComponent, RouterOutlet, TabBarComponent],
  templateUrl: './tab-page.component.html',
  styleUrl: './tab-page.component.scss',
  providers: [{ provide: TabLead, useExisting: SymbolTabsComponent }],
})
export class SymbolTabsComponent extends TabPageComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private referenceData: Subscription | undefined;

  /** None until it is known what the symbol is. */
  override getEntitledTabs(tabs: readonly TabItem[]): Promise<readonly TabItem[]> {
    if (this.isFixedIncome()) return Promise.resolve(tabs.filter(({ url }) => url === 'overview'));
    const stock = this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock);
    if (!stock?.isMetaLoaded) return Promise.resolve([]);
    const { isMobileDevice, userState } = this;
    const { assetClass, exchangeCode, isStoreSymbol } = stock;
    const facts = {
      ...{ assetClass, isMobileDevice, isStoreSymbol },
      isUsShare: this.priceHelperService.isUSStock(exchangeCode),
      isGroupEdition: userState.isKVR || userState.isSpecialKVRProduct,
      hasFeature: (feature: number) => this.priceHelperService.isFeatureEnabledForExchange(exchangeCode, feature),
    };
    return Promise.resolve(tabs.filter(({ url }) => isTabOffered(url, facts)));
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    if (symbolOf(this.queryParams) ?? symbolOf(this.defaultRouterParams))
      this.defaultRouterParams = nameSymbol(this.defaultRouterParams, current);
    this.referenceData?.unsubscribe();
    this.referenceData = this.referenceDataService.whenLoaded(current, () => void this.refreshTabs());
  }

  protected override onViewDisappear(): void {
    super.onViewDisappear();
    this.referenceData?.unsubscribe();
  }
}
