import { Injectable, inject } from '@angular/core';
import { PartnerPaymentEndpoint, PaymentStatus, writePartnerPaymentRequest } from '@protocol/services/partner-payment';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { SnackBarPanelClass } from '../events/notification-payloads';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { LocalizationService } from '../localization/localization.service';
import { LoggerService } from '../logging/logger.service';
import { safeAddress } from '../navigation/addresses';
import { FETCH, LOCATION } from '../platform/browser';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';

type SessionTextKey = 'PRAVO_SESSION_SUCCESS' | 'PRAVO_SESSION_EXPIRED' | 'PRAVO_SESSION_FAILURE';
type PartnerAnswer = Readonly<Record<string, unknown>>;

/** Connects the customer's account with the one that he holds with our payment partner. */
@Injectable({ providedIn: 'root' })
export class PravoApiService {
  private readonly configService = inject(ConfigService);
  private readonly fetch = inject(FETCH);
  private readonly localizationService = inject(LocalizationService);
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** Leaves the application for the partner's page, where the customer links his accounts. */
  async initiateSetupSession(): Promise<void> {
    const answer = await this.request('setupSession');
    if (answer === undefined) return;
    const url = safeAddress(answer?.['url']);
    if (url) this.location.assign(url.replace(/locale=[^&]+/, 'locale=ar'));
    else this.show('PRAVO_SESSION_FAILURE', 'snack-fail');
  }

  /** Ends the linking with the set-up session that the partner's page has sent back. */
  async getAndSaveCustomerId(id: string): Promise<void> {
    const answer = await this.request('getSetupSession', { id });
    if (answer === undefined) return;
    const state = answer === null ? PaymentStatus.FAILED : String(answer['state']).toLowerCase();
    if (state === String(PaymentStatus.SUCCEEDED)) {
      this.show('PRAVO_SESSION_SUCCESS', 'snack-success');
      this.preferenceService.setStringPref(Preferences.PravoCustomerId, String(answer?.['customer_id']));
      this.preferenceService.savePreferences(true);
    } else if (state === String(PaymentStatus.EXPIRED)) this.show('PRAVO_SESSION_EXPIRED', 'snack-fail');
    else if (state === String(PaymentStatus.FAILED)) this.show('PRAVO_SESSION_FAILURE', 'snack-fail');
  }

  /** Null for a request that failed; undefined when the institution has no such partner. */
  private async request(endpoint: PartnerPaymentEndpoint, values?: { readonly id: string }) {
    const partner = await this.configService.getStringConfigVal('utilityService', 'pravo');
    if (!partner?.url) return undefined;
    const body = writePartnerPaymentRequest(endpoint, {
      ...values,
      customer_number: this.userState.getTradeDetails().userId,
      customization: this.userState.customisation,
      connecting_env: this.configService.connectedEnv,
    });
    try {
      const headers = { 'Content-Type': 'application/json' };
      const response = await this.fetch(partner.url + endpoint, { method: 'POST', headers, body });
      if (!response.ok) throw new Error(`HTTP ${response.status}`);
      return (await response.json()) as PartnerAnswer | null;
    } catch (error) {
      this.loggerService.logError(`The payment partner did not answer ${endpoint}`, 'PravoApiService', error);
      return null;
    }
  }

  private show(key: SessionTextKey, panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: this.localizationService.language[key],
      panelClass,
    });
  }
}
