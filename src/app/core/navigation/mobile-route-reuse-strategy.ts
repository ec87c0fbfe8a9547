import { Injectable, inject } from '@angular/core';
import {
  ActivatedRouteSnapshot,
  DetachedRouteHandle,
  RouteReuseStrategy,
  destroyDetachedRouteHandle,
} from '@angular/router';
import { DeviceInformationService } from '../device/device-information.service';

/** Keeps pages alive on phones whose route data hold `reuse`, so that the way back finds them as they were left. */
@Injectable({ providedIn: 'root' })
export class MobileRouteReuseStrategy implements RouteReuseStrategy {
  private static readonly handlers = new Map<string, DetachedRouteHandle>();

  private readonly deviceInformationService = inject(DeviceInformationService);

  /** Destroys every page that is kept. */
  static deactivateOutlets(): void {
    const handles = [...this.handlers.values()];
    this.handlers.clear();
    for (const handle of handles) destroyDetachedRouteHandle(handle);
  }

  shouldDetach({ routeConfig }: ActivatedRouteSnapshot): boolean {
    return this.deviceInformationService.isMobileDevice && !!routeConfig?.path && !!routeConfig.data?.['reuse'];
  }

  /** Without a handle the page has been attached again and belongs to the router. */
  store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    if (handle) MobileRouteReuseStrategy.handlers.set(keyOf(route), handle);
    else MobileRouteReuseStrategy.handlers.delete(keyOf(route));
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return MobileRouteReuseStrategy.handlers.has(keyOf(route));
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    return MobileRouteReuseStrategy.handlers.get(keyOf(route)) ?? null;
  }

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return future.routeConfig === current.routeConfig;
  }
}

/** Two routes may end in the same path, so the whole address counts, and the outlet in which the page stands. */
function keyOf({ pathFromRoot, outlet }: ActivatedRouteSnapshot): string {
  return [...pathFromRoot.flatMap(({ url }) => url.map(String)), outlet].join('/');
}
