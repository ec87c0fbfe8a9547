import { Injectable, computed, inject, signal } from '@angular/core';
import { ENTRY_VALUES, EntryValues } from '@app/core/platform/entry-values';
import { OAuthService } from '@app/core/session/oauth.service';
import { DeepLinkConfig } from '@auth/entry-fields';
import { UserState } from '@auth/user-state';
import { PartnerLogin, readPartnerLogin } from '../initializer/partner-login';
import { VeltaInitializerService } from '../initializer/velta-initializer.service';

/** Logins that come with an address: that of the page, or one that has opened the phone app. Each is used once. */
@Injectable({ providedIn: 'root' })
export class PartnerEntry {
  private readonly oAuthService = inject(OAuthService);
  private readonly userState = UserState.getInstance();
  private readonly veltaInitializer = inject(VeltaInitializerService);
  private readonly pageLogin = signal(takePageLogin(inject(ENTRY_VALUES)));

  readonly isWaiting = computed(() => {
    const { deepLinkConfig, isAuthenticated, oAuthConfig } = this.userState;
    return !isAuthenticated && !!(this.pageLogin() ?? deepLinkConfig ?? oAuthConfig);
  });

  /** False when no login began, because the address did not hold all that it takes. */
  enter(): boolean {
    const { deepLinkConfig, oAuthConfig } = this.userState;
    const login = this.pageLogin() ?? (deepLinkConfig && readDeepLinkLogin(deepLinkConfig));
    this.pageLogin.set(null);
    this.userState.deepLinkConfig = null;
    this.userState.oAuthConfig = null;
    if (login?.kind === 'sso') this.veltaInitializer.authenticateWithSSO(login.parameters);
    else if (login) this.veltaInitializer.authenticateWithCivilID(login.parameters);
    else if (oAuthConfig) this.oAuthService.initiateOAuth(oAuthConfig.param, oAuthConfig.ivString);
    return !!login;
  }
}

/** The values lead to one login only. */
function takePageLogin(values: EntryValues): PartnerLogin | null {
  const login = readPartnerLogin({ ...values });
  for (const name of Object.keys(values)) Reflect.deleteProperty(values, name);
  return login;
}

function readDeepLinkLogin({ isDeeplinkSSO, isRedirector, ssoToken, ...query }: DeepLinkConfig): PartnerLogin | null {
  if (!isDeeplinkSSO) return null;
  const texts = Object.entries(query).filter(([, value]) => typeof value === 'string');
  const values = Object.fromEntries(texts) as EntryValues;
  return readPartnerLogin(isRedirector ? { ...values, IsRedirector: 'true' } : { ...values, SSO: ssoToken });
}
