import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, UrlTree } from '@angular/router';
import { AuthService } from '@app/core/session/auth.service';
import { nextStep } from './login-steps';

/** Opens a page of the login only while the latest answer of the server asks for that step. */
export function isStepAwaited({ routeConfig }: ActivatedRouteSnapshot): true | UrlTree {
  const step = nextStep(inject(AuthService).authenticationStatus.value);
  return step?.path === routeConfig?.path || inject(Router).createUrlTree(['login']);
}
