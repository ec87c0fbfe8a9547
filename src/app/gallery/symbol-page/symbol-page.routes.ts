/*
 * Defines two pages for one sample symbol: a summary with two named outlets and a page of eight
 * tabs, all showing the same component under different titles. Both routes resolve prepareSymbol.
 * The router waits for resolvers before it creates the components, so the language, the stock's
 * data and the default symbol are already in place when they start.
 */
import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Routes } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { controlLook } from '@app/shell/look/control-look';
import { SymbolTabsComponent } from '@app/widget-framework/symbol-pages/symbol-tabs.component';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { UsStockHeaderPageComponent } from '@app/widget-framework/symbol-pages/us-stock-header-page.component';
import { SummaryLayoutComponent } from '@app/widget-framework/workspace/summary/summary-layout.component';
import { UserState } from '@auth/user-state';
import { SampleFactsComponent } from './sample-facts.component';
import { SampleSummaryComponent } from './sample-summary.component';

/**
 * The label serves twice: as the label of the tab and as the route's title, which
 * SampleFactsComponent uses as a key into its texts. It therefore has to be such a key, not
 * finished text.
 */
const tab = (url: string, label: string, enableNewChip = false) => ({
  url,
  label,
  enableNewChip,
  component: SampleFactsComponent,
  data: { title: label },
});

const tabs = [
  tab('overview', 'OVERVIEW'),
  tab('depth', 'MARKET_DEPTH'),
  tab('time-sales', 'TIME_N_SALES'),
  tab('option-chain', 'OPTION_CHAIN'),
  tab('corporate-actions', 'CORPORATE_ACTIONS'),
  tab('fundamental', 'FUNDAMENTALS'),
  tab('news', 'NEWS'),
  tab('research', 'RESEARCH', true),
];

/** The pages of a symbol that nobody has to log in for: `/gallery/symbol?dir=rtl` and `/gallery/symbol/summary`. */
export const symbolPageRoutes: Routes = [
  {
    path: 'summary',
    component: SummaryLayoutComponent,
    children: [
      { path: '', outlet: 'outlet1', component: SampleSummaryComponent },
      { path: '', outlet: 'outlet2', component: SampleFactsComponent, data: { title: 'OVERVIEW' } },
    ],
    resolve: { symbol: prepareSymbol },
  },
  {
    path: '',
    providers: [controlLook],
    component: SymbolTabsComponent,
    ...tabRoutes(tabs, { component: UsStockHeaderPageComponent }),
    resolve: { symbol: prepareSymbol },
  },
];

/**
 * Called by the router in an injection context, so inject works as long as it runs synchronously.
 * The resolved true carries no data; the components read the store and the user state instead.
 */
function prepareSymbol({ queryParamMap }: ActivatedRouteSnapshot): true {
  // Only the exact value rtl selects Arabic; a missing or different parameter gives English.
  inject(LocalizationService).activeLanguageCode = queryParamMap.get('dir') === 'rtl' ? 'AR' : 'EN';
  const [exchangeCode, symbolCode] = ['GLF', 'AVRB'] as const;
  const assetClass = AssetClassTypes.Equity;
  const texts = { dispCode: symbolCode, shortDesc: 'Averra Bank', longDesc: 'Averra Bank' };
  // The stock is filed under the same exchange and symbol that become the default symbol below. If
  // the two differed, the widgets would look up an entry without these values.
  const stock = inject(ExchangeDataStore).getOrAddStock([exchangeCode, symbolCode]);
  stock.setReferenceData({ ...texts, assetClass, decimalPlaces: 2, low52: 28.4, high52: 46.1 });
  stock.setValues({ lastTradePrice: 42.35, openPrice: 41.9, lowPrice: 41.75, highPrice: 42.6, vwap: 42.1 });
  // The last value is the volume as a percentage of the average: 2,260,418 / 4,812,330 is 46.97%.
  // It is not calculated here, so it must change with either number.
  stock.setValues({ volume: 2_260_418, avgVolume30D: 4_812_330, volByAvgVol: 46.97 });
  UserState.getInstance().defaultSymbol = { exchangeCode, symbolCode };
  return true;
}
