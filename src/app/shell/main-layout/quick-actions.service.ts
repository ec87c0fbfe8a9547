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
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { ShownPage } from './shown-page.service';

/** Pages from whose header the customer trades the symbol that he looks at. */
const TRADING_PAGES: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.WatchList,
  WidgetTypes.MarketOverview,
  WidgetTypes.DetailQuote,
  WidgetTypes.DetailQuoteNoHeader,
  WidgetTypes.QuoteAndChart,
  WidgetTypes.Chart,
  WidgetTypes.TimeAndSales,
  WidgetTypes.StockProfile,
  WidgetTypes.StockProfileMobile,
  WidgetTypes.Portfolio,
]);

/** The buttons that the header has for the page below it. */
@Injectable()
export class QuickActions {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly navigationService = inject(NavigationService);
  private readonly orderTickets = inject(OrderTickets);
  private readonly shownPage = inject(ShownPage);
  private readonly symbolPopups = inject(SymbolPopups);

  private readonly ticket = signal<WidgetTypes | undefined>(undefined);
  /** Opens the settings of the widget that offers some. */
  private readonly toggleSettingsCallback = signal<(() => void) | undefined>(undefined);

  readonly hasTicket = computed(() => this.ticket() !== undefined);
  readonly buttons = computed((): ReadonlySet<QuickAction> => {
    const canTrade = this.hasTicket() && TRADING_PAGES.has(this.shownPage.id());
    return new Set([
      ...(canTrade ? [QuickAction.BUY, QuickAction.SELL] : []),
      ...(this.toggleSettingsCallback() ? [QuickAction.SETTINGS] : []),
    ]);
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
}
