/*
 * Sets three ratios of the share beside those of its sector. The followed record keeps them in a
 * segment of its own, as one list for the share and one for the sector, and the computed rows pair
 * the two by position. RatioValueCellComponent then decides whether a value is printed or replaced
 * by the reason why there is none.
 */
import { Component, computed } from '@angular/core';
import { SectorRatiosRecord } from '@protocol/price/fundamentals-records';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { RatioValueCellComponent } from './ratio-value-cell.component';

/** How dear the share is, beside the average of its sector. */
@Component({
  selector: 'app-fd-ratios-median',
  imports: [AnalysisCardComponent, RatioValueCellComponent],
  template: `
    <app-analysis-card [title]="texts.RATIOS_AND_SECTOR" [state]="state()" (retry)="company.retry()">
      <ng-template>
        <table class="grid">
          <thead>
            <tr>
              <td></td>
              <th scope="col" class="n">{{ texts.COMPANY }}</th>
              <th scope="col" class="n">{{ texts.SECTOR }}</th>
            </tr>
          </thead>
          <tbody>
            @for (row of rows(); track row.name) {
              <tr>
                <th scope="row">{{ row.name }}</th>
                <td class="n">
                  <app-ratio-value-cell
                    [value]="row.symbol"
                    [isPercentage]="row.isPercentage"
                    [isPrice]="!row.isPercentage"
                  />
                </td>
                <td class="n">
                  <app-ratio-value-cell
                    [value]="row.sector"
                    [isPercentage]="row.isPercentage"
                    [isPrice]="!row.isPercentage"
                  />
                </td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
})
export class RatiosMedianComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  private readonly ratios = computed(() => {
    // Takes the first record of the segment. A missing segment and an empty one both end as
    // undefined, which makes the part count as empty.
    const [record] = this.company.item()?.otherSegments['RATIO'] ?? [];
    // The cast is for the compiler alone: nothing compares the record with this shape at run time.
    return record as SectorRatiosRecord | undefined;
  });
  protected readonly state = stateOfPart(this.company, () => !!this.ratios());
  protected readonly rows = computed(() => {
    // Without a record both lists are empty, and the three rows still exist with undefined values.
    const { symbol = [], sector = [] } = this.ratios() ?? {};
    const { PRICE_TO_EARNINGS, PRICE_TO_BOOK, DIVIDEND_YIELD } = this.texts;
    // The order of the names has to match the order of the figures: price to earnings, price to
    // book, dividend yield. With symbol [15, 2, 3.5] and sector [18] the second row pairs 2 with
    // undefined, which the cell shows as NA. The yield is recognised by its text, so the three
    // texts must differ. In the template isPercentage also switches isPrice off: a price ratio of
    // -4 reads NM, whereas a yield is not held to that rule.
    return [PRICE_TO_EARNINGS, PRICE_TO_BOOK, DIVIDEND_YIELD].map((name, index) => ({
      name,
      symbol: symbol[index],
      sector: sector[index],
      isPercentage: name === DIVIDEND_YIELD,
    }));
  });
}
