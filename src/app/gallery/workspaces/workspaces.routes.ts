/*
 * Defines the route of the workspaces page and the screens that can be loaded below it. The map of
 * loaders is provided on the route, so it holds for the page and its children but not for the rest
 * of the application. Two resolvers set the language and the market before the page is created,
 * and the workspace itself is a lazy child route chosen by id.
 */
import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Routes } from '@angular/router';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { VIEW_LOADERS, ViewLoaders } from '@app/core/navigation/view-loaders';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { workspacePage, workspaceRoutes } from '@app/widget-framework/workspace/workspace-routes';
import { WorkspacesPageComponent } from './workspaces-page.component';

/** The only screens that this version of the workstation has. */
const viewLoaders: ViewLoaders = {
  // The import stands inside the function, so the component is fetched only when the loader is
  // called. A static import would pull it in together with the routes.
  [WidgetTypes.WatchList]: () => import('./sample-watchlist.component').then(file => file.SampleWatchlistComponent),
  [WidgetTypes.DetailQuote]: () => import('./sample-quote.component').then(file => file.SampleQuoteComponent),
  [WidgetTypes.OneStopTrade]: () =>
    import('@app/widget-framework/workspace/one-stop/one-stop-trading.component').then(
      file => file.OneStopTradingComponent,
    ),
  marketDepth: () => import('./sample-depth.component').then(file => file.SampleDepthComponent),
  [WidgetTypes.TimeAndSales]: () => import('./sample-clock.component').then(file => file.SampleClockComponent),
};

/** Workspaces that nobody has to log in for: `/gallery/workspaces/layout-11~11?theme=LIGHT&dir=rtl`. */
export const workspacesRoutes: Routes = [
  {
    path: '',
    component: WorkspacesPageComponent,
    providers: [{ provide: VIEW_LOADERS, useValue: viewLoaders }, ViewComponents],
    resolve: { language: chooseLanguage, market: openMarket },
    runGuardsAndResolvers: 'paramsOrQueryParamsChange',
    children: [{ path: ':id', loadComponent: workspacePage, loadChildren: workspaceRoutes }],
  },
];

/**
 * Runs again when a query parameter changes, so switching dir takes effect without leaving the
 * page. Only rtl gives Arabic. The returned code becomes the route's language data.
 */
function chooseLanguage({ queryParamMap }: ActivatedRouteSnapshot): string {
  const language = queryParamMap.get('dir') === 'rtl' ? 'AR' : 'EN';
  inject(LocalizationService).activeLanguageCode = language;
  return language;
}

/** The market of the sample symbols shows its order book. */
function openMarket(): string {
  // KAD has to be the exchange that the sample watchlist gives its symbols; otherwise the feature
  // would be set on a market that they do not use. A repeated run sets the same value again.
  const offered = String(ExchangeFeature.MarketDepthByPrice);
  inject(ExchangeDataStore).getOrAddExchange('KAD').setValues({ offered });
  return offered;
}
