import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, UrlTree } from '@angular/router';
import { isStepAwaited } from '../login/login-step.guard';

/** Goes with the navigation of a user who has shown by a code who he is. */
export const CODE_CONFIRMED = 'code confirmed';

/** Opens the page for new passwords when the login asks for it, after a forgotten password, or from outside. */
export function isPasswordResetDue(route: ActivatedRouteSnapshot): true | UrlTree {
  const isConfirmed = inject(Router).currentNavigation()?.extras.info === CODE_CONFIRMED;
  return isConfirmed || route.queryParamMap.has('CHANNEL') || isStepAwaited(route);
}
