import { NgModule } from '@angular/core';
import { AdvOrderTicketComponent } from './advanced-ticket/adv-order-ticket.component';
import { OrderTicketComponent } from './classic-ticket/order-ticket.component';
import { OrderEntryDetailComponent } from './form/order-entry-detail.component';
import { OrderSubmitComponent } from './form/order-submit.component';
import { OrderTicketStockComponent } from './form/order-ticket-stock.component';
import { OrderTicketSymbolHeaderComponent } from './form/order-ticket-symbol-header.component';
import { LiteOrderTicketComponent } from './lite-ticket/lite-order-ticket.component';

const parts = [
  AdvOrderTicketComponent,
  LiteOrderTicketComponent,
  OrderEntryDetailComponent,
  OrderSubmitComponent,
  OrderTicketComponent,
  OrderTicketStockComponent,
  OrderTicketSymbolHeaderComponent,
];

/** The tickets for symbols and the blocks of their form. */
@NgModule({ imports: parts, exports: parts })
export class OrderWidgetsModule {}
