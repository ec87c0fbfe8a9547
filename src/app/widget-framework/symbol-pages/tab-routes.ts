import { Route } from '@angular/router';
import { MAX_TABS, TabItem } from './tab-item';

/** A tab with what it shows; one that is a layout has child routes of its own. */
export type TabRoute = Omit<TabItem, 'id' | 'enable'> &
  Pick<Route, 'canActivate' | 'children' | 'component' | 'data' | 'loadComponent' | 'resolve'>;

/**
 * The tabs of a page and the routes that fill their slides:
 *
 *     { path: 'quote', component: SymbolTabsComponent, ...tabRoutes([{ label: 'NEWS', url: 'news', loadComponent }]) }
 *
 * `header` stands above the slides of every tab. The tabs come last among the children: stored numbers count them.
 */
export function tabRoutes(tabs: readonly TabRoute[], header?: Route, data?: Route['data']): Route {
  if (tabs.length > MAX_TABS) throw new Error(`A page has at most ${MAX_TABS} tabs`);
  const items = tabs.map(({ label, url, enableNewChip, entitlement }, id): TabItem => {
    return { id, label, url, enableNewChip, entitlement };
  });
  const children = tabs.map(({ url, canActivate, data: tabData, ...shown }, index): Route => {
    const { children: inner, component, loadComponent, resolve } = shown;
    const content = { children: inner, component, data: tabData, loadComponent, resolve };
    return { path: url, canActivate, children: [{ path: '', outlet: `outlet${index + 1}`, ...content }] };
  });
  const headers = header ? [{ ...header, path: '', outlet: 'outletStockHeader' }] : [];
  return { data: { ...data, tabs: items }, children: [...headers, { path: 'mobile', children }, ...children] };
}
