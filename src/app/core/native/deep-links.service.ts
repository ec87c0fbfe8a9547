/*
 * Splits each address that opens the app into its known parameters and hands every one to `take`,
 * which frees the splash screen and passes the value on to the session, the partner link or the
 * user state. `listen` has to run first: it starts the timer and registers for the addresses.
 */
import { Injectable, inject } from '@angular/core';
import { Subscription, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { PartnerLink } from '../partner-payment/partner-link.service';
import { AuthService } from '../session/auth.service';
import { getQueryParamValue } from '../formatting/values';
import { DeepLinkParameters, OAUTH_VECTOR, readDeepLink, readLoginLink } from './deep-link';
import { NATIVE_APP } from './native-bridge';

/** Answers the addresses that open the phone app. Until one has come, or none for a while, its splash screen stays. */
@Injectable({ providedIn: 'root' })
export class DeepLinks {
  private readonly authService = inject(AuthService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly partnerLink = inject(PartnerLink);
  private readonly userState = UserState.getInstance();
  /**
   * The empty subscription lets `hideSplashScreen` unsubscribe even if no timer was started.
   */
  private splash = Subscription.EMPTY;

  listen(): void {
    if (!this.nativeApp) return;
    this.splash = timer(TimeIntervals.FourSeconds).subscribe(() => {
      this.hideSplashScreen();
    });
    this.nativeApp.addListener('appUrlOpen', ({ url }) => {
      // One address may carry several parameters; they are taken in the order of the enum. With
      // none of them, the splash screen waits for the timer.
      for (const [name, value] of readDeepLink(url)) this.take(name, value, url);
    });
  }

  private take(name: DeepLinkParameters, value: string, address: string): void {
    this.hideSplashScreen();
    const isLogin = name === DeepLinkParameters.SSO || name === DeepLinkParameters.IsRedirector;
    // Called for the other parameters too, with false.
    this.authService.handleDeepLinkSSOUpdate(isLogin);
    if (isLogin) this.keepLogin(name, value, address);
    else if (name === DeepLinkParameters.PravoSetupSessionId) this.partnerLink.take(value);
    else if (name === DeepLinkParameters.OAuthParam) {
      this.userState.oAuthConfig = { param: value, ivString: getQueryParamValue(OAUTH_VECTOR, address) ?? '' };
    }
  }

  /** The login page goes on with it. */
  private keepLogin(name: DeepLinkParameters, value: string, address: string): void {
    // A running session is not disturbed by a login from outside.
    if (this.userState.isAuthenticated) return;
    // New values win over kept ones, and what the new link leaves out stays from before.
    this.userState.deepLinkConfig = { ...this.userState.deepLinkConfig, ...readLoginLink(name, value, address) };
  }

  private hideSplashScreen(): void {
    this.splash.unsubscribe();
    void this.nativeApp?.plugins.SplashScreen.hide();
  }
}
