import { DOCUMENT, Injectable, inject } from '@angular/core';
import { firstValueFrom, merge, take, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { DesktopBridgeMessage } from '../desktop/desktop-bridge-message';
import { DesktopBridgeService } from '../desktop/desktop-bridge.service';
import { DeviceInformationService } from '../device/device-information.service';
import { NotificationService } from '../events/notification.service';
import { LocalizationService } from '../localization/localization.service';
import { LoggerService } from '../logging/logger.service';
import { NavigationService } from '../navigation/navigation.service';
import { WayBack } from '../navigation/sso-redirector.service';
import { PreferenceService } from '../preferences/preference.service';
import { SessionEndService } from '../events/session-end.service';

/** The steps of a logout that don't concern the connections. */
@Injectable({ providedIn: 'root' })
export class SessionClosing {
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly document = inject(DOCUMENT);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly preferencesService = inject(PreferenceService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly userState = UserState.getInstance();

  /** Waits for the last changes to reach the server, but not for long. */
  async saveLastChanges(): Promise<void> {
    await firstValueFrom(merge(this.preferencesService.saveNow(), timer(TimeIntervals.TwoSeconds)).pipe(take(1)));
  }

  /** Asks the partner from whom the user came where he goes now. */
  findWayBack(): Promise<WayBack | null> {
    return this.navigationService.navigateUsingSSORedirector(this.userState);
  }

  forgetUser(): void {
    this.userState.getAppInitializeStatus().next({ appInitCompleted: false });
    this.userState.clearInstance(true);
    this.localizationService.overrideServerLanguage = false;
    this.sessionEndService.loginPageDue.next();
    this.loggerService.logInfo('App will Logout', 'AuthService');
    void this.sessionEndService.endSession();
  }

  tellSurroundings(): void {
    this.desktopBridgeService.send(DesktopBridgeMessage.WINDOW_TYPE_CHANGE, { screen: 'login' });
    this.desktopBridgeService.send(DesktopBridgeMessage.SHOW_MENU, { show: false });
    this.desktopBridgeService.send(DesktopBridgeMessage.LOGOUT, {});
    if (this.deviceInformationService.isFoldableDeviceOpened) this.document.body.classList.remove('foldable-open');
    this.notificationService.unsubscribeNotifications();
  }
}
