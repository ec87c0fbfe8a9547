/*
 * Turns the followed company profile into the values its template shows: a consensus level, a
 * gauge position, a sentence and rows of recommendations. Each is a computed signal that starts
 * from the same profile, so they change together when another one arrives. The card's state hangs
 * on the consensus and not on the profile alone.
 */
import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { getConsensusScore } from '@app/stores/market-data/profiles/peer-scores';
import { isolateDay } from '@app/core/formatting/isolate';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { LevelGaugeComponent } from '@app/widget-framework/charts/level-gauge.component';
import { dateText } from '@app/widget-framework/texts/cell-texts';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';
import { analystLevels, consensusOf } from './analyst-levels';
import { lastAnalystDay, recommendationsOf } from './analyst-recommendations';
import { UsProfileElementKind } from './us-profile-element-kind';

/** Where ratings from 1 to 5 stand on a scale of five equal parts. */
const SCALE_START = 0.5;
const SCALE_LENGTH = 5;

/** What the analysts recommend who follow the company. */
@Component({
  selector: 'app-us-analysts-consensus',
  imports: [AnalysisCardComponent, LevelGaugeComponent],
  templateUrl: './us-analysts-consensus.component.html',
  styleUrl: './us-analysts-consensus.component.scss',
})
export class UsAnalystsConsensusComponent {
  /** What is shown beside the gauge. */
  readonly options = input.required<readonly UsProfileElementKind[]>();

  protected readonly texts = injectTexts();
  protected readonly kinds = UsProfileElementKind;
  protected readonly profile = followProfile();
  protected readonly consensus = computed(() => {
    const profile = this.profile.item();
    const rating = profile && consensusOf(profile);
    // The level's own fields come first and the points are laid over them. Without a profile or a
    // rating this is undefined, which is what the state below tests for.
    return rating === undefined ? undefined : { ...analystLevels[rating], points: getConsensusScore(rating) };
  });
  protected readonly state = stateOfPart(this.profile, () => !!this.consensus());
  protected readonly gauge = computed(() => {
    const average = this.profile.item()?.analystView?.averageRecommendation;
    // Half a step is taken off so that a rating falls in the middle of its fifth: 1 gives 0.1, 3
    // gives 0.5 and 5 gives 0.9. A missing average stays undefined and is not read as 0.
    return average === undefined ? undefined : (average - SCALE_START) / SCALE_LENGTH;
  });
  protected readonly statement = computed(() => {
    const profile = this.profile.item();
    // A missing count is written as 0, so the sentence stays whole.
    const analysts = String(profile?.analystView?.analystCount ?? 0);
    const day = dateText(profile && lastAnalystDay(profile));
    return this.texts.CONSENSUS_SUB_TITLE.replace('|SUM|', analysts).replace('|DATE|', isolateDay(day));
  });
  protected readonly rows = computed(() => {
    const profile = this.profile.item();
    return profile ? recommendationsOf(profile) : [];
  });

  protected shows(kind: UsProfileElementKind): boolean {
    return this.options().includes(kind);
  }
}
