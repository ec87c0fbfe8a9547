import { Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '../device/device-information.service';
import { LoggerService } from '../logging/logger.service';
import { AuthService } from '../session/auth.service';
import { NATIVE_APP } from './native-bridge';

/** What a push message is about: its field `mt`. */
export enum PushNotificationType {
  News = 'News',
  RTA = 'RTA',
  Research = 'Research',
  Tech = 'Tech',
  Price_52 = 'Price_52',
  Price_volume = 'Price_volume',
}

const ALERTS = 'mob/secure/my-alerts';
const pages: ReadonlyMap<unknown, string> = new Map<PushNotificationType, string>([
  [PushNotificationType.News, `${ALERTS}/news-ann`],
  [PushNotificationType.RTA, `${ALERTS}/rtas`],
  [PushNotificationType.Research, `${ALERTS}/research`],
  [PushNotificationType.Tech, `${ALERTS}/signals`],
  [PushNotificationType.Price_52, `${ALERTS}/signals`],
  [PushNotificationType.Price_volume, `${ALERTS}/signals`],
]);

/** Registers the phone for push messages, and remembers where a tapped one leads after the login. */
@Injectable({ providedIn: 'root' })
export class PushMessages {
  private readonly authService = inject(AuthService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);

  async subscribe(): Promise<void> {
    if (!this.nativeApp) return;
    this.nativeApp.addListener('registration', ({ value }) => {
      this.deviceInformationService.deviceData.pushToken = value;
    });
    this.nativeApp.addListener('pushNotificationActionPerformed', ({ notification }) => {
      this.setLoginRedirection(notification.data['mt']);
    });
    try {
      const { receive } = await this.nativeApp.plugins.PushNotifications.requestPermissions();
      if (receive === 'granted') await this.nativeApp.plugins.PushNotifications.register();
    } catch (error) {
      this.loggerService.logWarning('The phone will get no push messages', 'NativeShellService', error);
    }
  }

  setLoginRedirection(type: unknown): void {
    this.authService.redirectURL = pages.get(type) ?? this.authService.redirectURL;
  }
}
