import { Injectable, inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, RouterStateSnapshot, UrlTree } from '@angular/router';
import { AuthService } from '@app/core/session/auth.service';
import { UserState } from '@auth/user-state';
import { FormerPages } from './former-pages.service';

/** Opens only for a user who is logged in; anyone else who asks for the address comes here after his login. */
@Injectable({ providedIn: 'root' })
export class LoginGuard {
  private readonly authService = inject(AuthService);
  private readonly formerPages = inject(FormerPages);
  private readonly router = inject(Router);
  private readonly userState = UserState.getInstance();

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean | UrlTree {
    if (this.userState.isAuthenticated) return this.canActivateChild();
    // The way back in the browser leads to the pages of whoever was logged in before.
    const isWayBack = this.router.currentNavigation()?.trigger === 'popstate';
    if (!isWayBack) this.authService.redirectURL = url;
    return this.router.createUrlTree(['login']);
  }

  /** Within the pages of the user who is logged in. Those of the one before him stay closed to the browser's way back. */
  canActivateChild(): boolean {
    return !this.formerPages.isWayBack();
  }
}
