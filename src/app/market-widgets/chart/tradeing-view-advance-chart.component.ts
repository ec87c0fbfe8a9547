import { Component, Input, computed, inject, signal } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { ChartArrangement } from './frame/chart-arrangement';
import { PriceChartComponent } from './frame/price-chart.component';
import { ChartCommandsComponent } from './tools/chart-commands.component';
import { ChartFootComponent } from './tools/chart-foot.component';
import { ChartPanel, chartPanels } from './tools/chart-panel';
import { ChartSizesComponent } from './tools/chart-sizes.component';
import { StudiesPanelComponent } from './tools/studies-panel.component';

const { Equity, Options, Warrent, ETF, MutualFund, Crypto, Index, Forex, TradermadeCrypto, Commodity } =
  AssetClassTypes;
const chartedClasses: ReadonlySet<number> = new Set([
  ...[Equity, Options, Warrent, ETF, MutualFund],
  ...[Crypto, Index, Forex, TradermadeCrypto, Commodity],
]);

/** The large chart of one symbol. */
@Component({
  selector: 'app-tradeing-view-advance-chart',
  imports: [
    ChartCommandsComponent,
    ChartFootComponent,
    ChartSizesComponent,
    DataStateComponent,
    DelayedChipComponent,
    IconButtonComponent,
    NoDataAvailableComponent,
    PriceChartComponent,
    StudiesPanelComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './tradeing-view-advance-chart.component.html',
  styleUrl: './tradeing-view-advance-chart.component.scss',
  providers: [ChartArrangement],
})
export class TradeingViewAdvanceChart extends WidgetModeComponent {
  @Input() showCorporateActions = true;

  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly charted = signal<SymbolPair | 'awaited' | 'unsupported'>('awaited');

  protected readonly chartPanels = chartPanels;
  protected readonly panels = Object.keys(chartPanels) as ChartPanel[];
  protected readonly panel = signal<ChartPanel | undefined>(undefined);
  protected readonly stock = followSymbol({ symbol: () => pairIn(this.charted()) });
  protected readonly isUnsupported = computed(() => this.charted() === 'unsupported');
  protected readonly name = computed(() => {
    const { shortDesc = '' } = this.stock()?.live() ?? {};
    return isKnownText(shortDesc) ? shortDesc : '';
  });

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    this.charted.set('awaited');
    this.untilNextSymbol(
      this.referenceDataService.whenLoaded(current, stock => {
        this.charted.set(chartedClasses.has(stock.assetClass) ? current : this.replacement());
      }),
    );
  }

  protected closePanel(event: Event): void {
    event.stopPropagation(); // a window around the chart stays open
    this.panel.set(undefined);
  }

  /** In place of a symbol that has no chart, such as a bond. */
  private replacement(): SymbolPair | 'unsupported' {
    const { preferredSymbol } = this.userState;
    if (!preferredSymbol) return 'unsupported';
    if (!this.enableFaceLift) this.userState.defaultSymbol = preferredSymbol;
    return [preferredSymbol.exchangeCode, preferredSymbol.symbolCode];
  }
}

function pairIn(charted: SymbolPair | string): SymbolPair | undefined {
  return typeof charted === 'string' ? undefined : charted;
}
