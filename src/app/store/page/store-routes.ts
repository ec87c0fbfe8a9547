import { Routes } from '@angular/router';
import { viewList } from '@app/config/views/view-list';
import { InvestmentKind } from '@app/constants/investment-store';
import { ViewLoaders } from '@app/core/navigation/view-loaders';
import { storePagesFor } from '@app/stores/trading/rules/store-pages';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { sectionPath } from './section-path';
import { StoreLayoutComponent } from './store-layout.component';

/**
 * The sections of the store: each one that has a line among the view loaders. The workstation shows them in tabs of its
 * own, every other frame in those of the store.
 */
export function storeRoutes(loaders: ViewLoaders, isWorkstation: boolean): Routes {
  const sections = storePagesFor(new Set(Object.values(InvestmentKind))).flatMap(view => {
    const loadComponent = loaders[view];
    const url = sectionPath(view);
    return loadComponent ? [{ url, label: viewList[view].tooltip, data: { widgetId: view }, loadComponent }] : [];
  });
  const first = sections[0]?.url ?? ''; // also for sections that are not there
  if (!isWorkstation) {
    return [
      { path: '', component: StoreLayoutComponent, ...tabRoutes(sections) },
      { path: '**', redirectTo: '' },
    ];
  }
  return [
    ...sections.map(({ url: path, data, loadComponent }) => ({ path, data, loadComponent })),
    { path: '**', redirectTo: first },
  ];
}
