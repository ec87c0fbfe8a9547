/*
 * Builds one parent route that shows the tab bar, with the tabs described to tabRoutes and its
 * result spread into that route. The spread comes last, so a key it returns would replace `path`
 * or `component`.
 */
import { Routes } from '@angular/router';
import { SymbolTabsComponent } from '@app/widget-framework/symbol-pages/symbol-tabs.component';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';

/** The tabs of a symbol on phones. */
export const phoneSymbolPageRoutes: Routes = [
  {
    path: '',
    component: SymbolTabsComponent,
    ...tabRoutes([
      {
        url: 'overview',
        label: 'OVERVIEW',
        // Imported dynamically, so the code of a tab is loaded only when it is needed.
        loadComponent: () => import('./symbol-overview.component').then(file => file.SymbolOverviewComponent),
      },
      {
        url: 'depth',
        label: 'MARKET_DEPTH',
        loadComponent: () =>
          import('../depth/order-book-container.component').then(file => file.OrderBookContainerComponent),
      },
      {
        url: 'time-sales',
        label: 'TIME_N_SALES',
        loadComponent: () => import('../trades/time-and-sales.component').then(file => file.TimeAndSalesComponent),
      },
      {
        url: 'news',
        label: 'NEWS',
        // The list that the news page embeds too, but here no template binds its mode or type.
        loadComponent: () =>
          import('../news/news-announcements.component').then(file => file.NewsAnnouncementsComponent),
      },
    ]),
  },
];
