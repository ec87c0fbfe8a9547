import { Component, inject, input } from '@angular/core';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import {
  WidgetSymbolDetailsHeaderComponent,
  allButIndices,
} from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** The symbol of an order. Another one that is found here concerns this ticket alone. */
@Component({
  selector: 'app-order-ticket-symbol-header',
  imports: [WidgetSymbolDetailsHeaderComponent, WidgetSymbolSearchComponent],
  template: `
    @let order = ticket().orderEntity;
    @if (ticket().stockObj(); as stock) {
      <app-widget-symbol-details-header
        [stockObj]="stock"
        [widgetId]="ticket().widgetId"
        [outletId]="ticket().outletId"
        [uniqueId]="ticket().uniqueId"
        [showNotifications]="false"
        [invokeFromPortfolio]="order.isAmendOrder || order.isAdvancedOrderMode"
        [exchangeList]="tradeHelperService.getTradeEnabledExchangeList()"
      />
    } @else {
      <app-widget-symbol-search
        cdkFocusInitial
        [exchangeList]="tradeHelperService.getTradeEnabledExchangeList()"
        [allowedTclTypesList]="allButIndices"
      />
    }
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
  protected readonly allButIndices = allButIndices;
  protected readonly tradeHelperService = inject(TradeHelperService);
}
