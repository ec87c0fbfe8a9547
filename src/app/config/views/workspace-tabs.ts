import { Entitlements } from '@protocol/codes/accounts';
import { replaceableMenuItems } from './menus';
import { ViewConfig, ViewId, viewList } from './view-list';
import { WidgetTypes } from './widget-types';

export enum WorkspaceGroup {
  Trading = 1,
  Markets = 2,
  Analytics = 3,
  Store = 4,
  Treasury = 5,
}

/** What a tab of the workstation can hold: a page, or a workspace of several widgets. */
export interface WorkspaceTabItem {
  readonly id: ViewId;
  readonly config: ViewConfig;
  readonly isPredefinedWS?: boolean;
  /** Opens once for each symbol. */
  readonly allowMultiplePages?: boolean;
  /** Present: only a switch of its own admits the item. */
  readonly enable?: boolean;
  /** The user must hold it to see the item. */
  readonly entitlement?: string;
  readonly enableNewChip?: boolean;
}

/** An empty arrangement; its number completes its name. */
export interface LayoutTabItem {
  readonly id: `layout-${number}`;
  readonly config: ViewConfig;
}

export interface WorkspaceGroupItem {
  readonly id: WorkspaceGroup;
  readonly icon: string;
  /** Translation key. */
  readonly label: string;
  readonly enableNewChip?: boolean;
}

const LAYOUT_COUNT = 11;

function tab(id: ViewId, more: Partial<WorkspaceTabItem> = {}): WorkspaceTabItem {
  return { id, config: viewList[id], ...more };
}

function layoutTab(number: number): LayoutTabItem {
  return {
    id: `layout-${number}`,
    config: { url: 'secure/workspace', icon: `uni-layout-${number - 1}`, tooltip: 'LAYOUT' },
  };
}

const pages: readonly ViewId[] = [
  WidgetTypes.WatchList,
  WidgetTypes.OptionChain,
  WidgetTypes.OrderList,
  WidgetTypes.Portfolio,
  WidgetTypes.AccountDetails,
  WidgetTypes.MarketOverview,
  WidgetTypes.NewsAnn,
  WidgetTypes.CorporateActions,
  'screener',
  WidgetTypes.StoreOverview,
  WidgetTypes.StoreList,
  WidgetTypes.StoreETFs,
  WidgetTypes.StoreFunds,
  WidgetTypes.StoreStrategies,
  WidgetTypes.FixedIncome,
  WidgetTypes.StoreProviders,
  WidgetTypes.StoreFAQ,
  WidgetTypes.TradeRequests,
];

/** The tabs of the workstation. An institution's layout file chooses among them. */
export const veltaWorkspaceTabItems = {
  predefined: [
    tab(WidgetTypes.WorkspaceDefault, { isPredefinedWS: true }),
    ...pages.map(id => tab(id)),
    tab(WidgetTypes.Chart, { allowMultiplePages: true }),
    tab(WidgetTypes.StockProfile, { allowMultiplePages: true }),
    tab('research'),
    tab(WidgetTypes.OptionProfile, { allowMultiplePages: true }),
    tab(WidgetTypes.PortfolioBuilder, { entitlement: Entitlements.PORTFOLIO_BUILDER }),
    tab('signals'),
    tab('alerts', { enable: true }),
  ] as readonly WorkspaceTabItem[],
  customLayouts: Array.from({ length: LAYOUT_COUNT }, (_, index) => layoutTab(index + 1)) as readonly LayoutTabItem[],
  workspaceGroups: [
    { id: WorkspaceGroup.Trading, icon: 'uni-trade', label: 'TRADING' },
    { id: WorkspaceGroup.Markets, icon: 'uni-markets', label: 'MARKETS' },
    { id: WorkspaceGroup.Analytics, icon: 'uni-chart', label: 'ANALYTICS' },
    { id: WorkspaceGroup.Store, icon: 'store', label: 'INVESTMENT_STORE' },
    { id: WorkspaceGroup.Treasury, icon: 'coins', label: 'TREASURY' },
  ] as readonly WorkspaceGroupItem[],
};

export const replaceableTabItems = replaceableMenuItems;
