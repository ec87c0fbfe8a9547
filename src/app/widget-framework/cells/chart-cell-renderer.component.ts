/*
 * Turns a row's exchange and symbol into the options of a small line chart and hands them to the
 * chart panel, which does the rest. The options are computed once and kept, so the panel gets the
 * same object until something they were computed from changes.
 */
import { Component, computed } from '@angular/core';
import { ChartPeriod } from '@protocol/codes/market-data';
import { LineChartOptions, LineChartTopPanelComponent } from '../line-chart/line-chart-top-panel.component';
import { BaseCellRendererComponent } from './base-cell-renderer.component';
import { StockReference } from './stock-cell-renderer';

/** The trades of the day as a line. */
@Component({
  selector: 'app-chart-cell-renderer',
  imports: [LineChartTopPanelComponent],
  template: `
    @if (options(); as options) {
      <app-line-chart-top-panel [options]="options" />
    }
  `,
  styles: ':host { display: grid; align-items: center; height: 100% }',
})
export class ChartCellRendererComponent extends BaseCellRendererComponent<StockReference> {
  /** Read without `live()`: a tick must not ask for the chart again. */
  protected readonly options = computed((): LineChartOptions | undefined => {
    const { exchangeCode, symbolCode } = this.params.data ?? {};
    // A row without both codes gives no options, and the template then leaves the panel out.
    if (!exchangeCode || !symbolCode) return undefined;
    return { exgSym: [exchangeCode, symbolCode], period: '1D', frequency: ChartPeriod.FifteeenMinutes };
  });
}
