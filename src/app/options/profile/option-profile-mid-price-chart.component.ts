/*
 * Turns the light chart, whose template and styles it borrows, into a chart of one option with a
 * choice of three sources. The signal `source` is what its methods share: the menu sets it, and
 * the request, the charted symbol and the traded symbol are worked out from it. Setting it loads
 * nothing by itself; the menu action asks for new data afterwards.
 */
import { Component, inject, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { Observable, of } from 'rxjs';
import { ChartPeriod } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { ViewPart } from '@app/config/views/view-parts';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { TranslationKey } from '@app/core/localization/translations';
import { Candle } from '@app/stores/market-data/charts/candle';
import { underlyingOf } from '@app/stores/market-data/options/underlying';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { LightChartComponent } from '@app/widget-framework/charts/light-chart.component';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/** The price between bid and ask, those that were paid, or those of the share behind the contract. */
type OptionChartType = 'MP' | 'OP' | 'OHLC';

/**
 * The order of the keys is the order of the menu. `satisfies` refuses a source without a text, yet
 * keeps the exact keys for the lookup in `texts`.
 */
const sourceTexts = { MP: 'MID_PRICE', OP: 'OPTION_PRICE', OHLC: 'UNDERLYING' } as const satisfies Record<
  OptionChartType,
  TranslationKey
>;
/** Few contracts live for longer. */
const supportingPeriodList: readonly ChartPeriod[] = [ChartPeriod.OneDay, ChartPeriod.FiveDays, ChartPeriod.OneMonth];

/** How the worth of a contract has moved, or the price of its share. */
@Component({
  selector: 'app-option-profile-mid-price-chart',
  imports: [
    ChartComponent,
    DataStateComponent,
    IconButtonComponent,
    IconComponent,
    MatMenuModule,
    MenuPanelComponent,
    WIDGET_FRAME,
  ],
  templateUrl: '../../widget-framework/charts/light-chart.component.html',
  styleUrl: '../../widget-framework/charts/light-chart.component.scss',
})
export class OptionProfileMidPriceChartComponent extends LightChartComponent {
  /**
   * `declare` narrows the type without creating a field. A real field could be reset to
   * `undefined` after `super()` and lose what the base class had put there.
   */
  declare readonly popupData: { readonly source?: OptionChartType } | undefined;

  private readonly stocks = inject(ExchangeDataStore);
  protected readonly underlying = followSymbol({ symbol: () => underlyingOf(this.stockObj()?.live()) });
  protected override readonly view: ViewPart = 'optionMidPriceChart';
  readonly source = signal<OptionChartType>('MP');

  constructor() {
    super();
    this.canMaximise = true;
    // The popup data has the same shape as the result of `ownChoices`, so a source chosen earlier
    // can be taken up again. Without one the chart starts with the mid price.
    this.source.set(this.popupData?.source ?? 'MP');
    // In a popup the chart type that the base class has set is left alone.
    if (!this.popupData) this.chartType = 'mountain';
  }

  protected override get sources(): readonly MenuEntry[] {
    // Built anew on each read, so that `checked` matches the current source.
    return (Object.keys(sourceTexts) as OptionChartType[]).map(source => ({
      name: this.texts[sourceTexts[source]],
      checked: source === this.source(),
      action: () => {
        // This has to come before the request, which reads `source()`. If there is no symbol yet,
        // only the choice is kept, and a later request uses it.
        this.source.set(source);
        if (this.exgSym) this.getDataAndDrawChart(this.exgSym);
      },
    }));
  }

  protected override ownChoices(): object {
    return { source: this.source() };
  }

  /** Nobody trades at the mid price. */
  protected override tradedSymbol(symbol: SymbolPair): SymbolPair | undefined {
    // For 'OP' this is the contract itself, for 'OHLC' its share.
    return this.source() === 'MP' ? undefined : this.chartedSymbol(symbol);
  }

  protected override setChartParameters(): void {
    // Filters the full constant and not the current list, so repeated calls give the same result.
    // A resolution has to be marked for mid price charts and also have one of the three periods
    // above.
    const offered = Object.entries(tradingViewResolutions).filter(
      ([, { basicChartPeriod, showMidPriceChart }]) =>
        showMidPriceChart && supportingPeriodList.includes(basicChartPeriod),
    );
    this.tradingViewResolutions = Object.fromEntries(offered);
    // A periodicity that isn't offered gives way to the first one that is. The label stored next
    // serves as a key again in `sendChartRequest`, so the key and the `tradingViewLabel` of a
    // resolution have to agree, or the frequency would be empty.
    const chosen = this.tradingViewResolutions[this.periodicity] ?? offered[0]?.[1];
    this.periodicity = chosen?.tradingViewLabel ?? '';
    this.period = chosen?.midPriceChartPeriod ?? chosen?.basicChartPeriod;
  }

  protected override sendChartRequest(symbol: SymbolPair): Observable<readonly Candle[]> {
    const charted = this.chartedSymbol(symbol);
    // The share of a contract may be unknown. An empty list then takes the place of a request.
    if (!charted) return of([]);
    const frequency = this.tradingViewResolutions[this.periodicity]?.frequency ?? '';
    const source = this.source();
    // 'MP' is sent as `OCT: 'MP'`, but 'OP' as `OCT: 'OHLC'`. The source called 'OHLC' is the
    // share, which is requested without these fields, so the two uses of that word must not be
    // mixed up.
    const apm = source === 'OHLC' ? undefined : { IS_OPT: '1', OCT: source === 'OP' ? 'OHLC' : source };
    const mode = ChartTimeWindowMode.TimeWindow;
    return this.chartDataStore.getChartData(charted, this.period ?? '', frequency, mode, undefined, apm && { apm });
  }

  /**
   * The request and `tradedSymbol` both go through here, so they can't disagree about the symbol.
   */
  private chartedSymbol(symbol: SymbolPair): SymbolPair | undefined {
    return this.source() === 'OHLC' ? underlyingOf(this.stocks.getOrAddStock(symbol)) : symbol;
  }
}
