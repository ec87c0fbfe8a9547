import { Entitlements } from '@protocol/codes/accounts';
import { AppMode } from '../app-mode';
import { MenuItem, ReplaceableItem, RibbonTab, menuItem, menuItems } from './menu-item';
import { ViewId, viewList } from './view-list';
import { WidgetTypes } from './widget-types';

const storePages = menuItems(
  WidgetTypes.StoreOverview,
  WidgetTypes.StoreList,
  WidgetTypes.StoreETFs,
  WidgetTypes.StoreStrategies,
  WidgetTypes.StoreFunds,
  WidgetTypes.FixedIncome,
  WidgetTypes.StoreProviders,
  WidgetTypes.StoreFAQ,
);
const services = menuItems(WidgetTypes.SendInquiry, 'preferences', 'language', WidgetTypes.AboutUs, WidgetTypes.Logout);
/** Menus have no room for its whole name. */
const news: MenuItem = {
  ...menuItem(WidgetTypes.NewsAnn),
  config: { ...viewList[WidgetTypes.NewsAnn], tooltip: 'NEWS' },
};
const research = [
  news,
  ...menuItems(WidgetTypes.CorporateActions, WidgetTypes.StockProfile, 'research', 'screener', 'signals', 'alerts'),
];
const partnerPayment = menuItem(WidgetTypes.Pravo, { isDialog: true });

/** Side navigation of the browser and of tablets. */
export const webMenuItems: readonly MenuItem[] = [
  ...menuItems(WidgetTypes.WatchList, WidgetTypes.MarketOverview, WidgetTypes.OneStopTrade, WidgetTypes.Chart),
  ...menuItems(WidgetTypes.OptionChain, WidgetTypes.Orders, WidgetTypes.Portfolio, WidgetTypes.AccountDetails),
  menuItem(WidgetTypes.TradeRequests),
  partnerPayment,
  ...research,
  ...services,
];

/** Tabs at the bottom of a phone, and what stands behind the last of them. */
export const mobileMenuItem: {
  readonly toolbarItems: readonly MenuItem[];
  readonly sideNavItemList: readonly MenuItem[];
} = {
  toolbarItems: menuItems(
    WidgetTypes.WatchList,
    WidgetTypes.MarketOverview,
    WidgetTypes.Trade,
    WidgetTypes.Portfolio,
    WidgetTypes.MoreWidgets,
  ),
  sideNavItemList: [
    ...menuItems(WidgetTypes.Orders, WidgetTypes.MobileOptionChain),
    ...menuItems(WidgetTypes.AccountDetails, WidgetTypes.TradeRequests),
    partnerPayment,
    ...research,
    ...services,
  ],
};

function ribbonTab(id: ViewId, ...groups: readonly (readonly MenuItem[])[]): RibbonTab {
  return { ...menuItem(id), menuItems: groups.map(menuGroup => ({ menuGroup })) };
}

/** They show the symbol that the user works with. */
const symbolWindows = (['marketDepth', WidgetTypes.TimeAndSales, 'tradingMatrix'] as const).map(id =>
  menuItem(id, { openAsPopup: true }),
);

const treasuryBills = menuItem(WidgetTypes.UsTreasurySavings, { entitlement: Entitlements.SAVINGS });

const portfolioBuilder = menuItem(WidgetTypes.PortfolioBuilder, { entitlement: Entitlements.PORTFOLIO_BUILDER });

const newsAndTools = [news, ...menuItems('alerts', 'screener')];

/** The ribbon of the workstation. */
export const desktopMenuItems: readonly RibbonTab[] = [
  ribbonTab(
    WidgetTypes.TradingRibbonTab,
    menuItems(WidgetTypes.OrderList, WidgetTypes.Portfolio, WidgetTypes.AccountDetails),
    [...menuItems(WidgetTypes.WatchList, WidgetTypes.Chart), ...symbolWindows],
    newsAndTools,
  ),
  ribbonTab('marketsRibbonTab', menuItems(WidgetTypes.MarketOverview, WidgetTypes.WatchList), [
    news,
    menuItem(WidgetTypes.CorporateActions),
  ]),
  ribbonTab('portfolioRibbonTab', menuItems(WidgetTypes.Portfolio, WidgetTypes.AccountDetails, WidgetTypes.OrderList), [
    { ...treasuryBills, openAsPopup: true },
    portfolioBuilder,
  ]),
  ribbonTab('optionsRibbonTab', menuItems(WidgetTypes.OptionChain, WidgetTypes.OptionProfile)),
  ribbonTab(WidgetTypes.RequestsRibbonTab, [menuItem(WidgetTypes.TradeRequests), partnerPayment]),
  ribbonTab(WidgetTypes.CorvaneStoreRibbonTab, storePages),
  ribbonTab('analysisRibbonTab', menuItems(WidgetTypes.StockProfile, 'research', 'signals'), newsAndTools),
];

/** Every view that has a page: whatever the menus leave out opens all the same. */
export const otherItems: readonly MenuItem[] = menuItems(
  ...(Object.keys(viewList) as ViewId[]).filter(id => viewList[id].url !== null),
);

/** Entries for users who hold the entitlement. */
export const configurableMenuItems: readonly MenuItem[] = [
  menuItem(WidgetTypes.Store, { entitlement: Entitlements.STORE, subItems: storePages }),
  portfolioBuilder,
  treasuryBills,
];

export const replaceableMenuItems: readonly ReplaceableItem[] = [
  {
    id: WidgetTypes.Portfolio,
    entitlement: WidgetTypes.AdvancedPortfolio,
    config: { url: viewList[WidgetTypes.AdvancedPortfolio].url },
  },
];

/** The view that opens after the login. */
export const defaultWidget: Readonly<Record<AppMode, WidgetTypes>> = {
  [AppMode.VELTA]: WidgetTypes.WorkspaceDefault,
  [AppMode.WEB]: WidgetTypes.WatchList,
  [AppMode.TWS]: WidgetTypes.WatchList,
  [AppMode.CVPLUS]: WidgetTypes.WatchList,
  [AppMode.DESKTOP]: WidgetTypes.WatchList,
  [AppMode.COR_PORT]: WidgetTypes.WatchList,
  [AppMode.MOBILE]: WidgetTypes.WatchList,
};
