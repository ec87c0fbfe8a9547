/*
 * Fits the tabs of the page to the current symbol. A change of symbol first brings the address
 * parameters up to date, then waits for the reference data, which tells whether it is a bond; only
 * then are the tabs worked out again, or another symbol is announced in its place. The base page
 * calls getEntitledTabs during refreshTabs, so isFixedIncome has to be set before. A symbol that
 * its feed reports as unknown also starts a refresh.
 */
import { Component, computed, inject, untracked } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Subscription } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isBond } from '@app/stores/market-data/quotes/instrument-kind';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { followSymbol } from '../widget/follow-symbol';
import { nameSymbol, symbolOf } from '../widget/symbol-of';
import { whileInView } from '../widget/while-in-view';
import { hasAreas } from '../widget/widget-links';
import { CarouselComponent } from './carousel.component';
import { BOND_TAB, isTabOffered } from './symbol-tab-rules';
import { TabBarComponent } from './tab-bar.component';
import { TabItem } from './tab-item';
import { TabLead } from './tab-lead';
import { TabPageComponent } from './tab-page.component';
import { UnknownSymbolComponent } from './unknown-symbol.component';

const { Equity, Options, Warrent, ETF, MutualFund, Crypto, Commodity, FixedIncome } = AssetClassTypes;
/**
 * Stocks of these classes are always shown as they are; getDisplayStockEntity may replace others.
 */
const withPage: ReadonlySet<number> = new Set([
  ...[Equity, Options, Warrent, ETF],
  ...[MutualFund, Crypto, Commodity, FixedIncome],
]);

/** The page of a symbol, with the tabs that its exchange and its kind have something for. */
@Component({
  selector: 'app-symbol-tabs',
  imports: [CarouselComponent, RouterOutlet, TabBarComponent, UnknownSymbolComponent],
  templateUrl: './tab-page.component.html',
  styleUrl: './tab-page.component.scss',
  providers: [{ provide: TabLead, useExisting: SymbolTabsComponent }],
})
export class SymbolTabsComponent extends TabPageComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly viewAccess = inject(ViewAccess);
  private referenceData: Subscription | undefined;
  /** Its feed says where there is no such symbol. */
  private readonly stock = followSymbol();
  /**
   * Undefined as long as there is no stock or the feed has not called it unknown.
   */
  protected override readonly unknownSymbol = computed(() => {
    const stock = this.stock()?.live();
    return stock?.isUnknown ? stock.symbolCode : undefined;
  });

  constructor() {
    super();
    whileInView(() => {
      // refreshTabs reads isFixedIncome before its first await; untracked keeps that signal from
      // starting this again.
      if (this.unknownSymbol()) untracked(() => void this.refreshTabs());
    });
  }

  /** None until it is known what the symbol is. */
  override getEntitledTabs(tabs: readonly TabItem[]): Promise<readonly TabItem[]> {
    // The flag comes from onSymbolChange or from the notification that the base page listens to.
    // It goes before the rules, which refuse the bond tab to everything else.
    if (this.isFixedIncome()) return Promise.resolve(tabs.filter(({ url }) => url === BOND_TAB));
    const stock = this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock);
    // With an empty list every tab is disabled, and followAddress then leaves the address alone
    // until a later refresh finds tabs.
    if (!stock?.isMetaLoaded) return Promise.resolve([]);
    const { isMobileDevice, userState } = this;
    const { assetClass, exchangeCode, isStoreSymbol } = stock;
    const facts = {
      assetClass,
      isMobileDevice,
      isStoreSymbol,
      isUsShare: this.priceHelperService.isUSStock(exchangeCode),
      isGroupEdition: userState.isKVR || userState.isSpecialKVRProduct,
      hasFeature: (feature: number) => this.priceHelperService.isFeatureEnabledForExchange(exchangeCode, feature),
    };
    return Promise.resolve(tabs.filter(({ url }) => isTabOffered(url, facts)));
  }

  /** On markets for bonds there is nothing to tell of an index: the customer's preferred symbol takes its place. */
  getDisplayStockEntity(stock: StockEntity): StockEntity {
    const { fixedIncomeExchangeList, preferredSymbol } = this.userState;
    // Replaced only if three things meet: the class is not in withPage, the exchange is in the
    // bond list, and there is a preferred symbol. An equity on such an exchange stays. A
    // replacement also becomes the default symbol of the user state.
    const hasPage = withPage.has(stock.assetClass) || !fixedIncomeExchangeList.includes(stock.exchangeCode);
    if (hasPage || !preferredSymbol) return stock;
    this.userState.defaultSymbol = preferredSymbol;
    return this.exchangeDataStore.getOrAddStock([preferredSymbol.exchangeCode, preferredSymbol.symbolCode]);
  }

  protected override onSymbolChange(previous: SymbolPair | undefined, current: SymbolPair): void {
    const named = symbolOf(this.queryParams);
    // Parameters that never named a symbol stay without one. This must come before routeToSlide,
    // which sends defaultRouterParams along.
    if (named ?? symbolOf(this.defaultRouterParams)) {
      this.defaultRouterParams = nameSymbol(this.defaultRouterParams, current);
    }
    // the tabs of the workstation see to their addresses themselves
    if (previous && named && !isSameSymbol(named, current) && !hasAreas(this)) {
      // Keeps the active tab and replaces the address, so the step leaves no entry in the
      // browser's history. The first symbol has no previous one and changes nothing here.
      void this.routeToSlide(this.activeLink(), true);
    }
    // Ends the wait for the symbol before; its data, arriving late, would otherwise set the bond
    // flag and the tabs for the wrong one.
    this.referenceData?.unsubscribe();
    this.referenceData = this.referenceDataService.whenLoaded(current, stock => {
      // A bond whose profile the user may not open is treated like any other symbol, by the rules
      // of its asset class.
      this.isFixedIncome.set(isBond(stock) && this.viewAccess.canOpen(WidgetTypes.FixedIncomeStoreProfile));
      const { exchangeCode, symbolCode } = this.getDisplayStockEntity(stock);
      // If another symbol takes the place of this one, its tabs are not worked out here; the
      // notification passes the new symbol on instead.
      if (isSameSymbol([exchangeCode, symbolCode], current)) void this.refreshTabs();
      else this.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode });
    });
  }

  protected override onViewDisappear(): void {
    super.onViewDisappear();
    // Reference data that arrives after the page has left the view must not change tabs or
    // announce a symbol.
    this.referenceData?.unsubscribe();
  }
}
