import { Injectable, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { CacheCategory } from '../cache/cache-category';
import { CacheKeys } from '../cache/cache-keys';
import { CacheService } from '../cache/cache.service';
import { NAVIGATOR } from '../platform/browser';
import { browserName } from './browser-name';
import { DeviceInformationService } from './device-information.service';

const entry = { token: CacheKeys.browserIdentity, category: CacheCategory.Persistant };

/** What logins say of the device, so that a customer can tell his sessions apart and end one from another device. */
@Injectable({ providedIn: 'root' })
export class DeviceIdentity {
  private readonly cacheService = inject(CacheService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly navigator = inject(NAVIGATOR);
  private readonly userState = UserState.getInstance();

  /** The phone app has said who it is; a browser keeps a random name of its own. */
  async load(): Promise<{ readonly deviceId?: string; readonly deviceName?: string }> {
    if (!this.userState.userDeviceId && !this.deviceInformationService.isNativeApp) await this.nameBrowser();
    const { userDeviceId: deviceId, userDeviceName: deviceName } = this.userState;
    return { deviceId: deviceId || undefined, deviceName: deviceName || undefined };
  }

  private async nameBrowser(): Promise<void> {
    const kept = await this.cacheService.find<string>(entry);
    const id = typeof kept === 'string' && kept ? kept : crypto.randomUUID();
    if (id !== kept) await this.cacheService.put({ ...entry, data: id });
    this.userState.userDeviceId = id;
    this.userState.userDeviceName = browserName(this.navigator.userAgent);
  }
}
