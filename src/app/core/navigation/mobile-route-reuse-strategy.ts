import { DOCUMENT, Injectable, inject } from '@angular/core';
import {
  ActivatedRouteSnapshot,
  DetachedRouteHandle,
  RouteReuseStrategy,
  destroyDetachedRouteHandle,
} from '@angular/router';
import { DeviceInformationService } from '../device/device-information.service';

interface KeptPage {
  readonly handle: DetachedRouteHandle;
  readonly returnToPlace: (() => void) | undefined;
}

/** Keeps pages alive on phones whose route data hold `reuse`, so that the way back finds them as they were left. */
@Injectable({ providedIn: 'root' })
export class MobileRouteReuseStrategy implements RouteReuseStrategy {
  private static readonly handlers = new Map<string, KeptPage>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  /** The page that is being put away. The router asks for the pages in it before it hands the page itself over. */
  private leaving: { readonly route: ActivatedRouteSnapshot; readonly returnToPlace: () => void } | undefined;

  /** Destroys every page that is kept. */
  static deactivateOutlets(): void {
    const pages = [...this.handlers.values()];
    this.handlers.clear();
    for (const { handle } of pages) destroyDetachedRouteHandle(handle);
  }

  /** A page is kept with all pages in it, or its lists would begin anew. */
  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    if (this.leaving && route.pathFromRoot.includes(this.leaving.route)) return true;
    const { data, path } = route.routeConfig ?? {};
    const isKept = this.deviceInformationService.isMobileDevice && !!path && !!data?.['reuse'];
    if (isKept) this.leaving = { route, returnToPlace: rememberPlace(this.document) };
    return isKept;
  }

  /** Without a handle the page is attached again and belongs to the router. */
  store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    const { handlers } = MobileRouteReuseStrategy;
    const key = keyOf(route);
    if (handle) {
      const isWhole = route === this.leaving?.route;
      handlers.set(key, { handle, returnToPlace: isWhole ? this.leaving?.returnToPlace : undefined });
      if (isWhole) this.leaving = undefined;
    } else {
      const returnToPlace = handlers.get(key)?.returnToPlace;
      if (returnToPlace) queueMicrotask(returnToPlace); // once the page stands in the document, with the pages in it
      handlers.delete(key);
    }
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return MobileRouteReuseStrategy.handlers.has(keyOf(route));
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    return MobileRouteReuseStrategy.handlers.get(keyOf(route))?.handle ?? null;
  }

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return future.routeConfig === current.routeConfig;
  }
}

/** Two routes may end in the same path, and pages within others have none: the whole way to the page counts. */
function keyOf({ pathFromRoot }: ActivatedRouteSnapshot): string {
  return pathFromRoot.map(({ outlet, url }) => `${outlet}:${url.join('/')}`).join(' ');
}

/** Browsers forget how far something was scrolled, and what had the focus, as soon as it leaves the document. */
function rememberPlace(document: Document): () => void {
  const scrolled = [...document.querySelectorAll('*')]
    .map(element => ({ element, top: element.scrollTop, start: element.scrollLeft }))
    .filter(({ top, start }) => top !== 0 || start !== 0);
  const focused = document.activeElement;
  return () => {
    for (const { element, top, start } of scrolled) [element.scrollTop, element.scrollLeft] = [top, start];
    // In a field it would bring the keyboard of the phone over the page.
    if (focused instanceof HTMLElement && !focused.matches('input, textarea')) focused.focus({ preventScroll: true });
  };
}
