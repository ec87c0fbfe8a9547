/*
 * Shows up to four periods of a company's statements as a table. The rows of the record keep their
 * values under numbered keys, which valuesOf gathers into lists. The template draws the first row
 * as column headings and the later ones as figures, so the row with the periods has to come first.
 * Where the component is narrower than 420px the fifth cell of a row is hidden: after the row's
 * heading that is the fourth value, the oldest period.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StatementRow } from '@app/stores/market-data/fundamentals/fundamentals-shapes';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { figuresTitle } from './figures-title';

/** As many periods as a card has room for. */
const PERIODS = 4;

/** The last quarters in figures, the newest first. */
@Component({
  selector: 'app-fd-financial-statements',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="state()" (retry)="company.retry()">
      <ng-template>
        <table class="grid">
          @for (row of rows(); track row.lanKey; let isFirst = $first) {
            <tr>
              <th scope="row">{{ texts[row.lanKey] }}</th>
              @for (value of row.values; track $index) {
                @if (isFirst) {
                  <th scope="col" class="n">{{ inWords(value) }}</th>
                } @else {
                  <td class="n num">{{ value }}</td>
                }
              }
            </tr>
          }
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      container-type: inline-size;
    }
    th[scope='row'] {
      width: 34%;
    }
    .n {
      padding-left: 0; /* in the narrowest card its amounts need the whole column */
    }
    /* The oldest period goes before a figure is cut */
    @container (width < 420px) {
      th:nth-child(5),
      td:nth-child(5) {
        display: none;
      }
    }
  `,
})
export class FinancialStatementsComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  protected readonly title = computed(() =>
    figuresTitle(this.texts.FINANCIAL_STATEMENTS, this.texts.IN_MILLIONS, this.company.item()?.currency),
  );
  /**
   * lanKey serves twice: it picks the heading from the texts and identifies the row for the
   * template, so it must not occur twice in a record.
   */
  protected readonly rows = computed(() =>
    (this.company.item()?.financeStmtData ?? []).map(row => ({ lanKey: row.lanKey, values: valuesOf(row) })),
  );
  /**
   * Asks the first row alone, as it holds the periods: without them the columns have no headings
   * and the part counts as empty.
   */
  protected readonly state = stateOfPart(this.company, () => !!this.rows()[0]?.values.length);

  /** A period is named as in "2026 Q3". */
  protected inWords(period: string): string {
    // In "2026 Q3" the pattern captures 3, which replaces |NUMBER| in the short quarter text; the
    // year stays in front. A text without Q and a digit comes back unchanged.
    return period.replace(/Q(\d)/, (_, quarter: string) => this.texts.QUARTER_SHORT.replace('|NUMBER|', quarter));
  }
}

/**
 * Reads v0 to v3 and drops what is undefined, so a row with v0 and v1 gives two values; an empty
 * text is kept. Values move up when one before them is dropped, so a row lines up with the
 * headings as long as it lacks values at the end alone.
 */
function valuesOf(row: StatementRow): readonly string[] {
  return Array.from({ length: PERIODS }, (_, index) => row[`v${index}`]).filter(value => value !== undefined);
}
