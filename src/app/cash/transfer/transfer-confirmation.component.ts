/*
 * Shows a transfer once more before it leaves and passes the customer's consent on to the page
 * that made it. The page owns the transfer, the form and the sending; this window only reads them
 * and calls back. From the transfer as it was frozen for the preview come both the question and
 * the rows of facts, so later changes in the form don't show here.
 */
import { Component, ElementRef, Injector, computed, inject, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { isolate } from '@app/core/formatting/isolate';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { OneTimeCodeComponent } from '@app/widget-framework/one-time-code/one-time-code.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { leadToWrongField, returnFocus } from '@app/widget-framework/shared-controls/first-wrong-field';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { accountText } from '../form/cash-account-field.component';
import { CashAccounts } from '../form/cash-accounts';
import { CashTransfer, CashTransferDefaultDirective } from './cash-transfer-default.directive';

/** The last look at a transfer, with what proves that it is the customer's own. */
@Component({
  selector: 'app-transfer-confirmation',
  imports: [
    DemoMarkComponent,
    IconButtonComponent,
    MatButton,
    MatDialogTitle,
    OneTimeCodeComponent,
    SingleClickDirective,
    TradingPasswordComponent,
  ],
  templateUrl: './transfer-confirmation.component.html',
  styles: `
    .dialog__body {
      display: flex;
      flex-direction: column;
      gap: var(--sp-3);
      overflow: auto;
    }
    /* The accounts have long names: on a phone they leave no room for what they are. */
    .sums {
      grid-template-columns: fit-content(45%) minmax(0, 1fr);
    }
    .sums dd {
      direction: inherit; /* accounts read as in the form before */
      unicode-bidi: isolate;
      white-space: normal;
    }
  `,
})
export class TransferConfirmationComponent {
  /**
   * The form itself, not a copy: its signals are read live and its methods are called directly.
   */
  readonly page = input.required<CashTransferDefaultDirective>();

  private readonly cashAccounts = inject(CashAccounts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  protected readonly texts = injectTexts();

  /** Stands until the window has faded away. */
  protected readonly transfer = linkedSignal<CashTransfer | undefined, CashTransfer | undefined>({
    source: () => this.page().transfer(),
    // The page drops its transfer when the preview is left. Falling back on the former value keeps
    // the text in place meanwhile, and a new transfer replaces it at once. Before the first one
    // there is nothing, so the question is undefined and the rows are empty.
    computation: (transfer, former) => transfer ?? former?.value,
  });
  protected readonly question = computed(() => {
    const transfer = this.transfer();
    return transfer && this.ask(transfer);
  });
  protected readonly rows = computed(() => {
    const transfer = this.transfer();
    return transfer ? this.describe(transfer) : [];
  });

  constructor() {
    returnFocus(() => this.page().form.isSending());
  }

  /**
   * Does nothing while the form counts the press as a repeated one. Otherwise the sending is
   * started but not awaited, so the search for a wrong field begins without waiting for the
   * brokerage's answer.
   */
  protected submit(): void {
    if (this.page().form.isRepeated()) return;
    void this.page().submitCashTransfer();
    leadToWrongField(() => this.element, this.injector);
  }

  /**
   * Two accounts in the same currency get a wording of their own. The amount is written in the
   * currency of the paying account, and it takes the place of both the amount and the currency
   * mark, which must stand side by side with one blank between them to be found.
   */
  private ask({ amount, fromAccount, toAccount }: CashTransfer): string {
    const [from, to] = [fromAccount.cashAccountCurrency, toAccount.cashAccountCurrency];
    const { CASH_TRNSFR_CNFRM_MSG, CASH_TRNSFR_CNFRM_MSG_SME_CURR } = this.texts;
    return (from === to ? CASH_TRNSFR_CNFRM_MSG_SME_CURR : CASH_TRNSFR_CNFRM_MSG)
      .replace('|AMOUNT| |CURRENCY|', isolate(this.cashAccounts.write(amount, from)))
      .replace('|FROM_ACCOUNT|', from)
      .replace('|TO_ACCOUNT|', to);
  }

  /**
   * The sum that arrives is worked out with the rate kept in the transfer, not the latest one: 100
   * at 3.25 reads 325 in the other currency. The product is tidied first, since binary fractions
   * can leave a tail, as 1.1 times 3 does. Purpose and type are added only for a declared
   * transfer.
   */
  private describe({ amount, declared, fromAccount, rate, toAccount }: CashTransfer) {
    const { texts } = this;
    const write = (value: number, { cashAccountCurrency }: CashTransfer['toAccount']) =>
      isolate(this.cashAccounts.write(value, cashAccountCurrency));
    return [
      { name: texts.FROM_ACCOUNT, value: accountText(fromAccount) },
      { name: texts.TO_ACCOUNT, value: accountText(toAccount) },
      { name: texts.AMOUNT, value: write(amount, fromAccount) },
      { name: texts.TRANSFERRING_AMOUNT, value: write(tidyAmount(amount * rate), toAccount) },
      ...(declared
        ? [
            { name: texts.PURPOSE_OF_TRANSFER, value: isolate(declared.transferPurpose) },
            { name: texts.TRANSFER_TYPE, value: isolate(declared.transferText) },
          ]
        : []),
    ];
  }
}
