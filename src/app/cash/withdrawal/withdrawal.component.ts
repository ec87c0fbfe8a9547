import { Component, computed } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { BankFieldComponent } from '../form/bank-field.component';
import { MoneyFormComponent } from '../form/money-form.component';
import { WithdrawDefaultDirective } from './withdraw-default.directive';

/** Has money paid out, to a bank account of the customer or by cheque. */
@Component({
  selector: 'app-withdrawal',
  imports: [
    BankFieldComponent,
    ChoiceFieldComponent,
    DataStateComponent,
    FactComponent,
    MoneyFormComponent,
    NoDataAvailableComponent,
    SelectFieldComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './withdrawal.component.html',
})
export class WithdrawalComponent extends WithdrawDefaultDirective {
  /** An answer without banks says that there are none. */
  protected readonly banksState = computed((): DataState => {
    const state = this.customerBanks.state();
    return typeof state === 'object' && state.kind === 'answered' ? 'none' : state;
  });
  protected readonly paymentMethods = computed(() => [
    { value: PaymentMethod.Cheque, viewValue: this.texts.CHEQUE },
    { value: PaymentMethod.Bank, viewValue: this.texts.BANK_TRANSFER },
  ]);
  protected readonly withdrawTypeOptions = computed(() =>
    this.withdrawTypes().map(({ code, description }) => ({ value: code, viewValue: description ?? code })),
  );

  protected today(): string {
    return this.dateTexts.getStringDate(this.withdrawDate, dateTimeFormats.defaultDateFormat);
  }
}
