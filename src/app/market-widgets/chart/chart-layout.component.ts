/*
 * Chooses between the large chart and a light one by `chartMode`, and passes the symbol and the
 * settings on to it. The settings begin with the defaults of `layoutFields`, over which the
 * constructor lays what a dialog has handed in; an input that a host binds is written after that
 * and replaces both. The symbol itself is kept by the base class, and `exchangeStock` is a second
 * way to change it. The large chart takes studies, lines and marks, whereas the light one gets
 * only the symbol, its id, the header flag and a chart type, which is 'candle' if none is given.
 */
import { Component, Input, SimpleChanges } from '@angular/core';
import { ChartContainerId, ChartMode } from '@app/constants/charts';
import { ChartStudy } from '@app/constants/technical-indicator-study';
import { defineSignalFields } from '@app/core/platform/signal-fields';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { givenFields } from '@app/widget-framework/widget/widget-fields';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { StrategyLine, StrategyMark } from './frame/strategy-layer';
import { TradeingViewAdvanceChart } from './tradeing-view-advance-chart.component';

/** What hosts write, as inputs or as the data of a dialog. */
const layoutFields = () => ({
  /** Which chart of the application this is. */
  chartID: ChartContainerId.AdvancedChart as string,
  chartMode: ChartMode.Advanced,
  showHeader: true,
  chartType: undefined as string | undefined,
  populateStudies: undefined as readonly ChartStudy[] | undefined,
  resolution: 'D',
  showCorporateActions: true,
  enableSupportAndResistance: false,
  tsLineArray: [] as readonly StrategyLine[],
  tsMarkerArray: [] as readonly StrategyMark[],
});

/** The chart of a symbol, wherever one is placed: the large one, or the small one in any mode but `Advanced`. */
@Component({
  selector: 'app-chart-layout',
  imports: [TradeingViewAdvanceChart, ViewSlotComponent],
  template: `
    @if (chartMode === modes.Advanced) {
      <app-tradeing-view-advance-chart
        [exgStock]="exgStock"
        [isWidgetMode]="hasSymbolInput"
        [chartID]="chartID"
        [showHeader]="showHeader"
        [populateStudies]="populateStudies"
        [resolution]="resolution"
        [showCorporateActions]="showCorporateActions"
        [enableSupportAndResistance]="enableSupportAndResistance"
        [tsLineArray]="tsLineArray"
        [tsMarkerArray]="tsMarkerArray"
      />
    } @else {
      <app-view-slot
        class="grow"
        view="lightChart"
        [inputs]="{ exgStock, chartID, showHeader, chartType: chartType ?? 'candle' }"
      />
    }
  `,
})
export class ChartLayoutComponent extends WidgetModeComponent {
  /**
   * `declare` gives these inputs a type but creates no field. The properties are made in the
   * constructor from `layoutFields`, so a new input needs an entry with its default there as well.
   */
  @Input() declare chartID: string;
  @Input() declare chartMode: ChartMode;
  @Input() declare showHeader: boolean;
  @Input() declare chartType: string | undefined;
  @Input() declare populateStudies: readonly ChartStudy[] | undefined;
  @Input() declare resolution: string;
  @Input() declare showCorporateActions: boolean;
  @Input() declare enableSupportAndResistance: boolean;
  @Input() declare tsLineArray: readonly StrategyLine[];
  @Input() declare tsMarkerArray: readonly StrategyMark[];
  /** The symbol as one key, for hosts that have no pair. */
  @Input() exchangeStock: unknown;

  /**
   * A template sees only members of its class, so the enum has to be one for the comparison with
   * `Advanced`.
   */
  protected readonly modes = ChartMode;

  constructor() {
    super();
    // The keys of the defaults also decide which fields are taken from the dialog's data. This has
    // to follow `super()`, as `popupData` is inherited.
    const fields = layoutFields();
    // The later spread wins: a dialog that gives only `resolution` replaces 'D' and leaves the
    // other defaults alone.
    defineSignalFields(this, { ...fields, ...givenFields(this.popupData, Object.keys(fields)) });
  }

  protected override onChanges({ exchangeStock }: SimpleChanges): void {
    // `exchangeStock` is the record of a change here and is absent when only other inputs have
    // changed; the value is read from `this`. It is offered under both names that `symbolOf`
    // takes, and if no symbol comes of it the present one stays.
    const symbol = exchangeStock && symbolOf({ exchangeStock: this.exchangeStock, symbol: this.exchangeStock });
    if (symbol) this.changeSymbol(symbol);
  }
}
