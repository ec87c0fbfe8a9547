import { ActivatedRoute, PRIMARY_OUTLET } from '@angular/router';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';

/** Gives the widget what the former screen has left for the widget's route, and nothing to anybody after it. */
export function takeHandedData(widget: object, route: ActivatedRoute, holder: DynamicRouterDataService): void {
  const { routeData } = holder;
  if (!routeData || !route.routeConfig || routeData.childPath !== route.routeConfig.path) return;
  const { settingsIcon, ...others } = routeData;
  Object.assign(widget, others, settingsIcon !== undefined && isRouted(widget, route) && { settingsIcon });
  holder.resetRouteData();
}

/** The identifiers that the route gives its own component; a widget inside that component has none of its own. */
export function identifiersOf(widget: object, route: ActivatedRoute): { widgetId?: string; outletId?: string } {
  if (!isRouted(widget, route)) return {};
  const widgetId: unknown = route.snapshot.data['widgetId'];
  const outletId = route.outlet === PRIMARY_OUTLET ? undefined : route.outlet;
  return { widgetId: typeof widgetId === 'string' ? widgetId : undefined, outletId };
}

function isRouted(widget: object, route: ActivatedRoute): boolean {
  return route.snapshot.component === widget.constructor;
}
