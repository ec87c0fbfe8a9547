/*
 * Shows in a card how much each position added to the overall gain or loss, as a waterfall chart.
 * The inputs supply entries, currency and decimals; the display mode comes from the customer's
 * preferences and decides which amount of an entry is drawn and how it is written. Entries pass
 * through attributionSteps into one set of columns, from which both the drawing and the texts of
 * its points are made. A newly chosen mode is written to the preferences and not kept in the
 * component, so the computed values follow from what is stored there.
 */
import { Component, computed, inject, input } from '@angular/core';
import { formatPriceValue, percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AttributionEntry } from '@app/stores/trading/portfolio/attribution';
import { ChartComponent, ChartPoints } from '@app/widget-framework/charts/chart.component';
import { waterfall, waterfallChart } from '@app/widget-framework/charts/waterfall';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { DisplayMode, displayModes } from '../shares/display-mode';
import { heldState } from '../shares/held-state';
import { LeftOutComponent } from '../shares/left-out.component';
import { attributionSteps } from './attribution-steps';

/** Which positions a gain or loss comes from, by value or in per cent, as the customer likes it everywhere. */
@Component({
  selector: 'app-attribution-card',
  imports: [AnalysisCardComponent, ChartComponent, LeftOutComponent, SelectFieldComponent],
  template: `
    <app-analysis-card [title]="title() + ' (' + unit() + ')'" [state]="held.state()" (retry)="held.load()">
      <ng-content select="[cardTool]" ngProjectAs="[cardTool]" />
      <app-select-field
        cardTool
        [aria-label]="texts.DISPLAY"
        [options]="modes"
        [value]="displayMode()"
        (valueChange)="onChangeDisplayMode($event)"
      />
      <ng-template>
        <app-chart [options]="chartOptions()" [label]="title()" [points]="points()" />
        <app-left-out [currencies]="leftOut()" />
        <ng-content />
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
    app-chart {
      flex: 1;
    }
    app-select-field {
      width: 120px;
    }
  `,
})
export class AttributionCardComponent {
  readonly title = input.required<string>();
  readonly entries = input.required<readonly AttributionEntry[]>();
  readonly currency = input.required<string>();
  readonly decimals = input.required<number>();
  /** Currencies of holdings that the entries leave out. */
  readonly leftOut = input.required<readonly string[]>();

  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  /**
   * True also when there are no entries but some currencies were left out, so that the notice
   * about them counts as content too.
   */
  protected readonly held = heldState(() => this.entries().length > 0 || this.leftOut().length > 0);
  protected readonly texts = injectTexts();

  /**
   * Has to stand below texts, because field initialisers run from top to bottom and this one uses
   * texts at once.
   */
  protected readonly modes = displayModes(this.texts);
  /** Stored as 1 by value and 2 by percentage, the other way round than elsewhere. */
  protected readonly displayMode = computed(() => {
    // Read only to make this computed depend on it; the value itself is not used. Without it
    // nothing here would tell Angular to read the stored number again.
    this.preferenceService.revision();
    const stored = this.preferenceService.getPrefAsInt(Preferences.AttributionChartDefaultValue);
    // Only 2 means percentage; every other number falls back to by value.
    return stored === STORED_PERCENTAGE ? DisplayMode.ByPercentage : DisplayMode.ByValue;
  });
  protected readonly unit = computed(() => (this.displayMode() === DisplayMode.ByValue ? this.currency() : '%'));
  /**
   * Kept in a computed of its own because the chart and the point texts both need it: an index in
   * one then means the same column in the other. Each position has a short label and a longer name
   * made of its symbol, a dot and the exchange code.
   */
  private readonly columns = computed(() =>
    waterfall(
      attributionSteps(
        this.entries(),
        this.displayMode(),
        ({ exchange, displaySymbol }) => `${displaySymbol}.${this.priceHelperService.getDisplayExchangeCode(exchange)}`,
      ),
      { label: this.texts.PORTFOLIO, name: this.texts.TOTAL_PORTFOLIO },
    ),
  );
  /**
   * It may use write although that field is declared further down: a computed runs when it is
   * first read, not when it is created.
   */
  protected readonly chartOptions = computed(() => waterfallChart(this.columns(), this.write()));
  protected readonly points = computed((): ChartPoints => {
    // Both are read here and not inside textOf, so that count and texts belong to the same columns
    // for as long as this object is in use.
    const [columns, write] = [this.columns(), this.write()];
    const textOf = (index: number) => {
      const column = columns[index];
      // An index beyond the last column gives an empty text instead of an error.
      return column ? `${column.name}: ${write(column.amount)}` : '';
    };
    return { count: columns.length, textOf };
  });
  /**
   * Yields a function that writes an amount in the current mode. Decimals and mode are read before
   * it is returned, so a change of either produces a new function and with it new options and
   * point texts. The decimals apply to values only.
   */
  private readonly write = computed(() => {
    const decimals = this.decimals();
    const isValue = this.displayMode() === DisplayMode.ByValue;
    return (amount: number) => (isValue ? formatPriceValue(amount, decimals) : percentText(amount));
  });

  protected onChangeDisplayMode(mode: DisplayMode): void {
    const stored = mode === DisplayMode.ByPercentage ? STORED_PERCENTAGE : STORED_VALUE;
    // The number has to be set before the preferences are saved, or the save would miss the new
    // choice.
    this.preferenceService.setNumberPref(Preferences.AttributionChartDefaultValue, stored);
    this.preferenceService.savePreferences(false);
  }
}

/**
 * Declared below the class that uses them, which works because they are read only when its methods
 * and computed values run, after the module has loaded.
 */
const STORED_VALUE = 1;
const STORED_PERCENTAGE = 2;
