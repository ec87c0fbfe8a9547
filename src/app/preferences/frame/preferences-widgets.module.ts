/*
 * Turns the list of settings pages into child routes and provides them to the router. The empty
 * path shows the menu, unless its guard finds a known page in the query and redirects there. Each
 * page becomes a route whose items fill numbered outlets, and former or unknown addresses are
 * redirected.
 */
import { NgModule } from '@angular/core';
import { ActivatedRouteSnapshot, ROUTES, Route, Routes, UrlTree, createUrlTreeFromSnapshot } from '@angular/router';
import { PreferencePage, preferencePages } from './preference-groups';
import { PreferencesMenuComponent } from './preferences-menu.component';

/** Addresses of earlier editions. */
const formerPaths: Readonly<Record<string, string>> = {
  agreements: 'subscriptions',
  'login-password': 'security',
  'trading-password': 'security',
};

/** Other screens may name the page in the query. */
function forwardToPage(route: ActivatedRouteSnapshot): UrlTree | true {
  const { queryParams } = route;
  const page = preferencePages.find(({ path }) => path === queryParams['page']);
  // `?page=session` leads to `session` with the query kept; an unknown name gives true, and the
  // menu is shown.
  return page ? createUrlTreeFromSnapshot(route, [page.path], queryParams) : true;
}

function pageRoute({ path, container, items, data, resolve }: PreferencePage): Route {
  // With an empty path all items match at once, the third one in `outlet3`.
  const children = items.map((item, index) => ({ ...item, path: '', outlet: `outlet${index + 1}` }));
  return { path, component: container, data, resolve, children };
}

/**
 * The first match wins, so `**` has to stay last. The guard runs again when only the query
 * changes, as the menu may already be open by then.
 */
export const preferenceRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    component: PreferencesMenuComponent,
    canActivate: [forwardToPage],
    runGuardsAndResolvers: 'pathParamsOrQueryParamsChange',
  },
  ...preferencePages.map(pageRoute),
  ...Object.entries(formerPaths).map(([path, redirectTo]) => ({ path, redirectTo })),
  { path: 'inquiry', redirectTo: '/secure/send-inquiry' },
  { path: '**', redirectTo: '' },
];

/** What the routes of the settings bring. Others get single items by `VIEW_LOADERS`, not by importing this. */
@NgModule({ providers: [{ provide: ROUTES, useValue: preferenceRoutes, multi: true }] })
export class PreferencesWidgetsModule {}
