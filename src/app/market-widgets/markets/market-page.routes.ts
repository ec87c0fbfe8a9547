/*
 * Lays out the market page as one TabPageComponent, with tabs that tabRoutes makes from url, label
 * and component. The summary tab holds two widgets at once, in the named outlets outlet1 and
 * outlet2; LayoutOneByTwoComponent must offer outlets of these names for them to appear.
 */
import { Routes } from '@angular/router';
import { TabPageComponent } from '@app/widget-framework/symbol-pages/tab-page.component';
import { TabRoute, tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { FullMarketTimeAndSalesComponent } from '../trades/full-market-time-and-sales.component';
import { GmsListComponent } from './gms-list.component';
import { GmsView, marketKinds } from './gms-view';
import { GmsWatchlistPageComponent } from './gms-watchlist-page.component';
import { LayoutOneByTwoComponent } from './layout-one-by-two.component';
import { MarketOverviewComponent } from './market-overview.component';
import { MarketsSummaryComponent } from './markets-summary.component';
import { TopStocksComponent } from './top-stocks.component';

/**
 * Tabs made here share GmsListComponent and differ by the gmsListType in their route data. The
 * same value picks the label: 'crypto' with GmsView.CryptoView gets the label of that entry in
 * marketKinds. The type of the parameter keeps out a view that has no entry, so label isn't read
 * from undefined.
 */
function list(url: string, gmsListType: keyof typeof marketKinds): TabRoute {
  return { url, label: marketKinds[gmsListType].label, component: GmsListComponent, data: { gmsListType } };
}

/** The tabs of the market page. */
export const marketPageRoutes: Routes = [
  {
    path: '',
    component: TabPageComponent,
    ...tabRoutes([
      {
        url: 'summary',
        label: 'SUMMARY',
        component: LayoutOneByTwoComponent,
        children: [
          { path: '', outlet: 'outlet1', component: MarketsSummaryComponent },
          { path: '', outlet: 'outlet2', component: MarketOverviewComponent },
        ],
      },
      list('indices', GmsView.IndicesView),
      list('commodities', GmsView.CommoditiesView),
      list('currencies', GmsView.CurrenciesView),
      list('crypto', GmsView.CryptoView),
      { url: 'time-sales', label: 'TIME_N_SALES', component: FullMarketTimeAndSalesComponent },
      { url: 'top-stocks', label: 'TOP_STOCKS', component: TopStocksComponent },
      { url: 'watchlist', label: 'WATCHLIST', component: GmsWatchlistPageComponent },
    ]),
  },
];
