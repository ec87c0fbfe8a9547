/*
 * Lets the customer pick how the portfolio is divided up and shows the result as bars. The choice
 * lives in a signal; while the widget is in view, a change of it makes the store work out the
 * allocation again. The result is not returned but read back from the store's list, from where it
 * reaches the chart. Currencies that were left out are reported below.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AllocationType } from '@app/stores/trading/portfolio/allocation';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { heldState } from '../shares/held-state';
import { LeftOutComponent } from '../shares/left-out.component';
import { KEPT_PARTS, allocationTypes } from './allocation-types';
import { PortfolioAllocationChartComponent } from './portfolio-allocation-chart.component';

/** How the portfolio is spread: over holdings, sectors, countries, classes or currencies. */
@Component({
  selector: 'app-portfolio-allocation-widget',
  imports: [AnalysisCardComponent, LeftOutComponent, PortfolioAllocationChartComponent, SelectFieldComponent],
  template: `
    <app-analysis-card [title]="texts.ALLOCATION" [state]="held.state()" (retry)="held.load()">
      <app-select-field
        cardTool
        [aria-label]="texts.ALLOCATION"
        [options]="types()"
        [value]="type()"
        (valueChange)="onChangeAllocationType($event)"
      />
      <ng-template>
        <app-portfolio-allocation-chart [chartData]="allocation()" />
        <app-left-out [currencies]="leftOut()" />
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    app-select-field {
      width: 140px;
    }
  `,
})
export class PortfolioAllocationWidgetComponent {
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  protected readonly texts = injectTexts();

  /**
   * Held in the component only, so a newly created widget starts with the holdings again.
   */
  protected readonly type = signal(AllocationType.Holdings);
  protected readonly types = allocationTypes();
  /**
   * The store keeps one list for whichever type was asked for last, despite the name of the
   * property.
   */
  protected readonly allocation = computed(() => this.portfolioDataStore.sectorAllocationList);

  protected readonly leftOut = computed(() => this.portfolioDataStore.currenciesLeftOut);

  /**
   * Left-out currencies count as content as well; otherwise a portfolio made up only of them would
   * look empty.
   */
  protected readonly held = heldState(() => this.allocation().length > 0 || this.leftOut().length > 0);

  constructor() {
    whileInView(() => {
      // Reading type here is what ties the selection to the calculation. The call is not wrapped
      // in untracked, so signals that the store reads directly during it are tracked too.
      this.portfolioDataStore.updateAllocationSummary(KEPT_PARTS, this.type());
    });
  }

  protected onChangeAllocationType(type: AllocationType): void {
    // Setting the signal is enough, because the callback in the constructor reads it and asks the
    // store for the new breakdown.
    this.type.set(type);
  }
}
