import { Component, computed, input, signal } from '@angular/core';
import { percentText } from '@app/core/formatting/number-text';
import { PRICE_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { DayLine, LinesForm } from '@app/widget-framework/charts/day-lines';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followBond } from './followed-bond';
import { historyRanges, historyWithin, isRangeOffered } from './price-history';

/** Room for "100.00%" beside the axis. */
const AXIS_WIDTH = 50;

/** How the price of a bond has moved, or its yield. */
@Component({
  selector: 'app-fixed-income-profile-chart',
  imports: [ChoiceFieldComponent, DataStateComponent, DayLinesComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './fixed-income-price-history-chart.component.html',
  styleUrl: './fixed-income-price-history-chart.component.scss',
})
export class FixedIncomePriceHistoryChartComponent extends BaseWidgetComponent {
  readonly isMidPriceChart = input(false);
  /** Pixels left for the axis, where other charts stand above or below. */
  readonly chartMarginLeft = input(0);
  /** On paper nothing can be chosen. */
  readonly isPreviewMode = input(false);

  protected readonly bond = followBond();
  protected readonly activeRange = signal(historyRanges[0]);

  protected readonly widgetTitle = computed(() =>
    this.isMidPriceChart() ? this.texts.PRICE_HISTORY : this.texts.YIELD_HISTORY,
  );
  private readonly series = computed(() => {
    const { midPriceChartData = [], midYTMChartData = [] } = this.bond.profile() ?? {};
    return this.isMidPriceChart() ? midPriceChartData : midYTMChartData;
  });
  protected readonly ranges = computed(() =>
    historyRanges.map(range => ({
      value: range,
      viewValue: this.texts[range.name],
      isDisabled: !isRangeOffered(this.series(), range),
    })),
  );
  protected readonly values = computed(() => historyWithin(this.series(), this.activeRange()?.months ?? Infinity));
  protected readonly state = computed(() => emptyState(this.bond.state()));

  protected readonly lines = computed((): readonly DayLine[] => [
    { name: this.widgetTitle(), points: this.values(), colour: 'var(--accent)' },
  ]);
  protected readonly form = computed((): LinesForm => ({
    write: value => percentText(value, this.isMidPriceChart() ? PRICE_DECIMALS : undefined),
    grid: { left: this.chartMarginLeft() || AXIS_WIDTH, bottom: 20, containLabel: false },
  }));
}
