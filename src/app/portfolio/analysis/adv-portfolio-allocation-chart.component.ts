/*
 * Shows how the holdings of a cash account are spread, with one select for the kind of group and
 * one for percentages or amounts. The account, the currency and the decimals come from the parent;
 * the two choices live in signals of this component. Account, currency and kind of group decide
 * what the store is asked for, and the display mode merely decides how the answer is written. An
 * empty answer puts the card into its state for no data.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AllocationType } from '@app/stores/trading/portfolio/allocation';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { DisplayMode, displayModes } from '../shares/display-mode';
import { SharesComponent } from '@app/widget-framework/charts/shares.component';
import { AnalysisCardComponent } from './analysis-card.component';
import { allocationTypes } from './allocation-types';

/** What is left over counts as one more. */
const KEPT_PARTS = 7;

/** How everything that is held through a cash account is spread, managed products included. */
@Component({
  selector: 'app-adv-portfolio-allocation-chart',
  imports: [AnalysisCardComponent, SelectFieldComponent, SharesComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="allocation().length ? 'there' : 'none'">
      <app-select-field
        cardTool
        [aria-label]="texts.ALLOCATION"
        [options]="allocationSelectionList()"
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
      <ng-template><app-shares [shares]="legendData()" [name]="texts.ALLOCATION" /></ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    app-select-field {
      width: 125px;
    }
    app-shares {
      flex: 1;
    }
  `,
})
export class AdvPortfolioAllocationChartComponent {
  /** Or "ALL". */
  readonly cashAccount = input.required<string>();
  /**
   * Asked of the store for the values, and named in the title.
   */
  readonly currency = input.required<string>();
  /**
   * Used for amounts; percentages are shown as the store has prepared them.
   */
  readonly decimals = input.required<number>();

  private readonly portfolioDataStore = inject(PortfolioDataStore);
  /**
   * Has to stand above valueShowTypes, which reads it while the fields are being initialised.
   */
  protected readonly texts = injectTexts();

  /**
   * Held in this instance and not saved, so a new one begins with the holdings again.
   */
  protected readonly type = signal(AllocationType.Holdings);
  protected readonly valueShowType = signal(DisplayMode.ByPercentage);
  protected readonly allocationSelectionList = allocationTypes();
  protected readonly valueShowTypes = displayModes(this.texts);
  protected readonly title = computed(() => `${this.texts.ALLOCATION} (${this.currency()})`);
  /**
   * The display mode is not read here, so switching between percentages and amounts does not ask
   * the store again.
   */
  protected readonly allocation = computed(() =>
    this.portfolioDataStore.getAdvancedAllocationSummary(KEPT_PARTS, this.type(), this.cashAccount(), this.currency()),
  );
  /**
   * The value stays the amount in both modes, so the proportions of the shares do not move when
   * the mode changes; just the text beside them does.
   */
  protected readonly legendData = computed(() =>
    this.allocation().map(({ description: label, allocationValue: value, dispAllocationPcnt }) => {
      const isShare = this.valueShowType() === DisplayMode.ByPercentage;
      return { label, value, text: isShare ? `${dispAllocationPcnt}%` : formatPriceValue(value, this.decimals()) };
    }),
  );

  /**
   * The select takes its value from the signal, so setting it updates the control and the
   * allocation together.
   */
  onChangeAllocationType(type: AllocationType): void {
    this.type.set(type);
  }

  onChangeValueShowType(type: DisplayMode): void {
    this.valueShowType.set(type);
  }
}
