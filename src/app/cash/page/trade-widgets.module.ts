import { NgModule } from '@angular/core';
import { KnetPaymentComponent } from '../card-payment/knet-payment.component';
import { DepositComponent } from '../deposit/deposit.component';
import { CashTransferComponent } from '../transfer/cash-transfer.component';
import { WithdrawalComponent } from '../withdrawal/withdrawal.component';

const screens = [CashTransferComponent, DepositComponent, KnetPaymentComponent, WithdrawalComponent];

/** The screens that move money, for who wants all of them. Routes load each by itself. */
@NgModule({ imports: screens, exports: screens })
export class TradeWidgetsModule {}
