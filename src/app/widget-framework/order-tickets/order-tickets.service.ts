import { Injectable, inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { OrderSides } from '@protocol/codes/orders';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { generateKey } from '@app/core/formatting/keys';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../workspace/widget-library.service';

export interface NewOrder extends SymbolReference {
  readonly orderSide: OrderSides;
}

/** Opens order tickets: beside the page, on phones as a view of their own. */
@Injectable({ providedIn: 'root' })
export class OrderTickets {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialog = inject(MatDialog);
  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly navigationService = inject(NavigationService);
  private readonly userState = UserState.getInstance();
  private readonly viewComponents = inject(ViewComponents);
  private readonly viewLoaders = inject(VIEW_LOADERS);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  /** The one that the institution has chosen for its workstation; elsewhere the classic one, where it is there. */
  async findTicket(): Promise<WidgetTypes | undefined> {
    const chosen = await this.widgetLibraryService.getInstEnabledOrderTicketType();
    const tickets = this.userState.enableFaceLift ? [chosen] : [WidgetTypes.OrderTicket, chosen];
    return tickets.find(ticket => ticket in this.viewLoaders);
  }

  async openOrderTicket({ exchangeCode, symbolCode, orderSide }: NewOrder): Promise<void> {
    const ticket = await this.findTicket();
    if (!ticket) return;
    if (this.deviceInformationService.isMobileDevice) {
      await this.navigationService.navigateToChildView(ticket, { exchangeCode, symbolCode, side: orderSide });
    } else {
      await this.openBesidePage(ticket, { symbol: generateKey(exchangeCode, symbolCode), orderSide });
    }
  }

  /** Opens the ticket with an order that stands in the market, to change it. */
  async openAmendment(amended: OrderTicketEntity): Promise<void> {
    const ticket = await this.findTicket();
    if (!ticket) return;
    const order = { ...amended, isAmendOrder: true, orderOperationModes: OrderTicketMode.amendOrderMode };
    if (!this.deviceInformationService.isMobileDevice) {
      await this.openBesidePage(ticket, { order });
      return;
    }
    const { exchangeCode, symbolCode } = amended;
    const childPath = viewList[ticket].url?.replace('secure/', '');
    this.dynamicRouterDataService.routeData = { childPath, order };
    await this.navigationService.navigateToChildView(ticket, { exchangeCode, symbolCode });
  }

  async openOptionTicket({ exchangeCode, symbolCode }: SymbolReference, orderSide: OrderSides): Promise<void> {
    const order = { exchangeCode, symbolCode, orderSide, invokeFromProfile: true };
    if (this.deviceInformationService.isMobileDevice) {
      await this.navigationService.navigateToChildView(WidgetTypes.DynamicOrderTikect, order);
    } else {
      await this.openBesidePage(WidgetTypes.OptionOrderTicket, order, '520px');
    }
  }

  private async openBesidePage(view: WidgetTypes, data: object, width?: string): Promise<void> {
    const component = await this.viewComponents.loadForWindow(view);
    if (component) {
      this.dialog.open(component, { data, width, panelClass: 'order-ticket-popup', hasBackdrop: false });
    }
  }
}
