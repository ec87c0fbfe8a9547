import { Route, Routes, mapToResolve } from '@angular/router';
import { ViewId, viewList } from '@app/config/views/view-list';
import { DefaultSymbolResolver } from '@app/core/navigation/default-symbol-resolver';
import { viewLoaders } from './view-loaders';

const SECURE = 'secure/';
const unavailable = () =>
  import('@app/widget-framework/small-screens/unavailable-view.component').then(file => file.UnavailableViewComponent);

function viewRoute([id, { url }]: [string, { url: string | null }]): Route[] {
  if (!url?.startsWith(SECURE)) return [];
  return [
    {
      path: url.slice(SECURE.length),
      loadComponent: viewLoaders[id as ViewId] ?? unavailable,
      data: { widgetId: id },
      resolve: { symbol: mapToResolve(DefaultSymbolResolver) },
    },
  ];
}

/** A page below "secure" for every view that has an address, the longer addresses first. */
export const viewRoutes: Routes = Object.entries(viewList)
  .flatMap(viewRoute)
  .sort((a, b) => (b.path?.length ?? 0) - (a.path?.length ?? 0));
