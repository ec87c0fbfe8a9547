/*
 * Puts two cards next to each other, dividends and the remaining corporate actions, and lets them
 * wrap where the width runs out. The dividends table follows its own data; this component follows
 * the other part and passes it to the plain table. The two parts exclude each other, so an action
 * shows up in one card and not in both.
 */
import { Component } from '@angular/core';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CorporateActionsMobileTableComponent } from './corporate-actions-table.component';
import { DividendsTableComponent } from './dividends-table.component';
import { followCorporateActions } from './followed-actions';

/** The tab with all corporate actions of a company. */
@Component({
  selector: 'app-company-actions',
  imports: [AnalysisCardComponent, CorporateActionsMobileTableComponent, DividendsTableComponent],
  template: `
    <app-dividends-table />
    <app-analysis-card
      [title]="texts.OTHER_ACTIONS"
      [emptyText]="texts.NO_OTHER_ACTIONS"
      [state]="others.state()"
      (retry)="others.retry()"
    >
      <ng-template><app-corporate-actions-table [actions]="others.actions()" /></ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      flex-flow: row wrap;
      align-items: flex-start;
      gap: var(--sp-2);
      padding: var(--sp-2);
    }
    app-dividends-table {
      flex: 2 1 480px;
      min-width: 0;
    }
    app-analysis-card {
      flex: 1 1 340px;
    }
  `,
})
export class CompanyActionsComponent extends BaseWidgetComponent {
  /**
   * The state depends on what is left after the dividends are filtered out, so this card can be
   * empty while the one beside it is full.
   */
  protected readonly others = followCorporateActions('others');
}
