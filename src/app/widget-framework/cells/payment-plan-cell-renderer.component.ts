import { Component, inject } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { NumberInput, formatPriceValue } from '@app/core/formatting/number-text';
import { LocalizationService } from '@app/core/localization/localization.service';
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
  private readonly localizationService = inject(LocalizationService);

  protected factsOf({ activatedDate, lastPayDate, nextPayDate, amount, frequency = '' }: PaymentPlan) {
    const { language } = this.localizationService;
    const date = (text?: string) => this.dateTexts.formatDate(text, UserSettings.dateTime.defaultDateFormat, 0);
    const sum = formatPriceValue(amount, UserSettings.marketData.defaultDecimalPlaces);
    return [
      { label: language.ACTIVATED_ON, text: date(activatedDate) },
      { label: language.LAST_PAYMENT_DATE, text: date(lastPayDate) },
      { label: language.NEXT_PAYMENT_DATE, text: date(nextPayDate) },
      { label: language.FREQUENCY, text: `${frequency} ${sum}`.trim() },
    ];
  }
}
