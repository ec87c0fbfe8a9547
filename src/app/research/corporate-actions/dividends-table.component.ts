import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { followCorporateActions } from './followed-actions';

/** What the company has paid and will pay its shareholders. */
@Component({
  selector: 'app-dividends-table',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="texts.DIVIDENDS"
      [emptyText]="texts.NO_DIVIDENDS"
      [state]="dividends.state()"
      (retry)="dividends.retry()"
    >
      <ng-template>
        <table class="grid">
          <thead>
            <tr>
              <td class="letter"></td>
              <th scope="col">{{ texts.ANNOUNCED_DATE }}</th>
              <th scope="col">{{ texts.EFFECTIVE_DATE }}</th>
              <th scope="col" class="n">{{ texts.DIVIDEND }}</th>
              <th scope="col">{{ texts.PAYMENT_DATE }}</th>
              <th scope="col">{{ texts.PERIOD }}</th>
            </tr>
          </thead>
          <tbody>
            @for (row of dividends.actions(); track $index) {
              <tr>
                <td>
                  <span class="chip" [title]="row.displayType">{{ row.displayLetter }}</span>
                </td>
                <td class="num">{{ row.announcedDate || noValue }}</td>
                <td class="num">{{ row.effectiveDate }}</td>
                <td class="n num">{{ row.dividendAmount || row.factor || noValue }}</td>
                <td class="num">{{ row.paymentDate || noValue }}</td>
                <td>{{ row.dividendPeriod || noValue }}</td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    .letter {
      width: 40px;
    }
  `,
})
export class DividendsTableComponent {
  protected readonly noValue = '--';
  protected readonly texts = injectTexts();
  protected readonly dividends = followCorporateActions('dividends');
}
