/*
 * Shows how the holdings of the chosen cash account are spread, by a grouping and a labelling that
 * the user picks in two select fields. The account, the currency and the decimals come from the
 * base directive, the grouping and labelling from signals here. Together they feed the computed
 * shares, from which the ring is drawn. Currencies that could not be counted are listed beneath
 * it.
 */
import { Component, computed, signal } from '@angular/core';
import { formatPriceValue, percentText } from '@app/core/formatting/number-text';
import { AllocationType } from '@app/stores/trading/portfolio/allocation';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { SharesComponent } from '@app/widget-framework/charts/shares.component';
import { KEPT_PARTS, allocationTypes } from '../analysis/allocation-types';
import { DisplayMode, displayModes } from '../shares/display-mode';
import { heldState } from '../shares/held-state';
import { LeftOutComponent } from '../shares/left-out.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

/** How everything that is held through the chosen cash account is spread. */
@Component({
  selector: 'app-adv-portfolio-allocation-chart',
  imports: [AnalysisCardComponent, LeftOutComponent, SelectFieldComponent, SharesComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="held.state()" (retry)="held.load()">
      <app-select-field
        cardTool
        [aria-label]="texts.ALLOCATION"
        [options]="types()"
        [value]="type()"
        (valueChange)="onChangeAllocationType($event)"
      />
      <app-select-field
        cardTool
        [aria-label]="texts.DISPLAY"
        [options]="valueShowTypes"
        [value]="valueShowType()"
        (valueChange)="onChangeValueShowType($event)"
      />
      <ng-template>
        <app-shares [shares]="shares()" [name]="texts.ALLOCATION" />
        <app-left-out [currencies]="leftOut()" />
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    app-select-field {
      width: 130px;
    }
    app-shares {
      flex: 0 1 170px;
    }
  `,
})
export class AdvPortfolioAllocationChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  protected readonly type = signal(AllocationType.Holdings);
  protected readonly types = allocationTypes();
  protected readonly valueShowTypes = displayModes(this.texts);
  protected readonly valueShowType = signal(DisplayMode.ByPercentage);
  /**
   * Follows the same account and currency as the shares, so the note always belongs to the ring
   * above it.
   */
  protected readonly leftOut = computed(() =>
    this.portfolioDataStore.currenciesLeftOutOf(this.selectedCashAcc(), this.selectedCurrency()),
  );
  /**
   * Left-out currencies count as something to show: an account whose holdings are all left out has
   * no shares, but the note must still appear. The function reads shares, which is assigned
   * further down, so it must not run before the fields are set up.
   */
  protected readonly held = heldState(() => this.shares().length > 0 || this.leftOut().length > 0);
  /**
   * The amounts on the labels carry no currency, so the title names it. Percentages need none.
   */
  protected readonly title = computed(() =>
    this.valueShowType() === DisplayMode.ByValue
      ? `${this.texts.ALLOCATION} (${this.selectedCurrency()})`
      : this.texts.ALLOCATION,
  );
  protected readonly shares = computed(() => {
    const [account, currency] = [this.selectedCashAcc(), this.selectedCurrency()];
    const parts = this.portfolioDataStore.getAdvancedAllocationSummary(KEPT_PARTS, this.type(), account, currency);
    // The value sets the size of a part in both modes; the mode changes just the text. Switching
    // it therefore leaves the ring as it is.
    return parts.map(({ description: label, allocationValue: value, allocationPcnt }) => ({
      label,
      value,
      text:
        this.valueShowType() === DisplayMode.ByPercentage
          ? percentText(allocationPcnt)
          : formatPriceValue(value, this.decimals()),
    }));
  });

  onChangeAllocationType(type: AllocationType): void {
    this.type.set(type);
  }

  onChangeValueShowType(type: DisplayMode): void {
    this.valueShowType.set(type);
  }
}
