/*
 * Shows one group of ratios as a card. The followed profile is the single source: the rows, the
 * state of the card and the footer are all computed from it, and the rows also from the chosen
 * category. The arithmetic for averages and bars is done in keyRatioRows, so the template just
 * decides what to show. A row without an average gets neither bar nor industry line.
 */
import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { RatioCategory } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { RatioValueCellComponent } from '../fundamentals/ratio-value-cell.component';
import { followProfile } from '../profile/follow-profile';
import { companyCount, keyRatioRows, ratioGroupTitles } from './key-ratio-rows';
import { TornadoChartComponent } from './tornado-chart.component';

/** Ratios of the company, each beside the average of its industry. */
@Component({
  selector: 'app-us-key-ratios',
  imports: [AnalysisCardComponent, ExplainedNameComponent, RatioValueCellComponent, TornadoChartComponent],
  template: `
    <app-analysis-card
      [title]="texts[titles[type()]]"
      [state]="state()"
      [moreTab]="isOverviewPage() ? 'ratios' : undefined"
      (retry)="profile.retry()"
    >
      <ng-template>
        @for (row of dataArray(); track row.ratio) {
          <div class="ratio">
            <app-explained-name
              [name]="row.label ? texts[row.label] : row.ratio"
              [explanation]="row.tooltip && texts[row.tooltip]"
            />
            <app-ratio-value-cell
              class="strong"
              [value]="row.value"
              [isPercentage]="!!row.showPercentage"
              [isPrice]="!!row.isPrice"
            />
            @if (row.average !== undefined) {
              @if (row.hasBar) {
                <app-tornado-chart
                  [leftWidth]="row.leftWidth"
                  [rightWidth]="row.rightWidth"
                  [swapColors]="!!row.swapColors"
                />
              }
              <p class="average muted">
                {{ texts.INDUSTRY_AVG }}
                <app-ratio-value-cell [value]="row.average" [isPercentage]="!!row.showPercentage" />
              </p>
            }
          </div>
        }
        <p class="muted">{{ footer() }}</p>
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './us-key-ratios.component.scss',
})
export class UsKeyRatiosComponent {
  /**
   * Picks both the ratios and the title of the card.
   */
  readonly type = input.required<RatioCategory>();
  /** Beside other cards; the tab of the ratios tells more. */
  readonly isOverviewPage = input(false);

  protected readonly texts = injectTexts();
  protected readonly titles = ratioGroupTitles;
  /**
   * Follows the profile from a field initialiser, as the helper needs an injection context.
   */
  protected readonly profile = followProfile();
  /**
   * Empty both before the profile is there and when it has no ratios of this category; the state
   * tells the card which message fits.
   */
  protected readonly dataArray = computed(() => {
    const profile = this.profile.item();
    return profile ? keyRatioRows(profile, this.type()) : [];
  });
  /**
   * A profile may arrive without this group, so the card also asks whether there are rows.
   */
  protected readonly state = stateOfPart(this.profile, () => this.dataArray().length > 0);
  protected readonly footer = computed(() => {
    const profile = this.profile.item();
    // A missing profile and a missing count both become 0, which leaves the footer empty.
    const companies = (profile && companyCount(profile)) ?? 0;
    // The count includes the company itself, so 1 means that there is nobody to compare with;
    // keyRatioRows leaves out the averages in the same case.
    if (companies === 1) return this.texts.NO_PEERS;
    // The placeholder is given as a string, since in a regular expression its bars would mean
    // alternatives. With 9 companies it becomes 9.
    return companies ? this.texts.COMPANIES_IN_INDUSTRY.replace('|SUM|', String(companies)) : '';
  });
}
