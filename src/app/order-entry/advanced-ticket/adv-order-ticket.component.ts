import { Component } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AreaBar } from '@app/widget-framework/workspace/area-bar';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { AdvancedOrderButtonsComponent } from '../advanced-order/advanced-order-buttons.component';
import { OrderEntryDetailComponent } from '../form/order-entry-detail.component';
import { OrderSubmitComponent } from '../form/order-submit.component';
import { OrderTicketStockComponent } from '../form/order-ticket-stock.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { SymbolTicketComponent } from '../ticket/symbol-ticket.component';
import { TicketActionsComponent } from '../ticket/ticket-actions.component';

const RESET = 'ResetOrder';

/** The full ticket of the workstation: every side, type and time in force that the exchange takes. */
@Component({
  selector: 'app-adv-order-ticket',
  imports: [
    AdvancedOrderButtonsComponent,
    OrderEntryDetailComponent,
    OrderSubmitComponent,
    OrderTicketStockComponent,
    SymbolTicketComponent,
    TicketActionsComponent,
  ],
  templateUrl: './adv-order-ticket.component.html',
  styleUrl: './adv-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class AdvOrderTicketComponent extends LiteOrderTicketBase {
  /** In a window these stand in its title. */
  static readonly areaBar: AreaBar = {
    functions: [{ name: RESET, icon: 'refresh-cw', label: 'RESET_ORDER' }],
  };

  protected readonly view = WidgetTypes.AdvOrderTicket;

  protected override onViewAppear(): void {
    this.listenForOptions(this.view, change => this.takeOption(change));
  }

  protected override get substitute(): SymbolPair | undefined {
    const { preferredSymbol } = this.userState;
    return preferredSymbol ? [preferredSymbol.exchangeCode, preferredSymbol.symbolCode] : undefined;
  }

  private takeOption({ invokeWidgetFunction }: WidgetOptionChange): void {
    if (invokeWidgetFunction === RESET && !this.orderEntity.isOrderSubmitted) this.onClickReset();
  }
}
