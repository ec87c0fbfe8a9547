import { Routes } from '@angular/router';
import { ViewId, viewList } from '@app/config/views/view-list';
import { InvestmentKind } from '@app/constants/investment-store';
import { ViewLoaders } from '@app/core/navigation/view-loaders';
import { storePagesFor } from '@app/stores/trading/rules/store-pages';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { sectionPath } from './section-path';
import { StoreLayoutComponent } from './store-layout.component';

/**
 * The sections of the store: each one that has a line among the view loaders. The workstation shows them in tabs of its
 * own, every other frame in those of the store, where what is new has a mark.
 */
export function storeRoutes(loaders: ViewLoaders, isWorkstation: boolean, isNew: (view: ViewId) => boolean): Routes {
  const sections = storePagesFor(new Set(Object.values(InvestmentKind))).flatMap(view => {
    const loadComponent = loaders[view];
    const url = sectionPath(view);
    const tab = { url, label: viewList[view].tooltip, enableNewChip: isNew(view), data: { widgetId: view } };
    return loadComponent ? [{ ...tab, loadComponent }] : [];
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
