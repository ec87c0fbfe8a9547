/*
 * Shows up to six corporate actions of a company, dividends included, and names the tab that has
 * more. The followed list arrives with the latest first; a shortened copy goes to the table, while
 * state and retry come straight from the followed object.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { CorporateActionsMobileTableComponent } from './corporate-actions-table.component';
import { followCorporateActions } from './followed-actions';

/** As many as a card shows without scrolling. */
const LATEST = 6;

/** The latest corporate actions of a company. */
@Component({
  selector: 'app-fd-corporate-actions',
  imports: [AnalysisCardComponent, CorporateActionsMobileTableComponent],
  template: `
    <app-analysis-card
      [title]="texts.CORPORATE_ACTIONS"
      [emptyText]="texts.NO_CORPORATE_ACTIONS"
      [state]="all.state()"
      moreTab="corporate-actions"
      (retry)="all.retry()"
    >
      <ng-template><app-corporate-actions-table [actions]="latest()" /></ng-template>
    </app-analysis-card>
  `,
})
export class CorporateActionsCardComponent {
  protected readonly texts = injectTexts();
  protected readonly all = followCorporateActions('all');
  /**
   * slice copies, so the followed list keeps its full length. A list shorter than the limit passes
   * through whole.
   */
  protected readonly latest = computed(() => this.all.actions().slice(0, LATEST));
}
