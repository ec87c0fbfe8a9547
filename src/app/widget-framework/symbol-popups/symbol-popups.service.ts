import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { StoreProfileType } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { isObject } from '@protocol/json';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { WindowSize } from '@app/core/dialogs/window-sizes';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { canShowSymbol } from '@app/core/formatting/instrument-type';
import { primaryPath } from '@app/core/navigation/addresses';
import { ActiveSymbol, CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { isOptionPosition } from '@app/stores/trading/holdings/holding-kind';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { UserState } from '@auth/user-state';
import { KeysForTicket } from '../order-tickets/keys-for-ticket.service';
import { ProductPurchases } from '../order-tickets/product-purchases.service';

export interface PopupSymbol extends ActiveSymbol {
  /** What customers call it, where that differs from its code. */
  readonly dispCode?: string;
}

interface ViewOfSymbol {
  /** Of its window; without it the view is a page. */
  readonly size?: WindowSize;
  readonly data?: object;
  /** What the market must offer. */
  readonly feature?: ExchangeFeature;
  /** Only for bonds, or only for everything else. */
  readonly isForBonds?: boolean;
}

/** What can be opened for a symbol, in the order of menus. */
const symbolViews = {
  [WidgetTypes.DetailQuote]: { size: 'quote' },
  marketDepth: {
    size: 'depth',
    feature: ExchangeFeature.MarketDepthByPrice,
    data: { isOneStopTrade: false, isPopup: true },
  },
  [WidgetTypes.TimeAndSales]: { size: 'trades', feature: ExchangeFeature.TimeAndSales },
  tradingMatrix: { size: 'matrix', feature: ExchangeFeature.TradingMatrix },
  [WidgetTypes.Chart]: { isForBonds: false }, // in place of a bond it shows another symbol
  [WidgetTypes.OptionChain]: { feature: ExchangeFeature.OptionChain },
  [WidgetTypes.OptionProfile]: {},
  [WidgetTypes.StockProfile]: { isForBonds: false },
  [WidgetTypes.StoreProfile]: { size: 'product', isForBonds: false },
  [WidgetTypes.FixedIncomeStoreProfile]: { size: 'product', isForBonds: true },
} as const satisfies Partial<Record<ViewId, ViewOfSymbol>>;

const productProfiles: ReadonlySet<ViewId> = new Set([WidgetTypes.StoreProfile, WidgetTypes.FixedIncomeStoreProfile]);

export type SymbolView = keyof typeof symbolViews;
const viewsOfSymbol: Readonly<Record<SymbolView, ViewOfSymbol>> = symbolViews;
export const symbolViewIds = Object.keys(symbolViews) as readonly SymbolView[];

/** Written contracts, and contracts that stand together, are more than the symbol of their row. */
function strategyIn(row: unknown): HoldingEntity | OptionOrderEntity | undefined {
  if (row instanceof OptionOrderEntity) return row;
  const holding = isObject(row) ? row['holding'] : undefined;
  return holding instanceof HoldingEntity && isOptionPosition(holding) ? holding : undefined;
}

/** Opens windows for a symbol beside the page: for a row's own, else for the one that the user works with. */
@Injectable({ providedIn: 'root' })
export class SymbolPopups {
  private readonly cacheService = inject(CacheService);
  private readonly centralizedConfigDataService = inject(CentralizedConfigDataService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly instConfigService = inject(InstConfigService);
  private readonly keysForTicket = inject(KeysForTicket);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly router = inject(Router);
  private readonly storeMenu = inject(StoreMenu);
  private readonly storeProfileDataStore = inject(StoreProfileDataStore);
  private readonly viewAccess = inject(ViewAccess);
  private readonly userState = UserState.getInstance();

  /** The one chosen last in any widget, else the default symbol. */
  get activeSymbol(): PopupSymbol | null {
    return this.centralizedConfigDataService.symbolOfKeys;
  }

  /**
   * The one whose chart the keys open. In place of a bond, which has none, the customer's preferred symbol is shown there:
   * from then on the frame means that one too, or "Buy" above its chart would buy the bond.
   */
  chooseChartSymbol(): PopupSymbol | null {
    const { activeSymbol, userState } = this;
    if (!activeSymbol || !userState.preferredSymbol) return activeSymbol;
    const stock = this.exchangeDataStore.getOrAddStock([activeSymbol.exchangeCode, activeSymbol.symbolCode]);
    if (this.canOpen(WidgetTypes.Chart, stock)) return activeSymbol;
    this.centralizedConfigDataService.activeStockEntity = userState.preferredSymbol;
    return userState.preferredSymbol;
  }

  /** The page for trading one symbol has a ticket of its own. */
  async openOrderTicketPopup(orderSide: OrderSides): Promise<void> {
    const { activeSymbol } = this;
    const hasTicket = primaryPath(this.router.url).includes('one-stop-trade');
    if (!activeSymbol || hasTicket || this.deviceInformationService.isMobileDevice) return;
    const { exchangeCode, symbolCode, row } = activeSymbol;
    const product = strategyIn(row) ?? { exchangeCode, symbolCode };
    this.keysForTicket.expect();
    await (isSale(orderSide) ? this.productPurchases.sell(product) : this.productPurchases.buy(product));
  }

  /** Whether a menu offers the view for a symbol: it can be shown, and suits symbol and market. */
  canOpen(view: SymbolView, stock: StockEntity): boolean {
    const { exchangeCode, assetClass } = stock;
    const { feature, isForBonds } = viewsOfSymbol[view];
    const { priceHelperService: helper } = this;
    if (!this.viewAccess.canOpen(view) || !canShowSymbol(view, { assetClass })) return false;
    if (view === WidgetTypes.StoreProfile && !this.isStoreProduct(stock)) return false;
    if (view === WidgetTypes.StockProfile && this.canOpen(WidgetTypes.StoreProfile, stock)) return false;
    if (view === WidgetTypes.OptionProfile && !this.offersOptionProfile()) return false;
    if (isForBonds !== undefined && isForBonds !== helper.isUnifiedFIExchange(exchangeCode)) return false;
    return feature === undefined || helper.isFeatureEnabledForExchange(exchangeCode, feature, assetClass);
  }

  /** Phones have one page for everything about a symbol: which one. Products and contracts have pages of their own. */
  phonePageOf({ exchangeCode, symbolCode }: SymbolReference): ViewId {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    const view = this.searchedViewOf(stock);
    if (view !== WidgetTypes.DetailQuote) return view;
    return this.canOpen(WidgetTypes.OptionProfile, stock) ? WidgetTypes.OptionProfile : WidgetTypes.StockProfileMobile;
  }

  /** What opens for a symbol that was looked for: the quote, but that of a product of the store says next to nothing. */
  searchedViewOf({ exchangeCode, symbolCode }: SymbolReference): SymbolView {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    if (this.canOpen(WidgetTypes.FixedIncomeStoreProfile, stock)) return WidgetTypes.FixedIncomeStoreProfile;
    return isOrderedByAmount(stock) && this.canOpen(WidgetTypes.StoreProfile, stock)
      ? WidgetTypes.StoreProfile
      : WidgetTypes.DetailQuote;
  }

  /** Windows stand beside the page; a view without a window is a page of its own. Phones have one page for most of them. */
  openView(view: SymbolView, symbol: PopupSymbol): void {
    const { size, data } = viewsOfSymbol[view];
    if (productProfiles.has(view)) this.rememberProduct(symbol);
    if (this.deviceInformationService.isMobileDevice) this.openPage(this.phoneViewOf(view, symbol), symbol);
    else if (size) this.openWindow(view, size, symbol, data);
    else if (this.userState.enableFaceLift) {
      const exgSym = symbolKey(symbol.exchangeCode, symbol.symbolCode);
      this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: view, exgSym });
    } else this.openPage(view, symbol);
  }

  /** The terms of what is traded on a deposit. */
  openContractSpecification(symbol: PopupSymbol): void {
    const data = { mainTitle: 'CONTRACT_SPECIFICATION', isContractSpecification: true };
    this.openWindow(WidgetTypes.DetailQuote, 'quote', symbol, data);
  }

  openMarketDepthPopup(symbol = this.activeSymbol): void {
    if (symbol) this.openView('marketDepth', symbol);
  }

  openTimeAndSalesPopup(symbol = this.activeSymbol): void {
    if (symbol) this.openView(WidgetTypes.TimeAndSales, symbol);
  }

  openTradingMatrix(symbol = this.activeSymbol): void {
    if (symbol) this.openView('tradingMatrix', symbol);
  }

  /** ETFs are traded like shares; other products are shown to customers of the store. */
  private isStoreProduct(stock: StockEntity): boolean {
    const isEtf = stock.tcl2 === Number(StoreProfileType.exchangeTradedFunds);
    return isEtf || (isOrderedByAmount(stock) && this.storeMenu.isActivated());
  }

  /** The store begins with it after the next login. */
  private rememberProduct({ exchangeCode, symbolCode }: PopupSymbol): void {
    const { tcl1, tcl2, decimalPlaces } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    const { riskClass } = this.storeProfileDataStore.products.find([exchangeCode, symbolCode]) ?? {};
    const product = { exchangeCode, symbolCode, level1Type: tcl1, level2Type: tcl2, decimalPlaces };
    this.userState.defaultStoreSymbol = { ...product, ...(riskClass !== undefined && { riskClass }) };
    void this.cacheService.put({ token: 'StoreSelectedSymbol', data: this.userState.defaultStoreSymbol });
  }

  private phoneViewOf(view: SymbolView, symbol: PopupSymbol): ViewId {
    if (view === WidgetTypes.OptionChain) return WidgetTypes.MobileOptionChain;
    return productProfiles.has(view) ? view : this.phonePageOf(symbol);
  }

  private offersOptionProfile(): boolean {
    return this.instConfigService.isOn(InstConfigKey.EnableOptionProfileConfig);
  }

  private openPage(view: ViewId, { exchangeCode, symbolCode }: PopupSymbol): void {
    void this.navigationService.navigateToChildView(view, { exchangeCode, symbolCode });
  }

  private openWindow(view: ViewId, size: WindowSize, symbol: PopupSymbol, data?: object): void {
    const { exchangeCode, symbolCode, dispCode } = symbol;
    const exgStock: SymbolPair = [exchangeCode, symbolCode];
    const name = dispCode ?? symbolName(this.exchangeDataStore.getOrAddStock(exgStock));
    const titles = { mainTitle: viewList[view].tooltip, secondaryTitle: name };
    const exchangeStock = symbolKey(exchangeCode, symbolCode);
    const mode = { symbolInput: true, popupMode: true };
    this.dialogRenderService.open(view, { ...titles, exgStock, exchangeStock, ...mode, ...data }, size);
  }
}
