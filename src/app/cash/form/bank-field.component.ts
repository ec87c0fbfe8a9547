import { Component, computed, input, signal } from '@angular/core';
import { CdkCopyToClipboard } from '@angular/cdk/clipboard';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BankChoice } from './bank-choice';

/** The choice of a bank and of one of its accounts. */
@Component({
  selector: 'app-bank-field',
  imports: [CdkCopyToClipboard, IconButtonComponent, SelectFieldComponent],
  template: `
    @let bank = choice();
    <app-select-field
      [label]="label()"
      [options]="banks()"
      [value]="bank.bankCode()"
      [isWrong]="isWrong()"
      (valueChange)="bank.bankCode.set($event)"
    />
    <div class="account">
      <app-select-field
        [label]="texts.BANK_ACCOUNT"
        [options]="accounts()"
        [value]="bank.accountNumber()"
        [isWrong]="isWrong()"
        (valueChange)="bank.accountNumber.set($event)"
      />
      @if (canCopy() && bank.accountNumber(); as number) {
        <button
          [appIconButton]="copied() === number ? 'uni-check' : 'copy'"
          [aria-label]="copied() === number ? texts.COPIED : texts.COPY_NUMBER"
          [cdkCopyToClipboard]="number"
          (cdkCopyToClipboardCopied)="copied.set($event ? number : undefined)"
        ></button>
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
  readonly choice = input.required<BankChoice>();
  readonly label = input.required<string>();
  readonly isWrong = input(false);
  /** For numbers that the customer needs at his own bank. */
  readonly canCopy = input(false);

  protected readonly texts = injectTexts();
  protected readonly copied = signal<string | undefined>(undefined);
  protected readonly banks = computed(() =>
    this.choice()
      .banks()
      .map(({ bankCode, bankName }) => ({ value: bankCode, viewValue: bankName ?? bankCode })),
  );
  protected readonly accounts = computed(() =>
    this.choice()
      .accounts()
      .map(({ bankAccNum, currency }) => ({
        value: bankAccNum,
        viewValue: [bankAccNum, currency].filter(Boolean).join(' - '),
      })),
  );
}
