import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind } from '@app/constants/investment-store';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { productKind } from '@app/stores/store-lists/product-kind';
import { isBond, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OptionsSheet } from '@app/widget-framework/options-sheet/options-sheet.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';

/** Whatever names its symbol, with the codes of its kind where a list of the store has told them. */
export interface StoreProduct extends SymbolReference {
  readonly level1Type?: number;
  readonly level2Type?: number;
}

const assetClasses: Readonly<Record<InvestmentKind, AssetClassTypes>> = {
  [InvestmentKind.ETF]: AssetClassTypes.ETF,
  [InvestmentKind.STRATEGY]: AssetClassTypes.InvestmentStrategy,
  [InvestmentKind.FUNDS]: AssetClassTypes.MutualFund,
  [InvestmentKind.FIXED_INCOME]: AssetClassTypes.FixedIncome,
};

/**
 * What can be done with a product of the investment store: from cards, lists, the comparison and its profile. Each method
 * takes whatever names the product's symbol: a row, a profile, a compared entry or a stock.
 */
@Injectable({ providedIn: 'root' })
export class ProductActions {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly optionsSheet = inject(OptionsSheet);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);

  /** For the menu of a row or a card; a finger gets the same from `openSheet`. */
  entriesFor(product: StoreProduct): readonly MenuEntry[] {
    const stock = this.stockOf(product);
    const depth = this.symbolPopups.canOpen('marketDepth', stock) && !this.deviceInformationService.isTouchDevice;
    const lists = isBond(stock) ? this.addToWatchlist.listsForBond(stock) : this.addToWatchlist.listsFor(stock);
    return [
      ...(this.canBuy(stock) ? [this.entry('BUY', 'uni-trade', () => void this.buy(product), 'green-text')] : []),
      this.entry('SELL', 'uni-trade', () => void this.sell(product), 'red-text'),
      { name: this.texts.ADD_TO_WATCHLIST, icon: 'plus', subMenu: this.addToWatchlist.getSubmenuItems(stock, lists) },
      this.entry('PRODUCT_PROFILE', viewList[WidgetTypes.StoreProfile].icon, () => {
        this.openProfile(product);
      }),
      ...(depth
        ? [
            this.entry('MARKET_DEPTH', viewList.marketDepth.icon, () => {
              this.symbolPopups.openView('marketDepth', stock);
            }),
          ]
        : []),
    ];
  }

  /** What "..." on a card opens, and a finger that rests on it. */
  openSheet(product: StoreProduct, more: readonly MenuEntry[] = []): Promise<void> {
    return this.optionsSheet.open(symbolName(this.stockOf(product)), [...this.entriesFor(product), ...more]);
  }

  /** The quote, where its kind has no profile yet. */
  openProfile(product: StoreProduct): void {
    const stock = this.stockOf(product);
    const views = [WidgetTypes.StoreProfile, WidgetTypes.FixedIncomeStoreProfile, WidgetTypes.StockProfile] as const;
    this.symbolPopups.openView(
      views.find(view => this.symbolPopups.canOpen(view, stock)) ?? WidgetTypes.DetailQuote,
      stock,
    );
  }

  buy(product: SymbolReference): Promise<void> {
    return this.productPurchases.buy(product);
  }

  sell(product: SymbolReference): Promise<void> {
    return this.productPurchases.sell(product);
  }

  /** Products of a kind that the institution doesn't show can only be sold; ETFs are traded like shares. */
  private canBuy(stock: StockEntity): boolean {
    const isOfStore = isOrderedByAmount(stock) || isBond(stock);
    return !isOfStore || this.tradeHelperService.getVisibilityLevelFromSymbolTcl(stock.tcl1, stock.tcl2) > 0;
  }

  private entry(
    text: 'BUY' | 'SELL' | 'PRODUCT_PROFILE' | 'MARKET_DEPTH',
    icon: string,
    action: () => void,
    colour = '',
  ): MenuEntry {
    return { name: this.texts[text], icon, cssClasses: [colour], action };
  }

  /** Of products on markets that the customer doesn't have, only the lists of the store tell the kind. */
  private stockOf({ exchangeCode, symbolCode, level1Type = 0, level2Type = 0 }: StoreProduct): StockEntity {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode] satisfies SymbolPair);
    if (!stock.isMetaLoaded && (level1Type || level2Type)) {
      const assetClass = assetClasses[productKind({ level1Type, level2Type })];
      stock.setValues({ tcl1: level1Type, tcl2: level2Type, assetClass });
    }
    return stock;
  }
}
