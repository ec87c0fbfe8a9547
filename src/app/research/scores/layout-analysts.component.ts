/*
 * Arranges three cards on analysts' opinions in one grid. The symbol is handed on only to the
 * price targets, whose chart needs it.
 */
import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CardGridComponent } from '../card-grid.component';
import { AnalystsViewBarsComponent } from './analysts-view-bars.component';
import { PriceTargetsComponent } from './price-targets.component';
import { UsAnalystsConsensusComponent } from './us-analysts-consensus.component';
import { UsProfileElementKind } from './us-profile-element-kind';

const { score, statement, summary } = UsProfileElementKind;

/** The tab with all that analysts say of a company. */
@Component({
  selector: 'app-layout-analysts',
  imports: [AnalystsViewBarsComponent, CardGridComponent, PriceTargetsComponent, UsAnalystsConsensusComponent],
  template: `
    <app-card-grid>
      <app-us-analysts-consensus [options]="consensusOptions" />
      <app-analysts-view-bars />
      <app-price-targets [exgStock]="exgStock" />
    </app-card-grid>
  `,
})
export class LayoutAnalystsComponent extends BaseWidgetComponent {
  /**
   * A field rather than a literal in the template's class logic: the array stays the same object
   * for the component's life, so the input sees no change.
   */
  protected readonly consensusOptions = [score, statement, summary];
}
