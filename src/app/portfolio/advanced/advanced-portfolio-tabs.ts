import { Entitlements } from '@protocol/codes/accounts';
import { TranslationKey } from '@app/core/localization/translations';

/** Preferences hold these numbers. */
export enum AdvancedPortfolioTab {
  WebOverview = 0,
  WebPerformance = 1,
  WebDivindends = 2,
  WebHoldings = 3,
  Statement = 4,
  WebTrades = 5,
  WebPnL = 6,
  WebOrders = 7,
  WebClosedPositions = 8,
  WebWealthPortfolio = 9,
  WebUsSavings = 10,
  WebBuiltPortfolios = 11,
}

export interface AnalysisTab {
  readonly id: AdvancedPortfolioTab;
  readonly label: TranslationKey;
  /** Addresses name it so, as `directlyNavigateTab`. */
  readonly address?: string;
  /** Decides who sees the tab; without one everybody does. */
  readonly entitlement?: Entitlements;
  /** Its amounts have currencies of their own, or decimals too: the header offers only what the tab follows. */
  readonly keeps?: 'currency' | 'currency and decimals';
}

const {
  Statement,
  WebBuiltPortfolios: BuiltPortfolios,
  WebClosedPositions: ClosedPositions,
  WebDivindends: Dividends,
  WebHoldings: Holdings,
  WebOrders: Orders,
  WebOverview: Overview,
  WebPnL: Results,
  WebTrades: Trades,
  WebUsSavings: Savings,
  WebWealthPortfolio: Managed,
} = AdvancedPortfolioTab;

export const overview: AnalysisTab = { id: Overview, label: 'OVERVIEW' };
export const holdings: AnalysisTab = { id: Holdings, label: 'HOLDINGS', address: 'holdings' };
/** Has no place in the bar: the tab of the holdings leads there. */
export const managedProducts: AnalysisTab = { id: Managed, label: 'WEALTH', address: 'wealth' };
export const builtPortfolios: AnalysisTab = {
  id: BuiltPortfolios,
  label: 'BUILT_PORTFOLIOS',
  address: 'investment-portfolio-builder-list',
  entitlement: Entitlements.PORTFOLIO_BUILDER,
  keeps: 'currency and decimals',
};

const treasuryBills: AnalysisTab = {
  id: Savings,
  label: 'TREASURY',
  address: 'treasury',
  entitlement: Entitlements.SAVINGS,
  keeps: 'currency and decimals',
};

/** In the order of the bar; a tab is here once its screen is. */
export const analysisTabs: readonly AnalysisTab[] = [
  overview,
  { id: Orders, label: 'ORDERS', keeps: 'currency and decimals' },
  { id: Statement, label: 'STATEMENT', keeps: 'currency' },
  holdings,
  { id: Trades, label: 'TRADES' },
  { id: Dividends, label: 'DIVIDENDS' },
  { id: ClosedPositions, label: 'CLOSED_POSITIONS', keeps: 'currency' },
  { id: Results, label: 'P_N_L' },
  treasuryBills,
  builtPortfolios,
];
