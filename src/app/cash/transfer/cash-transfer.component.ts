import { Component, computed, inputBinding } from '@angular/core';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { ConditionalClassesPipe } from '@app/core/formatting/number-pipes';
import { formatNumber } from '@app/core/formatting/number-text';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { shownState } from '@app/widget-framework/data-state/data-state';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { StepWindow } from '@app/widget-framework/order-tickets/step-window';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { CashAccountFieldComponent } from '../form/cash-account-field.component';
import { MoneyFormComponent } from '../form/money-form.component';
import { CashTransferDefaultDirective } from './cash-transfer-default.directive';
import { TransferConfirmationComponent } from './transfer-confirmation.component';
import { TransferDeclarationComponent } from './transfer-declaration.component';

/** Moves money from one account of the customer to another, also into another currency. */
@Component({
  selector: 'app-cash-transfer',
  imports: [
    CashAccountFieldComponent,
    ConditionalClassesPipe,
    DataStateComponent,
    FactComponent,
    MoneyFormComponent,
    NoDataAvailableComponent,
    TransferDeclarationComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './cash-transfer.component.html',
  styles: `
    .sides {
      display: grid;
      gap: var(--sp-3);
    }
  `,
})
export class CashTransferComponent extends CashTransferDefaultDirective {
  protected readonly write = formatNumber;
  /** At most. */
  protected readonly rateDecimals = -6;
  /** It must be known what has to be declared. */
  protected readonly isConfigured = computed(() => {
    const state = this.configuration.state();
    // Who doesn't know the question has nothing to ask of the customer.
    const isUnknown =
      typeof state === 'object' &&
      state.kind === 'refused' &&
      state.errorCode === TradeErrorCodes.MessageTypeNotSupported;
    return isUnknown || shownState(state) === 'there';
  });
  /** What is missing comes by itself; of all else the customer is told when he presses the button. */
  protected readonly isOff = computed(() => (!!this.toAccount() && !this.currencyRate()) || !this.isConfigured());

  constructor() {
    super();
    new StepWindow(this.isPreviewMode, {
      component: TransferConfirmationComponent,
      bindings: [inputBinding('page', () => this)],
      size: 'message',
      restoreFocus: 'app-cash-transfer mat-select',
      isSending: this.form.isSending,
      leave: () => {
        this.leavePreview();
      },
    });
  }
}
