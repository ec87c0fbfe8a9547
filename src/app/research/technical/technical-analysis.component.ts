import { Component, computed, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrientationMode, PhoneDisplay } from '@app/core/native/phone-display.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { IndicatorSignalsComponent } from '../signals/indicator-signals.component';
import { UsTechnicalSignalsComponent } from './us-technical-signals.component';
import { UsTradingIndicatorsComponent } from './us-trading-indicators.component';

/** The tab with what the chart of a share says: of those in the United States there is a score and signals. */
@Component({
  selector: 'app-technical-analysis',
  imports: [IndicatorSignalsComponent, UsTechnicalSignalsComponent, UsTradingIndicatorsComponent, ViewSlotComponent],
  template: `
    @if (!isUsShare()) {
      <app-indicator-signals [exgStock]="exgStock" />
    } @else {
      @if (!isChartAlone()) {
        <app-us-trading-indicators />
      }
      <app-view-slot [view]="chartView" [inputs]="chart()" />
      @if (!isChartAlone() && hasSignals) {
        <app-us-technical-signals />
      }
    }
  `,
  styleUrls: ['../layouts/side-by-side.scss', './technical-analysis.component.scss'],
})
export class TechnicalAnalysisComponent extends BaseWidgetComponent {
  private readonly orientationMode = inject(PhoneDisplay).orientationMode;
  private readonly priceHelperService = inject(PriceHelperService);

  /** As in the menu: they come from a service of their own. */
  protected readonly hasSignals = inject(ViewAccess).canOpen('signals');
  protected readonly chartView = WidgetTypes.Chart;
  protected readonly isUsShare = computed(() => this.priceHelperService.isUSStock(this.exgStock?.[0] ?? ''));
  /** A phone that lies on its side has room for nothing else. */
  protected readonly isChartAlone = computed(() => this.orientationMode() === OrientationMode.Landscape);
  protected readonly chart = computed(() => ({
    exgStock: this.exgStock,
    chartID: 'us-trading-indicators-detailed-chart',
    enableSupportAndResistance: true,
  }));
}
