/*
 * Lists the facts of a recurring payment as labelled lines. `factsOf` builds them from the row,
 * and first asks `missedDay` whether a payment failed to happen, since that changes which lines
 * appear. All dates are read from texts; those that have to be compared are turned into
 * milliseconds first.
 */
import { Component, inject } from '@angular/core';
import { RecurringPaymentRecord } from '@protocol/trade/history-records';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { NO_NUMBER, NumberInput } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { missedPayment } from '@app/stores/trading/recurring-payments/missed-payment';
import { paymentFrequencies } from '@app/stores/trading/recurring-payments/payment-frequencies';
import { isolate } from '@app/core/formatting/isolate';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** A `RecurringPaymentRecord`; some lists have a day of their own from which it holds. */
interface PaymentPlan extends Pick<
  RecurringPaymentRecord,
  'creationTime' | 'currency' | 'frequency' | 'lastPayDate' | 'nextPayDate'
> {
  /**
   * Where a list doesn't give it, the day the plan was created stands in.
   */
  readonly activatedDate?: string;
  readonly amount?: NumberInput;
  /** Of the product, in lists without room for a column of its own. */
  readonly heading?: string | undefined;
}

/**
 * One line of the list. The template tracks lines by label, so labels within one plan must differ.
 */
interface PlanFact {
  readonly label: string;
  readonly text: string;
  readonly isBad?: boolean;
}

/** A standing order to pay the same amount again and again. */
@Component({
  selector: 'app-payment-plan-cell-renderer',
  template: `
    @if (row; as plan) {
      @if (plan.heading) {
        <strong>{{ plan.heading }}</strong>
      }
      <dl class="facts">
        @for (fact of factsOf(plan); track fact.label) {
          <div [class.red-text]="fact.isBad">
            <dt>{{ fact.label }}</dt>
            <dd>{{ fact.text }}</dd>
          </div>
        }
      </dl>
    }
  `,
  // Dates are shorter than the amount, which leaves their names more room.
  styles: `
    strong {
      display: block;
      overflow: clip visible;
      text-overflow: ellipsis;
      line-height: var(--lh-text);
    }
    .facts {
      display: block;
    }
    .facts > div {
      display: flex;
      justify-content: space-between;
      gap: var(--sp-1);
    }
  `,
})
export class PaymentPlanCellRenderer extends BaseCellRendererComponent<PaymentPlan> {
  private readonly dateTexts = inject(DateTexts);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  /** What went wrong last is worth more than the first day: there is room for four lines. */
  protected factsOf({
    creationTime,
    activatedDate = creationTime,
    lastPayDate,
    nextPayDate,
    amount,
    currency = '',
    ...plan
  }: PaymentPlan): readonly PlanFact[] {
    // The table holds pairs of a code and a text key. A code it doesn't know gives no label, and
    // the last line then shows the sum alone.
    const label = paymentFrequencies.find(([code]) => code === plan.frequency)?.[1];
    const frequency = label ? this.texts[label] : '';
    // An empty text from the formatter becomes the sign for a missing value, so a plan not yet
    // paid still has its line for the last payment.
    const date = (text?: string) =>
      this.dateTexts.formatDate(text, UserSettings.dateTime.defaultDateFormat, 0) || NO_NUMBER;
    const sum = isolate(this.priceHelperService.moneyText(amount, currency));
    // The dates were taken out of `plan` above, so they are passed on by name; the frequency is
    // still in the rest.
    const missed = this.missedDay({ creationTime, lastPayDate, nextPayDate, ...plan });
    // Four lines either way: the first day gives up its place when there is a missed one. The
    // missed day stands between the last payment and the next, which keeps the dates in the order
    // of time.
    return [
      ...(missed ? [] : [{ label: this.texts.ACTIVATED_ON, text: date(activatedDate) }]),
      { label: this.texts.LAST_PAYMENT_DATE, text: date(lastPayDate) },
      ...(missed ? [{ label: this.texts.PAYMENT_NOT_MADE, text: missed, isBad: true }] : []),
      { label: this.texts.NEXT_PAYMENT_DATE, text: date(nextPayDate) },
      { label: this.texts.FREQUENCY, text: `${frequency} ${sum}`.trim() },
    ];
  }

  /**
   * Gives the day of a missed payment as text, or undefined if there is none or the plan can't be
   * judged. It needs a frequency and readable dates for both the creation and the next payment.
   */
  private missedDay({ creationTime, lastPayDate, nextPayDate, frequency }: PaymentPlan): string | undefined {
    const timeOf = (text?: string) => this.dateTexts.getMomentDateFromDateString(text)?.getTime();
    const [setUpAt, nextAt] = [timeOf(creationTime), timeOf(nextPayDate)];
    // Moments are compared with undefined because 0 is a valid one.
    if (!frequency || setUpAt === undefined || nextAt === undefined) return undefined;
    // `lastAt` may be undefined, unlike the other two: a plan may not have been paid yet.
    const day = missedPayment({ setUpAt, frequency, lastAt: timeOf(lastPayDate), nextAt });
    return day === undefined ? undefined : this.dateTexts.convertMillisecondsToDate(day);
  }
}
