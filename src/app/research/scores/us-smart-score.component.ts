/*
 * Derives one score from the followed profile and uses it for the number in the circle, the colour
 * class, the width of the bar and the sentence. A score of 0 means none: the circle then shows
 * '--' and the bar has no width.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { followProfile } from '../profile/follow-profile';
import { scoreCompany } from './company-score';

/**
 * The position is the score: SMART_SCORE_NONE stands at 0 and SMART_SCORE_7 at 7, so entries can't
 * be reordered or left out.
 */
const statements: readonly TranslationKey[] = [
  'SMART_SCORE_NONE',
  ...(['SMART_SCORE_1', 'SMART_SCORE_2', 'SMART_SCORE_3', 'SMART_SCORE_4', 'SMART_SCORE_5'] as const),
  ...(['SMART_SCORE_6', 'SMART_SCORE_7', 'SMART_SCORE_8', 'SMART_SCORE_9', 'SMART_SCORE_10'] as const),
];

/** Analysts, chart and valuation in one number from 1 to 10. */
@Component({
  selector: 'app-us-smart-score',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="texts.SMART_SCORE"
      [explanation]="texts.SMART_SCORE_TOOLTIP"
      [state]="profile.state()"
      moreTab="peers"
      (retry)="profile.retry()"
    >
      <ng-template>
        <div class="score">
          <b class="smart-score-circle num" [class]="smartScore() ? 'us-score-' + smartScore() : ''">{{
            smartScore() || '--'
          }}</b>
          <p>{{ texts[smartScoreStatement()] }}</p>
          <div class="scale" aria-hidden="true">
            <span>1</span>
            <div class="track">
              <i [class]="'us-score-' + smartScore()" [style.width.%]="smartScore() * 10"></i>
            </div>
            <span>10</span>
          </div>
        </div>
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './us-smart-score.component.scss',
})
export class UsSmartScoreComponent {
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  /** 0 while there is none. */
  protected readonly smartScore = computed(() => {
    const profile = this.profile.item();
    // No profile, no result and no score all end as 0. Number also turns a score given as text
    // into one that can serve as an index.
    return Number((profile && scoreCompany(profile)?.score) ?? 0);
  });
  /**
   * A score with no entry, such as 11 or 7.5, falls back to the sentence for none.
   */
  protected readonly smartScoreStatement = computed(() => statements[this.smartScore()] ?? 'SMART_SCORE_NONE');
}
