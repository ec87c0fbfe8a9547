/*
 * Adds two lookups for the current symbol to the base widget: its record in the sample list and
 * its entry in the exchange data store. Both are computed from exgStock, an exchange and symbol
 * pair that comes from the base class. The component provides SampleSearch under the token of
 * VeltaSearchService, so whatever injects that service inside this widget gets the sample list.
 */
import { Component, computed, inject } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { VeltaSearchService } from '@app/core/price/search-services/velta-search.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { SAMPLE_STOCKS } from '../sample-stocks';
import { SayPipe } from '../say.pipe';
import { SampleSearch } from './sample-search';

/** A whole widget: its symbol, a search for another one, a busy line and full screen. */
@Component({
  selector: 'app-sample-widget',
  imports: [
    ConditionalClassesPipe,
    FactComponent,
    FormatNumberFilterPipe,
    IconButtonComponent,
    SayPipe,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './sample-widget.component.html',
  providers: [{ provide: VeltaSearchService, useClass: SampleSearch }],
})
export class SampleWidgetComponent extends BaseWidgetComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  /**
   * Compares only the second item of the pair, so the exchange plays no part. The result is
   * undefined without a pair or for a symbol outside the samples.
   */
  protected readonly stock = computed(() => SAMPLE_STOCKS.find(({ symbol }) => symbol === this.exgStock?.[1]));
  /**
   * The check on the pair comes first so that the store is not asked for a stock while no symbol
   * is set.
   */
  protected readonly entity = computed(() => this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock));
}
