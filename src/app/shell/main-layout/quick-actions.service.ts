import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { QuickAction } from '@app/constants/controls';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isBond, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductObstacles } from '@app/widget-framework/order-tickets/product-obstacles.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { PopupSymbol, SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';

/** Pages from whose header the customer trades the symbol that he has marked. */
const TRADING_PAGES: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.WatchList,
  WidgetTypes.MarketOverview,
  WidgetTypes.Portfolio,
]);
/** Pages about one symbol: what can't be traded is not offered there. */
const SYMBOL_PAGES: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.DetailQuote,
  WidgetTypes.DetailQuoteNoHeader,
  WidgetTypes.QuoteAndChart,
  WidgetTypes.Chart,
  WidgetTypes.TimeAndSales,
  WidgetTypes.StockProfile,
  WidgetTypes.StockProfileMobile,
]);

/** The buttons that the header has for the page below it. */
@Injectable()
export class QuickActions {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly obstacles = inject(ProductObstacles);
  private readonly orderTickets = inject(OrderTickets);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly shownPage = inject(ShownPage);
  private readonly symbolPopups = inject(SymbolPopups);

  private readonly ticket = signal<WidgetTypes | undefined>(undefined);
  /** Opens the settings of the widget that offers some. */
  private readonly toggleSettingsCallback = signal<(() => void) | undefined>(undefined);

  readonly hasTicket = computed(() => this.ticket() !== undefined);
  readonly buttons = computed((): ReadonlySet<QuickAction> => {
    const page = this.shownPage.id();
    const isOffered = TRADING_PAGES.has(page) || (SYMBOL_PAGES.has(page) && this.isTradable());
    const canTrade = this.hasTicket() && isOffered;
    return new Set([
      ...(canTrade ? [QuickAction.BUY, QuickAction.SELL] : []),
      ...(this.toggleSettingsCallback() ? [QuickAction.SETTINGS] : []),
    ]);
  });

  private readonly isTradable = computed(() => {
    const { activeSymbol } = this.symbolPopups;
    if (!activeSymbol) return true;
    const stock = this.exchangeDataStore.getOrAddStock([activeSymbol.exchangeCode, activeSymbol.symbolCode]).live();
    return !stock.isUnknown && this.obstacles.canOrder(stock);
  });

  constructor() {
    const icons = inject(NotificationService).listen(NotificationTypes.SettingsIcon, icon => {
      this.toggleSettingsCallback.set(icon?.showSettingsIcon ? icon.toggleSettings : undefined);
    });
    inject(DestroyRef).onDestroy(() => {
      icons.unsubscribe();
    });
  }

  /** To be called when everything is known that decides about the user's screens. */
  async load(): Promise<void> {
    this.ticket.set(await this.orderTickets.findTicket());
  }

  openSettings(): void {
    this.toggleSettingsCallback()?.();
  }

  /** For the symbol in use; without one the ticket asks for it. */
  async onTopBarButtonClicked(side: OrderSides): Promise<void> {
    const ticket = this.ticket();
    if (!ticket) return;
    if (!this.deviceInformationService.isMobileDevice) {
      await this.symbolPopups.openOrderTicketPopup(side);
      return;
    }
    const { activeSymbol } = this.symbolPopups;
    if (activeSymbol && !this.isShare(activeSymbol)) {
      const { exchangeCode, symbolCode } = activeSymbol;
      await this.productPurchases.trade({ exchangeCode, symbolCode, orderSide: side });
      return;
    }
    const { invokeFromPortfolioOrderMode, invokeWithoutSymbol } = OrderTicketMode;
    await this.navigationService.navigateToChildView(ticket, {
      symbolCode: activeSymbol?.symbolCode ?? '',
      exchangeCode: activeSymbol?.exchangeCode ?? '',
      side,
      invokeFromTopBar: true,
      orderTicketSymbolSearch: true,
      orderOperationModes: activeSymbol ? invokeFromPortfolioOrderMode : invokeWithoutSymbol,
      isDefaultSymbol: !!activeSymbol,
    });
  }
  /** What has the usual ticket, and nothing to be asked before it. */
  private isShare({ exchangeCode, symbolCode }: PopupSymbol): boolean {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    const hasOwnTicket = isOrderedByAmount(stock) || isBond(stock) || this.orderTickets.takesOption(stock);
    return stock.isMetaLoaded && !hasOwnTicket;
  }
}
