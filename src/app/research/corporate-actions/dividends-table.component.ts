/*
 * Shows the dividends of the followed company in a card, with their dates, amounts and periods.
 * followCorporateActions supplies the filtered list together with the state and the retry of the
 * card. One markup serves two layouts: ordinary columns, and, where the component itself is at
 * most 440px wide, a block for each dividend with its cells stacked as lines. There the table head
 * is hidden and a cell takes its label from its data-name attribute, so a new column needs both a
 * heading and a data-name.
 */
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
                <td class="num" [attr.data-name]="texts.ANNOUNCED_DATE">{{ row.announcedDate || noValue }}</td>
                <td class="num" [attr.data-name]="texts.EFFECTIVE_DATE">{{ row.effectiveDate }}</td>
                <td class="n num" [attr.data-name]="texts.DIVIDEND">
                  <span dir="auto">{{ row.terms || noValue }}</span>
                </td>
                <td class="num" [attr.data-name]="texts.PAYMENT_DATE">{{ row.paymentDate || noValue }}</td>
                <td [attr.data-name]="texts.PERIOD">{{ row.dividendPeriod || noValue }}</td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      container-type: inline-size;
    }
    .letter {
      width: 40px;
    }
    /* On phones each dividend is a short list: side by side its dates would be cut. */
    @container (max-width: 440px) {
      thead {
        display: none;
      }
      tr {
        display: block;
        padding-block: var(--sp-2);
        border-bottom: 1px solid var(--line-1);
      }
      td,
      td.n {
        display: flex;
        justify-content: space-between;
        align-items: center;
        height: 28px;
        border: 0;
        direction: inherit;
      }
      td::before {
        content: attr(data-name);
        color: var(--text-3);
      }
    }
  `,
})
export class DividendsTableComponent {
  /**
   * Stands in for an empty announced date, amount, payment date or period; the effective date is
   * printed as it comes.
   */
  protected readonly noValue = '--';
  /**
   * The column texts are used twice, as headings and as data-name, which keeps the narrow layout
   * labelled in the same words. The letter cell has no data-name and so gets an empty label.
   */
  protected readonly texts = injectTexts();
  /**
   * Drawn in full, unlike the cards that stop at six. Rows are tracked by their index, so two
   * dividends with equal values do not clash.
   */
  protected readonly dividends = followCorporateActions('dividends');
}
