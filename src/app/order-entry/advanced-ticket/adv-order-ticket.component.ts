import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { Component } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { WidgetTypes } from '@app/config/views/widget-types';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdvancedOrderButtonsComponent } from '../advanced-order/advanced-order-buttons.component';
import { OrderEntryDetailComponent } from '../form/order-entry-detail.component';
import { OrderSubmitComponent } from '../form/order-submit.component';
import { OrderTicketStockComponent } from '../form/order-ticket-stock.component';
import { OrderTicketSymbolHeaderComponent } from '../form/order-ticket-symbol-header.component';
import { OrderStepsComponent } from '../steps/order-steps.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** The full ticket of the workstation: every side, type and time in force that the exchange takes. */
@Component({
  selector: 'app-adv-order-ticket',
  imports: [
    AdvancedOrderButtonsComponent,
    CdkDrag,
    CdkDragHandle,
    IconButtonComponent,
    MatDialogTitle,
    NoDataAvailableComponent,
    OrderEntryDetailComponent,
    OrderStepsComponent,
    OrderSubmitComponent,
    OrderTicketStockComponent,
    OrderTicketSymbolHeaderComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './adv-order-ticket.component.html',
  styleUrl: './adv-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup', '[class.is-phone]': 'isMobileDevice' },
})
export class AdvOrderTicketComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.AdvOrderTicket;

  protected get orderTicketTitle(): string {
    return this.orderEntity.isAmendOrder ? this.texts.AMEND_ORDER : this.texts.ORDER_TICKET;
  }

  protected get symbolName(): string {
    const { dispCode, symbolCode = '' } = this.stockObj()?.live() ?? {};
    return isKnownText(dispCode) ? dispCode : symbolCode;
  }

  protected override isAllowedSymbol({ exchangeCode, symbolCode }: StockEntity): boolean {
    const symbol = { exchangeCode, symbolCode };
    return this.widgetLibraryService.isAssetClassCompatibleforWidget(WidgetTypes.AdvOrderTicket, symbol);
  }
}
