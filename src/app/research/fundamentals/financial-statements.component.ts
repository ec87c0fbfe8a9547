import { Component, computed, inject } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StatementRow } from '@app/stores/market-data/fundamentals/fundamentals-shapes';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';

/** As many periods as a card has room for, on phones also with large texts. */
const PERIODS = 4;
const PHONE_PERIODS = 3;

/** The last quarters in figures, the newest first. */
@Component({
  selector: 'app-fd-financial-statements',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="texts.FINANCIAL_STATEMENTS + ' (' + texts.IN_MILLIONS + ')'"
      [state]="state()"
      (retry)="company.retry()"
    >
      <ng-template>
        <table class="grid">
          @for (row of rows(); track row.lanKey; let isFirst = $first) {
            <tr>
              <th scope="row">{{ texts[row.lanKey] }}</th>
              @for (value of row.values; track $index) {
                @if (isFirst) {
                  <th scope="col" class="n num">{{ value }}</th>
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
    th[scope='row'] {
      width: 34%;
    }
    .n {
      padding-left: 0; /* in the narrowest card its amounts need the whole column */
    }
  `,
})
export class FinancialStatementsComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  private readonly periods = inject(DeviceInformationService).isMobileDevice ? PHONE_PERIODS : PERIODS;
  protected readonly rows = computed(() =>
    (this.company.item()?.financeStmtData ?? []).map(row => ({
      lanKey: row.lanKey,
      values: valuesOf(row).slice(0, this.periods),
    })),
  );
  protected readonly state = stateOfPart(this.company, () => !!this.rows()[0]?.values.length);
}

function valuesOf(row: StatementRow): readonly string[] {
  return Array.from({ length: PERIODS }, (_, index) => row[`v${index}`]).filter(value => value !== undefined);
}
