/*
 * Shows a table of gains over a week, a month and a year for a company and its peers. The symbol
 * of the widget gives the question, followComparison sends it and passes the answer on, and the
 * rows are made from that answer. A change of symbol empties the answer and asks anew, so the two
 * never mix.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PeerTrendRecord } from '@protocol/price/research-records';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { UsProfileDataStore } from '@app/stores/market-data/profiles/us-profile-data-store';
import { UsProfileRequestKind } from '@app/stores/market-data/profiles/us-profile-kinds';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { followComparison } from './follow-comparison';

/** How the company and its peers have done of late. */
@Component({
  selector: 'app-us-peers-trend',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card [title]="texts.TREND" [state]="state()" (retry)="trend.askAgain()">
      <ng-template>
        <table class="grid">
          <thead>
            <tr>
              <th scope="col" class="company">{{ texts.COMPANY }}</th>
              <th scope="col" class="n">{{ texts.ONE_WEEK }}</th>
              <th scope="col" class="n">{{ texts.PERIOD_1_MONTH }}</th>
              <th scope="col" class="n">{{ texts.ONE_YEAR }}</th>
            </tr>
          </thead>
          <tbody>
            @for (row of rows(); track row.key) {
              <tr>
                <td [title]="row.name">{{ row.name }}</td>
                @for (change of row.changes; track $index) {
                  <td class="n num" [class]="change.colour">{{ change.text }}</td>
                }
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    .company {
      width: 34%;
    }
  `,
})
export class UsPeersTrendComponent {
  protected readonly texts = injectTexts();
  protected readonly trend = inject(UsProfileDataStore).trend;
  private readonly stock = followSymbol({ feeds: () => [] });
  /**
   * Written to by the answer, and emptied when the stock changes, so that the figures of one
   * company do not stay under another while its own are on their way.
   */
  private readonly answer = linkedSignal<unknown, readonly PeerTrendRecord[]>({
    source: this.stock,
    computation: () => [],
  });
  /**
   * Keeps the order of the records. The three changes must stay in the order of the column
   * headings, since the template places them by position alone.
   */
  protected readonly rows = computed(() =>
    this.answer().map(({ exchangeCode, symbolCode, name, week, month, year }) => ({
      key: `${exchangeCode}~${symbolCode}`,
      name,
      changes: [week, month, year].map(change => ({
        text: signedPercentText(change),
        colour: conditionalClasses(change, 'green-text', 'red-text'),
      })),
    })),
  );
  /**
   * Rows that are there stay visible whatever the state of a later question; only an empty table
   * shows the state of the trend.
   */
  protected readonly state = computed(() => (this.rows().length ? 'there' : emptyState(this.trend.state())));

  constructor() {
    // Undefined until there is a stock, and then nothing is asked. The question carries no list of
    // symbols, so the answer decides which companies appear. One period is enough, since each
    // record brings the week, the month and the year.
    const request = computed(() => {
      const stock = this.stock();
      return (
        stock && {
          customSymbolList: false,
          baseSymbol: [stock.exchangeCode, stock.symbolCode] as const,
          period: ChartPeriod.OneYear,
        }
      );
    });
    // Called in the constructor because it injects the store. Each answer replaces the one before
    // as a whole, so a company that is missing from it loses its row.
    followComparison(UsProfileRequestKind.TrendOnly, request, ({ data }) => {
      this.answer.set(data);
    });
  }
}
