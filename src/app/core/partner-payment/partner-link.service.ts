import { Injectable, Injector, inject } from '@angular/core';
import { filter } from 'rxjs';
import { UserState } from '@auth/user-state';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { ENTRY_VALUES } from '../platform/entry-values';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';
import { PARTNER_PAYMENT, PartnerPayment } from './partner-payment';

/**
 * Goes on with what the customer has begun with the payment partner. He comes back from the partner's page to an
 * application that has been loaded anew, so all of it waits until he has logged in.
 */
@Injectable({ providedIn: 'root' })
export class PartnerLink {
  private readonly entryValues = inject(ENTRY_VALUES);
  private readonly injector = inject(Injector);
  private readonly loadPartnerPayment = inject(PARTNER_PAYMENT);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** To be called once, when the application starts. */
  listen(): void {
    const { pravoSetupSession } = this.entryValues;
    if (pravoSetupSession) this.userState.pravoSetupSessionId = pravoSetupSession;
    const initialization = this.userState.getAppInitializeStatus();
    initialization.pipe(filter(({ appInitCompleted }) => appInitCompleted)).subscribe(() => {
      this.goOn();
    });
  }

  /** From an address that has opened the phone app. */
  take(setupSessionId: string): void {
    this.userState.pravoSetupSessionId = setupSessionId;
    if (this.userState.getAppInitializeStatus().value.appInitCompleted) this.goOn();
  }

  /** Leads to the partner's page, where the customer links his accounts. */
  async begin(): Promise<void> {
    const partnerPayment = await this.load();
    if (partnerPayment) await partnerPayment.initiateSetupSession();
    else this.tellFailure();
  }

  /** What is stored before the server's copy of the preferences has come is replaced by it. */
  private goOn(): void {
    this.preferenceService.initialPrefResolveListner().subscribe(() => {
      void this.finish();
    });
  }

  private async finish(): Promise<void> {
    const { pravoSetupSessionId } = this.userState;
    const transfers = [Preferences.PravoDisbursementId, Preferences.PravoWithdrawId];
    const hasTransfers = transfers.some(key => this.preferenceService.getPrefAsString(key));
    if (!pravoSetupSessionId && !hasTransfers) return;
    this.userState.pravoSetupSessionId = null;
    const partnerPayment = await this.load();
    partnerPayment?.followStoredTransfers();
    if (!pravoSetupSessionId) return;
    if (partnerPayment) await partnerPayment.getAndSaveCustomerId(pravoSetupSessionId);
    else this.tellFailure();
  }

  private tellFailure(): void {
    const data = this.texts.PRAVO_SESSION_FAILURE;
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }

  private async load(): Promise<PartnerPayment | undefined> {
    try {
      return this.injector.get(await this.loadPartnerPayment());
    } catch (error) {
      this.loggerService.logError(
        'The payment partner can’t be reached: its program was not loaded',
        'PartnerLink',
        error,
      );
      return undefined;
    }
  }
}
