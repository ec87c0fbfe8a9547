/*
 * Renders one announced deposit as a sentence with the amount and a list of bank, account and
 * reference. Both are computed from the `deposit` input, so another announcement changes them in
 * place. After its first rendering the element brings itself into view.
 */
import { Component, ElementRef, afterNextRender, computed, inject, input } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { injectTexts } from '@app/core/localization/inject-texts';
import { isolate } from '@app/core/formatting/isolate';
import { CopyButtonComponent } from '../form/copy-button.component';
import { AnnouncedDeposit } from './announced-deposit';

/** Tells the customer what to send now, and where to: nobody else does it for him. */
@Component({
  selector: 'app-deposit-instructions',
  imports: [CopyButtonComponent],
  template: `
    <p class="strong">{{ task() }}</p>
    <dl>
      @for (line of lines(); track line.name) {
        <dt>{{ line.name }}</dt>
        <dd>
          <bdi class="num">{{ line.value }}</bdi>
          @if (line.canCopy) {
            <app-copy-button [number]="line.value" />
          }
        </dd>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--sp-2) var(--sp-3);
      border: 1px solid var(--accent);
      border-radius: var(--r-2);
      scroll-margin-block-end: 80px; /* the buttons of the form lie over its end */
    }
    dl {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      align-items: center;
      column-gap: var(--sp-3);
      margin-block-start: var(--sp-1);
    }
    dt {
      color: var(--text-3);
    }
    dd {
      display: flex;
      align-items: center;
      gap: var(--sp-1);
      min-height: 28px;
      overflow-wrap: anywhere;
    }
    dd bdi {
      min-width: 0;
      white-space: normal;
    }
  `,
  host: { role: 'status' },
})
export class DepositInstructionsComponent {
  readonly deposit = input.required<AnnouncedDeposit>();

  protected readonly texts = injectTexts();
  protected readonly task = computed(() => {
    const { amount, paymentMethod } = this.deposit();
    const { TRANSFER_MONEY_NOW, PAY_IN_MONEY_NOW } = this.texts;
    // Cheques and cash share the second text, since neither is a transfer.
    const pattern = paymentMethod === PaymentMethod.Bank ? TRANSFER_MONEY_NOW : PAY_IN_MONEY_NOW;
    // The replacement is a function because `replace` gives `$` a special meaning in a replacement
    // string: an amount with `$$` in it would lose one of the two signs.
    return pattern.replace('|AMOUNT|', () => isolate(amount));
  });
  /**
   * Lines without a value drop out, so a deposit without a reference shows at most two. The
   * template tracks the lines by name, so the three names have to differ.
   */
  protected readonly lines = computed(() => {
    const { accountNumber, bankName, reference = '' } = this.deposit();
    return [
      { name: this.texts.BANK, value: bankName, canCopy: false },
      { name: this.texts.BANK_ACCOUNT, value: accountNumber, canCopy: true },
      { name: this.texts.REQUEST_REFERENCE, value: reference, canCopy: true },
    ].filter(({ value }) => value);
  });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // There is nothing to scroll to before the element is rendered. The callback runs once, so a
    // later change of the input doesn't move the page, and `nearest` leaves it alone if the
    // element is already in full view.
    afterNextRender(() => {
      element.scrollIntoView({ block: 'nearest' });
    });
  }
}
