/*
 * Shows a bank and one of its accounts as two linked select fields. It keeps no selection of its
 * own: both fields read the signals of the given `BankChoice` and hand changes back to its
 * `choose`, after which they follow what it computes.
 */
import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BankChoice } from './bank-choice';
import { CopyButtonComponent } from './copy-button.component';

/** The choice of a bank and of one of its accounts. */
@Component({
  selector: 'app-bank-field',
  imports: [CopyButtonComponent, SelectFieldComponent],
  template: `
    @let bank = choice();
    <app-select-field
      [label]="label()"
      [options]="banks()"
      [value]="bank.bankCode()"
      [isWrong]="!!error()"
      (valueChange)="bank.choose($event)"
    />
    <div class="account">
      <app-select-field
        [label]="texts.BANK_ACCOUNT"
        [options]="accounts()"
        [value]="bank.accountNumber()"
        [error]="error()"
        (valueChange)="bank.choose(bank.bankCode() ?? '', $event)"
      />
      @if (canCopy() && bank.accountNumber(); as number) {
        <app-copy-button [number]="number" [name]="texts.BANK_ACCOUNT" />
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-3);
    }
    .account {
      display: flex;
      align-items: flex-end;
      gap: var(--sp-1);
    }
    .account app-select-field {
      flex: 1;
    }
  `,
})
export class BankFieldComponent {
  /**
   * A new bank is chosen without an account, so the choice falls back to one in the wanted
   * currency or to the first. A new account is passed with the current bank code, because `choose`
   * replaces both together.
   */
  readonly choice = input.required<BankChoice>();
  readonly label = input.required<string>();
  /** Of the two together. */
  readonly error = input<string>();
  /** For numbers that the customer needs at his own bank. */
  readonly canCopy = input(false);

  protected readonly texts = injectTexts();
  /**
   * A bank without a name is listed by its code.
   */
  protected readonly banks = computed(() =>
    this.choice()
      .banks()
      .map(({ bankCode, bankName }) => ({ value: bankCode, viewValue: bankName ?? bankCode })),
  );
  /**
   * Account B-KWD in KWD reads "B-KWD - KWD"; without a currency the number stands alone, with no
   * separator after it.
   */
  protected readonly accounts = computed(() =>
    this.choice()
      .accounts()
      .map(({ bankAccNum, currency }) => ({
        value: bankAccNum,
        viewValue: [bankAccNum, currency].filter(Boolean).join(' - '),
      })),
  );
}
