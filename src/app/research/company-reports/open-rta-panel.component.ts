/*
 * Shows the current recommendation for the followed company: action, title, price lines, date and,
 * where there is one, a button for the report. The advice computed turns the raw rtaData into what
 * the template prints, and state is derived from whether that result exists, so the card and its
 * content agree. The followed symbol supplies nothing but the number of decimal places.
 */
import { Component, computed, inject } from '@angular/core';
import { formatPriceValue, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { followFundamentals } from '../profile/follow-profile';
import { ReportDocuments } from './report-documents.service';

/** What an adviser recommends to do with the share at the moment. */
@Component({
  selector: 'app-open-rta-panel',
  imports: [AnalysisCardComponent, FactComponent],
  template: `
    <app-analysis-card
      [title]="texts.CURRENT_OPEN_RTA"
      [emptyText]="texts.NO_OPEN_RTA"
      [state]="state()"
      (retry)="company.retry()"
    >
      <ng-template>
        @if (advice(); as open) {
          <p>
            @if (open.action.text) {
              <b [class]="open.action.colour">{{ open.action.text }}</b>
              ·
            }
            {{ open.title }}
          </p>
          <dl class="facts">
            @for (line of open.lines; track line.name) {
              <div [appFact]="line.name">{{ line.text }}</div>
            }
          </dl>
          <p class="muted num">{{ open.date }}</p>
          @if (open.url) {
            <button type="button" class="btn btn--small" (click)="documents.open(open)">
              {{ texts.REPORT_PREVIEW }}
            </button>
          }
        }
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    .btn {
      align-self: flex-start;
    }
  `,
})
export class OpenRtaPanelComponent {
  protected readonly documents = inject(ReportDocuments);
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  /**
   * The list of feeds is empty because no live prices are shown here.
   */
  private readonly stock = followSymbol({ feeds: () => [] });
  protected readonly advice = computed(() => {
    const advice = this.company.item()?.rtaData;
    if (!advice) return undefined;
    const {
      action,
      title,
      date,
      report: url,
      entryPrice,
      takeProfit,
      stopLoss,
      takeProfitPercentage,
      stopLossPercentage,
    } = advice;
    // The gain is compared with undefined and not tested for truth, so a gain of 0 is still
    // printed in brackets after the price. While no stock is there, the price is formatted without
    // a given number of decimals.
    const price = (value: number | undefined, gain?: number) => {
      const text = formatPriceValue(value, this.stock()?.live().decimalPlaces);
      return gain === undefined ? text : `${text} (${signedPercentText(gain)})`;
    };
    const lines = [
      { name: this.texts.ENTRY_PRICE, text: price(entryPrice) },
      { name: this.texts.TAKE_PROFIT, text: price(takeProfit, takeProfitPercentage) },
      { name: this.texts.STOP_LOSS, text: price(stopLoss, stopLossPercentage) },
    ];
    // The report is renamed to url because the template passes this whole object to
    // ReportDocuments.open, which takes a title and a url. GMT is added only to a date that
    // exists, so an empty one does not leave the zone standing alone.
    return { title, date: date && `${date} GMT`, url, lines, action: this.describe(action) };
  });
  protected readonly state = stateOfPart(this.company, () => !!this.advice());

  /** Other words than these two stand as they came: nobody is told to sell by mistake. */
  private describe(action: number | string): { readonly text: string; readonly colour: string } {
    // The action may be a number, hence String before the upper case. Only the comparison ignores
    // case: 'buy' gives the BUY text in green, while 'Hold' is shown as it was written, without a
    // colour.
    switch (String(action).toUpperCase()) {
      case 'BUY':
        return { text: this.texts.BUY, colour: 'green-text' };
      case 'SELL':
        return { text: this.texts.SELL, colour: 'red-text' };
      default:
        return { text: String(action), colour: '' };
    }
  }
}
