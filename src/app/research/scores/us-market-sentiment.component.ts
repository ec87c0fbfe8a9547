/*
 * Shows the first technical score of the followed profile as a coloured verdict above a gauge. One
 * computed signal holds the text, the colour rank and the gauge position together, and the card's
 * state depends on whether that signal has a value.
 */
import { Component, computed } from '@angular/core';
import { TrendStrength } from '@protocol/codes/research';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { LevelGaugeComponent } from '@app/widget-framework/charts/level-gauge.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';

const { StrongBearish, StrongBullish } = TrendStrength;

/** What indicators make of the share's price. */
@Component({
  selector: 'app-us-market-sentiment',
  imports: [AnalysisCardComponent, LevelGaugeComponent],
  template: `
    <app-analysis-card [title]="texts.TECHNICAL" [state]="state()" moreTab="technical" (retry)="profile.retry()">
      <ng-template>
        @if (trend(); as view) {
          <p class="verdict" [class]="'consensus-color-' + view.rank">{{ view.text }}</p>
          <app-level-gauge [value]="view.place" [label]="view.text" [ends]="[texts.BEARISH, texts.BULLISH]" />
        }
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './us-analysts-consensus.component.scss',
})
export class UsMarketSentimentComponent {
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  protected readonly trend = computed(() => {
    // Without a profile, indicator data or scores, the empty list leaves entry undefined.
    const [entry] = this.profile.item()?.technicalIndicatorData?.score ?? [];
    if (!entry) return undefined;
    // Counted from the bearish end: a score equal to StrongBearish gives 0 steps, rank 1 and place
    // 0, one equal to StrongBullish gives place 1. The rank completes the name of the colour
    // class.
    const steps = entry.score - StrongBearish;
    return { text: entry.scoreStatement, rank: steps + 1, place: steps / (StrongBullish - StrongBearish) };
  });
  protected readonly state = stateOfPart(this.profile, () => !!this.trend());
}
