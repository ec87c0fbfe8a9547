/*
 * Lays out one line about the underlying of an option chain: a search field, the last price with
 * its change, a small chart, and marks for delayed or stopped prices. Apart from the search field,
 * all of it needs a stock in baseObj and is left out without one. The colour is derived from the
 * finished text of the change, while the flash is fed with the price and the stock it belongs to.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ChartPeriod, ExchangeFeature } from '@protocol/codes/market-data';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { LineChartTopPanelComponent } from '@app/widget-framework/line-chart/line-chart-top-panel.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { priceFlash } from '@app/widget-framework/symbol-header/price-flash';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { UserState } from '@auth/user-state';

/** The share behind the options: what it costs, and the field that finds another one. */
@Component({
  selector: 'app-underlying-header',
  imports: [
    DelayedChipComponent,
    FormatNumberFilterPipe,
    LineChartTopPanelComponent,
    PricesStoppedComponent,
    WidgetSymbolSearchComponent,
  ],
  template: `
    @if (hasSearch()) {
      <app-widget-symbol-search
        class="search"
        [exchangeList]="symbolSearchExgList()"
        [hideFlag]="true"
        [stockObj]="baseObj()"
      />
    }
    @if (baseObj()?.live(); as stock) {
      <app-delayed-chip [symbol]="[stock.exchangeCode, stock.symbolCode]" />
      <b class="num strong" [class]="flash()">{{
        stock.lastTradePrice | formatNumberFilter: stock.decimalPlaces : noNumber
      }}</b>
      @if (stock.lastTradePrice) {
        <span class="num" [class]="colour()">{{ change() }}</span>
      }
      <app-line-chart-top-panel [options]="lineChartOptions()" />
      <app-prices-stopped [exchange]="stock.exchangeCode" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--sp-2);
      min-width: 0;
    }
    .search {
      flex: 0 1 120px;
      min-width: 72px;
    }
    app-line-chart-top-panel {
      flex: 0 1 80px;
      height: 20px;
    }
  `,
})
export class UnderlyingHeaderComponent {
  readonly baseObj = input<StockEntity>();
  readonly hasSearch = input(true);

  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userState = UserState.getInstance();
  /**
   * A template reaches only the members of its class, so the imported constant needs a field
   * before the price pipe can be given it.
   */
  protected readonly noNumber = NO_NUMBER;

  /** Where there are options. */
  protected readonly symbolSearchExgList = computed(() =>
    this.userState.searchableExchangeList.filter(code =>
      this.priceHelperService.isFeatureEnabledForExchange(code, ExchangeFeature.OptionChain),
    ),
  );
  protected readonly lineChartOptions = computed(() => {
    // The options need a pair of codes even without a stock, hence the empty strings. The template
    // draws the chart only where there is a stock.
    const { exchangeCode = '', symbolCode = '' } = this.baseObj() ?? {};
    return { exgSym: [exchangeCode, symbolCode] as const, period: '1D', frequency: ChartPeriod.FiveMinutes };
  });
  /**
   * Both numbers in one text with an en space between them, or an empty text without a stock. The
   * template leaves it out while the last price is 0, since nothing has been traded that it could
   * belong to.
   */
  protected readonly change = computed(() => {
    const stock = this.baseObj()?.live();
    if (!stock) return '';
    return [formatSigned(stock.change, stock.decimalPlaces), signedPercentText(stock.perChange)].join('\u2002');
  });
  /**
   * The class is picked from the text and not from the number, so whoever alters the format in
   * change() has to look at the colour too.
   */
  protected readonly colour = computed(() => conditionalClasses(this.change(), 'green-text', 'red-text', 'blue-text'));
  /**
   * Price and stock go together: a step from 50 to 80 is a move only while it is the same stock,
   * and says nothing after another symbol has been chosen. No stock counts as a price of 0.
   */
  protected readonly flash = priceFlash(() => {
    const stock = this.baseObj();
    return { of: stock, price: stock?.live().lastTradePrice ?? 0 };
  });
}
