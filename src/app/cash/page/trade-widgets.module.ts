import { NgModule } from '@angular/core';
import { KnetPaymentComponent } from '../card-payment/knet-payment.component';
import { CorporateActionElectionTicketComponent } from '../corporate-actions/corporate-action-election-ticket.component';
import { CorporateActionsListComponent } from '../corporate-actions/corporate-actions-list.component';
import { DepositComponent } from '../deposit/deposit.component';
import { CashTransferComponent } from '../transfer/cash-transfer.component';
import { WithdrawalComponent } from '../withdrawal/withdrawal.component';

const screens = [
  CashTransferComponent,
  CorporateActionElectionTicketComponent,
  CorporateActionsListComponent,
  DepositComponent,
  KnetPaymentComponent,
  WithdrawalComponent,
];

/** What customers ask of the brokerage, for who wants all of it. Routes load each by itself. */
@NgModule({ imports: screens, exports: screens })
export class TradeWidgetsModule {}
