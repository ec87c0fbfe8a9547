import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OrderSides } from '@protocol/codes/orders';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { WindowSize } from '@app/core/dialogs/window-sizes';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { generateKey } from '@app/core/formatting/keys';
import { primaryPath } from '@app/core/navigation/addresses';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { UserState } from '@auth/user-state';
import { OrderTickets } from '../order-tickets/order-tickets.service';

export interface PopupSymbol extends SymbolReference {
  /** What customers call it, where that differs from its code. */
  readonly dispCode?: string;
}

/** Opens windows for a symbol beside the page: for a row's own, else for the one that the user works with. */
@Injectable({ providedIn: 'root' })
export class SymbolPopups {
  private readonly centralizedConfigDataService = inject(CentralizedConfigDataService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly orderTickets = inject(OrderTickets);
  private readonly router = inject(Router);
  private readonly userState = UserState.getInstance();

  /** The one chosen last in any widget, else the default symbol. */
  get activeSymbol(): PopupSymbol | null {
    return this.centralizedConfigDataService.activeStockEntity ?? this.userState.defaultSymbol;
  }

  /** The page for trading one symbol has a ticket of its own. */
  async openOrderTicketPopup(orderSide: OrderSides): Promise<void> {
    const { activeSymbol } = this;
    const hasTicket = primaryPath(this.router.url).includes('one-stop-trade');
    if (!activeSymbol || hasTicket || this.deviceInformationService.isMobileDevice) return;
    const { exchangeCode, symbolCode } = activeSymbol;
    await this.orderTickets.openOrderTicket({ exchangeCode, symbolCode, orderSide });
  }

  openMarketDepthPopup(symbol = this.activeSymbol): void {
    this.open('marketDepth', 'depth', symbol, { isOneStopTrade: false, isPopup: true });
  }

  openTimeAndSalesPopup(symbol = this.activeSymbol): void {
    this.open(WidgetTypes.TimeAndSales, 'trades', symbol);
  }

  openTradingMatrix(symbol = this.activeSymbol): void {
    this.open('tradingMatrix', 'matrix', symbol);
  }

  private open(view: ViewId, size: WindowSize, symbol: PopupSymbol | null, data?: object): void {
    if (!symbol || this.deviceInformationService.isMobileDevice) return;
    const { exchangeCode, symbolCode, dispCode } = symbol;
    const titles = { mainTitle: viewList[view].tooltip, secondaryTitle: dispCode ?? symbolCode };
    const exgStock = [exchangeCode, symbolCode];
    const exchangeStock = generateKey(exchangeCode, symbolCode);
    const mode = { symbolInput: true, popupMode: true };
    this.dialogRenderService.open(view, { ...titles, exgStock, exchangeStock, ...mode, ...data }, size);
  }
}
