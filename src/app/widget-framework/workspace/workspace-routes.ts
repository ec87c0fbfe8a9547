/*
 * Builds the child routes of a workspace page by pairing each catalogue widget with each area, so
 * that any of them can be opened in any outlet by its address.
 */
import { inject } from '@angular/core';
import { Route, Routes } from '@angular/router';
import { veltaWidgets } from '@app/config/views/velta-widgets';
import { WidgetTypes } from '@app/config/views/widget-types';
import { VIEW_LOADERS, ViewLoader } from '@app/core/navigation/view-loaders';
import { FailedWidgetComponent } from './failed-widget.component';
import { AREAS } from './workspace-config';

const chooser = () => import('./init-widget.component').then(file => file.InitWidgetComponent);
const unavailable = () =>
  import('../small-screens/unavailable-view.component').then(file => file.UnavailableViewComponent);

/** The page of a workspace: `{ path: 'workspace/:id', loadComponent: workspacePage, loadChildren: workspaceRoutes }`. */
export const workspacePage: ViewLoader = () =>
  import('./velta-custom-layout.component').then(file => file.VeltaCustomLayoutComponent);

/** Every widget of the catalogue in every area. */
export function workspaceRoutes(): Routes {
  // Needs an injection context, which the router provides for `loadChildren`. The chooser is
  // spread last and so wins over a loader with the same id.
  const loaders = { ...inject(VIEW_LOADERS), [WidgetTypes.InitWidget]: chooser };
  const widgets = veltaWidgets.map(({ id, config }): Route => {
    // A widget without a loader still gets a route, to the unavailable view.
    const loadComponent = loaders[id] ?? unavailable;
    return { path: config.url, loadComponent, errorComponent: FailedWidgetComponent, data: { widgetId: id } };
  });
  // A route names one outlet, hence a copy per area: ten widgets and six areas give sixty routes.
  return AREAS.flatMap(outlet => widgets.map(route => ({ ...route, outlet })));
}
