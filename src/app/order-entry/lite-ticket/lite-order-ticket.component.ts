import { Component, computed } from '@angular/core';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { portfolioItem } from '@app/stores/trading/user/portfolio-lists';
import { OfferLimits } from '@app/stores/trading/tickets/order-offer';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { FieldModesDirective } from '../form/field-modes.directive';
import { OrderKindComponent } from '../form/order-kind.component';
import { OrderLevelsComponent } from '../form/order-levels.component';
import { OrderSidesComponent } from '../form/order-sides.component';
import { OrderSubmitComponent } from '../form/order-submit.component';
import { TicketSettingsComponent } from '../form/ticket-settings.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { SymbolTicketComponent } from '../ticket/symbol-ticket.component';

const limits: OfferLimits = {
  orderSides: [OrderSides.Buy, OrderSides.Sell],
  orderTypes: [OrderTypes.Limit, OrderTypes.Market],
  tifTypes: [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL],
};

/** The short ticket for shares: in an area of a workspace, beside quote and depth, or as a dialog. */
@Component({
  selector: 'app-lite-order-ticket',
  imports: [
    FIELD,
    FieldModesDirective,
    OrderKindComponent,
    OrderLevelsComponent,
    OrderSidesComponent,
    OrderSubmitComponent,
    SelectFieldComponent,
    SymbolTicketComponent,
    TicketSettingsComponent,
    TypedNumberDirective,
  ],
  templateUrl: './lite-order-ticket.component.html',
  styleUrl: './lite-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class LiteOrderTicketComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.LiteOrderTicket;
  protected readonly noNumber = NO_NUMBER;

  protected readonly portfolios = computed(() => this.offer.portfolioList().map(portfolioItem));

  protected override get limits(): OfferLimits {
    return limits;
  }

  protected override isAllowedSymbol(stock: StockEntity): boolean {
    return this.widgetLibraryService.isAssetClassCompatibleforWidget(WidgetTypes.LiteOrderTicket, stock);
  }
}
