/*
 * Draws the split of analysts' recommendations as one coloured bar with a legend below. The
 * followed profile is turned into rows once, in `legend`; the bar takes the same rows in reverse,
 * so that both have the same colours and figures. Without rows the card shows its empty text.
 */
import { Component, computed } from '@angular/core';
import { percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';
import { recommendationsOf } from './analyst-recommendations';

/** How far analysts agree: the shares of those who recommend the same. */
@Component({
  selector: 'app-analysts-view-bars',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="texts.ANALYSTS_VIEW"
      [state]="state()"
      [emptyText]="texts.NO_ANALYSTS"
      (retry)="profile.retry()"
    >
      <ng-template>
        <div class="bar" aria-hidden="true">
          @for (part of barChartData(); track part.rank) {
            <i [class]="'consensus-bg-color-' + part.rank" [style.width.%]="part.percentage"></i>
          }
        </div>
        <dl class="facts">
          @for (part of legend(); track part.rank) {
            <div>
              <dt><i [class]="'consensus-bg-color-' + part.rank"></i>{{ texts[part.text] }}</dt>
              <dd>{{ part.share }}</dd>
            </div>
          }
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    .bar {
      display: flex;
      height: 20px;
      margin-block: var(--sp-3);
      border-radius: var(--r-1);
      direction: ltr;
      overflow: hidden;
    }
    dt i {
      display: inline-block;
      width: 10px;
      height: 10px;
      margin-inline-end: var(--sp-2);
    }
  `,
})
export class AnalystsViewBarsComponent {
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  /**
   * From the best to the worst. Only `share` is rounded, to whole per cents; the bar's widths use
   * the exact `percentage`. With counts of 4, 3, 2, 1 and 0 among 10 analysts the rows are 40, 30,
   * 20, 10 and 0.
   */
  protected readonly legend = computed(() => {
    const profile = this.profile.item();
    const parts = profile ? recommendationsOf(profile) : [];
    return parts.map(part => ({ ...part, share: percentText(part.percentage, 0) }));
  });
  /** From the worst to the best, as on every scale. */
  protected readonly barChartData = computed(() => this.legend().toReversed());
  /**
   * A profile that has arrived may still lack analysts, so the card needs this second check of its
   * own.
   */
  protected readonly state = stateOfPart(this.profile, () => this.barChartData().length > 0);
}
