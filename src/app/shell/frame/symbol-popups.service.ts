/*
 * Opens order tickets, market depth, time and sales and the trading matrix for the active symbol.
 * The ticket goes through a service of its own; the other three differ only in view and shape and
 * share one private method, which loads the component and passes on the symbol. Without a symbol,
 * or on a mobile device, nothing opens and the promise simply resolves.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OrderSides } from '@protocol/codes/orders';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FrameworkDialogs } from '@app/core/dialogs/framework-dialogs';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { generateKey } from '@app/core/formatting/keys';
import { primaryPath } from '@app/core/navigation/addresses';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { UserState } from '@auth/user-state';

/**
 * What differs from one window to the next, apart from the view itself.
 */
interface PopupShape {
  /**
   * A number, as the widget receives it so; the window gets it in pixels, 500 as '500px'.
   */
  readonly height: number;
  /**
   * With its unit, since it goes to the window unchanged.
   */
  readonly width: string;
  readonly panelClass: string | string[];
  /** Further fields that the widget reads. */
  readonly data?: object;
}

/** Opens windows for the symbol that the user works with, from keys and menus of the frames. */
@Injectable({ providedIn: 'root' })
export class SymbolPopups {
  private readonly centralizedConfigDataService = inject(CentralizedConfigDataService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogs = inject(FrameworkDialogs);
  private readonly orderTickets = inject(OrderTickets);
  private readonly router = inject(Router);
  private readonly userState = UserState.getInstance();
  private readonly viewComponents = inject(ViewComponents);

  /** The one chosen last in any widget, else the default symbol. */
  get activeSymbol(): SymbolReference | null {
    // The default steps in only for null or undefined, and both are read anew at each access, so
    // callers get the state of the moment.
    return this.centralizedConfigDataService.activeStockEntity ?? this.userState.defaultSymbol;
  }

  /** The page for trading one symbol has a ticket of its own. */
  async openOrderTicketPopup(orderSide: OrderSides): Promise<void> {
    const { activeSymbol } = this;
    // The query is judged by the address at the time of the call, and a match anywhere in the
    // primary path is enough to hold the ticket back.
    const hasTicket = primaryPath(this.router.url).includes('one-stop-trade');
    if (!activeSymbol || hasTicket || this.deviceInformationService.isMobileDevice) return;
    const { exchangeCode, symbolCode } = activeSymbol;
    await this.orderTickets.openOrderTicket({ exchangeCode, symbolCode, orderSide });
  }

  openMarketDepthPopup(): Promise<void> {
    const panelClass = ['order-ticket-popup', 'market-depth-popup'];
    // These fields are spread into the widget's data beside the symbol, not into the options of
    // the window.
    const data = { isOneStopTrade: false, isPopup: true };
    return this.open('marketDepth', { height: 500, width: '400px', panelClass, data });
  }

  openTimeAndSalesPopup(): Promise<void> {
    return this.open(WidgetTypes.TimeAndSales, { height: 550, width: '520px', panelClass: 'order-ticket-popup' });
  }

  openTradingMatrix(): Promise<void> {
    return this.open('tradingMatrix', { height: 550, width: '510px', panelClass: 'trading-matrix-popup' });
  }

  private async open(view: ViewId, { height, width, panelClass, data }: PopupShape): Promise<void> {
    // Taken once, before anything is loaded: if the user picks another symbol meanwhile, the
    // window still opens for the one he had when he asked.
    const { activeSymbol } = this;
    // Checked before the loading, so that no component is fetched for a window that will not open.
    if (!activeSymbol || this.deviceInformationService.isMobileDevice) return;
    const component = await this.viewComponents.loadForWindow(view);
    // Nothing was loaded for this view, so there is nothing to show and the call ends quietly.
    if (!component) return;
    const { exchangeCode, symbolCode } = activeSymbol;
    const symbol = {
      secondaryTitle: symbolCode,
      exgStock: [exchangeCode, symbolCode],
      exchangeStock: generateKey(exchangeCode, symbolCode),
    };
    // Spread after the symbol and before the further data, so a field of the same name in data
    // would win over these.
    const mode = { symbolInput: true, popupMode: true, height };
    // Without a backdrop the page behind stays usable while the window is open.
    await this.dialogs.openPopup(
      { component, mainTitle: viewList[view].tooltip, ...symbol, ...mode, ...data },
      { height: `${height}px`, width, panelClass, hasBackdrop: false },
    );
  }
}
