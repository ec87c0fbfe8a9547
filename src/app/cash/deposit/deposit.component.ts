/*
 * Puts the deposit form on a page. State, validation and sending come from the base directive;
 * this class adds the offered payment methods and the date as the template shows it.
 */
import { Component, computed } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { BankFieldComponent } from '../form/bank-field.component';
import { MoneyFormComponent } from '../form/money-form.component';
import { DepositDefaultDirective } from './deposit-default.directive';
import { DepositInstructionsComponent } from './deposit-instructions.component';

/** Tells the brokerage of money that the customer has paid in, or is about to. */
@Component({
  selector: 'app-deposit',
  imports: [
    BankFieldComponent,
    ChoiceFieldComponent,
    DepositInstructionsComponent,
    FactComponent,
    FIELD,
    MoneyFormComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './deposit.component.html',
  styles: `
    .pair {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--sp-2);
    }
  `,
})
export class DepositComponent extends DepositDefaultDirective {
  protected readonly banksId = 'own-banks';

  /**
   * The customer sees the methods in this order, but the one chosen at first is the bank, as the
   * base class sets it, and not the first entry.
   */
  protected readonly paymentMethodList = computed(() => [
    { value: PaymentMethod.Cheque, viewValue: this.texts.CHEQUE },
    { value: PaymentMethod.Bank, viewValue: this.texts.BANK },
    { value: PaymentMethod.Cash, viewValue: this.texts.CASH },
  ]);

  /**
   * Asks the clock at each call, so a redraw after midnight shows the new day. The request takes
   * the same date without this format, so the text shown here can differ from the one that is
   * sent.
   */
  protected today(): string {
    return this.dateTexts.getStringDate(this.depositDate, dateTimeFormats.defaultDateFormat);
  }
}
