/*
 * Lays four cards out in a wrapping row: the smart score takes a full line and the others share
 * the space from a basis of 340px. No company data passes through here, as each card follows the
 * profile itself; only the consensus card is handed an input.
 */
import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { UsAnalystsConsensusComponent } from './us-analysts-consensus.component';
import { UsMarketSentimentComponent } from './us-market-sentiment.component';
import { UsProfileElementKind } from './us-profile-element-kind';
import { UsSmartScoreComponent } from './us-smart-score.component';
import { UsValuationRatiosComponent } from './us-valuation-ratios.component';

/** The score of a company, and below it the three things that it is made of. */
@Component({
  selector: 'app-layout-consolidated-score',
  imports: [
    UsAnalystsConsensusComponent,
    UsMarketSentimentComponent,
    UsSmartScoreComponent,
    UsValuationRatiosComponent,
  ],
  template: `
    <app-us-smart-score />
    <app-us-analysts-consensus [options]="consensusOptions" />
    <app-us-valuation-ratios />
    <app-us-market-sentiment />
  `,
  styles: `
    :host {
      flex: none;
      flex-flow: row wrap;
      gap: var(--sp-2);
      padding: var(--sp-2) var(--sp-2) 0;
    }
    :host > * {
      display: flex;
      flex: 1 1 340px;
      flex-direction: column;
      min-width: 0;
    }
    :host > app-us-smart-score {
      flex-basis: 100%;
    }
  `,
})
export class UsOverviewScoresComponent extends BaseWidgetComponent {
  /**
   * Held in a field so that the template binds the same array at each check and the card's input
   * signal sees no change.
   */
  protected readonly consensusOptions = [UsProfileElementKind.score, UsProfileElementKind.navButton];
}
