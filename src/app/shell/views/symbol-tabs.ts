import { Route, Routes } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NewsType } from '@app/constants/news';
import { TranslationKey } from '@app/core/localization/translations';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { BOND_TAB } from '@app/widget-framework/symbol-pages/symbol-tab-rules';
import { SymbolTabsComponent } from '@app/widget-framework/symbol-pages/symbol-tabs.component';
import { TabRoute, tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { UsStockHeaderPageComponent } from '@app/widget-framework/symbol-pages/us-stock-header-page.component';
import { viewLoaders } from './view-loaders';

interface SymbolTab extends TabRoute {
  /** Phones have other tabs than the profile, whose page is larger. */
  readonly only?: 'phone' | 'profile';
}

/**
 * Everything about a symbol, in the order of the tabs. `symbol-tab-rules.ts` says by the path of a tab which symbols have
 * it.
 */
const tabs: readonly SymbolTab[] = [
  phone('overview', 'OVERVIEW', () =>
    import('@app/market-widgets/symbol-page/symbol-overview.component').then(file => file.SymbolOverviewComponent),
  ),
  profile('overview', 'OVERVIEW', () =>
    import('@app/research/profile/profile-overview.component').then(file => file.ProfileOverviewComponent),
  ),
  profile(
    'quote',
    'QUOTE',
    () => import('@app/research/layouts/layout-two.component').then(file => file.LayoutTwoComponent),
    areas(viewLoaders[WidgetTypes.DetailQuote], viewLoaders.marketDepth, () =>
      import('@app/research/profile/chart-and-trades.component').then(file => file.ChartAndTradesComponent),
    ),
  ),
  phone('depth', 'MARKET_DEPTH', viewLoaders.marketDepth),
  phone('time-sales', 'TIME_N_SALES', viewLoaders[WidgetTypes.TimeAndSales]),
  tab('technical', 'TECHNICAL_ANALYSIS', () =>
    import('@app/research/technical/technical-analysis.component').then(file => file.TechnicalAnalysisComponent),
  ),
  tab('analysts', 'ANALYSTS', () =>
    import('@app/research/scores/layout-analysts.component').then(file => file.LayoutAnalystsComponent),
  ),
  profile(
    'fd-pages',
    'FUNDAMENTAL',
    () => import('@app/research/layouts/layout-two-by-three.component').then(file => file.LayoutTwoByThreeComponent),
    areas(
      () => import('@app/research/fundamentals/key-statistics.component').then(file => file.KeyStatisticsComponent),
      () =>
        import('@app/research/fundamentals/earnings-progress.component').then(file => file.EarningsProgressComponent),
      () => import('@app/research/fundamentals/balance-sheet.component').then(file => file.BalanceSheetComponent),
      () => import('@app/research/fundamentals/income-statement.component').then(file => file.IncomeStatementComponent),
      () =>
        import('@app/research/fundamentals/financial-statements.component').then(
          file => file.FinancialStatementsComponent,
        ),
      () => import('@app/research/fundamentals/ratios-median.component').then(file => file.RatiosMedianComponent),
    ),
  ),
  phone('fundamental', 'FUNDAMENTAL', () =>
    import('@app/research/layouts/layout-fundamental-mob.component').then(file => file.LayoutFundamentalMobComponent),
  ),
  tab('ratios', 'KEY_RATIOS', () =>
    import('@app/research/ratios/layout-financial-ratio.component').then(file => file.LayoutFinancialRatioComponent),
  ),
  tab('peers', 'PEERS', () =>
    import('@app/research/peers/layout-peer-companies.component').then(file => file.LayoutPeerCompaniesComponent),
  ),
  tab('sentiment', 'NEWS_SENTIMENT', () =>
    import('@app/research/sentiment/layout-news-sentiment.component').then(file => file.LayoutNewsSentimentComponent),
  ),
  tab('company', 'COMPANY', () =>
    import('@app/research/company/us-company-profile-summary.component').then(
      file => file.UsCompanyProfileSummaryComponent,
    ),
  ),
  tab('corporate-actions', 'CORPORATE_ACTIONS', () =>
    import('@app/research/corporate-actions/company-actions.component').then(file => file.CompanyActionsComponent),
  ),
  phone('news', 'NEWS', viewLoaders[WidgetTypes.News]),
  {
    ...profile('news', 'NEWS', () =>
      import('@app/market-widgets/news/news-page.component').then(file => file.NewsPageComponent),
    ),
    data: { type: NewsType.CompanyNews },
  },
  tab('research', 'RESEARCH', () =>
    import('@app/research/company-reports/company-research.component').then(file => file.CompanyResearchComponent),
  ),
  tab('option-chain', 'OPTION_CHAIN', viewLoaders.optionList),
  tab(BOND_TAB, 'OVERVIEW', viewLoaders[WidgetTypes.FixedIncomeStoreProfile]),
];

function tab(url: string, label: TranslationKey, loadComponent?: ViewLoader, children?: Routes): SymbolTab {
  return { url, label, loadComponent, children };
}

function phone(...values: Parameters<typeof tab>): SymbolTab {
  return { ...tab(...values), only: 'phone' };
}

function profile(...values: Parameters<typeof tab>): SymbolTab {
  return { ...tab(...values), only: 'profile' };
}

/** What stands in the outlets of a layout. */
function areas(...loaders: readonly (ViewLoader | undefined)[]): Routes {
  return loaders.map((loadComponent, index) => ({ path: '', outlet: `outlet${index + 1}`, loadComponent }));
}

/** A part of the page that isn't known leads to the page. */
const anythingElse: Route = { path: '**', redirectTo: '' };

function without(other: SymbolTab['only']): readonly TabRoute[] {
  return tabs.filter(({ only }) => only !== other);
}

/** The tabs of a symbol on phones. */
export const phoneSymbolPageRoutes: Routes = [
  { path: '', component: SymbolTabsComponent, ...tabRoutes(without('profile')) },
  anythingElse,
];

/** The profile of a symbol. */
export const stockProfileRoutes: Routes = [
  {
    path: '',
    component: SymbolTabsComponent,
    ...tabRoutes(without('phone'), { component: UsStockHeaderPageComponent }),
  },
  anythingElse,
];
