import { Component, inject } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { NumberInput, formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

interface PaymentPlan {
  readonly activatedDate?: string;
  readonly lastPayDate?: string;
  readonly nextPayDate?: string;
  readonly amount?: NumberInput;
  readonly frequency?: string;
}

/** A standing order to pay the same amount again and again. */
@Component({
  selector: 'app-payment-plan-cell-renderer',
  template: `
    @if (row; as plan) {
      <dl class="facts">
        @for (fact of factsOf(plan); track fact.label) {
          <div>
            <dt>{{ fact.label }}</dt>
            <dd>{{ fact.text }}</dd>
          </div>
        }
      </dl>
    }
  `,
})
export class PaymentPlanCellRenderer extends BaseCellRendererComponent<PaymentPlan> {
  private readonly dateTexts = inject(DateTexts);
  private readonly texts = injectTexts();

  protected factsOf({ activatedDate, lastPayDate, nextPayDate, amount, frequency = '' }: PaymentPlan) {
    const date = (text?: string) => this.dateTexts.formatDate(text, UserSettings.dateTime.defaultDateFormat, 0);
    const sum = formatPriceValue(amount, UserSettings.marketData.defaultDecimalPlaces);
    return [
      { label: this.texts.ACTIVATED_ON, text: date(activatedDate) },
      { label: this.texts.LAST_PAYMENT_DATE, text: date(lastPayDate) },
      { label: this.texts.NEXT_PAYMENT_DATE, text: date(nextPayDate) },
      { label: this.texts.FREQUENCY, text: `${frequency} ${sum}`.trim() },
    ];
  }
}
