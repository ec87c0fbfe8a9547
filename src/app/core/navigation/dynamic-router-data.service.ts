import { Injectable, signal } from '@angular/core';

/** What a caller hands to the next routed screen, which takes it when its path is `childPath`. */
export interface RouteData {
  readonly childPath?: string;
  /** The login page comes back after a logout. */
  readonly isRetry?: boolean;
  /** A text for the login page. */
  readonly reason?: string;
  readonly [field: string]: unknown;
}

@Injectable({ providedIn: 'root' })
export class DynamicRouterDataService {
  private readonly held = signal<RouteData | null>(null);

  get routeData(): RouteData | null {
    return this.held();
  }

  set routeData(data: RouteData | null) {
    this.held.set(data);
  }

  resetRouteData(): void {
    this.held.set(null);
  }
}
