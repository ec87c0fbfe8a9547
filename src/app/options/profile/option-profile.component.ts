/*
 * Holds the state for the page of one option contract, which is put together from a header, a
 * chart, the price ranges and a quote view. It follows the contract first and derives the share
 * from it, so another contract brings its own share along.
 */
import { Component, computed } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { underlyingOf } from '@app/stores/market-data/options/underlying';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OptionProfileHeaderComponent } from './option-profile-header.component';
import { OptionProfileMidPriceChartComponent } from './option-profile-mid-price-chart.component';
import { OptionProfileOverviewComponent } from './option-profile-overview.component';

/** Everything about one option contract. */
@Component({
  selector: 'app-option-profile',
  imports: [
    DataStateComponent,
    NoDataAvailableComponent,
    OptionProfileHeaderComponent,
    OptionProfileMidPriceChartComponent,
    OptionProfileOverviewComponent,
    ViewSlotComponent,
    WidgetSymbolDetailsHeaderComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './option-profile.component.html',
  styleUrl: './option-profile.component.scss',
})
export class OptionProfileComponent extends BaseWidgetComponent {
  protected readonly contract = followSymbol();
  /**
   * The function reads `contract`, so the share is looked up again when the contract changes.
   * Without a contract `underlyingOf` is given `undefined`.
   */
  protected readonly underlying = followSymbol({ symbol: () => underlyingOf(this.contract()?.live()) });
  /**
   * Also false while there is no symbol, as `undefined` equals no asset class.
   */
  protected readonly isContract = computed(
    () => this.contract()?.live().assetClass === Number(AssetClassTypes.Options),
  );
  protected readonly quoteView = WidgetTypes.DetailQuote;
  /**
   * As a computed value the object stays the same until a signal it reads changes, so a nested
   * view isn't handed new inputs at every check.
   */
  protected readonly inputs = computed(() => ({ exgStock: this.exgStock, isOneStopTrade: true }));
}
