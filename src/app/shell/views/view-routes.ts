import { inject } from '@angular/core';
import {
  Data,
  LoadChildren,
  RedirectFunction,
  ResolveData,
  Route,
  Router,
  Routes,
  UrlTree,
  mapToResolve,
} from '@angular/router';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { ViewId, viewList } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DefaultSymbolResolver } from '@app/core/navigation/default-symbol-resolver';
import { ViewConfigs } from '@app/core/navigation/view-configs.service';
import { AccountSummaryResolver } from '@app/stores/trading/accounts/account-summary-resolver';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { InstitutionalDataResolver } from '@app/stores/trading/user/institutional-data-resolver';
import { leadToChangedOrder } from '@app/widget-framework/order-tickets/order-in-address';
import { workspacePage, workspaceRoutes } from '@app/widget-framework/workspace/workspace-routes';
import { isWorkstation } from './frames';
import { viewLoaders } from './view-loaders';

const SECURE = 'secure/';
const WORKSPACES = 'workspace/';
const unavailable = () =>
  import('@app/widget-framework/small-screens/unavailable-view.component').then(file => file.UnavailableViewComponent);

const symbolPage = () => import('./symbol-tabs').then(file => file.phoneSymbolPageRoutes);

/** The routes of the views that hold pages of their own, as `portfolio: () => import('...')`. */
const viewChildren: Readonly<Partial<Record<ViewId, LoadChildren>>> = {
  preferences: () =>
    import('@app/preferences/frame/preferences-widgets.module').then(file => file.PreferencesWidgetsModule),
  [WidgetTypes.Chart]: () => import('@app/market-widgets/chart/chart-page.routes').then(file => file.chartPageRoutes),
  [WidgetTypes.MarketOverview]: () =>
    import('@app/market-widgets/markets/market-page.routes').then(file => file.marketPageRoutes),
  [WidgetTypes.PortfolioBuilder]: () =>
    import('@app/fixed-income/builder/landing/portfolio-builder.module').then(file => file.PortfolioBuilderModule),
  [WidgetTypes.QuoteAndChart]: symbolPage,
  [WidgetTypes.StockProfile]: () => import('./symbol-tabs').then(file => file.stockProfileRoutes),
  [WidgetTypes.StockProfileMobile]: symbolPage,
  [WidgetTypes.NewsAnn]: () => import('@app/market-widgets/news/news-ann.routes').then(file => file.newsAnnRoutes),
  screener: () => import('@app/watchlists/screener/screener.routes').then(file => file.screenerRoutes),
  [WidgetTypes.Store]: () => {
    const [hasTabs, storeMenu] = [isWorkstation(), inject(StoreMenu)];
    return import('@app/store/page/store-routes').then(file =>
      file.storeRoutes(viewLoaders, hasTabs, view => storeMenu.isNew(view)),
    );
  },
  signals: () => import('@app/research/signals/signals.routes').then(file => file.signalsRoutes),
  [WidgetTypes.TradeRequests]: () => {
    const configService = inject(ConfigService);
    return import('@app/cash/page/trade-requests.routes').then(file => file.tradeRequestRoutes(configService));
  },
};

/** Whose address has more to show than the widget of an area. */
const pageViews: Readonly<Partial<Record<ViewId, ViewId | ViewPart>>> = {
  [WidgetTypes.Chart]: 'pageOfOne',
  [WidgetTypes.MarketOverview]: 'pageOfOne',
  [WidgetTypes.OrderList]: WidgetTypes.Orders,
  [WidgetTypes.Portfolio]: 'portfolioPage',
  signals: 'pageOfOne',
};

const firstSymbol = { symbol: mapToResolve(DefaultSymbolResolver) };
const accountPage = { ...firstSymbol, accountSummary: mapToResolve(AccountSummaryResolver) };
/** For pages whose parts are arranged by what the institution offers; they show accounts too. */
const arrangedPage = { ...accountPage, institutionalData: mapToResolve(InstitutionalDataResolver) };

/** All others know the symbol that their address names. */
const resolvers: Readonly<Partial<Record<ViewId, ResolveData>>> = {
  [WidgetTypes.AccountDetails]: accountPage,
  [WidgetTypes.AccountSummary]: accountPage,
  [WidgetTypes.AdvancedPortfolio]: accountPage,
  [WidgetTypes.OneStopTrade]: arrangedPage,
  [WidgetTypes.Portfolio]: accountPage,
  [WidgetTypes.PortfolioBuilder]: accountPage,
  [WidgetTypes.TradeRequests]: accountPage,
};

const parentPaths = (Object.keys(viewChildren) as ViewId[]).flatMap(id => pathOf(id) ?? []);

/** A part of a page that this version doesn't tell apart leads to the page. */
const anythingBelow: Routes = [{ path: '**', children: [] }];

function pathOf(id: ViewId): string | undefined {
  const url = viewList[id].url ?? '';
  return url.startsWith(SECURE) ? url.slice(SECURE.length) : undefined;
}

function viewRoute(id: ViewId): Route[] {
  const path = pathOf(id);
  const isInside = !viewChildren[id] && parentPaths.some(parent => path?.startsWith(`${parent}/`));
  if (!path || isInside || path.startsWith(WORKSPACES)) return [];
  return [
    {
      path,
      loadComponent: viewLoaders[pageViews[id] ?? id] ?? unavailable,
      ...(viewChildren[id] ? { loadChildren: viewChildren[id] } : { children: anythingBelow }),
      canActivate: [leadToChangedOrder],
      canMatch: id === WidgetTypes.StockProfile ? [() => !inject(DeviceInformationService).isMobileDevice] : [],
      data: {
        widgetId: id,
        preload: id === WidgetTypes.SymbolSearch, // it opens over every page, at once
        advPortfolio: id === WidgetTypes.AdvancedPortfolio, // its header leads the widgets in it
        unlockOrientation: id === WidgetTypes.Chart, // a phone on its side shows more candles
        reuse: id === 'research', // phones keep the list while a report fills the page
      },
      resolve: resolvers[id] ?? firstSymbol,
    },
  ];
}

/** The page of a view at an address of its own, where it shows one kind of its entries. */
function topicPage(path: string, id: ViewId, topic: Data): Route[] {
  return viewRoute(id).map(route => ({ ...route, path, data: { ...route.data, ...topic } }));
}

/** The pages below "secure": the workspaces, and one for every view that has an address, the longer addresses first. */
export const viewRoutes: Routes = [
  {
    path: `${WORKSPACES}:id`,
    loadComponent: workspacePage,
    loadChildren: workspaceRoutes,
    resolve: { ...arrangedPage, page: workspacePage }, // loaded while the data are on their way
  },
  ...(Object.keys(viewList) as ViewId[])
    .flatMap(viewRoute)
    .sort((a, b) => (b.path?.length ?? 0) - (a.path?.length ?? 0)),
  // phones have another page for everything about a symbol
  { path: pathOf(WidgetTypes.StockProfile), redirectTo: pathOf(WidgetTypes.StockProfileMobile) ?? '' },
  // addresses that others write, as "fd-pages/1010.GLF"
  { path: 'fd-pages', pathMatch: 'full', redirectTo: fundamentalsPage },
  { path: 'fd-pages/:symbol', redirectTo: fundamentalsPage },
  // where push messages lead
  { path: 'my-alerts/news-ann', redirectTo: pathOf(WidgetTypes.NewsAnn) ?? '' },
  ...topicPage('my-alerts/rtas', 'research', { initialCategory: '5' }),
  ...topicPage('my-alerts/signals', 'alerts', { alertType: AlertTypeCode.TradingSignals }),
  { path: 'my-alerts/:topic', redirectTo: 'my-alerts/latest' },
  { path: '**', redirectTo: defaultAddress },
];

/** The exchange follows the last point. */
function fundamentalsPage({ params, queryParams }: Parameters<RedirectFunction>[0]): UrlTree {
  const [, symbolCode, exchangeCode] = /^(.+)\.([^.]+)$/.exec(String(params['symbol'])) ?? [];
  const page = inject(DeviceInformationService).isMobileDevice
    ? `/${String(viewList[WidgetTypes.StockProfileMobile].url)}/fundamental`
    : `/${String(viewList[WidgetTypes.StockProfile].url)}/fd-pages`;
  return inject(Router).createUrlTree([page], {
    queryParams: { ...queryParams, ...(symbolCode && { exchangeCode, symbolCode }) },
  });
}

function defaultAddress(): string {
  const viewConfigs = inject(ViewConfigs);
  return `/${viewConfigs.getWidgetConfig(viewConfigs.getDefaultWidget())?.url ?? ''}`;
}
