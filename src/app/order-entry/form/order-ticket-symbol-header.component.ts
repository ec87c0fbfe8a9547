import { Component, inject, input } from '@angular/core';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** The symbol of an order. Another one that is found here concerns this ticket alone. */
@Component({
  selector: 'app-order-ticket-symbol-header',
  imports: [WidgetSymbolDetailsHeaderComponent],
  template: `
    @let order = ticket().orderEntity;
    <app-widget-symbol-details-header
      [stockObj]="ticket().stockObj()"
      [widgetId]="ticket().widgetId"
      [outletId]="ticket().outletId"
      [uniqueId]="ticket().uniqueId"
      [showNotifications]="false"
      [invokeFromPortfolio]="order.isAmendOrder || order.isAdvancedOrderMode"
      [exchangeList]="tradeHelperService.getTradeEnabledExchangeList()"
    />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--sp-2) var(--sp-3) 0;
    }

    /* In a low area bid and ask give way to the form. */
    @container area (max-height: 345px) {
      :host {
        max-height: 76px;
        overflow: hidden;
      }
    }
  `,
})
export class OrderTicketSymbolHeaderComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();
  protected readonly tradeHelperService = inject(TradeHelperService);
}
