import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, UrlTree } from '@angular/router';
import { primaryPath } from '@app/core/navigation/addresses';
import { AuthService } from '@app/core/session/auth.service';
import { UserState } from '@auth/user-state';
import { nextStep } from './login-steps';

/** Opens a page of the login only while the latest answer of the server asks for that step. */
export function isStepAwaited({ routeConfig }: ActivatedRouteSnapshot): true | UrlTree {
  const step = nextStep(inject(AuthService).authenticationStatus.value);
  return step?.path === routeConfig?.path || inject(Router).createUrlTree(['login']);
}

/** The browser's way back ends at the first screen: on a login page a user who is logged in would believe he is not. */
export function isNoWayBack(): true | UrlTree {
  const router = inject(Router);
  const isWayBack = router.currentNavigation()?.trigger === 'popstate';
  if (!isWayBack || !UserState.getInstance().isAuthenticated) return true;
  return router.parseUrl(primaryPath(router.url));
}
