/*
 * Builds one bar for each valuation ratio of the followed profile, with a marker where the company
 * stands among its peers. The rows come from valuationRows, gain labels and tooltips from the
 * ratio definitions and their marker from markerPlace, all in one computed signal that also
 * decides the card's state.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { RatioValueCellComponent } from '../fundamentals/ratio-value-cell.component';
import { followProfile } from '../profile/follow-profile';
import { keyRatioDefinitions } from '../ratios/ratio-definitions';
import { markerPlace, valuationRows } from './valuation-rows';

/** How dear the share is beside those of its peers: the green end of each bar is the better one. */
@Component({
  selector: 'app-us-valuation-ratios',
  imports: [AnalysisCardComponent, ExplainedNameComponent, RatioValueCellComponent],
  template: `
    <app-analysis-card
      [title]="texts.VALUATION_RATIOS"
      [state]="state()"
      [emptyText]="texts.NO_PEERS"
      (retry)="profile.retry()"
    >
      <ng-template>
        @for (row of rows(); track row.ratio) {
          <div class="ratio">
            <app-explained-name [name]="texts[row.label]" [explanation]="texts[row.tooltip]" />
            <app-ratio-value-cell
              class="strong"
              [value]="row.value"
              [isPercentage]="row.isPercentage"
              [isPrice]="!row.isPercentage"
            />
            <div class="bands">
              <i [class]="row.invertedRatio ? 'bg-3' : 'bg-1'"></i>
              <i class="middle"></i>
              <i [class]="row.invertedRatio ? 'bg-1' : 'bg-3'"></i>
              @if (!row.valueSign) {
                <b [style.left.%]="row.marker"></b>
              }
            </div>
          </div>
        }
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './us-valuation-ratios.component.scss',
})
export class UsValuationRatiosComponent {
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  protected readonly rows = computed(() => {
    const profile = this.profile.item();
    // Where names collide the definitions win over the row, and the fields set after them win over
    // both. With quantile1 10, average 15, quantile2 20 and limits of 5 and 40, a value of 12.5
    // lies halfway through the first half of the middle third, so its marker is 33.3 + 16.7 / 2 =
    // 41.7 per cent.
    return (profile ? valuationRows(profile) : []).map(row => {
      // DY alone is written as a percentage and has its outer bands swapped. A value of 0 or less,
      // whatever the ratio, loses its marker in the template.
      const isPercentage = row.ratio === 'DY';
      return {
        ...row,
        ...keyRatioDefinitions[row.ratio],
        isPercentage,
        invertedRatio: isPercentage,
        valueSign: row.value <= 0,
        marker: markerPlace(row),
      };
    });
  });
  /**
   * Also false for a profile without peers, since valuationRows then returns no rows.
   */
  protected readonly state = stateOfPart(this.profile, () => this.rows().length > 0);
}
